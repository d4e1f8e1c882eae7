#include "engine/media/store.h"

#include <wx/dir.h>
#include <wx/filename.h>
#include <wx/log.h>

#include <map>

#include "engine/media/fileimageitem.h"
#include "engine/media/packagelist.h"
#include "engine/media/picframe.h"
#include "engine/media/resourceimageitem.h"
#include "engine/media/streamitems.h"
#include "engine/settings/appsettings.h"
#include "engine/settings/brandingconfig.h"

namespace Ov::Media {

struct Store::Lists {
    std::shared_ptr<const PackageList> packages = std::make_shared<PackageList>();
    std::vector<wxString> order;  // of the packages, in which their items follow one another
    std::map<wxString, std::shared_ptr<const Item>> byReference;
    std::map<Kind, Items> byKind;

    void add(const Package& package) {
        for (const auto& item : package.items) {
            if (byReference.emplace(item->reference().location, item).second)
                byKind[item->kind()].push_back(item);
        }
    }
    Items get(Kind kind) const {
        const auto found = byKind.find(kind);
        return found == byKind.end() ? Items() : found->second;
    }
};

namespace {

/// The branding archives answer as if they were a package of this name.
const wxString brandingPackage = "res";

/// The newest package of each name.
PackageList::Packages loadPackages(std::vector<wxString>& unreadable) {
    PackageList::Packages packages;
    AppSettings& settings = AppSettings::getInstance();
    const wxString folder = settings.getPackagesDir();
    if (!settings.getLoadPackages() || !wxDirExists(folder)) return packages;

    wxArrayString files;
    wxDir::GetAllFiles(folder, &files, "*.qpk", wxDIR_FILES);
    files.Sort();
    for (const wxString& file : files) {
        try {
            const auto package = Package::load(file);
            auto& newest = packages[package->name];
            if (!newest || newest->version < package->version) newest = package;
        } catch (const wxString& reason) {
            wxLogError("%s is left out: %s", file, reason);
            unreadable.push_back(wxFileName(file).GetName());
        }
    }
    return packages;
}

}  // namespace

Store& Store::instance() {
    // Never destroyed: a worker may still ask while the program ends.
    static auto* store = new Store;
    return *store;
}

Store::Store() : m_lists(std::make_shared<Lists>()) {
    AppSettings::getInstance().onSoftwareCodeSwitch(
        AppSettings::SwitchStage::content, [this](const wxString& code) { reloadPackageLists(code); });
}

std::vector<wxString> Store::build(const std::vector<wxString>& oldOrder) {
    std::vector<wxString> unreadable;
    const auto packages = loadPackages(unreadable);
    auto lists = std::make_shared<Lists>();
    for (const wxString& name : oldOrder) {
        if (packages.count(name)) lists->order.push_back(name);
    }
    for (const auto& [name, package] : packages) {
        if (std::find(oldOrder.begin(), oldOrder.end(), name) == oldOrder.end()) lists->order.push_back(name);
    }
    for (const wxString& name : lists->order) lists->add(*packages.at(name));
    lists->packages = std::make_shared<PackageList>(packages);

    {
        std::lock_guard lock(m_mutex);
        m_lists = lists;
    }
    PicFrame::clearAll();
    return unreadable;
}

void Store::reloadPackageLists(const wxString& softwareCode) {
    {
        std::lock_guard lock(m_mutex);
        if (m_softwareCode == softwareCode) return;
        m_softwareCode = softwareCode;
    }
    const auto unreadable = build({});
    if (!unreadable.empty()) throw unreadable.front();
}

void Store::rescanPackages() {
    build(lists()->order);
}

void Store::releaseItemCaches() {
    for (const auto& [reference, item] : lists()->byReference) item->releaseCache();
}

std::shared_ptr<const Store::Lists> Store::lists() const {
    std::lock_guard lock(m_mutex);
    return m_lists;
}

std::shared_ptr<const PackageList> Store::getPackageList() const {
    return lists()->packages;
}

bool Store::hasItem(const wxString& text) const {
    const ImageReference reference(text);
    if (reference.isFile()) return wxFileExists(reference.path);
    if (reference.package == brandingPackage)
        return BrandingConfig::getInstance().getFileTime(reference.path).IsValid();
    return reference.isPackage() && lists()->byReference.count(reference.location);
}

std::shared_ptr<const Item> Store::getItemByText(const wxString& text) const {
    const ImageReference reference(text);
    if (reference.isFile()) return std::make_shared<FileImageItem>(reference);
    if (reference.package == brandingPackage)
        return hasItem(text) ? std::make_shared<ResourceImageItem>(reference) : nullptr;
    const auto current = lists();
    const auto found = current->byReference.find(reference.location);
    return found == current->byReference.end() ? nullptr : found->second;
}

std::shared_ptr<const ImageItem> Store::getImageItem(const wxString& reference) const {
    return std::dynamic_pointer_cast<const ImageItem>(getItemByText(reference));
}

std::shared_ptr<const FrameItem> Store::getFrameItem(const wxString& reference) const {
    return std::dynamic_pointer_cast<const FrameItem>(getItemByText(reference));
}

std::shared_ptr<const StreamGraphicItem> Store::getGraphicItem(const wxString& reference) const {
    return std::dynamic_pointer_cast<const StreamGraphicItem>(getItemByText(reference));
}

std::shared_ptr<const XmlItem> Store::getXmlItem(const wxString& reference) const {
    const auto item = std::dynamic_pointer_cast<const XmlItem>(getItemByText(reference));
    return item && item->getDocument() ? item : nullptr;
}

std::shared_ptr<const EmbellishmentPackItem> Store::getEmbellishmentPackItem(
    const wxString& reference) const {
    return std::dynamic_pointer_cast<const EmbellishmentPackItem>(getItemByText(reference));
}

Store::Items Store::getBackgroundItems() const {
    return lists()->get(Kind::background);
}
Store::Items Store::getFrameItems() const {
    return lists()->get(Kind::frame);
}
Store::Items Store::getEmbellishmentItems() const {
    return lists()->get(Kind::embellishmentPack);
}

}  // namespace Ov::Media

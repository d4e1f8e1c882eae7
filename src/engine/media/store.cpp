#include "engine/media/store.h"

#include <wx/dir.h>
#include <wx/filename.h>
#include <wx/log.h>

#include <map>

#include "engine/media/damagedpackage.h"
#include "engine/media/fileimageitem.h"
#include "engine/media/layoutitems.h"
#include "engine/media/packagelist.h"
#include "engine/media/photofiles.h"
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

    Lists() = default;
    /// Packages that the old order lacks come last.
    Lists(const PackageList::Packages& installed, const std::vector<wxString>& oldOrder)
        : packages(std::make_shared<PackageList>(installed)) {
        for (const wxString& name : oldOrder) {
            if (installed.count(name)) order.push_back(name);
        }
        for (const auto& [name, package] : installed) {
            if (std::ranges::find(oldOrder, name) == oldOrder.end()) order.push_back(name);
        }
        for (const wxString& name : order) add(*installed.at(name));
    }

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
    template <class Type>
    std::vector<std::shared_ptr<const Type>> getAs(Kind kind) const {
        std::vector<std::shared_ptr<const Type>> items;
        for (const auto& item : get(kind)) items.push_back(std::static_pointer_cast<const Type>(item));
        return items;
    }
};

namespace {

/// The branding archives answer as if they were a package of this name.
const wxString brandingPackage = "res";

/// The newest package of each name.
PackageList::Packages loadPackages(std::vector<wxString>& unreadable) {
    AppSettings& settings = AppSettings::getInstance();
    const wxString folder = settings.getPackagesDir();
    if (!settings.getLoadPackages() || !wxDirExists(folder)) return {};

    FullPackageList found;
    wxArrayString files;
    wxDir::GetAllFiles(folder, &files, "*.qpk", wxDIR_FILES);
    files.Sort();
    for (const wxString& file : files) {
        try {
            found.add(Package::load(file));
        } catch (const BasicException& error) {
            wxLogError("%s is left out: %s", file, error.message());
            unreadable.push_back(wxFileName(file).GetName());
        }
    }
    return found.getNewest();
}

Store::Items findUserTemplates() {
    const AppSettings& settings = AppSettings::getInstance();
    std::map<wxString, wxString> paths;  // by name
    for (const wxString& folder : {settings.getUserTemplatesDir(), settings.getTemplateDir()}) {
        wxArrayString files;
        if (wxDirExists(folder)) wxDir::GetAllFiles(folder, &files, "*.qft", wxDIR_FILES);
        for (const wxString& file : files) paths[wxFileName(file).GetFullName()] = file;
    }
    Store::Items items;
    for (const auto& [name, path] : paths) items.push_back(std::make_shared<SavedTemplateItem>(path));
    return items;
}

/// Their package is there only while it holds something.
void putUserTemplates(PackageList::Packages& packages, Store::Items templates) {
    packages.erase(SavedTemplateItem::packageName);
    if (templates.empty()) return;
    const auto package = std::make_shared<Package>();
    package->name = SavedTemplateItem::packageName;
    package->items = std::move(templates);
    std::ranges::sort(package->items, {}, [](const auto& item) { return item->reference().path; });
    packages[package->name] = package;
}

Store::Items userTemplatesWithout(const PackageList& packages, const wxString& path) {
    const auto package = packages.getPackage(SavedTemplateItem::packageName);
    Store::Items items = package ? package->items : Store::Items();
    const wxString name = wxFileName(path).GetFullName();
    std::erase_if(items, [&name](const auto& item) { return item->reference().path == name; });
    return items;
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
    auto packages = loadPackages(unreadable);
    putUserTemplates(packages, findUserTemplates());
    const auto lists = std::make_shared<Lists>(packages, oldOrder);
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
    if (!unreadable.empty()) throw DamagedPackage(unreadable.front());
}

void Store::rescanPackages() {
    build(lists()->order);
}

void Store::releaseItemCaches() {
    for (const auto& [reference, item] : lists()->byReference) item->releaseCache();
}

void Store::addUserTemplate(const wxString& path) {
    Items templates = userTemplatesWithout(*getPackageList(), path);
    templates.push_back(std::make_shared<SavedTemplateItem>(path));
    setUserTemplates(std::move(templates));
}

void Store::removeUserTemplate(const wxString& path) {
    setUserTemplates(userTemplatesWithout(*getPackageList(), path));
}

void Store::setUserTemplates(Items templates) {
    const auto old = lists();
    PackageList::Packages packages(old->packages->begin(), old->packages->end());
    putUserTemplates(packages, std::move(templates));
    const auto changed = std::make_shared<Lists>(packages, old->order);
    std::lock_guard lock(m_mutex);
    m_lists = changed;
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
    if (reference.isFile()) return findPhotoFile(reference.path).isThere;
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

std::shared_ptr<const StreamQuickBookItem> Store::getQuickBookItem(const wxString& reference) const {
    return std::dynamic_pointer_cast<const StreamQuickBookItem>(getItemByText(reference));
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
std::vector<std::shared_ptr<const StreamTemplateItem>> Store::getTemplateItems() const {
    return lists()->getAs<StreamTemplateItem>(Kind::template_);
}
std::vector<std::shared_ptr<const StreamThemeItem>> Store::getThemeItems() const {
    return lists()->getAs<StreamThemeItem>(Kind::theme);
}
std::vector<std::shared_ptr<const StreamQuickBookItem>> Store::getQuickBookItems() const {
    return lists()->getAs<StreamQuickBookItem>(Kind::quickBook);
}

}  // namespace Ov::Media

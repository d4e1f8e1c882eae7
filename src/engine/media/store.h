#pragma once

#include <wx/string.h>

#include <memory>
#include <mutex>
#include <optional>
#include <vector>

#include "engine/media/embellishmentpackitem.h"
#include "engine/media/frameitem.h"
#include "engine/media/imageitem.h"
#include "engine/media/xmlitem.h"

namespace Ov::Media {

class PackageList;
class StreamGraphicItem;
class StreamQuickBookItem;
class StreamTemplateItem;
class StreamThemeItem;

/// All installed content. Looking up and reading work on any thread; rebuilding belongs to the window thread.
/// References are location texts: "file://" and a path, or "pkg://", a package, "/" and an item's path.
class Store {
public:
    static Store& instance();

    /// Builds the lists when the code differs from the stored one. With an unreadable package it installs the
    /// lists of all others, then throws a DamagedPackage.
    void reloadPackageLists(const wxString& softwareCode);
    /// Builds them again after an installation; an unreadable package is logged and left out.
    void rescanPackages();
    void releaseItemCaches();
    /// A file that the user has saved or deleted: the package "UserTemplates" follows.
    void addUserTemplate(const wxString& path);
    void removeUserTemplate(const wxString& path);

    std::shared_ptr<const PackageList> getPackageList() const;
    bool hasItem(const wxString& reference) const;

    std::shared_ptr<const Item> getItemByText(const wxString& reference) const;
    std::shared_ptr<const ImageItem> getImageItem(const wxString& reference) const;
    std::shared_ptr<const FrameItem> getFrameItem(const wxString& reference) const;
    std::shared_ptr<const StreamGraphicItem> getGraphicItem(const wxString& reference) const;
    std::shared_ptr<const XmlItem> getXmlItem(const wxString& reference) const;
    std::shared_ptr<const EmbellishmentPackItem> getEmbellishmentPackItem(const wxString& reference) const;
    std::shared_ptr<const StreamQuickBookItem> getQuickBookItem(const wxString& reference) const;

    using Items = std::vector<std::shared_ptr<const Item>>;
    Items getBackgroundItems() const;
    Items getFrameItems() const;
    Items getEmbellishmentItems() const;
    std::vector<std::shared_ptr<const StreamTemplateItem>> getTemplateItems() const;
    std::vector<std::shared_ptr<const StreamThemeItem>> getThemeItems() const;
    std::vector<std::shared_ptr<const StreamQuickBookItem>> getQuickBookItems() const;

private:
    struct Lists;

    Store();
    /// Builds the lists anew; answers the base names of the packages that can't be read.
    std::vector<wxString> build(const std::vector<wxString>& oldOrder);
    void setUserTemplates(Items templates);
    std::shared_ptr<const Lists> lists() const;

    mutable std::mutex m_mutex;  // held only to look up or to swap, never while calling out
    std::shared_ptr<const Lists> m_lists;
    std::optional<wxString> m_softwareCode;
};

}  // namespace Ov::Media

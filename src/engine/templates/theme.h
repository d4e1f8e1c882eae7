#pragma once

#include <map>

#include "engine/templates/store.h"

namespace Ov::Theme {

/// The templates of one theme.
class TemplateStore : public Template::StoreBase {
public:
    explicit TemplateStore(std::shared_ptr<const Media::StreamThemeItem> item) : m_item(std::move(item)) {}

protected:
    Template::Docs collect(int orientation, const DocType::Base& product) const override;

private:
    const std::shared_ptr<const Media::StreamThemeItem> m_item;
};

/// The look that a project may name: backgrounds and templates for the pages that are laid out for it.
class Doc {
public:
    explicit Doc(std::shared_ptr<const Media::StreamThemeItem> item);

    /// The reference of an image; empty when the theme has none for this orientation.
    wxString getBackgroundFor(int orientation) const;

    const bool autoMirrorEvenPages;
    const TemplateStore templateStore;

private:
    const std::shared_ptr<const Media::StreamThemeItem> m_item;
};

/// The installed themes. A theme's id is the name of its package. Any thread.
class DirList {
public:
    static DirList& instance();

    bool hasTheme(const wxString& id) const;
    /// It lives until the program ends. Throws a wxString when there is no such theme.
    const Doc& getTheme(const wxString& id);

private:
    std::mutex m_mutex;
    std::map<const Media::StreamThemeItem*, Doc> m_handedOut;
};

}  // namespace Ov::Theme

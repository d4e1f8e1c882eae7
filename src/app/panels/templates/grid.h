#pragma once

#include "app/panels/panelgrid.h"
#include "engine/templates/store.h"

namespace Ov {
class EditedSpread;
}

namespace Ov::Template {

/// The current page in each template that passes the filter.
class Grid : public PanelGrid {
public:
    struct Filter {
        int count = 0;  ///< of photo places; 0 for any
        wxString category;
        bool mirror = false;
    };
    /// Whether the count has a say in this category of this product.
    static bool filtersByCount(const wxString& category, const DocType::Base& product);

    /// The store may be null, and must live as long.
    Grid(wxWindow* parent, const StoreBase* store, EditedSpread& spread);

    /// Draws the cells anew; with `reset` from the top and without a selection.
    void setFilter(const Filter& filter, bool reset);
    const Filter& getFilter() const { return m_filter; }
    /// Never mirrored; null without a selection.
    std::shared_ptr<const Doc> getSelectedTemplate() const;

private:
    void fill() override;
    void startDrag() override;
    void onReturn() override;

    const StoreBase* const m_store;
    EditedSpread& m_spread;
    Filter m_filter;
    Docs m_templates;  // of the cells
};

}  // namespace Ov::Template

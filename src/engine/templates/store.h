#pragma once

#include <memory>
#include <mutex>
#include <vector>

#include "engine/media/layoutitems.h"
#include "engine/templates/doc.h"

namespace Ov::Template {

using Docs = std::vector<std::shared_ptr<const Doc>>;

/// Every template of the item's file, read once; none, and a line in the log, when it is damaged. Any thread.
Docs getTemplates(const Media::StreamTemplateItem& item);
/// The first of them, which a drop of the item applies; may be null.
std::shared_ptr<const Doc> getTemplate(const Media::StreamTemplateItem& item);

/// Whether there are templates for such products alone, as for recipes: then their pages are filled with
/// these in every style. Reads no file.
bool hasOwnTemplates(const DocType::Base& product);

/// The project that the item holds; null, and a line in the log, when it is damaged.
std::shared_ptr<const OvDoc> readProject(const Media::LayoutItem& item);
/// An inner page of that project.
Doc templateOfPage(const Media::LayoutItem& item, const OvDoc& project, int page);

/// Where templates come from. A store needs no window and keeps no list: it answers with what is installed
/// and saved at that moment, and files are read when their templates are first asked for. Any thread.
class StoreBase {
public:
    virtual ~StoreBase() = default;

    /// Those of the orientation that the product allows, by sort order, then in the store's order.
    Docs templatesFor(int orientation, const DocType::Base& product) const;

    /// Says what the next two answer for; before that they answer nothing.
    void selectTemplates(int orientation, const DocType::Base& product);
    Docs getTemplates() const;
    /// In the order of their first templates.
    virtual std::vector<wxString> getCategories() const;

    /// Writes a project for each orientation, with a page for each template that a photobook may use:
    /// "a/b.qmt" gives "a/b LS.qmt.qbk" and so on. Throws Ov::DocSaveException.
    void saveAsQMT(const wxString& path) const;

protected:
    struct Selection {
        int orientation = 0;
        std::shared_ptr<const DocType::Base> product;
    };
    Selection getSelection() const;

    /// As templatesFor, in the store's order.
    virtual Docs collect(int orientation, const DocType::Base& product) const = 0;
    /// What one item adds to that.
    static void collectFrom(const Media::StreamTemplateItem& item, int orientation,
                            const DocType::Base& product, Docs& found);

private:
    mutable std::mutex m_mutex;  // held only to copy or replace the selection
    Selection m_selection;
};

/// The templates of all packages, and the saved ones.
class Store : public StoreBase {
public:
    /// Asked whenever a project is opened, so it reads no file of which the package tells enough.
    std::vector<wxString> getCategories() const override;

protected:
    Docs collect(int orientation, const DocType::Base& product) const override;
};

/// The inner pages of one quick book, for any product.
class QuickBookStore : public StoreBase {
public:
    /// Before other threads use the store. With a reference that is no quick book it is empty.
    void setQuickBook(const wxString& reference);
    std::shared_ptr<const Media::StreamQuickBookItem> getQuickBookItem() const { return m_item; }

protected:
    Docs collect(int orientation, const DocType::Base& product) const override;

private:
    std::shared_ptr<const Media::StreamQuickBookItem> m_item;
};

}  // namespace Ov::Template

// Reading templates from the items of the content store, and choosing those that a product may use.
#include "engine/templates/store.h"

#include <wx/filename.h>
#include <wx/log.h>
#include <wx/mstream.h>

#include "engine/core/exceptiontext.h"
#include "engine/core/textexception.h"
#include "engine/media/store.h"
#include "engine/model/doctypes/base.h"
#include "engine/model/document/ovdoc.h"
#include "engine/model/objects/ovpageobject.h"
#include "engine/model/page/photoplace.h"
#include "engine/settings/translate.h"
#include "engine/templates/quickbook.h"

namespace Ov::Template {

namespace {

std::unique_ptr<DocType::Base> photobook(int orientation) {
    return DocType::Base::docType("Photobook", PageFormat(orientation, 2), PhotoSortOrder::none);
}

wxString categoryOf(const Media::StreamTemplateItem& item) {
    if (!item.info().category.empty()) return item.info().category;
    return translate(item.isSaved() ? "Saved" : "Standard");
}

bool allows(const DocType::Base& product, const wxString& typeName) {
    return typeName == product.getTypeName() || product.getTemplateTypes().contains(typeName);
}

void addOnce(std::vector<wxString>& names, const wxString& name) {
    if (std::ranges::find(names, name) == names.end()) names.push_back(name);
}

std::vector<Doc> readDocs(const Media::StreamTemplateItem& item) {
    std::vector<Doc> docs;
    if (item.reference().path.EndsWith(".qft")) {
        const auto bytes = item.readBytes().value_or(std::vector<uint8_t>());
        wxMemoryInputStream stream(bytes.data(), bytes.size());
        if (Doc doc(item.reference().location); doc.loadFromStream(stream)) docs.push_back(std::move(doc));
    } else if (const auto project = readProject(item)) {
        for (int page = 1; page <= project->getNrPages(); ++page)
            docs.push_back(templateOfPage(item, *project, page));
    }
    return docs;
}

/// It only says where photos and texts go. Paper, frames, stickers and words that a user has saved belong to
/// the page that they come from, and would look strange on every third one of the next book.
bool isPlain(const OvPage& layout) {
    return std::ranges::all_of(layout.objects(), [](const OvPageObject& object) {
        return object.isText() ? object.isPlaceholder()
                               : isPhotoOrPlace(object) && object.getFrameType().style == FrameType::none;
    });
}

std::shared_ptr<const Docs> readTemplates(const Media::StreamTemplateItem& item) {
    const auto docs = std::make_shared<Docs>();
    for (Doc& doc : readDocs(item)) {
        doc.category = categoryOf(item);
        doc.sortOrder = item.info().sortOrder;
        doc.useForAuto = item.useForAuto && (!item.isSaved() || isPlain(doc.page));
        doc.quickPage = item.quickPage;
        doc.isSaved = item.isSaved();
        docs->push_back(std::make_shared<const Doc>(std::move(doc)));
    }
    return docs;
}

}  // namespace

std::shared_ptr<const OvDoc> readProject(const Media::LayoutItem& item) try {
    const auto bytes = item.readBytes();
    if (!bytes) throw TextException("its entry is missing or damaged");
    wxMemoryInputStream stream(bytes->data(), bytes->size());
    const auto project = std::make_shared<OvDoc>(photobook(PageFormat::landscape));
    project->loadFromStream(stream);
    for (int page = 0; page <= project->getNrPages(); ++page) {
        if (!PageArea::of(*project, page).hasSize()) throw TextException("a safe rectangle has no size");
    }
    return project;
} catch (const std::exception& error) {
    wxLogError("%s is left out: %s", item.reference().location, textOf(error));
    return nullptr;
}

Doc templateOfPage(const Media::LayoutItem& item, const OvDoc& project, int page) {
    Doc doc(item.reference().location);
    doc.page = project.getPage(page);
    markDecoration(doc.page);
    doc.number = page;
    doc.pageFormat = project.getDocType().getPageFormat();
    // A project whose product the partner doesn't offer has been read as another one.
    doc.docTypeName = item.docTypeName().empty() ? project.getDocType().getTypeName() : item.docTypeName();
    doc.area = PageArea::of(project, page);
    return doc;
}

Docs getTemplates(const Media::StreamTemplateItem& item) {
    return *item.madeOnce<Docs>([&item] { return readTemplates(item); });
}

std::shared_ptr<const Doc> getTemplate(const Media::StreamTemplateItem& item) {
    const Docs docs = getTemplates(item);
    return docs.empty() ? nullptr : docs.front();
}

Docs StoreBase::templatesFor(int orientation, const DocType::Base& product) const {
    Docs docs = collect(orientation, product);
    std::ranges::stable_sort(docs, {}, &Doc::sortOrder);
    return docs;
}

bool hasOwnTemplates(const DocType::Base& product) {
    const wxString type = product.getTypeName();
    if (product.getTemplateTypes().contains(type)) return false;  // others may use them, too
    const auto items = Media::Store::instance().getTemplateItems();
    return std::ranges::any_of(items, [&](const auto& item) {
        return item->useForAuto && !item->isSaved() && item->docTypeName() == type &&
               item->hasOrientation(product.getPageFormat().orientation);
    });
}

void StoreBase::collectFrom(const Media::StreamTemplateItem& item, int orientation,
                            const DocType::Base& product, Docs& found) {
    if (!item.hasOrientation(orientation)) return;
    if (!item.docTypeName().empty() && !allows(product, item.docTypeName())) return;
    for (const auto& doc : Template::getTemplates(item)) {
        if (doc->pageFormat.orientation == orientation && allows(product, doc->docTypeName))
            found.push_back(doc);
    }
}

void StoreBase::selectTemplates(int orientation, const DocType::Base& product) {
    Selection selection{orientation, product.clone()};
    const std::scoped_lock lock(m_mutex);
    std::swap(m_selection, selection);
}

StoreBase::Selection StoreBase::getSelection() const {
    const std::scoped_lock lock(m_mutex);
    return m_selection;
}

Docs StoreBase::getTemplates() const {
    const auto [orientation, product] = getSelection();
    return product ? templatesFor(orientation, *product) : Docs();
}

std::vector<wxString> StoreBase::getCategories() const {
    std::vector<wxString> categories;
    for (const auto& doc : getTemplates()) addOnce(categories, doc->category);
    return categories;
}

void StoreBase::saveAsQMT(const wxString& path) const {
    for (const int orientation : {PageFormat::landscape, PageFormat::square, PageFormat::portrait}) {
        const std::shared_ptr<OvDoc> project = photobook(orientation)->createDocument();
        project->removeInitialPages();
        for (const auto& doc : templatesFor(orientation, project->getDocType())) {
            OvPage page = doc->page;
            moveToArea(page, doc->area, PageArea::of(*project, project->getNrPages() + 1));
            project->appendPage(page);
        }
        wxFileName file(path);
        file.SetName(file.GetName() + " " + PageFormat::codeOf(orientation));
        project->setFilePath(file.GetFullPath());
        project->save();
    }
}

std::vector<wxString> Store::getCategories() const {
    const auto [orientation, product] = getSelection();
    if (!product) return {};
    auto items = Media::Store::instance().getTemplateItems();
    std::ranges::stable_sort(items, {}, [](const auto& item) { return item->info().sortOrder; });
    std::vector<wxString> categories;
    for (const auto& item : items) {
        Docs found;
        if (item->docTypeName().empty()) collectFrom(*item, orientation, *product, found);
        if (!found.empty() || (item->hasOrientation(orientation) && allows(*product, item->docTypeName())))
            addOnce(categories, categoryOf(*item));
    }
    return categories;
}

Docs Store::collect(int orientation, const DocType::Base& product) const {
    Docs docs;
    for (const auto& item : Media::Store::instance().getTemplateItems())
        collectFrom(*item, orientation, product, docs);
    return docs;
}

void QuickBookStore::setQuickBook(const wxString& reference) {
    m_item = Media::Store::instance().getQuickBookItem(reference);
}

Docs QuickBookStore::collect(int orientation, const DocType::Base&) const {
    const auto book = m_item ? QuickBook::of(*m_item) : nullptr;
    Docs docs = book ? book->getTemplates() : Docs();
    std::erase_if(docs,
                  [orientation](const auto& doc) { return doc->pageFormat.orientation != orientation; });
    return docs;
}

}  // namespace Ov::Template

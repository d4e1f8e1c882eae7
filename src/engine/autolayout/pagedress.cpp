/*
 * Gives the pages of a book the paper and the photo frames that they have in common. Two free
 * functions read the habit from the document, by one shared vote over the frames of its photos.
 * PageDress takes the look from the options: its constructor settles on a style or a product
 * design, and the const methods then apply it to the page they are given. A page with a background
 * has it as object 0, so hasBackground is asked before that object is looked at.
 */
#include "engine/autolayout/pagedress.h"

#include "engine/autolayout/placement.h"
#include "engine/model/doctypes/base.h"
#include "engine/model/doctypes/photoplaces.h"
#include "engine/model/document/covering.h"
#include "engine/model/document/ovdoc.h"
#include "engine/model/objects/ovpicture.h"
#include "engine/model/page/photoplace.h"
#include "engine/templates/quickbook.h"
#include "engine/templates/theme.h"

namespace Ov {

namespace {

// A look without a frame leaves the photos the frames they have, rather than clearing them.
void framePhotos(OvPage& page, const FrameType& frame) {
    if (frame.style != FrameType::none) page.applyFrameTypeToAll(frame);
}

// A photo that fills the page is a background but no paper.
bool hasPaper(const OvPage& page) {
    return page.hasBackground() && !isPhotoAsBackground(*page.getObject(0));
}

/// That of most of those that count, and of so many at least.
FrameType findFrameOfMost(const OvDoc& document, bool (*counts)(const OvPageObject&), int fewest) {
    std::vector<std::pair<FrameType, int>> frames;
    int photos = 0;
    for (int page = 1; page <= document.getNrPages(); ++page) {
        const OvPage& objects = document.getPage(page);
        const bool isOnPaper = hasPaper(objects);
        for (const OvPageObject& object : objects.objects()) {
            if (!counts(object)) continue;
            ++photos;
            // On a page without paper a photo votes for no frame, whatever it has, so many white
            // pages can outvote the framed ones.
            const FrameType frame = isOnPaper ? object.getFrameType() : FrameType();
            auto known = std::ranges::find(frames, frame, &std::pair<FrameType, int>::first);
            if (known == frames.end()) known = frames.insert(known, {frame, 0});
            ++known->second;
        }
    }
    // More than half is needed, so at most one frame can pass: 3 of 5 do, as 6 > 5, but 2 of 4
    // don't. Without any photos the default frame comes back.
    const auto usual = std::ranges::find_if(
        frames, [&](const auto& each) { return 2 * each.second > photos && each.second >= fewest; });
    return usual == frames.end() ? FrameType() : usual->first;
}

}  // namespace

FrameType findUsualFrame(const OvDoc& document) {
    return findFrameOfMost(document, isPhotoOrPlace, 1);
}

FrameType findUsualLine(const OvDoc& document, int page) {
    if (page <= DocType::countCoverPages(document.getDocType()) || !hasPaper(document.getPage(page)))
        return {};
    // Empty places have a vote in findUsualFrame but not here, where they would pass for photos
    // that the user has framed.
    const auto isPhoto = [](const OvPageObject& object) {
        return isPhotoOrPlace(object) && !isEmptyPlace(object);
    };
    const FrameType frame = findFrameOfMost(document, isPhoto, 2);
    return frame.style == FrameType::keyline ? frame : FrameType();
}

PageDress::PageDress(const OvDoc& document, const LayoutOptions& options)
    : m_document(document), m_options(options) {
    const auto* quickBooks = dynamic_cast<const Template::QuickBookStore*>(options.store.get());
    const auto item = quickBooks ? quickBooks->getQuickBookItem() : nullptr;
    if (item) m_style = QuickBook::of(*item);
    const bool byTemplates = options.kind == LayoutOptions::Kind::templates;
    // A style needs a store and a product design needs none, so a run has one of them at most.
    if (byTemplates && !options.store && !options.theme) m_productDesign = findProductDesign();
}

/// One of the product's own templates, if all of them have a background: then every page should.
std::shared_ptr<const Template::Doc> PageDress::findProductDesign() const {
    const DocType::Base& product = m_document.getDocType();
    Template::Docs own = Template::Store().templatesFor(product.getPageFormat().orientation, product);
    std::erase_if(own, [&](const auto& doc) { return !doc->useForAuto || !doc->isDesignOf(product); });
    const auto hasBackground = [](const auto& doc) { return doc->page.hasBackground(); };
    // The test for all holds for an empty list too, so that is ruled out before front().
    return !own.empty() && std::ranges::all_of(own, hasBackground) ? own.front() : nullptr;
}

void PageDress::layOnThemePaper(OvPage& page, int index) const {
    if (!m_options.theme || page.hasBackground()) return;
    const wxString image =
        m_options.theme->getBackgroundFor(m_document.getDocType().getPageFormat().orientation);
    if (image.empty()) return;
    OvPicture background(image, m_document.getPageRect(index).w, false);
    // Without a known size the page is left as it was.
    if (!background.isSizeKnown()) return;
    background.setBackgroundFromPackage(true);
    background.clearText();
    fitBackgroundToPage(background, m_document, index);
    page.insertObjectAtBottom(background);
}

void PageDress::layOnPaper(OvPage& page, int index) const {
    if (!m_style || (page.hasBackground() && isPhotoAsBackground(*page.getObject(0)))) return;
    if (const OvPageObject* background = m_style->getBackground()) page.replaceBackground(*background, index);
}

void PageDress::dressLikeStyle(OvPage& page, int index) const {
    if (!m_style) return;
    layOnPaper(page, index);
    // The frames are put on even where a photo as background has kept the style's paper away.
    framePhotos(page, m_style->getFrameType());
}

void PageDress::dressLikeProduct(OvPage& page, int index) const {
    if (!m_productDesign || page.hasBackground()) return;
    // findProductDesign took the template only with a background, so its object 0 is the paper.
    page.replaceBackground(*m_productDesign->page.getObject(0), index);
    framePhotos(page, m_productDesign->page.getFirstFrameType());
}

}  // namespace Ov

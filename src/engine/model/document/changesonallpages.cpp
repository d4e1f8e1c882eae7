// Changes that go through all pages of the book.
#include "engine/model/doctypes/base.h"
#include "engine/model/doctypes/photoplaces.h"
#include "engine/model/document/framing.h"
#include "engine/model/document/ovdoc.h"
#include "engine/model/document/photocut.h"
#include "engine/model/objects/ovpicture.h"
#include "engine/model/page/pageobjectlist.h"
#include "engine/settings/appsettings.h"

// Page numbers run from 0, the cover, up to and including getNrPages(). Backgrounds keep their
// look, as does whatever can't take a frame.
void OvDoc::applyFrameTypeToAll(const Ov::FrameType& frameType) {
    for (int page = 0; page <= getNrPages(); ++page) {
        for (OvPageObject& object : getPage(page).objects()) {
            if (object.canAddOrDeleteFrame() && !object.isBackground())
                Ov::frameOnPage(*this, page, object, frameType);
        }
    }
}

void OvDoc::enableAutoColourCorrection() {
    for (OvPage& page : m_pages) page.enableAutoColourCorrection();
}

void OvDoc::disableAutoColourCorrection() {
    for (OvPage& page : m_pages) page.disableAutoColourCorrection();
}

void OvDoc::clearCaptions() {
    for (OvPage& page : m_pages) page.clearCaptions();
}

void OvDoc::resetCaptionsFromSource() {
    for (OvPage& page : m_pages) page.resetCaptionsFromSource();
}

// Goes on from the first page after the cover pages until one has an object that needs layout. For
// a product that can't sort the answer is no, whatever its objects say.
bool OvDoc::hasPagesNeedingLayout() const {
    if (!m_docType->canSort()) return false;
    // Without cover pages the search starts at page 1, with two of them at page 3.
    int page = 1 + Ov::DocType::countCoverPages(*m_docType);
    while (page <= getNrPages() && !getPage(page).hasObjectNeedingLayout()) ++page;
    // The loop ends one past the last page if it found none.
    return page <= getNrPages();
}

void OvDoc::clearNeedsLayout() {
    for (OvPage& page : m_pages) page.setNeedsLayout(false);
}

void OvDoc::replaceUserPhotosWithPlaceholders() {
    for (OvPage& page : m_pages) page.replaceUserPhotosWithPlaceholders();
}

void OvDoc::tidyPages(int first, int last, bool asSpreads) {
    const double epsilon = Ov::AppSettings::getInstance().getTidyPageEpsilon();
    if (!asSpreads) {
        for (int page = first; page <= last; ++page) getPage(page).tidy(epsilon);
        return;
    }
    // The first page has to be the left one of a spread: from 2 to 5 the pairs are 2 with 3 and 4
    // with 5. From 2 to 4, page 5 is tidied too, as the partner of 4.
    for (int page = first; page <= last; page += 2) {
        PageObjectList left = getPage(page).getObjects();
        // The last page may have no neighbour; then an empty list stands for it.
        PageObjectList right = page < getNrPages() ? getPage(page + 1).getObjects() : PageObjectList();
        PageObjectList both = PageObjectList::concat(left, right);
        // Pages side by side share their lines, but each keeps its own columns.
        for (PageObjectList* side : {&left, &right}) {
            OvPage::tidyLeftEdges(*side, epsilon);
            OvPage::tidyTopEdges(both, epsilon);
            OvPage::tidyRightEdges(*side, epsilon);
            OvPage::tidyBottomEdges(both, epsilon);
        }
    }
}

// Finds a photo by its location wherever it was placed and answers with the pages it was turned
// on. Twice on page 3 and once on page 7 gives 3 and 7.
std::set<int> OvDoc::applyPhotoRotation(const wxString& location, double degrees) {
    std::set<int> pages;
    for (int i = 0; i <= getNrPages(); ++i) {
        for (OvPageObject& object : getPage(i).objects()) {
            auto* picture = dynamic_cast<OvPicture*>(&object);
            if (!picture || picture->getImageReference().location != location) continue;
            Ov::turnInRoom(*picture, degrees);
            pages.insert(i);
        }
    }
    return pages;
}

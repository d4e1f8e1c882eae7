/*
 * Gives panoramas both pages of a spread while the photos are merely shared out over the pages.
 * spreadPanoramas goes through the book from front to back, and for each left page a Spread
 * decides whether there is a panorama and where the photo beside it can go. That photo has to be
 * moved first, so that the panorama is alone on the left page when layAcrossSpread stretches it
 * over both. Each move changes what the following spreads find on their pages.
 */
#include "engine/newproject/panoramaspreads.h"

#include <algorithm>

#include "engine/media/panorama.h"
#include "engine/model/doctypes/base.h"
#include "engine/model/doctypes/photoplaces.h"
#include "engine/model/document/ovdoc.h"
#include "engine/model/objects/spanned.h"

namespace Ov::StartTab {

namespace {

constexpr double mostCropped = 0.16;  // where a panorama fills the spread

// Takes the shape from the first object's rectangle, so the page must not be empty.
double proportionOf(const OvPage& page) {
    const OvRect photo = page.getObject(0)->getRect();
    return photo.w / photo.h;
}

/// A spread whose photos still lie on its pages as they were shared out: the first one on top.
class Spread {
public:
    Spread(OvDoc& document, int leftPage, int mostPerPage)
        : m_document(document), m_left(leftPage), m_mostPerPage(mostPerPage) {}

    /// False when no photo is wide enough, or the others have nowhere to go.
    bool fillWithPanorama() {
        if (countPhotos(m_left) != 1 || countPhotos(m_left + 1) > 1) return false;
        const bool hasTwo = countPhotos(m_left + 1) == 1;
        // Rather back to a page with one photo: the spread between the panoramas is fuller then.
        if (hasTwo && isPanorama(m_left + 1) && takes(m_left - 1) && countPhotos(m_left - 1) == 1) {
            // The order matters: the left page has to be empty before the panorama comes from the
            // right, because layAcrossSpread takes the first object there.
            move(m_left, m_left - 1);
            move(m_left + 1, m_left);
        } else if (isPanorama(m_left) && (!hasTwo || takes(m_left + 2))) {
            // The next spread's left page then has at least two photos, so it won't get a panorama
            // of its own when the loop reaches it.
            if (hasTwo) move(m_left + 1, m_left + 2);
        } else {
            return false;
        }
        layAcrossSpread(m_document, m_left);
        return true;
    }

private:
    int countPhotos(int page) const { return m_document.getPage(page).countPictures(true, true, true); }
    bool isPanorama(int page) const {
        return Media::isPanorama(proportionOf(m_document.getPage(page)),
                                 m_document.getDocType().getPageFormat());
    }
    bool takes(int page) const {
        // The range is tested before the page is fetched, because the neighbours of the first and
        // last spread can lie on the cover or beyond the end.
        if (page <= DocType::countCoverPages(m_document.getDocType()) || page > m_document.getNrPages())
            return false;
        // An empty page is refused as well as a full one, and so is a page with a photo that
        // already lies over two.
        const int photos = countPhotos(page);
        return photos > 0 && photos < m_mostPerPage && !isSpanned(*m_document.getPage(page).getObject(0));
    }
    void move(int from, int to) {
        OvPage& page = m_document.getPage(from);
        // Keeps the photos in their order, with the first on top: one that goes forward comes
        // before those already there, and one that goes back comes after them, at the bottom.
        if (to > from) {
            m_document.getPage(to).addObject(*page.getObject(0));
        } else {
            m_document.getPage(to).insertObjectAtBottom(*page.getObject(0));
        }
        page.deleteObject(0);
    }

    OvDoc& m_document;
    int m_left;
    int m_mostPerPage;
};

}  // namespace

bool mayHavePanoramas(const DocType::Base& product) {
    return product.canSpanPages() && !product.hasNonPhotoPages();
}

void layAcrossSpread(OvDoc& document, int leftPage) {
    const OvRect page = document.getPageRect(leftPage);
    const double spread = 2 * page.w / page.h, photo = proportionOf(document.getPage(leftPage));
    // The smaller ratio is the share of the photo that stays when it fills the spread. On a spread
    // of 3 to 1, a photo of 2.6 to 1 keeps 0.87 and fills it, while one of 2.4 to 1 keeps 0.8 and
    // stays whole.
    const bool fills = std::min(photo / spread, spread / photo) >= 1 - mostCropped;
    document.spanObject(leftPage, 0, true, false);
    document.getPage(leftPage).placeSpannedPair(0, leftPage, fills);
}

void spreadPanoramas(OvDoc& document, int mostPerPage) {
    const int first = 1 + DocType::countCoverPages(document.getDocType());
    // Stops before the last page, so that a left page always has another one after it.
    for (int page = first; page < document.getNrPages(); ++page) {
        if (document.isLeftPage(page)) Spread(document, page, mostPerPage).fillWithPanorama();
    }
}

}  // namespace Ov::StartTab

/*
 * Chooses a photo for the cover, places it at the bottom of the page's objects and returns the
 * rectangle that is left for the title. The candidates come from the pages and, for products that
 * can't get more pages, also from the folders. Three placements are tried in turn: the whole
 * cover, its right half, and a part of the area above the title. The pages must be filled before,
 * since their photos are read here.
 */
#include "engine/newproject/coverphoto.h"

#include <set>

#include "engine/model/doctypes/base.h"
#include "engine/model/doctypes/photofolderlist.h"
#include "engine/model/document/ovdoc.h"
#include "engine/model/objects/ovpicture.h"
#include "engine/newproject/covertitle.h"
#include "engine/templates/pagearea.h"
#include "engine/templates/photochoice.h"

namespace Ov::StartTab {

namespace {

// On a square cover of 200 mm this gives 154 mm, and a 4:3 photo as wide as the cover needs 150.
constexpr double photoEnd = 0.77;  // of the cover's height: photos of 4:3 stand whole on square ones

/// What the cover can show: photos that a calendar has no month for, then those on the pages, the last one
/// first. Those on page 1 only if there are no others.
std::vector<OvPicture> collectPhotos(OvDoc& document, const std::vector<wxString>& folders) {
    std::vector<OvPicture> photos;
    const auto add = [&](const wxString& location) {
        // The picture has to be made before its size can be asked; one whose size is unknown is
        // taken out again, so each candidate has pixels to compare.
        photos.emplace_back(location, document.getDocType().getPageFormat());
        if (!photos.back().isSizeKnown()) photos.pop_back();
    };
    std::vector<wxString> placed;
    size_t others = 0;
    for (int page = document.getNrPages(); page >= 1; --page) {
        // Page 1 is visited last, so what was found up to now comes from the other pages: the
        // first `others` entries of `placed`.
        if (page == 1) others = placed.size();
        for (const OvPageObject& object : document.getPage(page).objects()) {
            const auto* photo = dynamic_cast<const OvPicture*>(&object);
            if (photo && !photo->isPlaceholder() && !photo->isPackageImage())
                placed.push_back(photo->getImageReference().location);
        }
    }
    if (!document.getDocType().canAddPages()) {
        // Holds the photos of page 1, too, so a folder's photo that is already on any page isn't
        // added as an unused one.
        const std::set<wxString> known(placed.begin(), placed.end());
        for (const wxString& file : PhotoFolderList(folders, PhotoSortOrder::byName).files) {
            if (!known.contains("file://" + file)) add("file://" + file);
        }
    }
    for (size_t i = 0; i < others; ++i) add(placed[i]);
    if (photos.empty()) std::ranges::for_each(placed, add);
    return photos;
}

}  // namespace

OvRect putPhotoOnCover(OvDoc& document, int coverPage, const std::vector<wxString>& folders) {
    const OvRect band = titleBandOf(document, coverPage);
    std::vector<OvPicture> photos = collectPhotos(document, folders);
    if (photos.empty()) return band;
    // Runs parallel to `photos`: the index chosen by size is also the index of the photo.
    std::vector<OvPicture::PixelSize> sizes;
    for (const OvPicture& photo : photos) sizes.push_back(Template::seenPixelsOf(photo));
    const OvRect cover = document.getPageRectRelative(coverPage, true);
    const size_t best = Template::choosePhotoFor(cover, sizes);
    OvPicture& photo = photos[best];
    photo.clearText();
    OvPage& page = document.getPage(coverPage);
    if (Template::fillsWell(sizes[best], cover)) {
        page.insertObjectAtBottom(photo);
        // Index 0 is the photo just inserted at the bottom, so the insertion has to come first.
        page.setObjectBackground(cover, 0);
        return titleFootOf(document, coverPage);
    }

    const OvRect left(cover.x, cover.y, cover.w / 2, cover.h);
    const OvRect right(cover.x + left.w, cover.y, left.w, cover.h);
    const bool fillsHalf = Template::fillsWell(sizes[best], right);
    OvRect place = right;
    if (!fillsHalf) {
        const OvRect above(cover.x, cover.y, cover.w, cover.h * photoEnd);
        place = Template::partFor(sizes[best], above, true);
    }
    photo.fillRectTrimmed(place, true);
    page.insertObjectAtBottom(photo);
    if (fillsHalf) return left;
    const double bottom = place.y + place.h;
    // A photo narrower than the cover leaves the title its usual band. One of full width leaves
    // all below it: if it ends at 150 on a cover 200 high, the title gets 50.
    return place.w < cover.w ? band : OvRect(cover.x, bottom, cover.w, cover.y + cover.h - bottom);
}

}  // namespace Ov::StartTab

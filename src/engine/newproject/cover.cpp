#include "engine/newproject/cover.h"

#include <set>

#include "engine/model/doctypes/base.h"
#include "engine/model/doctypes/photofolderlist.h"
#include "engine/model/document/captionalignment.h"
#include "engine/model/document/ovdoc.h"
#include "engine/model/document/pagearea.h"
#include "engine/model/document/shownpages.h"
#include "engine/model/objects/ovpicture.h"
#include "engine/newproject/covertitle.h"
#include "engine/templates/photochoice.h"
#include "engine/values/rects.h"

namespace Ov::StartTab {

namespace {

// Parts of the cover
constexpr double lowPhoto = 0.45;          // one that is lower leaves room above it, too
constexpr double roomAboveLowPhoto = 0.4;  // of all that it leaves
constexpr double narrowestTitle = 0.27;
constexpr double marginAround = 0.08;
// Beside a photo that has a corner: a narrower strip would look like a mistake.
constexpr double narrowestEmpty = 0.12, widestEmpty = 0.2;
constexpr double sliver = 0.06;  // so little is cut off instead

std::vector<wxString> findPhotosOn(const OvPage& page) {
    std::vector<wxString> photos;
    for (const OvPageObject& object : page.objects()) {
        const auto* photo = dynamic_cast<const OvPicture*>(&object);
        if (photo && !photo->isPlaceholder() && !photo->isPackageImage())
            photos.push_back(photo->getImageReference().location);
    }
    return photos;
}

/// What the cover can show, the best first; what page 1 shows only if there is nothing else.
std::vector<OvPicture> findCandidates(const OvDoc& document, const std::vector<wxString>& folders) {
    const DocType::Base& product = document.getDocType();
    const std::vector<wxString> onFirstPage = findPhotosOn(document.getPage(1));
    std::vector<wxString> placed;
    for (int page = document.getNrPages(); page > 1; --page)
        std::ranges::copy(findPhotosOn(document.getPage(page)), std::back_inserter(placed));

    std::vector<wxString> candidates;
    if (!product.canAddPages()) {
        std::set<wxString> known(placed.begin(), placed.end());
        known.insert(onFirstPage.begin(), onFirstPage.end());
        for (const wxString& file : PhotoFolderList(folders, PhotoSortOrder::byName).files) {
            if (!known.contains("file://" + file)) candidates.push_back("file://" + file);
        }
    }
    std::ranges::copy(placed, std::back_inserter(candidates));
    if (candidates.empty()) candidates = onFirstPage;

    std::vector<OvPicture> photos;
    for (const wxString& location : candidates) {
        photos.emplace_back(location, product.getPageFormat());
        if (!photos.back().isSizeKnown()) photos.pop_back();
    }
    return photos;
}

/// The one that suits the place best.
std::optional<OvPicture> choosePhoto(const OvDoc& document, const std::vector<wxString>& folders,
                                     const OvRect& place) {
    const std::vector<OvPicture> photos = findCandidates(document, folders);
    if (photos.empty()) return {};
    std::vector<OvPicture::PixelSize> sizes;
    for (const OvPicture& photo : photos) sizes.push_back(Template::seenPixelsOf(photo));
    std::optional<OvPicture> chosen = photos[Template::choosePhotoFor(place, sizes)];
    chosen->clearText();
    return chosen;
}

/// The whole photo in the middle of the room, as large as it prints well.
OvRect wholeIn(const OvRect& room, const OvPicture::PixelSize& pixels) {
    const OvRect whole = room.rotatedSize({0, 0, pixels.width, pixels.height}, 0);
    return shrunk(whole, whole, Template::sharpShareOf(pixels, whole));
}

void putPhotoOn(OvDoc& document, int coverPage, OvPicture& photo, const OvRect& place) {
    photo.fillRectTrimmed(place, true);
    alignComingWords(photo, document.getSafeRect(coverPage));
    document.getPage(coverPage).insertObjectAtBottom(photo);
}

/// The whole photo with a margin all around: no machine hits the window's edges exactly, and behind them
/// there would be heads.
void fillWindow(OvDoc& document, int coverPage, const std::vector<wxString>& folders) {
    const OvRect room = PageArea::of(document, coverPage).safe;
    if (auto photo = choosePhoto(document, folders, room))
        putPhotoOn(document, coverPage, *photo, wholeIn(room, Template::seenPixelsOf(*photo)));
}

struct Layout {
    OvRect photo;
    OvRect title;
};

/// The photo goes from the upper edge to the lower one, if it leaves room for a title.
std::optional<Layout> layOutBeside(const OvRect& cover, double proportion) {
    const double left = cover.w - cover.h * proportion;
    if (left < narrowestTitle * cover.w) return {};
    return Layout{{cover.x + left, cover.y, cover.w - left, cover.h}, {cover.x, cover.y, left, cover.h}};
}

OvRect roomBelow(const OvRect& photo, const OvRect& cover) {
    const double bottom = photo.y + photo.h;
    return {photo.x, bottom, photo.w, cover.y + cover.h - bottom};
}

/// The photo has the upper right corner, as on a book whose spine and foot are bound in cloth. A low one lies
/// across the cover.
Layout layOutAbove(const OvRect& cover, const OvRect& above, double proportion) {
    double width = std::min(above.w, above.h * proportion);
    if (width > (1 - sliver) * above.w) width = above.w;
    const double height = std::min(above.h, width / proportion);
    const double top = height < lowPhoto * cover.h ? roomAboveLowPhoto * (above.h - height) : 0;
    const OvRect photo(above.x + above.w - width, above.y + top, width, height);
    return {photo, roomBelow(photo, cover)};
}

/// The photo has a margin all around, and its title below.
Layout layOutInMiddle(const OvRect& seen, const OvRect& above, const OvPicture::PixelSize& pixels) {
    const double margin = marginAround * seen.h;
    const double top = seen.y + margin;
    const OvRect room(seen.x + margin, top, seen.w - 2 * margin, above.y + above.h - top);
    const OvRect photo = wholeIn(room, pixels);
    return {photo, roomBelow({seen.x, photo.y, seen.w, photo.h}, seen)};
}

/// For a photo with so many pixels. The cover has its bleed and what the binding hides, the seen part
/// neither.
Layout layOut(const OvRect& cover, const OvRect& seen, const OvRect& above,
              const OvPicture::PixelSize& pixels) {
    const auto isSharp = [&](const Layout& layout) {
        return Template::sharpShareOf(pixels, layout.photo) == 1;
    };
    const double proportion = pixels.width / pixels.height;
    if (const auto beside = layOutBeside(cover, proportion); beside && isSharp(*beside)) return *beside;
    const Layout large = layOutAbove(cover, above, proportion);
    const double empty = 1 - large.photo.w / cover.w;
    const bool looksMeant = empty == 0 || (empty >= narrowestEmpty && empty <= widestEmpty);
    return looksMeant && isSharp(large) ? large : layOutInMiddle(seen, above, pixels);
}

}  // namespace

void designCover(OvDoc& document, int coverPage, const std::vector<wxString>& folders,
                 const wxString& words) {
    if (findPageWindow(document, coverPage)) return fillWindow(document, coverPage, folders);
    const OvRect cover = document.getPageRectNoFlapRelative(coverPage, true);
    const OvRect above(cover.x, cover.y, cover.w, cover.h - leastTitleHeight(cover));
    auto photo = choosePhoto(document, folders, above);
    if (!photo) return putTitleOnCover(document, coverPage, cover, words);
    const OvRect seen = findSeenFront(document, coverPage);
    const Layout layout = layOut(cover, seen, above, Template::seenPixelsOf(*photo));
    if (!encloses(seen, layout.photo)) {  // half of its frame would be missing
        photo->setFrameType({});
        photo->resetCrop();
    }
    putPhotoOn(document, coverPage, *photo, layout.photo);
    putTitleOnCover(document, coverPage, layout.title, words);
}

}  // namespace Ov::StartTab

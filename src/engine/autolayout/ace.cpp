// The automatic layout of one page: from its objects to plain numbers, and from boxes back to a page.
#include "engine/autolayout/ace.h"

#include <array>

#include "engine/autolayout/acerows.h"
#include "engine/autolayout/pageitem.h"
#include "engine/autolayout/placement.h"
#include "engine/media/imageitem.h"
#include "engine/media/store.h"
#include "engine/model/doctypes/base.h"
#include "engine/model/document/captionroom.h"
#include "engine/model/document/covering.h"
#include "engine/model/document/ovdoc.h"
#include "engine/model/document/pagearea.h"
#include "engine/model/document/photocut.h"
#include "engine/model/objects/exactclass.h"
#include "engine/model/objects/objectroom.h"
#include "engine/model/objects/ovpicture.h"
#include "engine/model/page/photoorder.h"
#include "engine/model/page/photoplace.h"
#include "engine/templates/layoutroom.h"
#include "engine/values/printmeasures.h"
#include "engine/values/rects.h"

namespace Ov {

namespace {

constexpr size_t gridFrom = 9;  // photos
// Share of a cell's side that its box takes; the rest is the gap to the neighbours.
constexpr double cellFill = 0.9;
// 8 points in millimetres, about 2.82, for when the style sheet gives no size.
constexpr double usualCaptionSize = 8 / 72.0 * 25.4;
// Shares of the largest width and height that fit, not of the area: 0.3 covers 0.09 of it.
constexpr std::array<double, 4> singlePhotoShare = {0.6, 0.3, 0.6, 0.9};  // by priority

struct Grid {
    int columns;
    int rows;
};

/// The one nearest to a square, but for the counts that fill an oblong page better.
Grid gridFor(int count, int orientation) {
    // Rows are rounded up: 10 photos get 4 columns and (10 + 3) / 4 = 3 rows. The exceptions below
    // save empty cells: 8 would get 3 by 3, 15 would get 4 by 4, and 21 to 24 would get 5 by 5.
    const int columns = static_cast<int>(std::ceil(std::sqrt(count)));
    Grid grid{columns, (count + columns - 1) / columns};
    if (orientation == PageFormat::square) return grid;
    if (count == 8) grid = {4, 2};
    if (count == 15) grid = {5, 3};
    if (count >= 21 && count <= 24) grid = {6, 4};
    // The grids above are meant for a landscape page, so an upright one swaps columns and rows.
    return orientation == PageFormat::portrait ? Grid{grid.rows, grid.columns} : grid;
}

// Tells what the layout may move from what keeps its place. Objects without width or height stay
// out, because the ratios further down divide by both.
bool isLaidOut(const OvPageObject& object) {
    const OvRect rect = object.getRect();
    return !object.isBackground() && !object.isEmbellishment() && object.getAceFlag() == 0 &&
           !isStaying(object) && rect.w > 0 && rect.h > 0;
}

/// Whether the photo has been turned in a place that was cut for it: an upright strip is left of a wide
/// photo, or the other way round, or what was cut off at its sides is now missing where heads are.
bool isCutForOtherTurn(const OvPicture& photo) {
    constexpr double leastLeft = 0.95;  // of an upright photo by all steps of a layout
    if (hasOwnCrop(photo)) return false;
    const OvRect whole = photo.getStoredRect();
    const OvRect shown = photo.getLocalRect();
    // Negative when one is wide and the other upright: 6 by 4 shown as 3 by 4 gives 2 * -1. A
    // square gives 0 and is no strip.
    const bool isStrip = (whole.w - whole.h) * (shown.w - shown.h) < 0;
    return isStrip || (liesAcross(photo.getRotation()) && shown.w / whole.w < leastLeft);
}

OvPage withWholePhotos(OvPage page) {
    for (OvPageObject& object : page.objects()) {
        auto* photo = asExactly<OvPicture>(object);
        if (!photo || photo->isPlaceholder() || !isLaidOut(*photo) || !isCutForOtherTurn(*photo)) continue;
        // Has to be read before the crop is reset, which changes what is shown.
        const OvRect shown = photo->getLocalRect();
        const OvRect whole = photo->getStoredRect();
        photo->resetCrop();
        // The root, because the area grows with the square of the factor: 3 by 4 shown of 6 by 4
        // gives sqrt(12 / 24), about 0.71.
        photo->scale(std::sqrt(areaOf(shown) / areaOf(whole)));  // as large as before
    }
    return page;
}

/// 0 when the photo can't be read. That is no news for the user here, so the picture isn't asked.
double pixelWidthOf(const OvPicture& picture) {
    // A size that the picture already knows spares the way to the store.
    if (picture.getPixelSize().width > 0) return picture.getPixelSize().width;
    const auto item = Media::Store::instance().getImageItem(picture.getImageReference().location);
    const auto size = item ? item->getPixelSize(Media::Resolution::print) : std::nullopt;
    return size ? size->width : 0;
}

/// A single photo is never small, nor is one of two.
void randomizePriorities(std::vector<AcePhoto>& photos, const RandomSource& random) {
    for (AcePhoto& photo : photos) {
        if (photos.size() == 1) {
            photo.priority = random() % 100 < 50 ? Priority::Medium : Priority::High;
        } else {
            // From three photos on, the dice show 0 to 15: a quarter low, a quarter high, half
            // medium. For two they show 4 to 15, which leaves out low and gives high one time in
            // three.
            const int dice = photos.size() > 2 ? random() % 16 : random() % 12 + 4;
            photo.priority = dice < 4 ? Priority::Low : dice < 8 ? Priority::High : Priority::Medium;
        }
    }
}

double shownArea(const AceLayout& layout) {
    double area = 0;
    for (const AceBox& box : layout) area += areaOf(box.rect);
    return area;
}

/// Of equally frequent ones the widest.
double dominantRatioOf(const std::vector<const OvPageObject*>& photos) {
    constexpr double steps = 1e6;  // scaling blurs the last digits
    // Sorted from wide to narrow, because max_element takes the first of equals.
    std::map<long, int, std::greater<>> counts;
    for (const OvPageObject* photo : photos) {
        ++counts[std::lround(photo->getRect().w / photo->getRect().h * steps)];
    }
    // Needs at least one photo, or there is no element to read; generateLayouts returns before it
    // gets here without any.
    return std::ranges::max_element(counts, {}, [](const auto& entry) { return entry.second; })->first /
           steps;
}

}  // namespace

// Sorts the page's objects into those to be laid out and those that stay. Both lists point into
// m_page, so that page must not change while they are in use.
ACE::ACE(const OvDoc& document, int pageIndex, OvPage page, const OvPage& otherHalf)
    : m_document(document),
      m_pageIndex(pageIndex),
      m_page(withWholePhotos(withPhotosInOrder(std::move(page)))) {
    for (int index : Sort::listOrderOf(m_page)) {
        const OvPageObject* object = m_page.getObject(index);
        (isLaidOut(*object) ? m_photos : m_fixed).push_back(object);
    }
    // Boxes are reckoned from the corner of this room; makePage adds the corner again.
    m_room =
        Template::findRoom(PageArea::of(document, pageIndex), m_page, otherHalf, int(m_photos.size())).safe;
}

// Goes from the simple cases to the costly one: no photo, the grid, a single photo, photos in
// line, and at last the search. False means that the search gave no answer or that the progress
// was cancelled, and m_layouts may then be filled in part.
bool ACE::generateLayouts(const AceOptions& options, LayoutProgress& progress, const RandomSource& random) {
    m_layouts.clear();
    if (m_photos.empty()) {
        // One layout without boxes, so that makePage(0) works here, too, and takes over the fixed
        // objects.
        m_layouts.emplace_back();
        return true;
    }
    if (options.useGrid || (m_photos.size() >= gridFrom && !options.forceSearch)) {
        // The grid doesn't look at the widest good size, so the resolution need not be measured.
        m_layouts.push_back(layoutGrid(measurePhotos(false)));
        return true;
    }

    std::vector<AcePhoto> photos = measurePhotos(options.checkResolution);
    if (photos.size() == 1) {
        if (options.randomize) randomizePriorities(photos, random);
        if (const AceSearchTerms terms = searchTerms(options); terms.freeSizes)
            m_layouts = lineUpPhotos(photos, terms);
        // Also the way out when lining up was tried and found nothing.
        if (m_layouts.empty()) m_layouts.push_back(layoutSingle(photos.front()));
        return true;
    }

    if (options.gridFirst) m_layouts.push_back(layoutGrid(photos));
    // Only after the grid, which thus keeps the photos' own priorities.
    if (options.randomize && options.applyPriorities) randomizePriorities(photos, random);
    const AceSearchTerms terms = searchTerms(options);
    const std::vector<AceLayout> linedUp = lineUpPhotos(photos, terms);
    m_layouts.insert(m_layouts.end(), linedUp.begin(), linedUp.end());
    // Photos in line are enough here; the search is left for when there are none.
    if (options.searchLast && !linedUp.empty()) return !progress.isCancelled();
    const auto found = searchLayouts(photos, terms, progress);
    if (!found) return false;
    for (const AceLayout& layout : *found) {
        // Ends at the first layout whose photos cover too little compared with the first one
        // found; those behind it aren't looked at.
        if (terms.hasChosenSizes() && shownArea(layout) < nearlyBest * shownArea(found->front())) break;
        m_layouts.push_back(layout);
    }
    // The grid comes on top: 5 wanted make 6 with it. Zero or less counts as 1, and the photos in
    // line count among the wanted.
    const size_t wanted = size_t(std::max(1, options.wanted)) + options.gridFirst;
    if (m_layouts.size() > wanted) m_layouts.resize(wanted);
    return true;
}

// Gives one entry for each of m_photos in the same order, since AceBox::photo is an index into
// both. Objects that aren't pictures keep the default priority and width limit.
std::vector<AcePhoto> ACE::measurePhotos(bool checkResolution) const {
    std::vector<AcePhoto> photos;
    for (const OvPageObject* object : m_photos) {
        const OvRect bounds = seenBounds(*object);
        const OvRect framed = object->getFramedRect();
        AcePhoto& photo = photos.emplace_back(bounds.w, bounds.h);
        photo.areaShare = areaOf(framed) / areaOf(bounds);

        const auto* picture = dynamic_cast<const OvPicture*>(object);
        if (!picture) continue;
        if (picture->getPriority() != Priority::Unset) photo.priority = picture->getPriority();
        // An unknown size is 0 and sets no limit.
        if (const double pixels = checkResolution ? pixelWidthOf(*picture) : 0; pixels > 0) {
            // 3000 pixels on 254 mm are 300 dpi. Divided by the lowest good value, that is the
            // factor by which the photo may grow.
            const double dpi = pixels / picture->getStoredRect().w * 25.4;
            photo.widest = seenWidthAt(*picture, dpi / lowestGoodDpi);
        }
    }
    return photos;
}

// Centres the photo in the room. It is taken by value, because its priority may be lowered on the
// way, and the box reports the lowered one.
AceLayout ACE::layoutSingle(AcePhoto photo) const {
    const double filling = std::min(m_room.w / photo.width, m_room.h / photo.height);
    // Worked out anew at each call, as the loop changes the priority.
    const auto factor = [&] { return filling * singlePhotoShare[photo.priority]; };
    // Goes down step by step until the photo is no wider than its pixels allow. At low it stops,
    // even if the photo is still too wide.
    while (photo.width * factor() > photo.widest && photo.priority != Priority::Low) {
        photo.priority = photo.priority == Priority::High ? Priority::Medium : Priority::Low;
    }
    const double width = photo.width * factor();
    const double height = photo.height * factor();
    return {{0, photo.priority, {(m_room.w - width) / 2, (m_room.h - height) / 2, width, height}}};
}

AceLayout ACE::layoutGrid(const std::vector<AcePhoto>& photos) const {
    const int count = static_cast<int>(photos.size());
    const Grid grid = gridFor(count, m_document.getDocType().getPageFormat().orientation);
    // Cells are square, so the tighter direction decides.
    const double cell = std::min(m_room.w / grid.columns, m_room.h / grid.rows);
    // Half a gap is left at the edges: 4 by 2 cells in a room of 200 by 100 are 50 wide, their
    // boxes 45, and the first begins at (200 - 200 + 5) / 2 = 2.5.
    const double left = (m_room.w - grid.columns * cell + (1 - cellFill) * cell) / 2;
    const double top = (m_room.h - grid.rows * cell + (1 - cellFill) * cell) / 2;
    AceLayout layout;
    for (int i = 0; i < count; ++i) {
        // Fills row by row: with 4 columns, photo 5 stands in column 1 of row 1, both counted from
        // 0.
        const OvRect box(left + i % grid.columns * cell, top + i / grid.columns * cell, cellFill * cell,
                         cellFill * cell);
        layout.push_back({i, photos[i].priority, box});
    }
    return layout;
}

AceSearchTerms ACE::searchTerms(const AceOptions& options) const {
    // The gap has room for a caption.
    const TextStyleDef* caption = m_document.getStyleSheet().find("caption");
    const double size = caption ? caption->sizeInMillimetres() : 0;
    // Twice the size of the caption's letters; the usual 2.82 mm give 5.64.
    const double gap = 2 * (size > 0 ? size : usualCaptionSize);
    std::vector<OvRect> words = roomsOfWords(m_page);
    // The search reckons from the room's corner, so the words are moved there as well.
    for (OvRect& text : words) text = movedBy(text, -m_room.x, -m_room.y);
    // The gap between columns follows the photos' shape: at 3 to 2 it is 1.5 * 5.64, about 8.47
    // mm. Random priorities switch free sizes off, and one photo at an odd angle forbids cropping
    // for all.
    return {.roomWidth = m_room.w,
            .roomHeight = m_room.h,
            .horizontalGap = dominantRatioOf(m_photos) * gap,
            .verticalGap = gap,
            .wanted = options.wanted,
            .checkResolution = options.checkResolution,
            .applyPriorities = options.applyPriorities,
            .freeSizes = options.freeSizes && !options.randomize,
            .mayCrop = std::ranges::all_of(m_photos, &OvPageObject::isRightAngleRotation),
            .words = std::move(words)};
}

// Builds a new page in layers from the bottom up: backgrounds, what lies below the photos, the
// photos, and the rest. The rank counts from 0 in the layouts that generateLayouts has left; one
// beyond them makes at() throw.
OvPage ACE::makePage(int rank) const {
    OvPage page;
    // Answers the new page's own object, so later changes leave m_page as it was.
    const auto add = [&page](const OvPageObject& object) -> OvPageObject& {
        return *page.getObject(page.addObject(object));
    };
    for (const OvPageObject* object : m_fixed | std::views::reverse) {
        if (!object->isBackground()) continue;
        OvPageObject& background = add(*object);
        // A background that already covers the page keeps its cut.
        if (!coversPage(background, m_document, m_pageIndex))
            fitBackgroundToPage(background, m_document, m_pageIndex);
    }
    // In the order that they had, whoever got the largest box: nothing overlaps here, and the Sort tab lists
    // them in it.
    AceLayout boxes = m_layouts.at(rank);
    // From the last photo to the first, as the fixed objects are gone through backwards, too.
    std::ranges::sort(boxes, std::greater(), &AceBox::photo);
    const auto liesBelow = [this](const OvPageObject& object) {
        // Asks the old page, because the new one has no photos yet.
        return isStaying(object) || (object.isEmbellishment() && liesUnderPhotos(m_page, object));
    };
    for (const OvPageObject* object : m_fixed | std::views::reverse) {
        if (!object->isBackground() && liesBelow(*object)) add(*object);
    }
    for (const AceBox& box : boxes) {
        OvPageObject& photo = add(*m_photos[box.photo]);
        photo.setPriority(box.priority);
        const OvRect rect(m_room.x + box.rect.x, m_room.y + box.rect.y, box.rect.w, box.rect.h);
        box.isFilled ? giveRoom(photo, rect) : fitWithFrame(photo, rect);
    }
    for (const OvPageObject* object : m_fixed | std::views::reverse) {
        if (!object->isBackground() && !liesBelow(*object)) add(*object);
    }
    // Only now, when all objects are in their places.
    makeRoomForCaptions(page, m_document.getSafeRect(m_pageIndex));
    page.setNeedsLayout(false);
    return page;
}

}  // namespace Ov

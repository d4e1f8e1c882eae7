/*
 * Works out where the number, the user's text and a small photo go inside a day's cell, and moves
 * the objects of a month there. DayLayout measures the three places once, for a cell at the origin
 * with the size of the grid's first one, and its methods merely shift them to a given cell. cellOf
 * ties an object to its row and column. layOutDaysAgain uses this to carry objects over to a month
 * of another size, and ends with keepNamesOffPhotos, which cuts the texts' rooms by the photos
 * that have then reached their final places.
 */
#include "engine/model/calendar/daycells.h"

#include <array>
#include <cmath>
#include <optional>

#include "engine/core/texts.h"
#include "engine/model/calendar/calendarcelltext.h"
#include "engine/model/calendar/calendargrid.h"
#include "engine/model/doctypes/calendarstylepresets.h"
#include "engine/model/objects/exactclass.h"
#include "engine/model/objects/objectroom.h"
#include "engine/model/page/ovpage.h"
#include "engine/platform/fontcatalogue.h"
#include "engine/text/font.h"
#include "engine/text/pagetext.h"
#include "engine/text/stylesheet.h"
#include "engine/values/rects.h"

namespace Ov::PageObjects {
namespace {

constexpr double gap = 0.5;
constexpr double margin = 1;

// An id that the sheet lacks gives a default style, so measuring goes on without it.
TextStyleDef styleOf(const StyleSheet& styles, const wxString& id) {
    const TextStyleDef* style = styles.find(id);
    return style ? *style : TextStyleDef();
}

/// What any number from 1 to 31 can cover of its cell, which lies at the origin.
OvRect dateNumberInk(const CalendarGridStyle& style, const TextStyleDef& numbers, const OvRect& cell) {
    // Turns the layout's pixels into millimetres at the scale of drawn text; each font measure
    // below needs this factor.
    constexpr double drawn = drawnTextScale / TextLayout::pixelsPerMm;
    const Font font = numbers.toOvFont();
    const TextLayout::Ink digits = TextLayout::inkBounds("0123456789", font);
    const double baseline =
        dateNumberTop(style, numbers, cell.h) + drawn * TextLayout::measureFont(font).ascent;
    // Numbers below 20 aren't measured, which relies on a leading 1 being no wider than a 2 or 3.
    double width = 0;
    for (int day = 20; day <= 31; ++day)
        width = std::max(width, drawn * TextLayout::measureWidth(wxString::Format("%d", day), font));
    // The offset is added whatever the alignment, so a right-aligned number needs a negative one
    // to keep off the edge: in a cell 30 wide, a width of 5 and an offset of -1 give x = 24, and
    // the number ends at 29.
    double x = style.dateNumberOffsetX;
    if (style.dateNumberAlign == TextAlignment::right) x += cell.w - width;
    if (style.dateNumberAlign == TextAlignment::centre) x += (cell.w - width) / 2;
    return {x, baseline + drawn * digits.top, width, drawn * (digits.bottom - digits.top)};
}

OvRect squareIn(const OvRect& room, double largest) {
    const double side = std::min({room.w, room.h, largest});
    return {room.x + (room.w - side) / 2, room.y + (room.h - side) / 2, side, side};
}

/// A small photo is a square of half the cell's height, or what there is room for: at the end of the lines
/// below a text's first one, else beside the number, else at the end of the first.
OvRect placeSmallPhoto(const OvRect& cell, const OvRect& number, const OvRect& text, double lineHeight) {
    const double below = text.y + lineHeight + gap;
    const double end = std::min(text.y + text.h, cell.h - margin);
    const bool isNumberBelow = number.y > text.y;
    const double wanted = cell.h / 2;
    const double besideEnd = isNumberBelow ? cell.h - margin : text.y;
    const double besideTop = isNumberBelow ? std::max(below, besideEnd - wanted) : margin;
    const double left = number.x;
    // The free widths on both sides of the number; the photo goes to the wider one, and to the
    // left if they are equal.
    const double right = cell.w - number.x - number.w;
    // Close to its own number: not every design has lines between the days.
    const double sideBeside = std::min({wanted, besideEnd - besideTop, std::max(left, right) - 2 * margin});
    const double side = end - text.y;
    const double sideBelow = std::min(wanted, end - below);
    // In the order of preference. In a cell only 12 high, with the other numbers as above, they
    // allow squares of 2, 3.5 and 6, and the last is taken.
    const std::array<OvRect, 3> rooms{{
        {cell.w - margin - sideBelow, below, sideBelow, end - below},
        {left >= right ? left - margin - sideBeside : cell.w - right + margin, besideTop, sideBeside,
         besideEnd - besideTop},
        {cell.w - margin - side, text.y, side, side},
    }};

    constexpr double largeEnough = 0.65;
    OvRect best;
    for (const OvRect& room : rooms) {
        const OvRect square = squareIn(room, wanted);
        if (square.w > best.w) best = square;
        // A square with 65 percent of the wanted side ends the search, even if a later room would
        // allow a larger one. If none gets that far, the largest is returned.
        if (best.w >= largeEnough * wanted) break;
    }
    return best;
}

struct CellIndex {
    int row;
    int column;
};

/// By its date, and what has none by where it stands.
std::optional<CellIndex> cellOf(const OvPageObject& object, const CalendarGrid& grid) {
    const TagEntry* tag = object.getTagTable().find("Date");
    int32_t day = 0;
    // Only the day counts, not the month: "17/3" gives 17.
    if (tag) stringToInt(tag->value.BeforeFirst('/'), day);
    for (int row = 0; row < grid.nrOfRows; ++row) {
        for (int column = 0; column < grid.nrOfColumns; ++column) {
            const CalendarGrid::Cell cell = grid.getCellRect(row, column);
            // A cell that the month leaves empty has no day and so equals no number, not even 0.
            // Without a tag, the middle of the framed object decides, and one that lies in no cell
            // gets no index.
            if (tag ? cell.day == day : isInside(cell.rect, centreOf(object.getFramedRect())))
                return CellIndex{row, column};
        }
    }
    return {};
}

bool isSame(const OvRect& a, const OvRect& b) {
    constexpr double tolerance = 0.1;
    return std::abs(a.x - b.x) < tolerance && std::abs(a.y - b.y) < tolerance &&
           std::abs(a.w - b.w) < tolerance && std::abs(a.h - b.h) < tolerance;
}

/// What filled its place fills the new one; what the user has moved or sized stands alike in the new cell.
void moveAlong(OvPageObject& object, const OvRect& from, const OvRect& to, const OvRect& cellBefore,
               const OvRect& cell) {
    const OvRect room = roomOf(object);
    if (object.isPlaceholder() || isSame(room, from)) return giveRoom(object, to);
    // Width and height share the scale of the cell's width, so a photo keeps its proportions; only
    // its middle follows the cell's height separately. From a cell of 30 by 20 to one of 36 by 20,
    // a square of 10 around (15, 10) becomes one of 12 around (18, 10).
    const double scale = cell.w / cellBefore.w;
    const Point middle = centreOf(room);
    const double width = room.w * scale;
    const double height = room.h * scale;
    giveRoom(object,
             {cell.x + (middle.x - cellBefore.x) * scale - width / 2,
              cell.y + (middle.y - cellBefore.y) * cell.h / cellBefore.h - height / 2, width, height});
}

/// The largest part of a text's room that a photo leaves: beside it, if words fit there, or above or below
/// it. Where it leaves too little for a line, the line lies on its edge.
OvRect largestBeside(const OvRect& photo, const OvRect& room, double line) {
    const double right = photo.x + photo.w + gap;
    const double bottom = photo.y + photo.h;
    const double roomBottom = room.y + room.h;
    OvRect largest;
    for (const OvRect& part : {OvRect(room.x, room.y, photo.x - gap - room.x, room.h),
                               OvRect(right, room.y, room.x + room.w - right, room.h)}) {
        // A part beside the photo counts only if it is wider than half the room. In a room 29 wide
        // from x = 1, a photo at 19 leaves 17.5 on its left, which is enough.
        if (part.w > room.w / 2 && part.w > largest.w) largest = part;
    }
    const double above = std::max(photo.y - room.y, line);
    const double below = std::max(roomBottom - bottom, line);
    const double height = std::min(std::max(above, below), room.h);
    if (largest.w * largest.h >= room.w * height) return largest;
    // The unraised distances decide here, as both heights may have been raised to that of a line;
    // if they are equal, the text goes above.
    const bool isAbove = photo.y - room.y >= roomBottom - bottom;
    return {room.x, isAbove ? room.y : roomBottom - height, room.w, height};
}

}  // namespace

const CalendarGrid* findGrid(const OvPage& page) {
    for (const OvPageObject& object : page.objects()) {
        if (const auto* grid = asExactly<CalendarGrid>(object)) return grid;
    }
    return nullptr;
}

double standInShift(const TextStyleDef& style) {
    const Font font = style.toOvFont();
    // The face itself is available, whatever the case of its name, so nothing has to move.
    if (FontCatalogue::familyFor(font.face).IsSameAs(font.face, false)) return 0;
    constexpr double usualMiddle = 0.547;
    // The ink's top is negative above the baseline, so half of it leads from the baseline up to
    // the middle of a capital. In a size of 4 mm the usual middle is at 2.188; a face with its own
    // at 2 is moved down by 0.188.
    const double middle = TextLayout::measureFont(font).ascent + TextLayout::inkBounds("H", font).top / 2;
    return usualMiddle * style.sizeInMillimetres() - middle / TextLayout::pixelsPerMm;
}

double dateNumberTop(const CalendarGridStyle& style, const TextStyleDef& numbers, double rowHeight) {
    const double height = numbers.sizeInMillimetres();
    const double shift = standInShift(numbers);
    using enum VerticalAlignment;
    switch (style.dateNumberVerticalAlign) {
        case top:
            return shift + style.dateNumberOffsetY;
        case middle:
            return shift + (rowHeight - height) / 2;
        case bottom:
            // Here a larger offset moves the number up, while with top it moves it down. A row of
            // 20, a size of 4 and an offset of 1 give 14 without a shift.
            return shift + rowHeight - height - 1 - style.dateNumberOffsetY;
        default:
            return shift + 0.5;
    }
}

DayLayout::DayLayout(const CalendarGrid& grid, const StyleSheet& styles) {
    const CalendarGridStyle& style = CalendarStylePresets::find(grid.styleID);
    const OvRect first = grid.getCellRect(0, 0).rect;
    const OvRect cell(0, 0, first.w, first.h);
    m_number = dateNumberInk(style, styleOf(styles, style.dateNumberStyleId), cell);
    // The first row of numbers begins at a whole millimetre.
    const double raised = first.y - std::trunc(first.y);
    // Raising the top and adding the same height keeps the lower edge: with the first row at 32.4,
    // the box reaches 0.4 further up.
    m_number.y -= raised;
    m_number.h += raised;
    const bool isNumberBelow = centreOf(m_number).y > centreOf(cell).y;
    double top = style.getCellTextInset(styles) + margin;
    if (!isNumberBelow) top = std::max(top, m_number.y + m_number.h + gap);
    const double end = isNumberBelow ? m_number.y - margin : cell.h;
    // Where the heading and the number leave nothing, the height is 0 rather than negative.
    m_text = {margin, top, cell.w - margin, std::max(0.0, end - top)};

    const TextLayout::Metrics line = TextLayout::measureFont(styleOf(styles, "para").toOvFont());
    const double lineHeight = (line.ascent + line.descent) * drawnTextScale / TextLayout::pixelsPerMm;
    // Needs m_number and m_text, so it must come after both are set.
    m_smallPhoto = placeSmallPhoto(cell, m_number, m_text, lineHeight);
    m_lineRoom = lineHeight + CalendarCellText::offTheLine;
}

OvRect DayLayout::textIn(const OvRect& cell) const {
    return {cell.x + m_text.x, cell.y + m_text.y, m_text.w, m_text.h};
}

OvRect DayLayout::smallPhotoIn(const OvRect& cell) const {
    return {cell.x + m_smallPhoto.x, cell.y + m_smallPhoto.y, m_smallPhoto.w, m_smallPhoto.h};
}

OvRect DayLayout::numberIn(const OvRect& cell) const {
    return {cell.x + m_number.x, cell.y + m_number.y, m_number.w, m_number.h};
}

bool liesInDays(const OvPage& page, const OvPageObject& object) {
    return std::ranges::any_of(page.objects(), [&](const OvPageObject& other) {
        // Takes every class derived from CalendarObject, whereas findGrid accepts exactly a
        // CalendarGrid.
        const auto* calendar = dynamic_cast<const CalendarObject*>(&other);
        if (!calendar) return false;
        // With the month's name, which a design may have beside them.
        const OvRect days = calendar->getDayArea(), all = calendar->getRect();
        return isInside({all.x, days.y, all.w, days.h}, centreOf(object.getBoundsAt({})));
    });
}

void keepNamesOffPhotos(OvPage& page, const StyleSheet& styles) {
    const CalendarGrid* grid = findGrid(page);
    if (!grid) return;
    const DayLayout layout(*grid, styles);
    std::vector<OvRect> photos;
    for (const OvPageObject& object : page.objects()) {
        // An empty place for a photo takes no room from the text.
        if (object.getObjectType() == ObjectType::smallPhoto && !object.isPlaceholder())
            photos.push_back(object.getFramedRect());
    }
    for (OvPageObject& object : page.objects()) {
        if (!isExactly<CalendarCellText>(object)) continue;
        const auto index = cellOf(object, *grid);
        if (!index) continue;
        // Starts from the full room each time, so a text grows back once its photo has gone. Each
        // photo then cuts what the earlier ones have left.
        OvRect room = layout.textIn(grid->getCellRect(index->row, index->column).rect);
        for (const OvRect& photo : photos) {
            if (overlaps(room, photo)) room = largestBeside(photo, room, layout.lineRoom());
        }
        if (!isSame(object.getRect(), room)) object.setRect(room);
    }
}

void layOutDaysAgain(const OvPage& before, OvPage& page, const StyleSheet& styles) {
    const CalendarGrid* gridBefore = findGrid(before);
    const CalendarGrid* grid = findGrid(page);
    if (!gridBefore || !grid) return;
    const DayLayout layoutBefore(*gridBefore, styles);
    const DayLayout layout(*grid, styles);
    for (int i = 0; i < page.getObjectCount(); ++i) {
        // Both pages must hold matching objects at the same index, as the object at i is replaced
        // by a clone of the former one.
        const OvPageObject& old = *before.getObject(i);
        const bool isText = isExactly<CalendarCellText>(old);
        if (!isText && !isCalendarSlot(old.getObjectType())) continue;
        const auto index = cellOf(old, *gridBefore);
        if (!index) continue;
        const OvRect cellBefore = gridBefore->getCellRect(index->row, index->column).rect;
        // Row and column carry over unchanged, so both grids must show the same month.
        const OvRect cell = grid->getCellRect(index->row, index->column).rect;
        page.setObject(i, old.clone());
        OvPageObject& object = *page.getObject(i);
        if (isText) {
            object.setRect(layout.textIn(cell));
        } else if (old.getObjectType() == ObjectType::smallPhoto) {
            moveAlong(object, layoutBefore.smallPhotoIn(cellBefore), layout.smallPhotoIn(cell), cellBefore,
                      cell);
        } else {
            // Other slots are compared with the whole cell: a photo that filled its day fills the
            // new one.
            moveAlong(object, cellBefore, cell, cellBefore, cell);
        }
    }
    keepNamesOffPhotos(page, styles);
}

}  // namespace Ov::PageObjects

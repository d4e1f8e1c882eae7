// The millimetres of a design. Rows and columns of places with given proportions make a block whose width is
// a linear function of its height. All places may grow a little wider or narrower together: that makes a
// block fill its area. One that is too far from it is centred.
#include "arrange.h"

#include "engine/core/textexception.h"
#include "textkinds.h"

using Ov::PageArea;

namespace {

constexpr double gap = 5;         // has room for a caption
constexpr double slip = 3;        // by so little no gap misses that of the next row, or column
constexpr double inset = 8;       // from the safe rectangle
constexpr double textMargin = 8;  // between photos and a field of texts
constexpr double leastTextWidth = 72;
constexpr double narrowText = 135;  // where a name gets another line; so all recipes beside photos line up
constexpr double leastTextHeight = 66;
constexpr double mostTextHeight = 115;  // below photos; more would leave half a page empty
constexpr double mostPanelWidth = 115;
constexpr double insetWithPanel = 3;  // the lines above texts stay within the safe rectangle
constexpr double lineAbove = 2.5;     // texts that have one
constexpr double longName = 180;      // of a dish, in one line
constexpr double stepsWidth = 1.5;    // by that of ingredients, whose lines are short
constexpr double natural = 0.5;       // of the way from the one to the other
constexpr double forHeads = 0.2;      // the same, where the sides of a photo are cut rather than heads
constexpr double amongTexts = 0.8;    // the same: 3:2 and 3:4, which leave more room

/// How wide a place is by its height.
struct Proportions {
    const char* name;
    double narrowest;
    double widest;
};

constexpr Proportions places[] = {
    {"L", 1.3, 1.55},  // both 4:3 and 3:2 photos suit it
    {"P", 1 / 1.55, 1 / 1.3},
    {"S", 0.96, 1.04},
    {"V", 1.7, 1.85},   // films, 16:9
    {"W", 2, 2.4},      // panoramas
    {"N", 2.7, 3.1},    // narrow ones
    {"T", 0.46, 0.54},  // screens of telephones
};

/// width = slope × height + offset
struct Shape {
    double slope;
    double offset;

    double widthAt(double height) const { return slope * height + offset; }
    double heightAt(double width) const { return (width - offset) / slope; }
};

Shape shapeOf(const Node& node, double stretch) {
    for (const auto& [name, narrowest, widest] : places) {
        if (node.name == name) return {narrowest + (widest - narrowest) * stretch, 0};
    }
    if (node.name != "row" && node.name != "column")
        throw Ov::TextException("\"" + node.name + "\" can't stand here");

    const bool isRow = node.name == "row";
    Shape sum{0, gap * (node.children.size() - 1)};  // of a column: its height by its width
    for (const Node& child : node.children) {
        const TextKind* text = isRow ? nullptr : findTextKind(child.name);
        const Shape shape = text ? Shape{} : shapeOf(child, stretch);
        sum.slope += text ? 0 : isRow ? shape.slope : 1 / shape.slope;
        sum.offset += text ? text->height : isRow ? shape.offset : shape.heightAt(0);
    }
    return isRow ? sum : Shape{1 / sum.slope, sum.heightAt(0)};
}

void divide(const Node& node, double stretch, OvRect rect, std::vector<Part>& parts) {
    if (node.children.empty()) parts.push_back({node.name, rect});
    for (const Node& child : node.children) {
        const TextKind* text = findTextKind(child.name);
        if (node.name == "row") {
            rect.w = shapeOf(child, stretch).widthAt(rect.h);
        } else {
            rect.h = text ? text->height : shapeOf(child, stretch).heightAt(rect.w);
        }
        divide(child, stretch, rect, parts);
        node.name == "row" ? rect.x += rect.w + gap : rect.y += rect.h + gap;
    }
}

OvRect fromEdges(double left, double top, double right, double bottom) {
    return {left, top, right - left, bottom - top};
}

double linedUp(double middle, const std::vector<double>& middlesOfGaps) {
    double sum = 0;
    int count = 0;
    for (const double each : middlesOfGaps) {
        if (std::abs(each - middle) < slip) sum += each, ++count;
    }
    return sum / count;
}

/// Gaps that nearly line up do. The outermost edges count as those of gaps, too.
void lineUpGaps(std::vector<Part>& photos) {
    std::vector<double> across, down;
    for (const auto& [name, rect] : photos) {
        for (const double middle : {rect.x - gap / 2, rect.x + rect.w + gap / 2}) across.push_back(middle);
        for (const double middle : {rect.y - gap / 2, rect.y + rect.h + gap / 2}) down.push_back(middle);
    }
    for (auto& [name, rect] : photos) {
        rect =
            fromEdges(linedUp(rect.x - gap / 2, across) + gap / 2, linedUp(rect.y - gap / 2, down) + gap / 2,
                      linedUp(rect.x + rect.w + gap / 2, across) - gap / 2,
                      linedUp(rect.y + rect.h + gap / 2, down) - gap / 2);
    }
}

/// Texts alone: a column's share the height, a row's the width.
void divideTexts(const Node& node, OvRect rect, std::vector<Part>& parts) {
    if (node.children.empty()) return parts.push_back({node.name, rect});
    const bool isRow = node.name == "row";
    const double space = isRow ? textMargin : gap;
    const double lines = rect.w < narrowText ? 1.5 : 1;
    const auto fixed = [isRow, lines](const Node& child) {
        const TextKind* text = findTextKind(child.name);
        return text && !isRow ? text->height * lines : 0;
    };
    double& length = isRow ? rect.w : rect.h;
    double left = length - space * (node.children.size() - 1);
    for (const Node& child : node.children) left -= fixed(child);
    if (left < 0) throw Ov::TextException("the texts have too little room");
    const double share = left / std::ranges::count(node.children, 0, fixed);
    for (const Node& child : node.children) {
        length = fixed(child) > 0 ? fixed(child) : share;
        divideTexts(child, rect, parts);
        (isRow ? rect.x : rect.y) += length + space;
    }
}

/// Where something of this length starts: at an end that bleeds, else in the middle.
double alignedStart(double start, double room, double length, bool bleedsBefore, bool bleedsAfter) {
    if (bleedsBefore && bleedsAfter && room - length > 0.01)
        throw Ov::TextException("it doesn't reach both edges");
    return start + (room - length) * (bleedsBefore ? 0 : bleedsAfter ? 1 : 0.5);
}

/// Answers the room that the block has taken.
OvRect placePhotos(const Node& tree, const OvRect& area, const wxString& bleed, std::vector<Part>& parts) {
    const auto widthWith = [&](double stretch) { return shapeOf(tree, stretch).widthAt(area.h); };
    const bool isAlone = bleed.empty() && (tree.name == "L" || tree.name == "P");
    // One with room beside it: its sides are free to follow its photos.
    const bool isBand = bleed == "gr" || bleed == "lr" || bleed == "tb" || bleed == "trb";
    double stretch = natural;
    if (!isAlone && widthWith(0) <= area.w && area.w <= widthWith(1)) {
        for (double step = 0.25; step > 1e-9; step /= 2)
            stretch += widthWith(stretch) < area.w ? step : -step;
    } else if (isAlone || isBand) {
        stretch = forHeads;
    }
    OvRect rect = area;
    rect.w = std::min(area.w, widthWith(stretch));
    rect.h = shapeOf(tree, stretch).heightAt(rect.w);
    rect.x = alignedStart(area.x, area.w, rect.w, bleed.find_first_of("lg") != wxString::npos,
                          bleed.Contains("r"));
    rect.y = alignedStart(area.y, area.h, rect.h, bleed.Contains("t"), bleed.Contains("b"));
    std::vector<Part> photos;
    divide(tree, stretch, rect, photos);
    lineUpGaps(photos);
    parts.insert(parts.end(), photos.begin(), photos.end());
    return rect;
}

/// "row(PHOTOS, text(…))" and the like: the photos are as large as the texts allow, and both end on the same
/// lines.
OvRect placeBesideTexts(const Node& tree, const OvRect& area, std::vector<Part>& parts) {
    const bool textsFirst = tree.children.front().name == "text";
    const Node& photos = textsFirst ? tree.children.back() : tree.children.front();
    const Shape shape = shapeOf(photos, natural);
    OvRect photoRect = area;
    OvRect textRect = area;
    if (tree.name == "row") {
        photoRect.w = std::min(shape.widthAt(area.h), area.w - textMargin - leastTextWidth);
        photoRect.h = textRect.h = shape.heightAt(photoRect.w);
        photoRect.y = textRect.y = area.y + (area.h - photoRect.h) / 2;
        textRect.w -= photoRect.w + textMargin;
        textsFirst ? photoRect.x += textRect.w + textMargin : textRect.x += photoRect.w + textMargin;
    } else {
        photoRect.h = std::min(shape.heightAt(area.w), area.h - textMargin - leastTextHeight);
        photoRect.w = textRect.w = shape.widthAt(photoRect.h);
        photoRect.x = textRect.x = area.x + (area.w - photoRect.w) / 2;
        textRect.h = std::min(area.h - photoRect.h - textMargin, mostTextHeight);
        photoRect.y = textRect.y = area.y + (area.h - photoRect.h - textMargin - textRect.h) / 2;
        textsFirst ? photoRect.y += textRect.h + textMargin : textRect.y += photoRect.h + textMargin;
    }
    divide(photos, natural, photoRect, parts);
    divideTexts(textsFirst ? tree.children.front() : tree.children.back(), textRect, parts);
    return area;
}

/// Photos that keep out of the gutter end where the safe rectangle does, or there would be a warning of each.
OvRect withBleed(const OvRect& area, const PageArea& page, const wxString& sides) {
    const auto at = [&](const char* side) { return sides.Contains(side) ? page.bleed : area; };
    const double left = sides.Contains("g") ? page.safe.x : at("l").x;
    return fromEdges(left, at("t").y, at("r").x + at("r").w, at("b").y + at("b").h);
}

/// What is left beside a block that reaches from top to bottom, or else below it.
OvRect beside(const OvRect& area, const OvRect& taken, double margin) {
    if (taken.h > area.h - 0.01) return fromEdges(area.x, area.y, taken.x - margin, area.y + area.h);
    return fromEdges(area.x, taken.y + taken.h + margin, area.x + area.w, area.y + area.h);
}

OvRect shrunk(const OvRect& rect, double x, double y) {
    return {rect.x + x, rect.y + y, rect.w - 2 * x, rect.h - 2 * y};
}

/// The last text is as high as those below the photos of the facing page: their lines meet.
void divideColumnOnPanel(Node column, const OvRect& rect, double foot, std::vector<Part>& parts) {
    const Node last = column.children.back();
    column.children.pop_back();
    divideTexts(column, {rect.x, rect.y, rect.w, rect.h - foot - gap}, parts);
    divideTexts(last, {rect.x, rect.y + rect.h - foot, rect.w, foot}, parts);
}

bool isAmong(const Node& node, const char* name) {
    return node.name == name ||
           std::ranges::any_of(node.children, [name](const Node& child) { return isAmong(child, name); });
}

bool hasTexts(const Node& node) {
    return std::ranges::any_of(textKinds, [&node](const TextKind& kind) { return isAmong(node, kind.name); });
}

/// Texts and photos in columns, which all begin where the lines above texts do.
void divideColumns(const Node& node, OvRect rect, std::vector<Part>& parts) {
    if (!hasTexts(node)) return divide(node, amongTexts, rect, parts);
    if (node.children.empty())
        return parts.push_back({node.name, {rect.x, rect.y + lineAbove, rect.w, rect.h - lineAbove}});
    const bool isRow = node.name == "row";
    const double space = isRow ? textMargin : gap;
    const auto fixed = [&](const Node& child) {
        if (!hasTexts(child)) {
            const Shape shape = shapeOf(child, amongTexts);
            return isRow ? shape.widthAt(rect.h) : shape.heightAt(rect.w);
        }
        if (isRow || child.name != "dish") return 0.0;
        return lineAbove + findTextKind("dish")->height / 2 * std::max(2.0, std::ceil(longName / rect.w));
    };
    const auto shareOf = [&](const Node& child) {
        return fixed(child) > 0 ? 0 : isRow && isAmong(child, "method") ? stepsWidth : 1;
    };
    double& length = isRow ? rect.w : rect.h;
    double left = length - space * (node.children.size() - 1);
    double shares = 0;
    for (const Node& child : node.children) {
        left -= fixed(child);
        shares += shareOf(child);
    }
    if (left < 0) throw Ov::TextException("the texts have too little room");
    for (const Node& child : node.children) {
        length = fixed(child) + left * shareOf(child) / shares;
        divideColumns(child, rect, parts);
        (isRow ? rect.x : rect.y) += length + space;
    }
}

/// Photos at the edges of the area reach these ones.
void reachOut(std::vector<Part>& parts, const OvRect& area, const OvRect& bleed) {
    const auto moved = [](double edge, double from, double to) {
        return std::abs(edge - from) < 0.01 ? to : edge;
    };
    for (auto& [name, rect] : parts) {
        if (name == "panel" || findTextKind(name)) continue;
        rect = fromEdges(moved(rect.x, area.x, bleed.x), moved(rect.y, area.y, bleed.y),
                         moved(rect.x + rect.w, area.x + area.w, bleed.x + bleed.w),
                         moved(rect.y + rect.h, area.y + area.h, bleed.y + bleed.h));
    }
}

/// The texts stand on a panel at the left or at the foot of the page, which shows where they belong as long
/// as nothing is written. The photos have the middle of the rest.
void placeBesidePanel(const Node& tree, const OvRect& area, const PageArea& page, double foot,
                      std::vector<Part>& parts) {
    const bool isAtLeft = tree.name == "row";
    const Node& photos = isAtLeft ? tree.children.back() : tree.children.front();
    const double margin = area.y - page.page.y;
    OvRect texts = area;
    OvRect panel = page.bleed;
    OvRect rest = page.page;
    if (isAtLeft) {
        const double left = area.w - shapeOf(photos, natural).widthAt(area.h) - margin - textMargin;
        texts.w = std::clamp(left, leastTextWidth, mostPanelWidth);
        panel.w = texts.x + texts.w + textMargin - panel.x;
        rest = fromEdges(panel.x + panel.w, rest.y, rest.x + rest.w, rest.y + rest.h);
    } else {
        texts.h = foot;
        texts.y = area.y + area.h - texts.h;
        panel = fromEdges(panel.x, texts.y - textMargin, panel.x + panel.w, panel.y + panel.h);
        rest.h = panel.y - rest.y;
    }
    parts.push_back({"panel", panel});
    placePhotos(photos, shrunk(rest, margin, margin), {}, parts);
    if (isAtLeft) {
        divideColumnOnPanel(tree.children.front(), texts, foot, parts);
    } else {
        divideTexts(tree.children.back(), texts, parts);
    }
}

}  // namespace

std::vector<Part> arrange(const Design& design, const PageArea& page) {
    const wxString panel = optionOf(design.options, "panel");
    const bool hasPanel = !panel.empty();
    const bool isWholePage = hasPanel && !panel.Contains(",");
    const double foot = hasPanel && !isWholePage ? numberOf(panel.AfterFirst(',')) : 0;
    const double margin = hasPanel ? insetWithPanel : inset;
    const OvRect whole = shrunk(page.safe, margin, margin);
    const double less = (1 - numberOf(optionOf(design.options, "size", "100")) / 100) / 2;
    OvRect area = shrunk(whole, whole.w * less, whole.h * less);
    OvRect free = page.bleed;
    std::vector<Part> parts;
    if (isWholePage) parts.push_back({"panel", page.bleed});
    for (const auto& [tree, options] : design.blocks) {
        const wxString bleed = optionOf(options, "bleed");
        OvRect taken = area;
        const bool isBesideTexts =
            tree.children.size() == 2 && std::ranges::count(tree.children, "text", &Node::name) == 1;
        if (tree.name == "text" && isWholePage) {
            divideColumns(tree, area, parts);
            reachOut(parts, area, withBleed(area, page, bleed));
        } else if (tree.name == "text" && hasPanel) {
            parts.push_back({"panel", free});
            divideColumnOnPanel(tree, area, foot, parts);
        } else if (tree.name == "text") {
            divideTexts(tree, area, parts);
        } else if (isBesideTexts && hasPanel) {
            placeBesidePanel(tree, area, page, foot, parts);
        } else if (isBesideTexts) {
            taken = placeBesideTexts(tree, area, parts);
        } else {
            const bool isAboveAnother = bleed.empty() && &tree != &design.blocks.back().tree;
            taken = placePhotos(tree, withBleed(area, page, bleed), isAboveAnother ? "t" : bleed, parts);
        }
        free = beside(page.bleed, taken, 0);
        area = beside(area, taken, bleed.empty() ? gap : whole.y - page.page.y);
    }
    return parts;
}

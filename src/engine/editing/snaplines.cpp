/*
 * Collects the lines that a dragged rectangle can snap to and finds which of them hold it. For
 * each page shown, LinesOfPage writes its lines straight into the two lists of SnapLines, which
 * are then sorted. Snapping tries each axis by itself, and since the first line within reach is
 * taken, not the nearest, the order of the lists decides between lines that are close together.
 */
#include "engine/editing/snaplines.h"

#include "engine/model/doctypes/base.h"
#include "engine/model/document/ovdoc.h"
#include "engine/model/objects/ovpageobject.h"
#include "engine/values/printmeasures.h"

namespace Ov {

namespace {

const OvColour red(255, 0, 0);
const OvColour green(0, 255, 0);
const OvColour blue(0, 0, 255);
const OvColour black(0, 0, 0);

constexpr double reachInPixels = 4;

/// Adds the lines of one page to the two lists.
class LinesOfPage {
public:
    LinesOfPage(const EditedSpread& spread, int page, std::vector<CanvasGuide>& horizontal,
                std::vector<CanvasGuide>& vertical)
        : m_spread(spread),
          m_document(spread.getDocument()),
          m_page(page),
          m_name(wxString::Format("Page %d", page)),
          m_origin(m_document.getMarginOrigin(page)),
          m_horizontal(horizontal),
          m_vertical(vertical) {}

    void addGuides() {
        for (const Guide& guide : m_document.getHorizontalGuides()) {
            // Guides belong either to the inside pages, numbered above 0, or to the cover.
            if (guide.isForPage == (m_page > 0)) across(guide.position, red, "H Guide");
        }
        for (const Guide& guide : m_document.getVerticalGuides()) {
            // On the back cover the sign is turned round: if the margin starts at the origin, a
            // guide at -20 gives a line at 20. A guide at exactly 0 gives no vertical line on any
            // page.
            if (guide.isForPage != (m_page > 0)) continue;
            // The back of a cover has the negative places, counted from its own margin.
            if (m_page < 0 && guide.position < 0)
                down(m_document.getMarginRect(-1, 0).x - m_origin.x - guide.position, red, "V Guide");
            if (m_page >= 0 && guide.position > 0) down(guide.position, red, "V Guide");
        }
    }

    void addSafeAreas() {
        for (const OvRect& area : m_document.getMarginRects(m_page)) {
            // These rectangles are not relative to the margin origin, so it is taken off: with the
            // origin at 10, an area from 10 to 190 gives lines at 0 and 180.
            across(area.y - m_origin.y, green, "Safe Area Top");
            across(area.y + area.h - m_origin.y, green, "Safe Area Bottom");
            down(area.x - m_origin.x, green, "Safe Area Left - " + m_name);
            down(area.x + area.w - m_origin.x, green, "Safe Area Right - " + m_name);
        }
    }

    /// In a spread there is none at the gutter.
    void addBleed() {
        const OvRect area = m_document.getFullPageRectRelative(m_page, true);
        across(area.y, green, "Bleed Top");
        across(area.y + area.h, green, "Bleed Bottom");
        if (m_page == m_spread.getLeftPageIndex()) down(area.x, green, "Bleed Left - " + m_name);
        if (m_page == m_spread.getLastShownPage()) down(area.x + area.w, green, "Bleed Right - " + m_name);
    }

    void addCoverLines() {
        if (m_page > 0) return;
        const DocType::Base& product = m_document.getDocType();
        if (product.getFirstPageNumber() == -1 && m_page < 0)
            down(m_document.getPageRectNoFlapRelative(-1).x - bleed, green, "Flap Folds" + m_name);
        // Here, too, the margin origin has to be taken off: a width of 200 with the origin at 10
        // gives 190, and the line lies the bleed further out.
        if (product.getFirstPageNumber() == -1 && m_page == 0)
            down(m_document.getPageRectNoFlap(0).w - m_origin.x + bleed, black, "Flap Folds" + m_name);
        // The fold lines above don't depend on the wrap-around; the two below mark the edges where
        // back and front face each other.
        if (!product.isCoverWrapAround()) return;
        const OvRect half = m_document.getPageRectRelative(m_page);
        if (m_page < 0) down(half.x + half.w, blue, "Back Cover -1 - right");
        if (m_page == 0) down(half.x, blue, "Front Cover 0 - left");
    }

    void addObjectEdges(bool includeSelected) {
        for (int index = 0; const OvPageObject* object = m_spread.getObject(m_page, index); ++index) {
            // The edges of a tilted object run neither across nor down, so no line could stand for
            // them.
            if (!object->isRightAngleRotation()) continue;
            if (!includeSelected && m_spread.getSelection(m_page).contains(index)) continue;
            // Edges missing from this mask give no line.
            const Edges edges = object->getResizeHandleMask();
            const OvRect rect = object->getQuarterTurnBounds(true);
            const wxString named = m_name + " " + object->getText();
            if (has(edges, Edges::top)) across(rect.y, blue, m_name + " - Top");
            if (has(edges, Edges::bottom)) across(rect.y + rect.h, blue, m_name + " - Bottom");
            if (has(edges, Edges::left)) down(rect.x, blue, named + " - left");
            if (has(edges, Edges::right)) down(rect.x + rect.w, blue, named + " - right");
        }
    }

private:
    void across(double y, const OvColour& colour, const wxString& label) {
        m_horizontal.push_back({m_page, true, y, colour, label});
    }
    void down(double x, const OvColour& colour, const wxString& label) {
        m_vertical.push_back({m_page, false, x, colour, label});
    }

    // The order matters: m_origin is set from m_document, which must be initialised before it. The
    // spread and both lists belong to the caller and have to outlive this object.
    const EditedSpread& m_spread;
    const OvDoc& m_document;
    const int m_page;
    const wxString m_name;
    const Point m_origin;
    std::vector<CanvasGuide>& m_horizontal;
    std::vector<CanvasGuide>& m_vertical;
};

/// Answers the line that holds one of the two edges, and moves the start to where it then lies.
std::optional<CanvasGuide> snapAxis(const std::vector<CanvasGuide>& lines, int page, double& start,
                                    double length, double zoom) {
    // The far edge is tried against all lines before the near one. With a start of 10, a length of
    // 50 and a line at 61 within reach, the start becomes 11.
    for (const double edge : {length, 0.0}) {
        for (const CanvasGuide& line : lines) {
            // An x counts within its own page, so vertical lines of the facing page are passed
            // over.
            if (!(line.horizontal || line.page == page) || !line.isNear(start + edge, zoom)) continue;
            start = line.position - edge;
            return line;
        }
    }
    return {};
}

}  // namespace

bool CanvasGuide::isNear(double coordinate, double zoom) const {
    // Dividing by the zoom turns pixels into millimetres: at 2 pixels a millimetre the reach is 2
    // mm, at 8 it is 0.5 mm.
    return std::abs(coordinate - position) <= reachInPixels / zoom;
}

SnapLines::SnapLines(const EditedSpread& spread, bool guidesShown, bool includeSelected) {
    for (const int page : spread.getShownPages()) {
        LinesOfPage lines(spread, page, m_horizontal, m_vertical);
        if (guidesShown) lines.addGuides();
        lines.addSafeAreas();
        lines.addBleed();
        lines.addCoverLines();
        lines.addObjectEdges(includeSelected);
    }
    // Lines at the same position keep the order in which they were added, so on one page a guide
    // comes before an object's edge.
    std::ranges::stable_sort(m_horizontal, std::less(), &CanvasGuide::position);
    std::ranges::stable_sort(m_vertical, std::greater(), &CanvasGuide::position);
}

SnapLines::Snapped SnapLines::snapToGuides(int page, const OvRect& rect, double zoom) const {
    // An axis on which nothing is near keeps the rectangle's own place.
    Snapped snapped{rect.x, rect.y, {}, {}};
    snapped.vertical = snapAxis(m_vertical, page, snapped.x, rect.w, zoom);
    snapped.horizontal = snapAxis(m_horizontal, page, snapped.y, rect.h, zoom);
    return snapped;
}

}  // namespace Ov

#pragma once

#include <optional>
#include <vector>

#include "engine/model/document/pagearea.h"
#include "engine/values/ovrect.h"

class OvPage;
class OvPageObject;

namespace Ov::Template {

/// The places of a layout, one at least, with the photos that go there. Edges in one line, or on both sides
/// of a gap, move together, so that what lines up goes on doing so.
class PhotoBlock {
public:
    PhotoBlock(const OvPage& layout, const OvPage& page, const PageArea& area);
    /// A page as it is. Its photos can show again what is cut off.
    PhotoBlock(const OvPage& page, const PageArea& area);

    /// What ends at these edges, or next to them, stays there.
    void holdEdgesOf(const OvRect& room);
    /// It gets as high as the photos need, rather than wider or narrower.
    void keepWidth();
    /// Moves lines as long as less is cut off the photos. The block grows no further than `most`.
    void settle(const OvRect& most);
    /// Moves all lines, the outermost to the sides of this rectangle.
    void fill(const OvRect& room);

    enum class Side { left, right };
    struct LevelGap {
        size_t line;
        double middle;
    };
    /// Between photos one above the other at this side, from the top.
    std::vector<LevelGap> levelGapsAt(Side side) const;
    /// False where something beside the photos ends at it, or it would nearly meet another one.
    bool moveLevelGap(const LevelGap& gap, double by);
    /// Until no photo loses more at its top than before the lines moved, if that can be had.
    void narrowToKeepTops();

    void applyTo(OvPage& layout) const;
    /// A mat gets as much smaller or larger as the block, a sticker stays at its corner.
    void takeAlong(OvPageObject& object) const;

    /// The most that a photo loses at its top, as a part of its height.
    double mostOfTops() const;
    /// The same at its sides, as a part of its width, but for what the page's edge cuts off.
    double mostOfSides() const;
    /// No photo loses more at its top than before the lines moved, but for what the page's edge cuts off.
    bool keepsTops() const;
    /// What is cut off, in all. Heads matter most, and much from one photo more than a little from each.
    double loss() const;
    /// The most by which a photo has grown.
    double mostEnlarged() const;

private:
    struct Line {
        double start, end;
        bool stays = false;
        double moved = 0;
        std::optional<size_t> opposite{};  // moves the other way
    };
    using Lines = std::vector<Line>;  // of one direction, in order

    /// Its edges are counted as lines.
    struct Place {
        int index;
        OvRect room;
        double proportion;      // of its photo, or its own
        double frameWidth = 0;  // what it adds, on both sides
        double frameHeight = 0;
        size_t left = 0, right = 0, top = 0, bottom = 0;
    };

    struct Loss {
        double sides, top;
    };

    void findLines();
    static Lines linesOf(std::vector<double> edges);
    /// What stands in the middle beside a larger photo stays there.
    void pairEnds(Lines& lines, size_t Place::*first, size_t Place::*last) const;
    static bool mayMove(const Lines& lines, size_t line);
    static void move(Lines& lines, size_t line, double by);
    static void hold(Lines& lines, double edge);
    static void stretch(Lines& lines, double by);
    static void fill(Lines& lines, double start, double end);
    static bool isWithin(const Lines& lines, double start, double length);
    static double movedWith(const Lines& lines, double edge);

    bool improves(auto move, double step, const OvRect& most);
    /// Photos of different blocks come no nearer to each other than those of one.
    bool keepsGaps(const Lines& lines, size_t Place::*first, size_t Place::*last) const;
    OvRect movedRoom(const Place& place) const;
    static OvRect wholePhoto(const Place& place, const OvRect& room);
    static Loss lossToPlace(const Place& place, const OvRect& room);
    Loss lossOf(const Place& place) const;

    PageArea m_area;
    std::vector<Place> m_places;
    Lines m_across, m_down;
    bool m_keepsHeight = true;
    double m_least = 0;
};

}  // namespace Ov::Template

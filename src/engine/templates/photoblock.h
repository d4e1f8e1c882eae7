#pragma once

#include <vector>

#include "engine/templates/pagearea.h"
#include "engine/values/ovrect.h"

class OvPage;

namespace Ov::Template {

/// The places of a layout, one at least, with the photos that go there. Edges in one line, or on both sides
/// of a gap, move together, so that what lines up goes on doing so.
class PhotoBlock {
public:
    PhotoBlock(const OvPage& layout, const OvPage& page, const PageArea& area);

    /// What ends at these edges, or next to them, stays there.
    void holdEdgesOf(const OvRect& room);
    /// It gets this height, or without one as high as the photos need, rather than wider or narrower.
    void keepWidth(double height);
    /// Moves lines as long as less is cut off the photos. The block grows no further than `most`.
    void settle(const OvRect& most);

    void applyTo(OvPage& layout) const;
    /// How far something that ends here, near one of the block's sides, goes with it.
    double movedAcross(double edge) const;
    /// The most that a photo loses at its top, as a part of its height.
    double mostOfTops() const;

private:
    struct Line {
        double start, end;
        bool stays = false;
        double moved = 0;
    };
    using Lines = std::vector<Line>;  // of one direction, in order

    struct Place {
        int index;
        OvRect room;
        double proportion;                // of its photo, or its own
        size_t left, right, top, bottom;  // lines
    };

    struct Loss {
        double sides, top;
    };

    static Lines linesOf(std::vector<double> edges);
    static void hold(Lines& lines, double edge);
    static void stretch(Lines& lines, double by);
    static bool isWithin(const Lines& lines, double start, double length);

    bool improves(auto move, double step, const OvRect& most);
    /// Photos of different blocks come no nearer to each other than those of one.
    bool keepsGaps(const Lines& lines, size_t Place::*first, size_t Place::*last) const;
    OvRect movedRoom(const Place& place) const;
    Loss lossOf(const Place& place) const;
    double loss() const;

    PageArea m_area;
    std::vector<Place> m_places;
    Lines m_across, m_down;
    bool m_keepsHeight = true;
    double m_least = 0;
};

}  // namespace Ov::Template

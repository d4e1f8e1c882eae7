/*
 * Turns the orientation and size step of a page, both counted from 1, into millimetres, codes,
 * names and mask bits through fixed tables. The lookups check the range first and give an empty or
 * zero result for a number without an entry, while convert throws for an unknown code. Loading
 * repairs both numbers, so that later lookups find an entry.
 */
#include "engine/values/pageformat.h"

#include "engine/core/textexception.h"
#include "engine/core/translation.h"
#include "engine/persist/archivecursor.h"

namespace {

struct Shape {
    const char* code;
    const char* name;
    int width[3];
    int height[3];
};

// By orientation, then by size step
constexpr Shape shapes[] = {
    {"LS", "Landscape", {420, 297, 210}, {297, 210, 148}},
    {"PT", "Portrait", {297, 210, 148}, {420, 297, 210}},
    {"SQ", "Square", {297, 210, 148}, {297, 210, 148}},
};
constexpr const char* sizeNames[] = {"A3", "A4", "A5"};

// One test serves orientations and size steps because both have three entries; a longer table
// needs its own limit.
constexpr bool exists(int step) {
    return step >= 1 && step <= 3;
}

}  // namespace

OvRect PageFormat::getPageSize() const {
    if (!exists(orientation) || !exists(size)) return {};
    const Shape& shape = shapes[orientation - 1];
    return {0, 0, double(shape.width[size - 1]), double(shape.height[size - 1])};
}

OvRect PageFormat::getOffsetPageRect() const {
    const OvRect page = getPageSize();
    return {-15, -15, page.w, page.h};
}

wxString PageFormat::codeOf(int orientation) {
    return exists(orientation) ? shapes[orientation - 1].code : "";
}

int PageFormat::convert(const wxString& code) {
    for (int orientation : {landscape, portrait, square}) {
        // The false switches off case sensitivity, so "pt" gives 2.
        if (code.IsSameAs(codeOf(orientation), false)) return orientation;
    }
    throw Ov::TextException("couldn't convert page format " + code);
}

wxString PageFormat::getOrientationName() const {
    return exists(orientation) ? Ov::translateText(shapes[orientation - 1].name) : wxString();
}

wxString PageFormat::getSizeName() const {
    return exists(size) ? sizeNames[size - 1] : "";
}

int PageFormat::getOrientationMask(int orientation) {
    // Square, 3, gives 4, so landscape and square together make a mask of 5.
    return exists(orientation) ? 1 << (orientation - 1) : 0;
}

void PageFormat::serialize(persist::ArchiveCursor& archive) {
    if (archive.loading()) {
        const PageFormat defaults;
        archive.read("pageFormat", orientation);
        if (!exists(orientation)) orientation = defaults.orientation;
        archive.read("pageSize", size);
        if (!exists(size)) size = defaults.size;
        // Reset before the read, so that an edge this object held earlier can't survive the
        // loading.
        bindingEdge = defaults.bindingEdge;
        archive.read("bindingEdge", bindingEdge, 0, false);
    } else {
        archive.write("pageFormat", orientation);
        archive.write("pageSize", size);
        archive.write("bindingEdge", bindingEdge);
    }
}

/*
 * Turns the bare name of a built-in frame into a reference to the package that holds it.
 * resolvePath asks getPackage, which searches a constant table from top to bottom, and a name the
 * table lacks passes through unchanged. The table alone decides: nothing here checks that a
 * package or a frame exists on disk.
 */
#include "engine/values/standardframecatalogue.h"

#include <algorithm>
#include <iterator>
#include <string_view>
#include <vector>

#include "engine/core/translation.h"

namespace {

// The views point at string literals, which last as long as the program, so no text is copied.
struct Package {
    const char* name;
    std::vector<std::string_view> styles;
};

// Stored names are compared with these byte for byte, so a respelt entry no longer matches what
// files hold. No name stands in two packages; if one did, the first package would win.
const Package packages[] = {
    {"StandardFrames1", {"Aluminium",
                         "Bevel",
                         "Bevelled-Corners",
                         "Black-Borders",
                         "Burnt-Edges",
                         "Burnt-Edges-White",
                         "Canvas",
                         "Drop-Shadow-2",
                         "Drop-Shadow",
                         "Emboss",
                         "Faint",
                         "Light-Edge",
                         "Montage",
                         "Oval",
                         "Paper-Corners",
                         "Polaroid",
                         "Rounded-Corners",
                         "Script",
                         "Soft-Edges",
                         "Soft-Oval",
                         "Soft-Vignette",
                         "Star",
                         "Starburst",
                         "Torn-Edges",
                         "White-Borders",
                         "Wood"}},
    {"StandardFrames2",
     {"Broad-Brush", "Craques", "Droplet", "Frosted-Edges", "Negative-Horizontal", "Negative-Vertical",
      "News-Print", "Ornate", "Postage-Stamp", "Scratched-Black", "Scratched-White", "Sketched", "Stamp",
      "Tape"}},
    {"StandardFrames3",
     {"Drop-Shadow-Sharp",
      "Grunge-White",
      "Grunge-Black",
      "Curling-Corners",
      "Mould-Round-White-Thick",
      "Mould-Round-Chrome-Thick",
      "Mould-Round-Black-Thick",
      "Mould-Round-White-Thin",
      "Mould-Round-Chrome-Thin",
      "Mould-Round-Black-Thin",
      "Clear-Perspex",
      "Torn-Paper-Frame",
      "Torn-Hole",
      "Scrap-Paper",
      "Envelope",
      "Stack2",
      "Stack1",
      "Puzzle1",
      "Puzzle2",
      "Puzzle3"}},
};

}  // namespace

wxString StandardFrameCatalogue::getPackage(const wxString& styleName) {
    const std::string name = styleName.utf8_string();
    const auto package = std::ranges::find_if(
        packages, [&](const Package& entry) { return std::ranges::count(entry.styles, name) > 0; });
    return package != std::end(packages) ? Ov::translateText(package->name) : wxString();
}

wxString StandardFrameCatalogue::resolvePath(const wxString& storedPath) {
    // A reference stays as it is, so resolving a path twice does no harm.
    if (storedPath.StartsWith("pkg://")) return storedPath;
    const wxString package = getPackage(storedPath);
    return package.empty() ? storedPath : "pkg://" + package + "/" + storedPath;
}

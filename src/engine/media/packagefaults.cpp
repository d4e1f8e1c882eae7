/*
 * Compares what a package lists with what is stored in it and returns one line of text for each
 * fault. findFaults starts from the faults that loading left in the package, then goes over the
 * items twice. The first pass gathers their paths, and the second checks references against them,
 * since an item may be named before its own turn comes. Last, files and paths are both cut down by
 * originalOf, and what remains of the files belongs to no item.
 */
#include "engine/media/packagefaults.h"

#include <wx/regex.h>

#include <cmath>
#include <set>

#include "engine/media/embellishmentpackitem.h"
#include "engine/media/frameitem.h"
#include "engine/media/layoutitems.h"
#include "engine/media/package.h"

namespace Ov::Media {
namespace {

/// The file or the frame's folder that a file is a smaller or larger copy of.
wxString originalOf(wxString file) {
    static const wxRegEx copies("(@canvas|@preview|@2x(?=\\.png$)|/(frame|mask)(-[12])?$)", wxRE_ADVANCED);
    copies.ReplaceAll(&file, "");
    return file;
}

/// Frames are also stored at a sixth and a fifteenth of their size, and a pattern shows where it is cut.
wxString faultOf(const FrameItem& frame) {
    // A side of 90 gives 15 at a sixth and 6 at a fifteenth; 100 would give fractions.
    const FrameMiddle middle = frame.getMiddle();
    for (const OvRect& rect : {frame.getInnerRect(), frame.getOuterRect(), middle.rect}) {
        for (const double side : {rect.x, rect.y, rect.w, rect.h, double(middle.pattern)})
            if (std::fmod(side, 30) != 0) return "all numbers must be multiples of 30";
    }
    // A pattern of 0 has to be skipped here, as fmod by 0 is NaN, which differs from 0 and would
    // count as a fault.
    if (middle.pattern > 0 &&
        (std::fmod(middle.rect.w, middle.pattern) != 0 || std::fmod(middle.rect.h, middle.pattern) != 0))
        return "the middle must hold a whole number of patterns";
    return {};
}

}  // namespace

std::vector<wxString> findFaults(const Package& package, const std::vector<wxString>& files) {
    std::vector<wxString> faults = package.faults;
    const wxString own = "pkg://" + package.name + "/";
    std::set<wxString> paths;
    for (const auto& item : package.items) {
        if (item->kind() == Kind::theme) continue;  // names others
        const wxString& path = item->reference().path;
        if (!paths.insert(path).second) faults.push_back("two items have the path \"" + path + "\"");
        // The path of a pack is noted above, but no file is expected for it.
        if (item->kind() == Kind::embellishmentPack) continue;
        if (!package.file->hasEntry(item->isFrame() ? path + "/frame" : path))
            faults.push_back("there is no file for the item \"" + path + "\"");
        if (const auto frame = std::dynamic_pointer_cast<const FrameItem>(item))
            if (const wxString fault = faultOf(*frame); !fault.empty())
                faults.push_back("frame \"" + path + "\": " + fault);
    }

    // References to other packages pass unchecked. The slash that ends "own" keeps a package "ab"
    // from being taken for "a".
    const auto checkNamed = [&](const wxString& reference) {
        wxString path;
        if (reference.StartsWith(own, &path) && !paths.contains(path))
            faults.push_back("\"" + path + "\" is named, but no item");
    };
    for (const auto& item : package.items) {
        if (const auto pack = std::dynamic_pointer_cast<const EmbellishmentPackItem>(item))
            for (const wxString& reference : pack->getItems()) checkNamed(reference);
        if (const auto book = std::dynamic_pointer_cast<const StreamQuickBookItem>(item))
            checkNamed(book->previewImage);
    }

    // As a set it reports a picture and its copies once.
    std::set<wxString> unnamed;
    for (const wxString& file : files) unnamed.insert(originalOf(file));
    unnamed.erase("meta.xml");
    for (const wxString& path : paths) unnamed.erase(originalOf(path));
    for (const wxString& file : unnamed) faults.push_back("no item names the file \"" + file + "\"");
    return faults;
}

}  // namespace Ov::Media

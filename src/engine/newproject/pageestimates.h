#pragma once

#include "engine/script/scriptengine.h"

class OvDoc;
namespace Ov::DocType {
class Base;
}

namespace Ov::StartTab {

// What the start tab foretells of a filling. Texts come translated. A most number of pages below 0 is no
// limit.

/// With between so many photos on each, in a book without such limits.
int estimatePages(int photos, int minPerPage, int maxPerPage);

struct PageCount {
    int pages = 0;
    int fillable = 0;  ///< what the photos suffice for, with the cover that lies among the pages
};
/// In the chosen style; without one, with a page for each photo and two or three for a panorama.
PageCount countPages(const Script::Engine& engine, const std::vector<wxString>& folders, int photos,
                     const DocType::Base& product);
/// With between so many photos on each.
PageCount countPages(int photos, int minPerPage, int maxPerPage, const DocType::Base& product);
/// How many photos the pages take that the new project comes with, but for the weeks of a diary.
int countReadyPlaces(const OvDoc& document, const std::vector<wxString>& folders);
/// Whether the pages may not suffice with so few photos on each.
bool exceedsPages(int photos, int perPage, int mostPages);

/// "Result: 100 photos on about 35 pages", and how many of these stay empty.
wxString describeResult(int photos, const PageCount& count);
wxString describeExcess(int photos, int mostPages);
/// "Result: 12 of 60 photos, one in each place"
wxString describePlaces(int photos, int places);
/// "pages with about 5 photos per page"
wxString describePhotosPerPage(int photos, int pages, int mostPerPage);

}  // namespace Ov::StartTab

// What the commands that add, delete and move pages refuse, what they ask, and which pages they take. All
// texts come translated.
#pragma once

#include <wx/string.h>

#include <optional>
#include <vector>

class OvDoc;

namespace Ov {

/// Inner pages, both ends included.
struct PageRange {
    bool operator==(const PageRange&) const = default;
    int count() const { return last - first + 1; }

    int first;
    int last;
};

struct Refusal {
    wxString title;
    wxString text;
};
/// Nothing when it may be done.
using Verdict = std::optional<Refusal>;

/// Without a text nothing is asked and the one choice holds. With a text, one choice is taken with OK; of
/// several each has its label.
template <class Outcome>
struct PageQuestion {
    struct Choice {
        wxString label;
        Outcome outcome;
    };

    wxString text;
    std::vector<Choice> choices;
};

bool mayAddPages(const OvDoc& document);
bool mayDeletePages(const OvDoc& document, int currentPage);
bool mayMovePages(const OvDoc& document, int currentPage);

// What the dialogs offer at first
/// The page, or its whole spread where pages go in pairs or a photo holds them together.
PageRange proposeRange(const OvDoc& document, int currentPage);
int proposeTarget(const OvDoc& document, int currentPage);
int proposeCount(const OvDoc& document, bool facingView);

// Whether the user's entries make sense. An entry that is no number is given as -1.
Verdict checkInsertionEntries(const OvDoc& document, int count, int target);
Verdict checkDeletionEntries(const OvDoc& document, PageRange pages);
Verdict checkMoveEntries(const OvDoc& document, PageRange pages, int target);

// Adding
Verdict checkPageLimit(const OvDoc& document, int count);
/// The facing view adds a whole spread, or one page when only that fits.
int countForNewPageAtEnd(const OvDoc& document, bool facingView);
Verdict checkInsertion(const OvDoc& document, int target);
/// How many pages after all; an odd number would part the photos over two pages further on.
PageQuestion<int> askInsertion(const OvDoc& document, int count, int target);

// Deleting. What the user chooses has to be checked again.
Verdict checkDeletion(const OvDoc& document, PageRange pages);
PageQuestion<PageRange> askDeletion(const OvDoc& document, PageRange pages);

Verdict checkMove(const OvDoc& document, PageRange pages, int target);
/// The pages that go along with them, so that no photo is parted.
PageQuestion<PageRange> askMove(const OvDoc& document, PageRange pages);
/// Into the product with this type name.
Verdict checkConversion(const OvDoc& document, const wxString& typeName);

}  // namespace Ov

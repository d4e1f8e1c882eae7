// What can be wrong with a template for the photos of a page, and how much it counts.
#pragma once

#include <wx/string.h>

#include <vector>

namespace Ov::Template {

struct Fault {
    const char* name;  ///< as the log tells it
    double weight;
};

// For these photos
inline constexpr Fault cutsMuch{"cuts much off a photo", 15};
inline constexpr Fault cutsTops{"cuts heads", 200};       // times the part of the height
inline constexpr Fault printsCoarse{"has few dots", 20};  // times the part by which the photos must shrink

inline constexpr Fault ignoresSizes{"a photo isn't as large as wanted", 25};

// For what the user has written there
inline constexpr Fault hidesWords{"lies under the user's words", 40};  // half of it where it hides few

// For this product, and this style
inline constexpr Fault isNotTheProducts{"made for other products", 30};
inline constexpr Fault isOverStylesEdge{"reaches the edge", 25};  // repeating many pages costs less

// By itself
inline constexpr Fault leavesSideBlank{"leaves a side blank", 25};
inline constexpr Fault leavesStrip{"leaves a strip at the spine", 10};
inline constexpr Fault hasStamps{"has stamps", 4};  // for each halving of the smallest photo
inline constexpr Fault wastesRoom{"wastes room", 6};

// Beside the pages before it
inline constexpr Fault repeats{"repeats a page", 6};  // the page before; less for each further one
inline constexpr Fault missesLargePhoto{"no large photo for long", 4};
inline constexpr Fault meetsFacing{"photos meet in the fold", 14};   // without the gap that others have
inline constexpr Fault isUnlikeFacing{"unlike the facing page", 3};  // for each doubling of the photos
inline constexpr Fault nearlyLinesUp{"nearly as high as the facing page", 6};

/// What counts against one template. Less than 1 between two of them doesn't matter.
class Faults {
public:
    void add(const Fault& fault, double times = 1);
    double sum() const;
    /// "has stamps 2.5, repeats a page 6.0", the worst first; empty without any.
    wxString getText() const;

private:
    struct Found {
        const char* name;
        double points;
    };
    std::vector<Found> m_found;
};

}  // namespace Ov::Template

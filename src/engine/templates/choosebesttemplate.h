#pragma once

#include <cstdlib>
#include <optional>

#include "engine/model/document/pagearea.h"
#include "engine/templates/pagestory.h"
#include "engine/templates/store.h"
#include "engine/values/randomsource.h"

namespace Ov::Template {

struct Choice {
    double threshold = 0;  ///< the part of a photo that may be cut off, on average
    bool mirror = false;
    bool skipQuickPages = false;
    bool keepOffEdges = false;            ///< of the page, as the style does that the photos are to match
    std::vector<const OvPage*> before{};  ///< the pages that lead up to this one, the nearest first
    RandomSource random = std::rand;
};

/// A page in its new layout, and why it got that one.
struct Fitted {
    OvPage page{};
    PageStory story{};
};

/// A photo of the layout lies over an edge of the page.
bool reachesBleed(const OvPage& layout, const PageArea& area);

/// The page, which is to stand at this index of the document, in one of the store's templates for automatic
/// use that suit its photos; nothing when none suits them. Among those that go well with the pages before it
/// the lot decides. Photos with few pixels stay so small that they print well. Written texts stay. Any
/// thread: it asks the document for its measures only.
std::optional<Fitted> chooseBestTemplate(const StoreBase& store, const OvPage& page, const OvDoc& document,
                                         int index, const Choice& choice);

}  // namespace Ov::Template

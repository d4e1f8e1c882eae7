#include "engine/templates/choosebesttemplate.h"

#include <cstdlib>

#include "engine/model/doctypes/base.h"
#include "engine/model/document/ovdoc.h"
#include "engine/templates/pairing.h"

namespace Ov::Template {

namespace {

/// The mean alone would let one upright photo among four into a wide place.
constexpr double worstLoss = 0.3;

bool suits(const Doc& doc, const OvPage& page, const PageArea& target, double threshold) {
    OvPage layout = doc.page;
    moveToArea(layout, doc.area, target);
    const std::vector<Pair> pairs = pairPhotosWithPlaces(page, layout);
    double sum = 0;
    for (const Pair& pair : pairs) {
        if (pair.loss > worstLoss) return false;
        sum += pair.loss;
    }
    return sum <= threshold * pairs.size();
}

}  // namespace

std::optional<OvPage> chooseBestTemplate(const StoreBase& store, const OvPage& page, const OvDoc& document,
                                         int index, const Choice& choice) {
    const DocType::Base& product = document.getDocType();
    const PageArea target = PageArea::of(document, index);
    const int count = page.countPlaceholders();
    Docs candidates = store.templatesFor(product.getPageFormat().orientation, product);
    std::erase_if(candidates, [&](const auto& doc) {
        return !doc->useForAuto || (choice.skipQuickPages && doc->quickPage) ||
               doc->countPhotoPlaces() != count || !suits(*doc, page, target, choice.threshold);
    });
    if (candidates.empty()) return std::nullopt;

    Doc chosen = *candidates[std::rand() % candidates.size()];
    if (choice.mirror) chosen.mirror();
    return chosen.applyToPage(page, target, false);
}

}  // namespace Ov::Template

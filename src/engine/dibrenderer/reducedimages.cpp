/*
 * Halves pictures step by step until they suit the width at which they are drawn, and keeps the
 * steps for those drawn repeatedly.
 */
#include "engine/dibrenderer/reducedimages.h"

#include "engine/image/halving.h"

namespace Ov {

std::shared_ptr<const Image> ReducedImages::get(const std::shared_ptr<const Image>& image,
                                                double drawnWidth) {
    const size_t count = countHalvings(image->width(), image->height(), drawnWidth);
    if (count == 0) return image;
    // The key is a weak pointer compared by owner: it doesn't keep the picture alive, and a new
    // picture at the same address isn't mistaken for the old one.
    Copies& copies = m_copies[image];
    copies.used = true;
    // Only missing steps are made: with one half at hand and three wanted, two are added.
    while (copies.halves.size() < count) {
        const Image& last = copies.halves.empty() ? *image : *copies.halves.back();
        copies.halves.push_back(std::make_shared<Image>(halve(last)));
    }
    return copies.halves[count - 1];
}

void ReducedImages::forgetUnused() {
    std::erase_if(m_copies, [](const auto& entry) { return !entry.second.used; });
    // Clearing the marks after the removal gives each survivor until the next call to be asked for
    // again.
    for (auto& [image, copies] : m_copies) copies.used = false;
}

std::unique_ptr<Image> ReducedImages::reduce(const Image& image, double drawnWidth) {
    std::unique_ptr<Image> reduced;
    for (int count = countHalvings(image.width(), image.height(), drawnWidth); count > 0; --count)
        reduced = std::make_unique<Image>(halve(reduced ? *reduced : image));
    return reduced;
}

}  // namespace Ov

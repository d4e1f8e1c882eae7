#pragma once

#include <vector>

class OvPage;

namespace Ov::Template {

/// A photo of a page and the place in a layout that it goes to, by their indexes.
struct Pair {
    int photo;
    int place;
    double loss;  ///< the part of the photo that is cut off there
};

/// Places by their indexes, line by line and each line from left to right.
void sortAsRead(std::vector<int>& objects, const OvPage& page);

/// Pairs as many as there are of both: the widest photo goes to the widest place; of like ones those that the
/// user wants larger get the larger places, and the others keep their order. Photos count as in photoorder.h,
/// places as one reads. The answer is in the photos' order.
std::vector<Pair> pairPhotosWithPlaces(const OvPage& page, const OvPage& layout);

}  // namespace Ov::Template

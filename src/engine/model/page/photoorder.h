// Which photo of a page is the first. Lists and layouts take them from the top down, and layouts leave them
// so. A photo that somebody adds has to lie on top, where it can be seen, but comes after the others all the
// same: it gets a number. Those without one come first.
#pragma once

#include <vector>

class OvPage;
class OvPageObject;

namespace Ov {

bool hasPhotoNumber(const OvPageObject& photo);
/// For the next photo that is added.
long getNextPhotoNumber(const OvPage& page);
/// For each object of another page that comes to this one, photos in the order that they had.
std::vector<long> getPhotoNumbersOn(const OvPage& page, const OvPage& other);
/// 0 takes it away. Other objects than photos and their places get none.
void setPhotoNumber(OvPageObject& object, long number);
/// The photo comes in the other one's place.
void takePhotoNumber(OvPageObject& photo, const OvPageObject& other);
void exchangePhotoNumbers(OvPageObject& a, OvPageObject& b);

/// The page's objects from the bottom to the top, if its photos lay in their order, the first one on top.
/// Whatever lies between them keeps its level.
std::vector<int> getLevelsInOrder(const OvPage& page);
/// They lie so, and need no numbers.
OvPage withPhotosInOrder(OvPage page);

}  // namespace Ov

/*
 * Defaults for products without automatic filling: nothing is placed and no photo slots are
 * counted.
 */
#include "model/doctypes/base.h"

namespace Ov::DocType {

void Base::autoFill(const Texts&) const {}

void Base::addPhotosToDocument(const Texts&, int, int, int) const {}

int Base::countPhotoSlotsInFolder(const Texts&) const {
    return 0;
}

}  // namespace Ov::DocType

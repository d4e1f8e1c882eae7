/*
 * Makes a new book through newDocument(), letting derived books decide on the cover's decoration.
 */
#include "engine/model/doctypes/photobook.h"

#include "engine/model/document/ovdoc.h"

namespace Ov::DocType {

std::unique_ptr<OvDoc> Photobook::createDocument() const {
    return newDocument(startsWithDecoratedCover());
}

}  // namespace Ov::DocType

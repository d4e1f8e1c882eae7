/*
 * Makes a photobook's new document, passing on whether its cover starts decorated.
 */
#include "model/doctypes/photobook.h"

#include "model/ovdoc.h"

namespace Ov::DocType {

std::unique_ptr<OvDoc> Photobook::createDocument() const {
    return newDocument(startsWithDecoratedCover());
}

}  // namespace Ov::DocType

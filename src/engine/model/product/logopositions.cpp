/*
 * Turns the words for four logo places into numbers; a word outside the list throws.
 */
#include "engine/model/product/logopositions.h"

#include "engine/core/xmlnode.h"
#include "engine/model/product/exception.h"

namespace {

int32_t readPosition(const Ov::XmlNode& element, const char* name) {
    const wxString text = element.getAttribute(name);
    int32_t position = 0;
    // The order of the words is the encoding: "Middle" passes "top" and returns 1, as case is
    // ignored.
    for (const char* word : {"top", "middle", "bottom"}) {
        if (text.IsSameAs(word, false)) return position;
        ++position;
    }
    throw Ov::Model::Product::Exception("unknown logo position");
}

}  // namespace

LogoPositions LogoPositions::read(const Ov::XmlNode& element) {
    // The values must follow the order of the fields in the class.
    return {readPosition(element, "onBackCover"), readPosition(element, "onBackFlap"),
            readPosition(element, "onFrontFlap"), readPosition(element, "onBackPage")};
}

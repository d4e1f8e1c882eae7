/*
 * Finds the style behind a name through StyleSheet::current, and archives the name alone.
 */
#include "engine/text/textstyleid.h"

#include "engine/persist/archivecursor.h"
#include "engine/text/stylesheet.h"

namespace Ov {

const TextStyleDef& TextStyleId::getStyle() const {
    // Static because a reference to it is returned. It serves when there is no current sheet as
    // well as when the sheet lacks the name.
    static const TextStyleDef missing;
    const StyleSheet* sheet = StyleSheet::current();
    const TextStyleDef* style = sheet ? sheet->find(styleID) : nullptr;
    return style ? *style : missing;
}

std::unique_ptr<TextStyleBase> TextStyleId::clone() const {
    return std::make_unique<TextStyleId>(*this);
}

void TextStyleId::serialize(persist::ArchiveCursor& archive) {
    if (archive.loading())
        archive.readObject("styleID", styleID);
    else
        archive.writeObject("styleID", styleID);
}

}  // namespace Ov

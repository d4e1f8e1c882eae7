/*
 * Copies and archives a style that belongs to one text object, and renames its face.
 */
#include "engine/text/textstylecustom.h"

#include "engine/persist/archivecursor.h"

namespace Ov {

std::unique_ptr<TextStyleBase> TextStyleCustom::clone() const {
    return std::make_unique<TextStyleCustom>(*this);
}

void TextStyleCustom::serialize(persist::ArchiveCursor& archive) {
    if (archive.loading())
        archive.readObject("textStyle", style_);
    else
        archive.writeObject("textStyle", style_);
}

void TextStyleCustom::replaceFace(const std::map<wxString, wxString>& newNames) {
    const auto found = newNames.find(style_.face);
    // The face is looked up once and the result not again, so a map that swaps two faces works in
    // one call.
    if (found != newNames.end()) style_.face = found->second;
}

}  // namespace Ov

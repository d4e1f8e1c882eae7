/*
 * Holds the settings for page numbers, builds a page's label from them and moves them to and from
 * an archive. Positions are stored as integers but shown by translated names, and one table serves
 * the lookup both ways.
 */
#include "engine/model/document/pagenumber.h"

#include "engine/model/objects/elementtext.h"
#include "engine/persist/archivecursor.h"
#include "engine/settings/translate.h"

namespace Ov::PageObjects {

// Indexed by the value of PageNumberPosition, so the order here must follow the enum.
static constexpr const char* positionNames[] = {"Bottom corner", "Top corner", "Bottom centre", "Top centre"};

PageNumber::PageNumber(bool allowed, bool enabled, const TextStyleDef& textStyle, PageNumberPosition position,
                       const wxString& preText, const wxString& postText)
    : allowed(allowed),
      position(position),
      enabled(enabled),
      textStyle(textStyle),
      preText(preText),
      postText(postText) {}

wxString PageNumber::formatLabel(int pageNumber) const {
    // Both spaces stay when the texts are empty: page 7 then gives " 7 ".
    return wxString::Format("%s %d %s", preText, pageNumber, postText);
}

wxString PageNumber::getPositionName() const {
    // Unsigned, a negative position becomes huge, so one comparison rejects it as well as 4 and
    // above.
    const auto index = static_cast<size_t>(position);
    return index < std::size(positionNames) ? translate(positionNames[index]) : wxString();
}

// A name that matches no translation, such as one from another language, gives the bottom corner.
PageNumberPosition PageNumber::positionFromName(const wxString& name) {
    for (size_t i = 0; i < std::size(positionNames); ++i) {
        if (translate(positionNames[i]) == name) return static_cast<PageNumberPosition>(i);
    }
    return PageNumberPosition::BottomCorner;
}

void PageNumber::serialize(persist::ArchiveCursor& archive) {
    // Loading first resets the object, so no former setting outlives it.
    if (archive.loading()) {
        *this = PageNumber();
        int32_t storedPosition = 0;
        archive.read("allowed", allowed, 0, false);
        archive.read("position", storedPosition, 0, false);
        position = static_cast<PageNumberPosition>(storedPosition);
        archive.read("enabled", enabled, 0, false);
        archive.readObject("textStyle", textStyle);
        preText = readElementText(archive, "preText");
        postText = readElementText(archive, "postText");
    } else {
        archive.write("allowed", allowed);
        archive.write("position", static_cast<int32_t>(position));
        archive.write("enabled", enabled);
        archive.writeObject("textStyle", textStyle);
        writeElementText(archive, "preText", preText);
        writeElementText(archive, "postText", postText);
    }
}

}  // namespace Ov::PageObjects

/*
 * Keeps a document's styles by their ids, filled from the built-in lists or from an archive. A
 * product's own styles are added after the common ones and so replace those with the same id. Code
 * that has only a style's name gets to the sheet through current, which calls the function given
 * to setCurrentSheet.
 */
#include "engine/text/stylesheet.h"

#include <vector>

#include "engine/persist/archivecursor.h"
#include "engine/text/builtinstyles.h"
#include "engine/text/fontmap.h"

namespace {

StyleSheet::CurrentSheet currentSheet = nullptr;

}  // namespace

StyleSheet::StyleSheet(Product product) {
    const wxString usualFace = Ov::defaultFace();
    const auto add = [&](const BuiltInStyle& style) {
        TextStyleDef& added = styles_[style.id] = TextStyleDef(
            style.id, style.name, style.face ? wxString(style.face) : usualFace, style.size,
            style.displayOrder, style.alignment, style.includeInDialog, style.flags, style.colour);
        if (!added.isFaceInstalled()) added.face = usualFace;
    };
    for (const auto& style : commonStyles()) add(style);
    for (const auto& style : builtInStyles(product)) add(style);
}

const TextStyleDef* StyleSheet::find(const wxString& id) const {
    const auto found = styles_.find(id);
    return found == styles_.end() ? nullptr : &found->second;
}

void StyleSheet::serialize(persist::ArchiveCursor& archive) {
    std::vector<TextStyleDef> list;
    if (!archive.loading()) {
        // The ids aren't written separately: loading takes them from each style's styleID.
        for (const auto& [id, style] : styles_) list.push_back(style);
        persist::xml_serialize(archive, "styles", list.begin(), list.end());
        return;
    }
    persist::xml_serialize(archive, "styles", std::back_inserter(list));
    const wxString usualFace = Ov::defaultFace();
    for (auto& style : list) {
        // The user chose the faces of the others, and is told when one is missing.
        if (!style.includeInDialog && !style.isFaceInstalled()) style.face = usualFace;
        // Replaces the style of the same id; styles that the archive doesn't name stay in the
        // sheet.
        styles_[style.styleID] = style;
    }
    // These orders win over the archived ones, so they have to follow the loop. getStyle adds any
    // of the four that is missing.
    getStyle("title").displayOrder = 100;
    getStyle("para").displayOrder = 110;
    getStyle("caption").displayOrder = 120;
    getStyle("spine").displayOrder = 130;
}

void StyleSheet::setCurrentSheet(CurrentSheet source) {
    currentSheet = source;
}

StyleSheet* StyleSheet::current() {
    return currentSheet ? currentSheet() : nullptr;
}

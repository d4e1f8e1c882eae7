// The faces and styles that the font dialog offers.
#include <wx/regex.h>

#include <algorithm>

#include "app/dialogs/text/fontdialog.h"
#include "engine/platform/fontcatalogue.h"
#include "engine/settings/appsettings.h"
#include "engine/text/fontweight.h"

namespace Ov {

namespace {

// The member pointer serves as the projection, so one search does for faces and styles. The first
// match wins.
template <class Entry>
int indexOf(const std::vector<Entry>& entries, wxString Entry::*field, const wxString& text) {
    const auto found = std::ranges::find(entries, text, field);
    return found == entries.end() ? -1 : int(found - entries.begin());
}

}  // namespace

// Bold with a slant becomes "Bold Italic", but Regular becomes plain "Italic". parse() has to undo
// just this, so change the two together.
FontDialog::StyleEntry FontDialog::StyleEntry::fromWeight(const wxString& weightName, bool italic) {
    if (!italic) return {weightName, weightName, false};
    return {weightName == "Regular" ? wxString("Italic") : weightName + " Italic", weightName, true};
}

FontDialog::StyleEntry FontDialog::StyleEntry::parse(const wxString& text) {
    // The space belongs to the ending: "Bold Italic" gives "Bold", while a lone "Italic" doesn't
    // match and is read as Regular by the next line.
    if (wxString weight; text.EndsWith(" Italic", &weight)) return {{}, weight, true};
    if (text == "Italic") return {{}, "Regular", true};
    return {{}, text, false};
}

FontDialog::Faces FontDialog::listFaces() {
    const std::set<wxString> skipped = AppSettings::getInstance().getFontSkipList();
    Faces faces;
    for (const wxString& name : FontCatalogue::faces()) {
        if (!name.StartsWith("@") && !skipped.contains(name)) faces.push_back({name, name});
    }
    std::ranges::sort(faces, faceLess);
    return faces;
}

void FontDialog::removeExcluded(Faces& faces, const FontRewriteRules& rules) {
    for (const FontRewriteRule& rule : rules) {
        if (!rule.excludes()) continue;
        const wxRegEx pattern(rule.pattern);
        // A rule whose pattern doesn't compile is passed over, and the other rules still apply.
        if (!pattern.IsValid()) continue;
        // The pattern may match anywhere in the name: "Arial" without anchors takes out "Arial
        // Black" too.
        std::erase_if(faces, [&](const FaceEntry& face) { return pattern.Matches(face.faceName); });
    }
}

FontDialog::Styles FontDialog::listStyles(const FaceEntry& face) {
    Styles styles;
    for (const FontCatalogue::Variant& variant : FontCatalogue::variants(face.displayName)) {
        const StyleEntry entry = StyleEntry::fromWeight(fontWeightName(variant.weight), variant.italic);
        // Variants with the same weight name and slant would give rows that look alike, so only
        // the first is kept.
        if (std::ranges::find(styles, entry) == styles.end()) styles.push_back(entry);
    }
    return styles;
}

int FontDialog::findFace(const Faces& faces, const wxString& text) {
    return indexOf(faces, &FaceEntry::displayName, text);
}

int FontDialog::findStyle(const Styles& styles, const wxString& text) {
    return indexOf(styles, &StyleEntry::displayText, text);
}

bool FontDialog::faceLess(const FaceEntry& first, const FaceEntry& second) {
    // Compares character codes, not by the rules of a language: "Zapf" comes before "arial".
    return first.displayName.ToStdWstring() < second.displayName.ToStdWstring();
}

}  // namespace Ov

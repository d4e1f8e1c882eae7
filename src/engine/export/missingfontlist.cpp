/*
 * Finds the fonts that a document uses but the system lacks, and puts another face in their place.
 * checkFonts clears the list and has checkPage fill it page by page; replaceMissingFonts later
 * goes back to the noted places by page and index. The document's pages and objects must therefore
 * keep their order between the two.
 */
#include "engine/export/missingfontlist.h"

#include "engine/model/document/ovdoc.h"
#include "engine/model/document/pagewords.h"
#include "engine/model/objects/ovpageobject.h"
#include "engine/model/progress.h"
#include "engine/settings/translate.h"
#include "engine/text/textstyleid.h"

namespace Ov {
namespace {

const TextStyleId* namedStyleOf(const OvPageObject& object) {
    return dynamic_cast<const TextStyleId*>(&object.getTextStyle());
}

/// None for the styles that users can't choose.
const TextStyleDef* styleToCheck(const OvPageObject& object, const OvDoc& document) {
    const TextStyleId* named = namedStyleOf(object);
    if (!named) return &object.getTextStyle().getStyle();
    // Null when the sheet has no style of that ID; such an object is passed over.
    const TextStyleDef* style = document.getStyleSheet().find(named->styleID);
    return style && style->includeInDialog ? style : nullptr;
}

}  // namespace

void MissingFontList::checkFonts(const OvDoc& document, int firstPage, int lastPage) {
    if (firstPage == -1) firstPage = 0;
    if (lastPage == -1) lastPage = document.getNrPages();
    clear();
    runWithProgress(translate("Checking fonts"), [&](Progress& progress) {
        progress.setRange(lastPage - firstPage + 1);
        for (int page = firstPage; page <= lastPage; ++page) {
            checkPage(document, page);
            progress.step();
        }
    });
}

void MissingFontList::checkPage(const OvDoc& document, int page) {
    int index = 0;
    for (const OvPageObject& object : document.getPage(page).objects()) {
        const TextStyleDef* style = styleToCheck(object, document);
        // The set takes each place once, even if the page is checked again.
        if (style && !style->isFaceInstalled()) (*this)[style->face].emplace(page, index);
        // Counts skipped objects too, because getObject needs the position among all objects of
        // the page.
        ++index;
    }
}

void MissingFontList::replaceMissingFonts(const wxString& face, OvDoc& document) const {
    for (const auto& [missing, places] : *this) {
        for (const auto& [page, index] : places) {
            OvPageObject& object = *document.getPage(page).getObject(index);
            if (const TextStyleId* named = namedStyleOf(object)) {
                // The style in the sheet is changed, not the object. Several places can lead to
                // the same style, and setting it again does no harm.
                TextStyleDef& style = document.getStyleSheet().getStyle(named->styleID);
                style.face = face;
                style.isPostscriptFontName = false;
            } else {
                // Only the missing face is exchanged; other faces in this object's own style
                // aren't named here.
                object.replaceFaces({{missing, face}});
            }
        }
    }
    measureWords(document);  // the new letters may be higher or wider
}

}  // namespace Ov

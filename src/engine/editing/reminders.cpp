/*
 * Shows notices through the view of the spread, each under a key by which it can be silenced. The
 * replace and swap notices share a key and most of their text, the edge warning picks its words by
 * what lies too close, and the cover notice depends on the product's page numbering. The functions
 * return nothing, so callers don't learn whether a notice was shown.
 */
#include "engine/editing/reminders.h"

#include "engine/editing/captionwarning.h"
#include "engine/model/doctypes/base.h"
#include "engine/model/document/onpage.h"
#include "engine/model/document/ovdoc.h"
#include "engine/model/objects/ovpageobject.h"
#include "engine/settings/translate.h"

namespace Ov {

namespace {

void remind(const EditedSpread& spread, const wxString& title, const wxString& key, const wxString& text) {
    // Title and text are translated here, so callers pass them in English; the key goes on as it
    // is.
    spread.getView().remind(translate(title), key, translate(text));
}

/// Silencing one of the two silences both.
void remindOfReplaceMode(const EditedSpread& spread, const wxString& firstSentence) {
    // The first sentence is joined on before translation, so translate() gets two different whole
    // messages, and a change to the shared part alters both.
    remind(spread, "Replace mode", "/Canvas/ReplaceDontAsk",
           firstSentence +
               "\n\nThis feature can be enabled and disabled by using the Replace Mode feature in the Edit "
               "menu, and the alternate behaviour can be accessed by pressing the Alt key when dragging and "
               "dropping photos.");
}

}  // namespace

void confirmReplaceMode(const EditedSpread& spread) {
    remindOfReplaceMode(spread, "This will replace the existing image with the one you are dragging.");
}

void confirmSwapMode(const EditedSpread& spread) {
    remindOfReplaceMode(spread, "This will swap the existing image with the one you are dragging.");
}

void warnObjectsNearEdge(const EditedSpread& spread, int page) {
    const OvDoc& document = spread.getDocument();
    for (const PlacedObject& placed : spread.getSelected(page)) {
        const OvPageObject& object = *placed.object;
        if (!isCloseToEdge(document, page, object)) continue;
        if (isOnlyCaptionClose(document, object, page)) {
            // Returning ends the loop, so one call gives one notice at most, however many objects
            // are too close.
            return remind(
                spread, "Caption has no room", "/Canvas/CaptionHasNoRoomDontAsk",
                "The words below this photo reach the edge of the page, where they may be cut off, or "
                "lie on another photo.\n\nMake the photo smaller or move it away, write fewer words, or "
                "choose smaller letters.");
        }
        // The object's own words go straight to the view, without the translate() step of
        // remind().
        return spread.getView().remind(object.getEdgeWarningTitle(), "/Canvas/DragCloseToEdgeDontAsk",
                                       object.getEdgeWarningText());
    }
}

void remindOfCoverBackground(const EditedSpread& spread, int page) {
    // With a first page number of -1, pages -1 and 0 go on to the notice and page 1 returns.
    if (page > 0 || spread.getDocument().getDocType().getFirstPageNumber() >= 0) return;
    remind(spread, "Cover background", "/DontRemindOfUseBkgButton",
           "A background fills only the side of the cover that you put it on.\n\nTo colour the whole cover "
           "with its spine, use the Background button above the page.");
}

}  // namespace Ov

/*
 * Turns the current selection into the rows of a context menu. The selection on the shown pages is
 * first condensed into a set of facts, the facts choose and filter a table of rows, and the
 * constructor appends the result to the menu. A selected background leads to one table, anything
 * else to the other. The facts are a snapshot, so a menu doesn't follow later changes of the
 * selection. Rows carry command identifiers and carry out nothing themselves.
 */
#include "app/layout/canvaspopupmenu.h"

#include "app/widgets/arrangerows.h"
#include "app/widgets/commandid.h"
#include "app/widgets/menurows.h"
#include "engine/editing/arranging.h"
#include "engine/editing/queries.h"
#include "engine/model/doctypes/base.h"
#include "engine/model/document/ovdoc.h"
#include "engine/settings/appsettings.h"

namespace Ov {

namespace {

using namespace CommandId;
using namespace Rows;
using Facts = CanvasPopupMenu::Facts;

// Little here depends on what else is selected: only creator mode and the cover decide on rows.
// The separator shares the lock menu's condition, so it doesn't stand at the top alone.
MenuRows backgroundRows(const Facts& facts, bool isCreator) {
    return {
        shownIf(isCreator, subMenu("Lock", lockMenu,
                                   {
                                       check("Lock select", lockSelect),
                                       check("Lock copy", lockCopy),
                                       check("Lock delete", lockDelete),
                                       check("Lock crop", lockCrop),
                                       check("Lock moving cropped area", lockMovingCroppedArea),
                                       check("Lock effects", lockEffects),
                                       check("Lock layers", lockLayers),
                                       check("Lock set or clear background", lockSetOrClearBackground),
                                       check("Lock Add or Delete Frame", lockAddOrDeleteFrame),
                                   })),
        separatorIf(isCreator),
        item("Pre&view fullscreen", previewFullscreen),
        separator,
        item("Set cover background colour", coverBackgroundColour, facts.isOnCover),
        item("Clear background", clearBackgroundImage),
        separator,
        item("&Apply last frame\tCtrl+J", applyLastFrame),
        item("&Clear frame", clearFrame),
        item("Select &all\tCtrl+A", selectAll),
        item("D&eselect all\tCtrl+D", deselectAll),
        separator,
        item("&Paste\tCtrl+V", wxID_PASTE),
    };
}

// The first five rows suit every kind of object, the rest depend on what is selected. A text box
// alone gets seven rows, the five and those for text and font. An embellishment alone gets twelve.
MenuRows lockRows(const Facts& facts) {
    // Photos and placeholders share the rows about frames, replacing and placeholders;
    // embellishments only share those for pictures in general.
    const bool isSlot = facts.hasPhoto || facts.hasPlaceholder;
    const bool isPicture = isSlot || facts.hasEmbellishment;
    return {
        check("Lock select", lockSelect),
        check("Lock copy", lockCopy),
        check("Lock delete", lockDelete),
        check("Lock move", lockMove),
        check("Lock resize", lockResize),
        shownIf(isPicture, check("Lock crop", lockCrop)),
        shownIf(isPicture, check("Lock moving cropped area", lockMovingCroppedArea)),
        shownIf(isPicture, check("Lock rotate", lockRotate)),
        shownIf(isPicture, check("Lock effects", lockEffects)),
        shownIf(isPicture, check("Lock layers", lockLayers)),
        shownIf(isPicture, check("Lock span pages", lockSpanPages)),
        shownIf(isPicture, check("Lock set or clear background", lockSetOrClearBackground)),
        shownIf(isSlot, check("Lock add or delete frame", lockAddOrDeleteFrame)),
        shownIf(isSlot, check("Lock replacemode", lockReplacemode)),
        shownIf(isSlot, check("never delete placeholder", neverDeletePlaceholder)),
        shownIf(isSlot, check("Lock always delete placeholder", lockAlwaysDeletePlaceholder)),
        shownIf(isSlot || facts.hasText, check("Lock Text", lockText)),
        shownIf(isSlot || facts.hasText, check("Lock Font", lockFont)),
    };
}

// Conditions hold if any selected object meets them, so a photo selected with a text box brings
// the rows of both. Each separator repeats the condition of the rows it closes off or opens, to
// avoid two in a row.
MenuRows objectRows(const Facts& facts, bool isCreator) {
    const bool hasImage = facts.hasPhoto || facts.hasEmbellishment;
    const bool hasPicture = hasImage || facts.hasPlaceholder;
    // A photo counts as well as a text box, so the rows for text style are offered for it too.
    const bool hasWords = facts.hasPhoto || facts.hasText;
    const bool hasLocks = isCreator && (hasPicture || facts.hasText);
    // With nothing selected, only cut, copy, paste and delete remain, and on the cover the row for
    // its colour with a separator.
    const bool hasAny = facts.count > 0;
    // For a text box alone, editing, aligning, spacing and text style show, but not layers, sizes
    // or clearing the rotation, which need a picture.
    return {
        shownIf(hasLocks, subMenu("Lock", lockMenu, lockRows(facts))),
        separatorIf(hasLocks),
        shownIf(facts.hasPhoto, check("Auto Enhanced", enhanced)),
        separatorIf(facts.hasPhoto),
        item("Edit text...", CommandId::editText, facts.hasText),
        separatorIf(facts.hasText),
        item("Pre&view fullscreen", previewFullscreen, hasImage),
        separatorIf(hasImage),
        shownIf(hasPicture, layersSubMenu()),
        shownIf(hasAny, relativeAlignSubMenu()),
        shownIf(hasAny, alignToPageSubMenu()),
        shownIf(hasAny && hasPicture, sizeToSubMenu()),
        shownIf(hasAny, spacingSubMenu()),
        separatorIf(hasImage),
        shownIf(facts.hasPhoto, check("Span pages", spanPages)),
        item("Set cover background colour", coverBackgroundColour, facts.isOnCover),
        item("Set photo as background", setAsBackground, hasImage),
        separatorIf(hasWords),
        shownIf(hasWords, subMenu("Text &style", selectStyleMenu, textStyleRows())),
        shownIf(hasAny && hasWords, subMenu("Text &alignment", textAlignmentMenu, textAlignmentRows())),
        separatorIf(hasPicture),
        item("Clear &cropping", CommandId::clearCropping, hasImage),
        shownIf(hasPicture,
                edit("&Clear rotation", resetRotation, selectionHasRotation, turnSelection, 0.0, false)),
        item("&Clear frame", clearFrame, facts.hasPhoto || facts.hasPlaceholder),
        separatorIf(hasAny || facts.isOnCover),
        item("Cu&t\tCtrl+X", wxID_CUT),
        item("&Copy\tCtrl+C", wxID_COPY),
        item("&Paste\tCtrl+V", wxID_PASTE),
        item("&Delete\tDel", wxID_CLEAR),
    };
}

}  // namespace

Facts CanvasPopupMenu::describe(const EditedSpread& spread) {
    Facts facts;
    // Indices below 0 count as cover too. A product that disables the cover background button
    // makes this false even there, which hides the colour row in both tables.
    facts.isOnCover = spread.getCurrentPageIndex() <= 0 &&
                      !spread.getDocument().getDocType().disablesCoverBackgroundButton();
    // Both pages of a spread add to the same facts. Two photos on the left and a text on the right
    // give a count of 3, with hasPhoto and hasText both set.
    for (const int index : spread.getShownPages()) {
        const IndexSet& selection = spread.getSelection(index);
        const OvPage& page = spread.getPage(index);
        facts.count += selection.size();
        facts.hasText |= selection.anyText(page);
        facts.hasPhoto |= selection.anyPhoto(page);
        facts.hasPlaceholder |= selection.anyPlaceholder(page);
        facts.hasBackground |= selection.anyBackground(page);
        facts.hasEmbellishment |= selection.anyEmbellishment(page);
    }
    return facts;
}

MenuRows CanvasPopupMenu::rows(const Facts& facts) {
    const bool isCreator = AppSettings::getInstance().getCreatorMode();
    // A background goes before everything else: selected along with photos, it still brings its
    // own table, without the rows for photos.
    return facts.hasBackground ? backgroundRows(facts, isCreator) : objectRows(facts, isCreator);
}

CanvasPopupMenu::CanvasPopupMenu(const Facts& facts) {
    appendRows(*this, rows(facts));
}

}  // namespace Ov

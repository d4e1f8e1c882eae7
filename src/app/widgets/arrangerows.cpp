/*
 * Describes menus as lists of rows, each joining a label to a command id and often to a condition
 * on the EditedSpread and the edit to run. The conditions are handed over as functions, not as
 * answers, so that they can be asked again when the selection has changed. layoutRows puts the
 * whole menu together from the sub-menu functions, which build new rows at each call and keep no
 * state, so that several menus can use them. The text rows at the end carry ids alone and begin
 * disabled.
 */
#include "app/widgets/arrangerows.h"

#include "app/widgets/commandid.h"
#include "engine/commands/editactions.h"
#include "engine/editing/aligning.h"
#include "engine/editing/arranging.h"
#include "engine/editing/filling.h"
#include "engine/editing/queries.h"
#include "engine/editing/sizing.h"
#include "engine/editing/spacing.h"
#include "engine/model/doctypes/base.h"
#include "engine/model/document/ovdoc.h"

namespace Ov {

using namespace CommandId;
using namespace Rows;

namespace {

bool canAlignToEachOther(const EditedSpread& spread) {
    // A single page doesn't show where the other half of a photo would go.
    return hasSeveralMovableSelected(spread) &&
           (spread.isCurrentPageSpread() || !selectionHasSpanned(spread));
}

// Returns the condition for one filling instead of an answer. The filling is captured by value,
// because the condition is called after this function has returned.
MenuEdit::Condition canFillOrFit(Filling filling) {
    return [filling](const EditedSpread& spread) {
        return spread.getDocument().getDocType().canSizeObjects() && isOnePicturePerSelectedPage(spread) &&
               canFillWithSelection(spread, filling);
    };
}

// The count and the exclusions are separate tests: two pictures pass, but two pictures and a text
// fail, although two resizable objects are still among them. One spanned object rules the
// selection out in the same way.
bool canSizeToEachOther(const EditedSpread& spread) {
    return spread.getDocument().getDocType().canSizeObjects() && countSelectedResizable(spread) >= 2 &&
           (selectionHasPicture(spread) || selectionHasPlaceholder(spread)) && !selectionHasText(spread) &&
           !selectionHasSpanned(spread);
}

// Decides whether the "Size to" sub-menu is offered, so it joins the conditions of its two groups
// of rows. Of the fillings it asks about fitSafeArea alone; each row still tests its own.
bool canSize(const EditedSpread& spread) {
    return canFillOrFit(Filling::fitSafeArea)(spread) || canSizeToEachOther(spread);
}

bool canCloseGaps(const EditedSpread& spread) {
    return hasMoreMoveUnlockedThan(spread, 1);
}

// True from three objects on: two have a single gap between them, and there is no other to make it
// equal to.
bool canEvenGaps(const EditedSpread& spread) {
    return hasMoreMoveUnlockedThan(spread, 2);
}

bool canSnapAll(const EditedSpread& spread) {
    return countMovableUnspannedOnShownPages(spread) > 1;
}

// Page 0 is refused if the document's cover wraps around; later pages pass the second test
// whatever the document's type is.
bool canMirror(const EditedSpread& spread) {
    return currentPageHasAlignable(spread) &&
           (spread.getCurrentPageIndex() > 0 || !spread.getDocument().getDocType().isCoverWrapAround());
}

}  // namespace

// Rows made with item carry an id but no condition or function; those made with edit carry both.
// Mirror layout names its id and its function in full, because the bare name could not tell the
// one in CommandId from the one in Ov.
MenuRows layoutRows() {
    return {
        withIcon("snap-all", edit("&Snap all\tCtrl+T", snapAll, canSnapAll, tidyShownPages)),
        separator,
        subMenu("Rotate", rotateMenu,
                {
                    withIcon("rotate-left", item("Rotate 90° &left\tCtrl+[", rotateLeft)),
                    withIcon("rotate-right", item("Rotate 90° &right\tCtrl+]", rotateRight)),
                    item("Rotate 1° left\tCtrl+Shift+[", rotateLeftFinely),
                    item("Rotate 1° right\tCtrl+Shift+]", rotateRightFinely),
                }),
        layersSubMenu(),
        relativeAlignSubMenu(),
        alignToPageSubMenu(),
        sizeToSubMenu(),
        spacingSubMenu(),
        separator,
        withIcon("background", item("Set as background", setAsBackground)),
        item("Clear background image", clearBackgroundImage),
        separator,
        withIcon("mirror",
                 edit("Mirror layout\tCtrl+M", CommandId::mirrorLayout, canMirror, Ov::mirrorLayout)),
    };
}

// The using enum brings the steps into this scope, where they hide the command ids of the same
// names. The ids therefore need their CommandId prefix, while a bare bringToFront is the step that
// changeLayers gets.
MenuRow layersSubMenu() {
    using enum Layering;
    const auto layer = [](const char* label, int id, const char* icon, auto isPossible, Layering step) {
        return withIcon(icon, edit(label, id, isPossible, changeLayers, step));
    };
    const auto up = selectionCanBringForward;
    const auto down = selectionCanChangeLayer;
    const MenuRows rows{
        layer("Bring to front\tCtrl+Shift+.", CommandId::bringToFront, "layer-front", up, bringToFront),
        layer("Bring forward\tCtrl+.", CommandId::bringForward, "layer-forward", up, bringForward),
        layer("Send backward\tCtrl+,", CommandId::sendBackward, "layer-backward", down, sendBackward),
        layer("Send to back\tCtrl+Shift+,", CommandId::sendToBack, "layer-back", down, sendToBack),
    };
    return possibleIf(up, subMenu("Layers", layersMenu, rows));
}

MenuRow relativeAlignSubMenu() {
    using To = RelativeAlignment;
    const auto align = [](const char* label, int id, const char* icon, To alignment) {
        return withIcon(icon, edit(label, id, canAlignToEachOther, alignSelectionRelative, alignment),
                        relativeAlignMenu);
    };
    // The shortcuts follow the number pad: 4, 8, 6 and 2 point to the left, top, right and bottom
    // edges. The sub-menu for the page has the same keys with Alt instead of Ctrl, so a change
    // here belongs there too.
    const MenuRows rows{
        align("&Horizontal centre\tCtrl+Num 0", centreHorizontally, "align-centre-h", To::horizontalCentre),
        align("&Vertical centre\tCtrl+Num .", centreVertically, "align-centre-v", To::verticalCentre),
        separator,
        align("&Left\tCtrl+Num 4", alignLeft, "align-left", To::left),
        align("&Top\tCtrl+Num 8", alignTop, "align-top", To::top),
        align("&Right\tCtrl+Num 6", alignRight, "align-right", To::right),
        align("&Bottom\tCtrl+Num 2", alignBottom, "align-bottom", To::bottom),
    };
    return possibleIf(canAlignToEachOther, subMenu("Relati&ve align", relativeAlignMenu, rows));
}

MenuRow alignToPageSubMenu() {
    using To = PageAlignment;
    const auto align = [](const char* label, int id, const char* icon, To alignment) {
        return withIcon(icon, edit(label, id, selectionCanMoveFreely, alignToPage, alignment),
                        alignToPageMenu);
    };
    // The six rows that go to a side or a corner are made with this stricter condition; top,
    // bottom and the three centrings do with selectionCanMoveFreely, which the sub-menu asks as
    // well.
    const auto alignSideways = [](const char* label, int id, const char* icon, To alignment) {
        return withIcon(icon, edit(label, id, selectionCanMoveFreelyUnspanned, alignToPage, alignment),
                        alignToPageMenu);
    };
    // No two of these rows have the same letter behind the ampersand, so some marks stand inside a
    // word: Top has the T, Top Left takes the o and Top Right the p. A new row needs a letter that
    // is still free.
    const MenuRows rows{
        align("&Centre\tAlt+Num 5", centreOnPage, "page-centre", To::centre),
        align("&Horizontal centre\tAlt+Num 0", centreOnPageHorizontally, "page-centre-h",
              To::horizontalCentre),
        align("&Vertical centre\tAlt+Num .", centreOnPageVertically, "page-centre-v", To::verticalCentre),
        separator,
        alignSideways("&Left\tAlt+Num 4", alignToPageLeft, "page-left", To::left),
        alignSideways("T&op Left\tAlt+Num 7", alignToPageTopLeft, "page-top-left", To::topLeft),
        align("&Top\tAlt+Num 8", alignToPageTop, "page-top", To::top),
        alignSideways("To&p Right\tAlt+Num 9", alignToPageTopRight, "page-top-right", To::topRight),
        alignSideways("&Right\tAlt+Num 6", alignToPageRight, "page-right", To::right),
        alignSideways("Botto&m Right\tAlt+Num 3", alignToPageBottomRight, "page-bottom-right",
                      To::bottomRight),
        align("&Bottom\tAlt+Num 2", alignToPageBottom, "page-bottom", To::bottom),
        alignSideways("Bottom Le&ft\tAlt+Num 1", alignToPageBottomLeft, "page-bottom-left", To::bottomLeft),
    };
    return possibleIf(selectionCanMoveFreely, subMenu("&Align to page", alignToPageMenu, rows));
}

MenuRow sizeToSubMenu() {
    // The same filling goes into the condition and into the edit, so a row is judged by what it
    // would do.
    const auto fill = [](const char* label, int id, const char* icon, Filling filling) {
        return withIcon(icon, edit(label, id, canFillOrFit(filling), fillWithSelection, filling));
    };
    const auto size = [](const char* label, int id, const char* icon, SizeTo model) {
        return withIcon(icon, edit(label, id, canSizeToEachOther, sizeSelectionTo, model), sizeToMenu);
    };
    const MenuRows rows{
        withIcon("fill-page",
                 action("Fill page", CommandId::fillPage, canFillOrFit(Filling::fillPage), Ov::fillPage)),
        fill("Fit page", fitPage, "fit-page", Filling::fitPage),
        separator,
        fill("Fill safe area", fillSafeArea, "fill-safe", Filling::fillSafeArea),
        fill("Fit safe area", fitSafeArea, "fit-safe", Filling::fitSafeArea),
        separator,
        size("&Largest\tCtrl+Alt+Num +", sizeToLargest, "size-largest", SizeTo::largest),
        size("&Smallest\tCtrl+Alt+Num -", sizeToSmallest, "size-smallest", SizeTo::smallest),
        separator,
        size("&Widest\tCtrl+Alt+Num 6", sizeToWidest, "size-widest", SizeTo::widest),
        size("&Narrowest\tCtrl+Alt+Num 4", sizeToNarrowest, "size-narrowest", SizeTo::narrowest),
        separator,
        size("&Tallest\tCtrl+Alt+Num 8", sizeToTallest, "size-tallest", SizeTo::tallest),
        size("&Shortest\tCtrl+Alt+Num 2", sizeToShortest, "size-shortest", SizeTo::shortest),
    };
    return possibleIf(canSize, subMenu("Size to", sizeToMenu, rows));
}

MenuRow spacingSubMenu() {
    using enum Spacing;
    // Equal spacing needs three objects and clearing needs two. The sub-menu asks for the smaller
    // number, so with two objects it is offered and only its clearing rows are possible.
    const MenuRows rows{
        action("Equal horizontal", equalHorizontalSpacing, canEvenGaps, spaceOnPage, equalHorizontal),
        action("Equal vertical", equalVerticalSpacing, canEvenGaps, spaceOnPage, equalVertical),
        separator,
        action("Clear horizontal", clearHorizontalSpacing, canCloseGaps, spaceOnPage, clearHorizontal),
        action("Clear vertical", clearVerticalSpacing, canCloseGaps, spaceOnPage, clearVertical),
    };
    return possibleIf(canCloseGaps, subMenu("Spacing", spacingMenu, rows));
}

MenuRows textStyleRows() {
    return {
        disabled(radio("&Heading", headingStyle)),  disabled(radio("&Paragraph", paragraphStyle)),
        disabled(radio("&Caption", captionStyle)),  disabled(radio("C&over", coverStyle)),
        disabled(radio("Cu&stom...", customStyle)),
    };
}

// Neighbouring radio rows form one group. A separator among them would split it, and two
// alignments could be checked at once.
MenuRows textAlignmentRows() {
    return {
        disabled(radio("&Left", alignTextLeft)),
        disabled(radio("&Centre", alignTextCentre)),
        disabled(radio("&Right", alignTextRight)),
    };
}

}  // namespace Ov

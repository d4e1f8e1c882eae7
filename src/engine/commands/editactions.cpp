/*
 * Prepares edits that depend on a check, a setting or an answer from the user. Each function reads
 * the spread, the clipboard or the settings first, and paste and spacing give up before any change
 * if the result would not fit.
 */
#include "engine/commands/editactions.h"

#include "engine/commands/canvascmdaddobjects.h"
#include "engine/commands/canvascmdapplyframe.h"
#include "engine/commands/canvascmddelete.h"
#include "engine/commands/canvascmdsetbackground.h"
#include "engine/commands/canvascmdspanphoto.h"
#include "engine/commands/edits.h"
#include "engine/editing/clipboard.h"
#include "engine/editing/filling.h"
#include "engine/editing/placing.h"
#include "engine/editing/queries.h"
#include "engine/editing/spans.h"
#include "engine/model/document/ovdoc.h"
#include "engine/model/document/shownpages.h"
#include "engine/platform/guithread.h"
#include "engine/settings/appsettings.h"
#include "engine/settings/translate.h"

namespace Ov {

namespace {

bool checkRoomForPaste(const EditedSpread& spread, const ClipboardPageMap& content,
                       const std::vector<int>& targets) {
    // Summed first, because several source pages may share a target: 3 and 4 photos for page 6 are
    // checked once as 7, where each alone might pass.
    std::map<int, int> photos;  // by page
    // Relies on one target for each source page, in the same order; the iterator has no end check.
    for (auto target = targets.begin(); const auto& [source, entries] : content.pages())
        photos[*target++] += ClipboardPageMap::countPhotos(entries);
    return std::ranges::all_of(photos, [&spread](const auto& added) {
        return checkRoomForPhotos(spread, added.first, added.second);
    });
}

EditingView::FillChoice chooseFilling(const EditedSpread& spread) {
    using enum EditingView::FillChoice;
    // Needs a selection, as front() of an empty one is undefined.
    const PlacedObject first = spread.getSelected().front();
    // A spanned photo is filled without asking, since CanvasCmdSetBackground passes over spanned
    // ones.
    if (isSpanned(*first.object) || isCoverHalf(spread.getDocument(), first.page)) return fill;
    const AppSettings& settings = AppSettings::getInstance();
    if (!settings.getFillPageOrSetAsBackgroundChoiceFixed()) return spread.getView().askFillPage();
    return settings.getAlwaysFillPageNotSetAsBackground() ? fill : setAsBackground;
}

}  // namespace

void cutSelection(EditedSpread& spread, Clipboard& clipboard) {
    if (!spread.hasSelection()) return;
    // Copied before the delete command takes the objects off the page.
    clipboard.copySelection(spread);
    submit<CanvasCmdDelete>(spread, AppSettings::getInstance().getDeletePlaceholders());
}

void pasteClipboard(EditedSpread& spread, Clipboard& clipboard) {
    if (!clipboard.canPaste()) return;
    const ClipboardPageMap& content = clipboard.getContent();
    const auto targets = content.findTargets(spread.getCurrentPageIndex(), spread.getDocument());
    if (!checkRoomForPaste(spread, content, targets)) return;
    // Counted only after the room check, so a refused paste doesn't add to the count.
    submit<CanvasCmdAddObjects>(spread, content, clipboard.countPaste(targets.front()));
}

void applyFrameToSelection(EditedSpread& spread, const FrameType& frame) {
    submit<CanvasCmdApplyFrame>(spread, spread.getSelection(), frame);
}

void spanSelection(EditedSpread& spread) {
    // The first selected object sets the direction for a mixed selection.
    submit<CanvasCmdSpanPhoto>(spread, !isFirstSelectedSpanned(spread));
}

void fillPage(EditedSpread& spread) {
    using enum EditingView::FillChoice;
    if (!isOnePicturePerSelectedPage(spread)) return;
    // An answer that is neither of the two choices below leaves the page as it is.
    const auto choice = chooseFilling(spread);
    if (choice == fill) changePictures(spread, fillWithSelection, Filling::fillPage);
    if (choice == setAsBackground) submit<CanvasCmdSetBackground>(spread, CanvasCmdSetBackground::Mode::set);
}

void spaceOnPage(EditedSpread& spread, Spacing spacing) {
    // Tested beforehand, so a refused spacing changes nothing.
    if (!wouldSpacingOverflow(spread, spacing)) {
        changePages(spread, spaceSelection, spacing);
        return;
    }
    postNotice(translate("This will result in some photos being moved off the page.\n\n"
                         "Try moving the photos or selecting fewer."),
               translate("Warning"));
}

}  // namespace Ov

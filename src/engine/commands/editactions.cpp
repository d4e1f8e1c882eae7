#include "engine/commands/editactions.h"

#include "engine/commands/bookcmd.h"
#include "engine/commands/canvascmdaddobjects.h"
#include "engine/commands/canvascmdapplyframe.h"
#include "engine/commands/canvascmddelete.h"
#include "engine/commands/canvascmdpicfill.h"
#include "engine/commands/canvascmdsetbackground.h"
#include "engine/commands/canvascmdspanphoto.h"
#include "engine/editing/arranging.h"
#include "engine/editing/clipboard.h"
#include "engine/editing/placing.h"
#include "engine/editing/queries.h"
#include "engine/editing/spans.h"
#include "engine/editing/texts.h"
#include "engine/model/doctypes/base.h"
#include "engine/model/document/ovdoc.h"
#include "engine/model/document/shownpages.h"
#include "engine/settings/appsettings.h"

namespace Ov {

namespace {

/// One step of undo for a change that has no command of its own.
class DirectChangeCmd : public CanvasCmd {
public:
    DirectChangeCmd(EditedSpread& spread, std::function<void()> change)
        : CanvasCmd(spread), m_change(std::move(change)) {}

private:
    bool run() override {
        std::exchange(m_change, {})();
        return true;
    }

    std::function<void()> m_change;
};

/// The same for any pages of the book.
class BookChangeCmd : public BookCmd {
public:
    BookChangeCmd(EditedSpread& spread, std::function<bool()> change)
        : BookCmd(spread), m_change(std::move(change)) {}

private:
    bool run() override { return std::exchange(m_change, {})(); }

    std::function<bool()> m_change;
};

bool checkRoomForPaste(const EditedSpread& spread, const ClipboardPageMap& content, int page) {
    for (const auto& [source, entries] : content.pages()) {
        if (page > spread.getDocument().getNrPages()) break;
        if (!checkRoomForPhotos(spread, page++, ClipboardPageMap::countPhotos(entries))) return false;
    }
    return true;
}

EditingView::FillChoice chooseFilling(const EditedSpread& spread) {
    using enum EditingView::FillChoice;
    const PlacedObject first = spread.getSelected().front();
    if (isSpanned(*first.object) || isCoverHalf(spread.getDocument(), first.page)) return fill;
    const AppSettings& settings = AppSettings::getInstance();
    if (!settings.getFillPageOrSetAsBackgroundChoiceFixed()) return spread.getView().askFillPage();
    return settings.getAlwaysFillPageNotSetAsBackground() ? fill : setAsBackground;
}

}  // namespace

void cutSelection(EditedSpread& spread, Clipboard& clipboard) {
    if (!spread.hasSelection()) return;
    clipboard.copySelection(spread);
    submit<CanvasCmdDelete>(spread, AppSettings::getInstance().getDeletePlaceholders());
}

void pasteClipboard(EditedSpread& spread, Clipboard& clipboard) {
    if (!clipboard.canPaste()) return;
    const ClipboardPageMap& content = clipboard.getContent();
    const int start = content.pasteStart(spread.getCurrentPageIndex(), spread.getDocument());
    if (!checkRoomForPaste(spread, content, start)) return;
    submit<CanvasCmdAddObjects>(spread, content, clipboard.countPaste(start));
}

void clearCropping(EditedSpread& spread) {
    submit<DirectChangeCmd>(spread, [&] { clearSelectionCropping(spread); });
}

void applyFrameToSelection(EditedSpread& spread, const FrameType& frame) {
    submit<CanvasCmdApplyFrame>(spread, spread.getSelection(), frame);
}

void spanSelection(EditedSpread& spread) {
    submit<CanvasCmdSpanPhoto>(spread, !isFirstSelectedSpanned(spread));
}

void fillPage(EditedSpread& spread) {
    using enum EditingView::FillChoice;
    if (!isOnePicturePerSelectedPage(spread)) return;
    const auto choice = chooseFilling(spread);
    if (choice == fill) submit<CanvasCmdPicFill>(spread, Filling::fillPage);
    if (choice == setAsBackground) submit<CanvasCmdSetBackground>(spread, CanvasCmdSetBackground::Mode::set);
}

void changeBook(EditedSpread& spread, std::function<bool()> change) {
    submit<BookChangeCmd>(spread, std::move(change));
}

void alignTextInSelection(EditedSpread& spread, TextAlignment alignment) {
    submit<DirectChangeCmd>(spread, [&] { setTextAlignment(spread, alignment); });
}

void applyTextStyleToSelection(EditedSpread& spread, const std::shared_ptr<const TextStyleBase>& style) {
    submit<DirectChangeCmd>(spread, [&] { applyTextStyle(spread, style); });
}

}  // namespace Ov

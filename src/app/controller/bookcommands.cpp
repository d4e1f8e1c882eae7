// The Page menu's changes to the book: its pages, its product and its size.

#include "app/controller/frame.h"
#include "app/dialogs/messageboxes.h"
#include "app/dialogs/pages/multichoicesdialog.h"
#include "app/dialogs/pages/pagedialogs.h"
#include "app/widgets/commandid.h"
#include "engine/commands/addpagesaftercmd.h"
#include "engine/commands/canvascmdconvertproduct.h"
#include "engine/commands/deletepagescmd.h"
#include "engine/commands/movepagesaftercmd.h"
#include "engine/commands/resizedoccmd.h"
#include "engine/core/messagetext.h"
#include "engine/editing/pagerules.h"
#include "engine/export/docwarninglist.h"
#include "engine/model/doctypes/base.h"
#include "engine/model/document/currentdocument.h"
#include "engine/model/document/ovdoc.h"
#include "engine/platform/guithread.h"
#include "engine/settings/translate.h"

namespace Ov {

namespace {

/// Tells the user why not.
bool passes(const Verdict& verdict) {
    // An empty verdict means that the step is allowed, so the result is true just when no notice
    // was posted.
    if (verdict) postNotice(verdict->text, verdict->title, NoticeKind::error);
    return !verdict;
}

/// Nothing when the user cancels.
template <class Outcome>
std::optional<Outcome> answer(wxWindow* parent, const wxString& title,
                              const PageQuestion<Outcome>& question) {
    // Stays 0 when there is a single choice: with a text the user confirms it, without one it is
    // taken unasked.
    size_t chosen = 0;
    if (question.choices.size() > 1) {
        constexpr int firstResult = 10000;
        std::vector<wxString> labels;
        for (const auto& choice : question.choices) labels.push_back(choice.label);
        labels.push_back(translate("Cancel"));
        MultiChoicesDialog dialog(parent, wxID_ANY, translate(title), question.text, firstResult, labels);
        // The result is the button's number counted from firstResult. With two choices, 10000 and
        // 10001 pick one of them, while Cancel gives 10002, that is index 2, which the check below
        // turns into nothing. A result under 10000 wraps to a huge number and ends there too.
        chosen = size_t(dialog.ShowModal() - firstResult);
    } else if (!question.text.empty() && !confirm(question.text, title, parent)) {
        return {};
    }
    // Also catches a question without choices.
    if (chosen >= question.choices.size()) return {};
    return question.choices[chosen].outcome;
}

// Translated before it is wrapped: a text with other line breaks would no longer be found as a
// key, and the translation needs breaks of its own.
void announce(const wxString& title, const wxString& text, int width, NoticeKind kind) {
    postNotice(wrapMessageText(translate(text), width), translate(title), kind);
}

// An id that isn't one of the first three counts as A6, so callers must sort out other commands
// first, as OnUpdatePageSizeMenu does with the menu itself.
ExportSize sizeOfCommand(int id) {
    switch (id) {
        case CommandId::pageSizeA3:
            return ExportSize::a3;
        case CommandId::pageSizeA4:
            return ExportSize::a4;
        case CommandId::pageSizeA5:
            return ExportSize::a5;
        default:
            return ExportSize::a6;
    }
}

}  // namespace

// ---- Adding, deleting and moving pages

void Frame::OnNewPageAtEnd(wxCommandEvent&) {
    const OvDoc& document = *windowDocument();
    if (!document.getDocType().canAddPages()) return;
    // How many pages one click adds depends on the book and on whether facing pages are shown. The
    // page count, given as the position, puts them behind the last page.
    const int count = countForNewPageAtEnd(document, getSpread().isFacingViewOn());
    if (passes(checkPageLimit(document, count)))
        submit<AddPagesAfterCmd>(getSpread(), document.getNrPages(), count);
}

void Frame::OnInsertNewPages(wxCommandEvent&) {
    const auto document = windowDocument();
    // Room for a single page is checked first, so that nobody fills in the dialog in vain. The
    // count is checked again at the end, because only the answer settles it, and that may differ
    // from the number entered in the dialog.
    if (!passes(checkPageLimit(*document, 1))) return;
    PageInsertionDialog dialog(this, *document, getCurrentPageIndex(), getSpread().isFacingViewOn());
    if (!dialog.ask()) return;
    const int target = dialog.getTargetPage();
    if (!passes(checkInsertion(*document, target))) return;
    const auto count = answer(this, "Insert Pages", askInsertion(*document, dialog.getPageCount(), target));
    if (count && passes(checkPageLimit(*document, *count)))
        submit<AddPagesAfterCmd>(getSpread(), target, *count);
}

void Frame::OnDeletePages(wxCommandEvent&) {
    const auto document = windowDocument();
    PageRange wanted{getCurrentPageIndex(), getCurrentPageIndex()};
    // Products with non-photo pages get no dialog: just the current page is up for deletion.
    if (!document->getDocType().hasNonPhotoPages()) {
        PageDeleteDialog dialog(this, *document, getCurrentPageIndex());
        if (!dialog.ask()) return;
        wanted = dialog.getPages();
    }
    if (!passes(checkDeletion(*document, wanted))) return;
    const auto pages = answer(this, "Delete Pages", askDeletion(*document, wanted));
    // The answer may be another range than the one checked above, so it is checked again before
    // the command gets it.
    if (pages && passes(checkDeletion(*document, *pages)))
        submit<DeletePagesCmd>(getSpread(), pages->first, pages->last);
}

void Frame::OnMovePages(wxCommandEvent&) {
    const auto document = windowDocument();
    PageMoveDialog dialog(this, *document, getCurrentPageIndex());
    if (!dialog.ask()) return;
    const int target = dialog.getTargetPage();
    if (!passes(checkMove(*document, dialog.getPages(), target))) return;
    // The pages that are moved come from the answer, not from the dialog, since the question may
    // settle on another range.
    if (const auto pages = answer(this, "Move Page", askMove(*document, dialog.getPages())))
        submit<MovePagesAfterCmd>(getSpread(), pages->first, pages->last, target);
}

void Frame::OnUpdateInsertPages(wxUpdateUIEvent& event) {
    event.Enable(isLayoutShown() && mayAddPages(*windowDocument()));
}

void Frame::OnUpdateDeletePages(wxUpdateUIEvent& event) {
    event.Enable(isLayoutShown() && mayDeletePages(*windowDocument(), getCurrentPageIndex()));
}

void Frame::OnUpdateMovePages(wxUpdateUIEvent& event) {
    event.Enable(isLayoutShown() && mayMovePages(*windowDocument(), getCurrentPageIndex()));
}

// ---- Product and size

void Frame::OnConvertProduct(wxCommandEvent& event) {
    const auto document = windowDocument();
    const auto editions = document->getDocType().getEditions();
    // The ids are expected in the order of the editions, so the distance from the first is the
    // index: standardPhotobook gives 0. An id below it wraps to a huge number and fails the next
    // check too.
    const size_t chosen = size_t(event.GetId() - CommandId::standardPhotobook);
    if (chosen >= editions.size()) return;
    const wxString typeName = editions[chosen].typeName;
    if (document->getDocType().getTypeName() != typeName) {
        // The conversion is submitted only after the check has passed; a no from either ends in
        // the same way.
        if (!passes(checkConversion(*document, typeName)) ||
            !submit<CanvasCmdConvertProduct>(getSpread(), typeName)) {
            updateProductTypeMenu();  // the toolkit has ticked what was chosen
            return;
        }
        // Paints the converted book before the notice comes up.
        Update();
    }
    announce(
        "Warning",
        "The size of the safe area has changed and your layouts may need adjusting.  \n\nYou should check "
        "each page before exporting this project.",
        264, NoticeKind::warning);
}

void Frame::OnUpdateProductTypeMenu(wxUpdateUIEvent& event) {
    event.Enable(isLayoutShown());
}

void Frame::OnChangePageSize(wxCommandEvent& event) {
    const ExportSize size = sizeOfCommand(event.GetId());
    if (windowDocument()->getExportSize() == size) return;
    auto command = std::make_unique<ResizeDocCmd>(getSpread(), size);
    // Used only after submitCommand has succeeded; a refused command may be gone by then.
    const ResizeDocCmd& resize = *command;  // the history keeps it
    if (!submitCommand(std::move(command))) return;
    // Checked after the resize, so that the warnings are those of the new size.
    const bool hasWarnings = checkWarnings(DocWarningCategory::Edge | DocWarningCategory::Quality);
    announce(
        "Page Size",
        hasWarnings || resize.spansNeedAttention()
            ? "The page size has been changed however there are now some spans or Quality and Edge warnings "
              "that may need to be fixed."
            : "The page size has been successfully changed.",
        345, NoticeKind::information);
    // Spans that need attention change the text above but open no list.
    if (hasWarnings) showWarnings();
}

void Frame::OnUpdatePageSizeMenu(wxUpdateUIEvent& event) {
    const auto document = windowDocument();
    // The menu as a whole is locked or free, while its entries just get their tick here.
    if (event.GetId() == CommandId::pageSizeMenu) {
        event.Enable(isLayoutShown() && !document->lockPageSize);
    } else {
        event.Check(document->getExportSize() == sizeOfCommand(event.GetId()));
    }
}

}  // namespace Ov

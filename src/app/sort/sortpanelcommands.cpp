// The commands of the Sort tab that ask the user before they change the list.
#include <wx/filefn.h>

#include "app/dialogs/messageboxes.h"
#include "app/dialogs/previewwindow.h"
#include "app/library/library.h"
#include "app/sort/choicedialog.h"
#include "app/sort/repaginatedialog.h"
#include "app/sort/sortpanel.h"
#include "app/sort/view.h"
#include "engine/core/messagetext.h"
#include "engine/media/patientdisk.h"
#include "engine/model/document/currentdocument.h"
#include "engine/model/objects/ovpicture.h"
#include "engine/model/progress.h"
#include "engine/platform/guithread.h"
#include "engine/settings/appsettings.h"
#include "engine/settings/translate.h"

namespace Ov {

namespace {

bool confirmClearingBreaks() {
    return askYesNo(translate("This will clear all existing page breaks. Do you want to proceed?"),
                    "Clear Page Breaks");
}

/// True for the first answer, none when the user cancels.
std::optional<bool> choose(wxWindow* parent, const char* title, const char* message, const char* first,
                           const char* second) {
    const wxString choices[] = {translate(first), translate(second)};
    ChoiceDialog dialog(parent, wxID_ANY, translate(title), translate(message), "",
                        wxArrayString(2, choices));
    // An empty result and a false one differ: the first is a cancel, the second the other answer.
    // Callers have to test the optional before they read its value.
    return dialog.ShowModal() == wxID_OK ? std::optional(dialog.getSelection() == 0) : std::nullopt;
}

}  // namespace

// ---- For all photos or the selected ones

struct SortPanel::Question {
    // Filled by position in the calls below: the first pair goes to choose(), the second to
    // confirm(). A change in the order of these members would mix up the texts without an error
    // from the compiler, as they have the same type.
    const char* title;  // with a selection
    const char* message;
    const char* caption;  // without
    const char* text;
};

std::optional<SortDoc::Positions> SortPanel::askWhich(const Question& question,
                                                      const SortDoc::Positions& all) {
    // With tiles 2 and 5 selected, the first answer gives {2, 5} and the second gives `all`.
    // Without a selection there is just a yes or no to `all`.
    if (m_view->hasSelection()) {
        const auto selectedOnly =
            choose(this, question.title, question.message, "Selected photos only", "All photos");
        if (!selectedOnly) return std::nullopt;
        if (*selectedOnly) return m_view->getSelection();
    } else if (!confirm(translate(question.text), question.caption)) {
        return std::nullopt;
    }
    // Copied into the result, so the callers may pass a temporary.
    return all;
}

void SortPanel::rotatePhotos(bool right) {
    const auto positions = askWhich(
        {"Rotate", "Do you want to rotate:", "Sure?", "This will rotate all the photos.\n\nProceed?"},
        m_view->getList().getAllItemIndexes());
    if (positions) m_view->rotate(*positions, right);
    // The dialog had the focus, so the list gets it back after a cancel too.
    m_view->SetFocusIgnoringChildren();
}

void SortPanel::setSize(Priority priority) {
    // Without photos there is nothing to size, so the user isn't asked.
    if (m_view->getPicCount() == 0) return;
    const auto positions = askWhich({"Set size", "Do you want to set the size of:", "Sure?",
                                     "This will set the size for all the photos.\n\nProceed?"},
                                    m_view->getList().getAllItemIndexes());
    // The lambda refers to local variables, so submit() has to run it before it returns.
    if (positions) m_view->submit([&](SortDoc& list) { list.applyPriority(priority, *positions); });
}

void SortPanel::onDelete() {
    const auto positions = askWhich({"Delete", "Do you want to delete:", "Delete All",
                                     "This will delete all photos and text items.\n\nProceed?"},
                                    m_view->getList().getPhotosAndTexts());
    if (!positions) return;
    // deleteSelection() works on the view's selection, so the answer has to become the selection
    // first. After "All photos" this replaces what the user had selected.
    m_view->setSelection(*positions);  // which leaves out a diary's weeks
    m_view->deleteSelection();
}

void SortPanel::onSetAllBackgrounds() {
    const wxString text = translate(
        "This will set one photo on each page to be the background.\n\nIf there is more than one photo, the "
        "top photo on each page in the sort list will be set as the background.");
    if (confirm(wrapMessageText(text, 264), "Set All Backgrounds"))
        m_view->submit(&SortDoc::setOneBackgroundPerPage);
}

// ---- Page breaks

void SortPanel::onClearPageBreaks() {
    // Without breaks there is neither a question nor an edit.
    if (!m_view->getList().getBreaks().empty() && confirmClearingBreaks())
        m_view->submit(&SortDoc::clearPageBreaks);
}

void SortPanel::onResetPageBreaks() {
    RepaginateDialog dialog(translate("Reset Page Breaks"), this, wxID_ANY);
    // Replaces the number from the settings, which the dialog's constructor has put in, with the
    // one the view uses now.
    dialog.setPhotosPerPage(m_view->getPhotosPerPage());
    if (dialog.ShowModal() != wxID_OK) return;

    const int count = dialog.getPhotosPerPage();
    // An empty box gives 0 and is refused here like a number that is too large. With a limit of
    // 20, both 0 and 21 get the notice and 20 passes. Nothing has been changed at this point.
    if (const int limit = AppSettings::getInstance().getMaxPhotosPerPage(); count < 1 || count > limit) {
        return postNotice(translate("A page can have up to %d photos", limit), translate("Photo Limit"),
                          NoticeKind::error);
    }
    // Asked once the number is known to be good, and just when there are breaks to lose.
    if (!m_view->getList().getBreaks().empty() && !confirmClearingBreaks()) return;
    // The view gets the number as well as the list, because the next dialog starts from the
    // view's.
    m_view->setPhotosPerPage(count);
    m_view->submit([count](SortDoc& list) { list.resetPageBreaks(count); });
    m_view->SetFocusIgnoringChildren();
}

// ---- Photos

void SortPanel::addMissingPhotos(const Library& library) {
    // The check may come back without an answer, which counts as a folder that isn't there.
    if (!Media::isFolderThere(library.getCwd()).value_or(false)) {
        const wxString text =
            translate("Can't find directory %s, did you move or delete it?", library.getCwd());
        return postNotice(wrapMessageText(text, 340), translate("Missing directory"), NoticeKind::error);
    }
    const auto missingOnly =
        choose(this, "Add all", "Would you like to add:", "Photos not yet in your $productGenericSingular",
               "All photos in library");
    if (!missingOnly) return;

    std::vector<ImageReference> photos = library.getShownPhotos();
    if (*missingOnly) {
        const std::set<wxString> listed = m_view->getList().getPhotoPaths();
        // Photos are compared by path, so one that is listed under another path counts as missing.
        // With the other answer this step is skipped, and photos already in the list are added
        // once more.
        std::erase_if(photos, [&listed](const ImageReference& photo) { return listed.contains(photo.path); });
    }
    Sort::PageItemList items;
    // The capture calls windowDocument() here, before the work starts, and not from within it.
    // `items` is filled by reference and read after the run.
    runWithProgress(translate("Adding photos"), [&, document = windowDocument()](Progress& progress) {
        items = Sort::makeInsertedItems(photos, *document, progress);
    });
    // The count is one past the last position: with ten tiles, 0 to 9, the new ones go in at 10,
    // the end of the list.
    m_view->addItems({m_view->getList().getCount()}, items, false);
}

void SortPanel::previewSelectedPhoto() {
    const Sort::PageItem* item = m_view->getSelectedItem();
    // There may be no selected item, and getPicture() is dereferenced just for an item that is a
    // picture.
    if (item && item->isPicture()) PreviewWindow(*item->getPicture()).ShowModal();
}

}  // namespace Ov

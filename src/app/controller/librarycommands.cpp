// The main window and the user's photo files: the library, previews, and changes by other programs.
#include "app/controller/frame.h"
#include "app/dialogs/previewwindow.h"
#include "app/layout/canvasdropdata.h"
#include "app/layout/canvaspanel.h"
#include "app/layout/draggeditems.h"
#include "app/library/library.h"
#include "app/library/librarypanel.h"
#include "app/sort/sortpanel.h"
#include "app/sort/view.h"
#include "engine/commands/edits.h"
#include "engine/editing/queries.h"
#include "engine/model/document/ovdoc.h"
#include "engine/model/objects/exactclass.h"
#include "engine/model/objects/ovpicture.h"

namespace Ov {

Library* Frame::getLibrary() const {
    return getLibraryPanel()->getLibrary();
}

void Frame::addItems(const DraggedItems& items) {
    if (Sort::View* list = getSortView()) {
        // The position is the current count, so new items go to the end: with 5 entries they are
        // inserted at index 5.
        list->addItems({list->getList().getCount()}, Sort::makeInsertedItems(items.pictures),
                       items.areBackgrounds);
    } else if (isLayoutShown()) {
        addToPage(getSpread(), items);
    }
}

void Frame::OnLocatePhotoInLibrary(wxCommandEvent&) {
    // Without a selected picture the command does nothing.
    if (const OvPicture* picture = getFirstSelectedPicture(getSpread()))
        getLibrary()->locatePhoto(picture->getImageReference());
}

void Frame::OnUpdateLocatePhotoInLibrary(wxUpdateUIEvent& event) {
    const EditedSpread& spread = getSpread();
    // The order of the tests matters: the first selected object is dereferenced only once a single
    // selection is certain.
    event.Enable(isLayoutShown() && getLibraryPanel()->IsShown() && isSingleObjectSelected(spread) &&
                 isExactly<OvPicture>(*getFirstSelected(spread)));
}

void Frame::OnPreviewFullscreen(wxCommandEvent&) {
    if (getSortView()) m_sortPanel->previewSelectedPhoto();
    if (!isLayoutShown()) return;
    if (const OvPicture* picture = getFirstSelectedPicture(getSpread())) PreviewWindow(*picture).ShowModal();
}

void Frame::OnUpdatePreviewFullscreen(wxUpdateUIEvent& event) {
    if (Sort::View* list = getSortView()) {
        // The selected item may be null, so it is tested before it is asked whether it is a
        // picture.
        return event.Enable(list->getSelectedItem() && list->getSelectedItem()->isPicture());
    }
    // Exactly one picture must be selected; none or two disable the command.
    event.Enable(isLayoutShown() && countSelectedPictures(getSpread()) == 1);
}

void Frame::turnPhotos(const std::map<wxString, int>& degreesByLocation) {
    if (Sort::View* list = getSortView()) {
        return list->submit([&](SortDoc& edited) {
            for (const auto& [location, degrees] : degreesByLocation)
                edited.applyPhotoRotation(location, degrees);
        });
    }
    // The map is copied into this edit, while the sort branch above captures it by reference.
    submitEdit(getSpread(), EditReach::book, [degreesByLocation](EditedSpread& spread) {
        bool isShown = false;
        // The |= evaluates its right side every time, so each location is rotated even after one
        // has been found in the document. A short-circuiting || would stop at the first hit and
        // leave the later photos unturned. The edit answers true if at least one rotation returned
        // something that isn't empty.
        for (const auto& [location, degrees] : degreesByLocation)
            isShown |= !spread.getDocument().applyPhotoRotation(location, degrees).empty();
        return isShown;
    });
}

void Frame::onAppActivated() {
    getLibraryPanel()->reload();
    // The flag is set before the check is requested, so that the check finds it.
    m_isBookCheckDue = true;
    checkPagesSoon();
}

}  // namespace Ov

// What mouse and keyboard do in the grid: selecting, turning, dragging, adding and previewing photos.
#include <wx/msgdlg.h>

#include "app/dialogs/previewwindow.h"
#include "app/layout/draggeditems.h"
#include "app/library/library.h"
#include "app/library/librarypanelbase.h"
#include "app/widgets/dragdistance.h"
#include "app/widgets/mainwindow.h"
#include "engine/media/store.h"
#include "engine/model/question.h"
#include "engine/platform/guithread.h"
#include "engine/settings/translate.h"

namespace Ov {

std::vector<ImageReference> Library::getShownPhotos() const {
    std::vector<ImageReference> photos;
    // Follows the order of the cells, so the list is sorted as the grid is.
    for (int cell = 0; cell < m_thumbs.getCellCount(); ++cell)
        photos.push_back(m_thumbs.getCell(cell)->reference);
    return photos;
}

void Library::locatePhoto(const ImageReference& photo) {
    // Tells the user if the file is gone, and then leaves grid and selection alone.
    if (!Media::Store::instance().hasItem(photo.location)) {
        postNotice(translate("Can't find file %s", photo.location), translate("Can't find file"));
        return;
    }
    // Must precede the search: a used photo has no cell while used ones are hidden.
    m_parentPanel->setHideUsed(false);
    const int cell = m_thumbs.findCell(photo.location);
    // The file exists but isn't among the photos of this grid.
    if (cell < 0) return;
    m_thumbs.clearSelection();
    m_thumbs.select(*m_thumbs.getCell(cell));
    // Showing the used photos may have added rows, and Scroll can't go beyond the size set before.
    updateVirtualSize();
    // Counted in rows of two cells, so cell 7 scrolls to row 3.
    Scroll(0, cell / 2);
    Refresh();
}

// ---- Turning

void Library::rotateSelected(int degrees) {
    const MainWindow* window = MainWindow::get();
    bool isAnyUsed = false;
    for (const wxString& location : m_thumbs.getSelection()) {
        const ImageReference photo(location);
        // Adding 360 keeps the sum from going negative: 0 - 90 becomes 270, and 270 + 90 comes
        // round to 0.
        storeUserRotation(photo, (getUserRotation(photo) + degrees + 360) % 360);
        // Lets drawCell make the bitmap again with the new rotation. A photo whose pixels haven't
        // arrived has nothing to drop.
        if (const auto found = m_pixels.find(location); found != m_pixels.end()) found->second.bitmap = {};
        isAnyUsed |= window && window->isPhotoUsed(photo.path);
    }
    Refresh();
    // Asked once for the whole selection. The rotation in the library is stored by now, so a No
    // affects only the layouts.
    if (isAnyUsed && askUser(translate("The selected photo(s) is already in your project. Do you want to "
                                       "rotate it in your layouts?"),
                             translate("Rotate photos")))
        rotateInProject();
}

// Hands over the whole rotation of each selected photo, not the last step. Needs a main window,
// which rotateSelected has ensured, as a photo counts as used only if there is one.
void Library::rotateInProject() {
    std::map<wxString, int> turns;
    for (const wxString& location : m_thumbs.getSelection())
        turns[location] = getUserRotation(ImageReference(location));
    MainWindow::get()->turnPhotos(turns);
}

// The result is the angle to turn by, -90 or 90, and 0 means no icon.
int Library::getIconAt(const wxPoint& point) const {
    const int cell = hitTest(point);
    if (cell < 0 || m_packageImages || !m_thumbs.isSelected(*m_thumbs.getCell(cell))) return 0;
    for (const int degrees : {-90, 90}) {
        if (getIconRect(cell, degrees).Contains(point)) return degrees;
    }
    return 0;
}

// ---- The mouse

void Library::onLeftDown(wxMouseEvent& event) {
    // m_press is set again further down only for a click that may become a drag or a selection.
    // After a click on an icon or an empty place it stays empty, and so onLeftUp and onMotion do
    // nothing with it.
    m_press.reset();
    m_hasTurned = m_hasAdded = false;
    Refresh();
    const int cell = hitTest(event.GetPosition());
    if (cell < 0) {
        m_thumbs.clearSelection();
        return;
    }
    SetFocus();
    // With a modifier key held, the click is meant for the selection even on top of an icon.
    if (const int degrees = event.HasAnyModifiers() ? 0 : getIconAt(event.GetPosition())) {
        m_hasTurned = true;
        rotateSelected(degrees);
        return;
    }

    m_press = Press{event.GetPosition()};
    const Thumb& thumb = *m_thumbs.getCell(cell);
    const bool isSelected = m_thumbs.isSelected(thumb);
    if (event.ShiftDown() && !m_packageImages) {
        m_thumbs.selectUpTo(cell);
    } else if (event.ControlDown() && !m_packageImages) {
        // Deselected only on release, since this press may begin a drag of all that is selected.
        if (isSelected) m_press->pendingDeselect = thumb.reference.location;
        if (!isSelected) m_thumbs.select(thumb);
    } else if (!isSelected) {  // else several may be about to be dragged
        m_thumbs.clearSelection();
        m_thumbs.select(thumb);
    }
}

void Library::onLeftUp(wxMouseEvent& event) {
    // Already empty if a drag has begun, so the release after it leaves the selection whole. A
    // plain click on one of several selected photos reduces the selection to that one here.
    const auto press = std::exchange(m_press, {});
    const Thumb* thumb = m_thumbs.getCell(hitTest(event.GetPosition()));
    if (!press || !thumb) return;
    if (event.ControlDown()) {
        m_thumbs.deselect(press->pendingDeselect);
    } else if (!event.ShiftDown()) {
        m_thumbs.clearSelection();
        m_thumbs.select(*thumb);
    }
    Refresh();
}

void Library::onMotion(wxMouseEvent& event) {
    updateToolTip(event.GetPosition());
    // The button may have been released outside the window, where onLeftUp doesn't hear of it.
    if (!event.LeftIsDown()) m_press.reset();
    if (!m_press || !isDragDistance(*this, m_press->point, event.GetPosition())) return;
    // Cleared before the drag, so that one press starts no second one.
    m_press.reset();
    const DraggedItems items = getDraggedItems();
    if (!items.pictures.isEmpty()) dragItems(this, items);
    Refresh();
}

// Used for dragging and for Return alike, so both add the same pictures.
DraggedItems Library::getDraggedItems() {
    DraggedItems items;
    items.areBackgrounds = m_packageImages;
    getSelectedPictures(items.pictures);
    return items;
}

void Library::updateToolTip(const wxPoint& point) {
    const Thumb* thumb = m_thumbs.getCell(hitTest(point));
    const int degrees = getIconAt(point);
    const wxString text = !thumb        ? wxString()
                          : degrees < 0 ? translate("Rotate counterclockwise 90")
                          : degrees > 0 ? translate("Rotate clockwise 90")
                                        : thumb->reference.name + translate(" (Drag or double-click)");
    // Runs at every movement of the mouse, so the tooltip is touched only when its text changes.
    if (text == GetToolTipText()) return;
    text.empty() ? UnsetToolTip() : SetToolTip(text);
}

void Library::onLeftDClick(wxMouseEvent& event) {
    const Thumb* thumb = m_thumbs.getCell(hitTest(event.GetPosition()));
    // The icons come with the first click on a photo, and then the second doesn't mean them.
    const bool isOnIcon = m_hasTurned && getIconAt(event.GetPosition());
    // A quick second click on an icon or on the neighbour is a click like the first.
    if (!thumb || !m_thumbs.isSelected(*thumb) || event.HasAnyModifiers() || isOnIcon) {
        onLeftDown(event);
        return;
    }
    // The release that ends the double click then finds no press and changes nothing.
    m_press.reset();
    PreviewWindow(thumb->reference.location, getUserRotation(thumb->reference)).ShowModal();
}

// ---- The keyboard

int Library::getSelectedCell() const {
    // Looks at the last entry of the selection. The check comes first because back() needs a list
    // that isn't empty.
    return hasSelection() ? m_thumbs.findCell(m_thumbs.getSelection().back()) : -1;
}

// The cell must exist.
void Library::selectCell(int cell) {
    m_thumbs.clearSelection();
    m_thumbs.select(*m_thumbs.getCell(cell));
}

void Library::selectUpTo(int cell) {
    // Package images are selected one at a time, as with the mouse.
    m_packageImages ? selectCell(cell) : m_thumbs.selectUpTo(cell);
}

/// Whoever uses this panel doesn't mean the photo that is selected on the page, unless Return has just added
/// it.
void Library::keepDelete(wxKeyEvent& event) {
    const int key = event.GetKeyCode();
    // Returning without Skip ends the key's way here.
    if (key == WXK_DELETE && !event.ControlDown() && !m_hasAdded) return;
    event.Skip();
    // Holds for the next key only: after Return a first Delete is passed on and clears this, and a
    // second one is swallowed.
    m_hasAdded = key == WXK_RETURN || key == WXK_NUMPAD_ENTER;
}

void Library::onReturn() {
    MainWindow::get()->addItems(getDraggedItems());
}

}  // namespace Ov

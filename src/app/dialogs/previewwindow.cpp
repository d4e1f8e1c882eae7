/*
 * Shows one photo centred on black and loads it on a background thread. The first paint learns the
 * size of the window and starts read; its result returns to the GUI thread, where show keeps the
 * bitmap and asks for another paint. A new size or a return to the window starts read again. Each
 * reading replaces m_reading, which makes the results of earlier ones void.
 */
#include "app/dialogs/previewwindow.h"

#include <wx/dcbuffer.h>

#include <cmath>

#include "engine/image/decodingroom.h"
#include "engine/library/photopreview.h"
#include "engine/media/store.h"
#include "engine/model/objects/ovpicture.h"
#include "engine/platform/guithread.h"
#include "engine/platform/threads.h"

namespace Ov {

namespace {

/// As people know it: a photo by its file, and what packages bring by the name that they give it.
wxString titleOf(const wxString& location) {
    const auto item = Media::Store::instance().getImageItem(location);
    // A location that the store does not know serves as its own title.
    if (!item) return location;
    const ImageReference& reference = item->reference();
    if (reference.isFile()) return reference.name;
    return item->info().name.empty() ? reference.baseName : item->info().name;
}

}  // namespace

PreviewWindow::PreviewWindow(const wxString& location, int rotation)
    : PreviewWindow(location,
                    [=](const wxSize& room) { return readPhotoPreview(location, rotation, room); }) {}

// The reader holds a copy of the picture, so the thread does not depend on the original.
PreviewWindow::PreviewWindow(const OvPicture& picture)
    : PreviewWindow(picture.getImageReference().location,
                    [picture](const wxSize& room) { return readPhotoPreview(picture, room); }) {}

// GTK maximises only what can be resized, and brings keys only to a child that has the focus.
PreviewWindow::PreviewWindow(const wxString& location, Reader read)
    : wxDialog(nullptr, wxID_ANY, titleOf(location), wxDefaultPosition, wxGetClientDisplayRect().GetSize(),
               wxDEFAULT_DIALOG_STYLE | wxRESIZE_BORDER),
      m_location(location),
      m_read(std::move(read)),
      m_view(
          new wxWindow(this, wxID_ANY, wxDefaultPosition, wxDefaultSize, wxFULL_REPAINT_ON_RESIZE, "panel")) {
    SetBackgroundColour(*wxBLACK);
    // wxAutoBufferedPaintDC requires this style, and OnPaint fills the whole area itself.
    m_view->SetBackgroundStyle(wxBG_STYLE_PAINT);
    auto* sizer = new wxBoxSizer(wxVERTICAL);
    sizer->Add(m_view, wxSizerFlags(1).Expand());
    SetSizer(sizer);
    Maximize();
    m_view->SetFocus();

    const auto close = [this](wxEvent&) {
        // Ending is allowed while the dialog runs modally; a further click or key after that does
        // nothing.
        if (IsModal()) EndModal(wxID_CANCEL);
    };
    m_view->Bind(wxEVT_LEFT_DOWN, close);
    Bind(wxEVT_CHAR_HOOK, close);
    m_view->Bind(wxEVT_PAINT, &PreviewWindow::OnPaint, this);
    Bind(wxEVT_ACTIVATE, &PreviewWindow::OnActivate, this);
}

void PreviewWindow::read() {
    m_view->SetCursor(*wxHOURGLASS_CURSOR);
    // Only the lifetime of this object counts, not its value. m_reading keeps it alive until the
    // next reading or the end of the window; the thread has just a weak pointer to it.
    const auto reading = std::make_shared<const bool>();
    m_reading = reading;
    // The thread works on copies and leaves the members to the GUI thread. The room is in physical
    // pixels: 1920 by 1080 at a scale of 2 asks for 3840 by 2160.
    const auto work =
        [this, location = m_location, read = m_read, room = m_room * lround(GetContentScaleFactor()),
         known = m_bitmap.IsOk() ? m_fileTime : wxDateTime(), current = std::weak_ptr(reading)] {
            const UrgentReading urgent;
            const auto item = Media::Store::instance().getImageItem(location);
            // Taken before the photo is read, so a file saved during the reading looks changed at
            // the next check. What is not a file has no time and is read again each time.
            const wxDateTime time =
                item && item->reference().isFile() ? item->getModificationTime() : wxDateTime();
            // Unchanged files, and those whose time can no longer be had, keep the bitmap on
            // screen: the empty image makes show return early.
            const bool isKnown = known.IsValid() && (!time.IsValid() || time == known);
            const auto image = std::make_shared<const Image>(isKnown ? Image() : read(room));
            runOnGuiThreadLater([=, this] {
                // Runs on the GUI thread, where the window is also destroyed, so the check guards
                // the use of this.
                if (!current.expired()) show(*image, time);
            });
        };
    startThread("Preview", normalPriority, work).detach();
}

void PreviewWindow::show(const Image& image, const wxDateTime& fileTime) {
    // Comes before the test, so that the hourglass also goes when nothing new was read.
    m_view->SetCursor(wxNullCursor);
    if (!image.isOk()) return;
    m_fileTime = fileTime;
    m_bitmap = image.toBitmap(true);
    m_bitmap.SetScaleFactor(GetContentScaleFactor());
    m_view->Refresh();
}

void PreviewWindow::OnActivate(wxActivateEvent& event) {
    event.Skip();
    if (event.GetActive() && m_bitmap.IsOk()) read();  // the user may come from a photo editor
}

void PreviewWindow::OnPaint(wxPaintEvent&) {
    // The desktop tells the size only once the window is shown.
    const wxSize room = m_view->GetClientSize();
    // Stores the new size at once, so repeated paints at the same size start no further reading.
    // Clearing the time is needed because read would otherwise take the unchanged file as known
    // and keep the bitmap of the old size.
    if (std::exchange(m_room, room) != room) {
        m_fileTime = {};
        read();
    }
    wxAutoBufferedPaintDC dc(m_view);
    dc.SetBackground(*wxBLACK_BRUSH);
    dc.Clear();
    // Until the new image arrives, the old one is drawn in the middle: 600 wide in a room of 1000
    // starts at 500 - 300 = 200.
    if (m_bitmap.IsOk()) dc.DrawBitmap(m_bitmap, wxPoint() + room / 2 - m_bitmap.GetLogicalSize() / 2);
}

}  // namespace Ov

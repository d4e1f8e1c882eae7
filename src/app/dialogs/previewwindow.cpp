#include "app/dialogs/previewwindow.h"

#include <wx/dcbuffer.h>
#include <wx/utils.h>

#include "engine/library/photopreview.h"
#include "engine/media/store.h"
#include "engine/model/objects/ovpicture.h"

namespace Ov {

namespace {

/// As people know it: a photo by its file, and what packages bring by the name that they give it.
wxString titleOf(const wxString& location) {
    const auto item = Media::Store::instance().getImageItem(location);
    if (!item) return location;
    const ImageReference& reference = item->reference();
    if (reference.isFile()) return reference.name;
    return item->info().name.empty() ? reference.baseName : item->info().name;
}

}  // namespace

PreviewWindow::PreviewWindow(const wxString& location, int rotation)
    : PreviewWindow(location,
                    [=](const wxSize& room) { return readPhotoPreview(location, rotation, room); }) {}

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
          new wxWindow(this, wxID_ANY, wxDefaultPosition, wxDefaultSize, wxFULL_REPAINT_ON_RESIZE, "panel")),
      m_sourceTime(getSourceTime()) {
    SetBackgroundColour(*wxBLACK);
    m_view->SetBackgroundStyle(wxBG_STYLE_PAINT);
    auto* sizer = new wxBoxSizer(wxVERTICAL);
    sizer->Add(m_view, wxSizerFlags(1).Expand());
    SetSizer(sizer);
    Maximize();
    m_view->SetFocus();

    const auto close = [this](wxEvent&) {
        if (IsModal()) EndModal(wxID_CANCEL);
    };
    m_view->Bind(wxEVT_LEFT_DOWN, close);
    Bind(wxEVT_CHAR_HOOK, close);
    m_view->Bind(wxEVT_PAINT, &PreviewWindow::OnPaint, this);
    Bind(wxEVT_ACTIVATE, &PreviewWindow::OnActivate, this);
}

wxDateTime PreviewWindow::getSourceTime() const {
    const auto item = Media::Store::instance().getImageItem(m_location);
    return item && item->reference().isFile() ? item->getModificationTime() : wxDateTime();
}

void PreviewWindow::OnActivate(wxActivateEvent& event) {
    event.Skip();
    const wxDateTime time = getSourceTime();
    if (!time.IsValid() || (m_sourceTime.IsValid() && time == m_sourceTime)) return;
    m_sourceTime = time;
    m_room = {};
    m_view->Refresh();
}

void PreviewWindow::OnPaint(wxPaintEvent&) {
    // The desktop tells the size only once the window is shown.
    const wxSize room = m_view->GetClientSize();
    if (std::exchange(m_room, room) != room) {
        const wxBusyCursor busy;
        const int scale = int(std::lround(GetContentScaleFactor()));
        const Image image = m_read(room * scale);
        m_bitmap = image.isOk() ? image.toBitmap(true) : wxBitmap();
        if (m_bitmap.IsOk()) m_bitmap.SetScaleFactor(scale);
    }
    wxAutoBufferedPaintDC dc(m_view);
    dc.SetBackground(*wxBLACK_BRUSH);
    dc.Clear();
    if (m_bitmap.IsOk()) dc.DrawBitmap(m_bitmap, wxPoint() + room / 2 - m_bitmap.GetLogicalSize() / 2);
}

}  // namespace Ov

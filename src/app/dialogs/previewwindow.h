#pragma once

#include <wx/bitmap.h>
#include <wx/datetime.h>
#include <wx/dialog.h>

#include <functional>

class OvPicture;

namespace Ov {

class Image;

/// One photo, large and alone on black, until a click or a key. Show it modally. A file that another program
/// changes meanwhile is read again.
class PreviewWindow : public wxDialog {
public:
    PreviewWindow(const wxString& location, int rotation);
    /// What its frame shows of a picture.
    explicit PreviewWindow(const OvPicture& picture);

private:
    using Reader = std::function<Image(const wxSize& room)>;
    PreviewWindow(const wxString& location, Reader read);

    wxDateTime getSourceTime() const;
    void OnPaint(wxPaintEvent& event);
    void OnActivate(wxActivateEvent& event);

    const wxString m_location;
    const Reader m_read;
    wxWindow* m_view;
    wxDateTime m_sourceTime;
    wxSize m_room;  // that the bitmap was made for
    wxBitmap m_bitmap;
};

}  // namespace Ov

#pragma once

#include <wx/bitmap.h>
#include <wx/datetime.h>
#include <wx/dialog.h>

#include <functional>
#include <memory>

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

    /// On a thread of its own; nobody waits for it.
    void read();
    void show(const Image& image, const wxDateTime& fileTime);
    void OnPaint(wxPaintEvent& event);
    void OnActivate(wxActivateEvent& event);

    const wxString m_location;
    const Reader m_read;
    wxWindow* m_view;
    wxDateTime m_fileTime;  // of what is shown
    wxSize m_room;          // that it was read for
    wxBitmap m_bitmap;
    std::shared_ptr<const bool> m_reading;  // the last one; what others bring is dropped
};

}  // namespace Ov

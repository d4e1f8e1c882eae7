#pragma once

#include <wx/dialog.h>

#include <optional>

#include "app/layout/preview/previewpages.h"
#include "engine/media/photosearch.h"

class wxTextCtrl;

namespace Ov {

/// The project in the window as it will be printed, to leaf through on the whole screen. Modal. It changes
/// nothing in the main window: whoever runs it asks afterwards where the user has been.
class BookPreviewWindow : public wxDialog {
public:
    enum { singlePageId = 10262, facingPagesId = 10263 };

    /// Some products have only one of the two views.
    BookPreviewWindow(wxWindow* mainWindow, const wxString& title, int page, bool facing);
    ~BookPreviewWindow() override;

    const PreviewPages& getPages() const { return m_pages; }

private:
    wxWindow* makeBar();
    void run(int command);
    bool isEnabled(int command) const;
    void showPages();
    void checkPhotos();
    void takeOverPhotos();
    void onKey(wxKeyEvent& event);

    PreviewPages m_pages;
    wxWindow* m_area;
    wxTextCtrl* m_pageField = nullptr;
    std::optional<Media::PhotoSearch> m_photoSearch;
    bool m_isCheckDue = false;
};

}  // namespace Ov

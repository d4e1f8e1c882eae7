#pragma once

#include <wx/html/htmlwin.h>

namespace Ov {

/// Shows a page and fetches nothing. Its pictures are those that a loader has fetched and those of the
/// branding, which are named "branding:NAME"; any other leaves a blank.
class HtmlView : public wxHtmlWindow {
public:
    explicit HtmlView(wxWindow* parent, const wxSize& size = wxDefaultSize);

    /// One that ships with the program, in the colours and words of the partner.
    void showOwnPage(const wxString& path);
    /// The copy of one that a server has sent.
    void showFetchedPage(const wxString& path);

    /// Opens it in the browser.
    void OnLinkClicked(const wxHtmlLinkInfo& link) override;
    wxHtmlOpeningStatus OnOpeningURL(wxHtmlURLType type, const wxString& url,
                                     wxString* redirect) const override;
};

}  // namespace Ov

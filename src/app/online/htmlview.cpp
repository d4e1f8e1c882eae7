/*
 * Shows HTML from local files and keeps the toolkit from fetching what a page refers to.
 * OnOpeningURL() turns a picture's address into one of two private schemes, and the Pictures
 * handler then serves the bytes from the branding or from the private temp folder, where loaders
 * leave them. The program's own pages are translated and coloured before they are set; fetched
 * pages are set as they came.
 */
#include "app/online/htmlview.h"

#include <wx/image.h>
#include <wx/mstream.h>

#include "app/widgets/switchobject.h"
#include "engine/core/files.h"
#include "engine/core/privatetempfolder.h"
#include "engine/online/installindex.h"
#include "engine/online/servers.h"
#include "engine/settings/brandingconfig.h"
#include "engine/settings/translate.h"
#include "engine/values/textstyledef.h"

namespace Ov {

namespace {

const char* const brandingScheme = "branding:";
const char* const fetchedScheme = "fetched:";

/// Empty unless a loader has left a picture of that name.
wxString findFetchedPicture(const wxString& name) {
    const wxString path = privateTempFolder() + "/" + name;
    // The name comes from the page, and the star also matches slashes, so the pattern alone could
    // lead out of the folder.
    return name.Matches("ht*.jpg") && isPlainFileName(name) && wxFileExists(path) ? path : wxString();
}

/// Empty when there is none.
std::vector<uint8_t> readPicture(const wxString& location) {
    std::vector<uint8_t> bytes;
    const wxString name = location.AfterFirst(':');
    if (location.StartsWith(brandingScheme)) {
        BrandingConfig::getInstance().readBlob(name, bytes);
    } else if (auto fetched = readFileBytes(findFetchedPicture(name))) {
        bytes = std::move(*fetched);
    }
    return bytes;
}

/// Without an anchor, by which the toolkit would hand the rest to another handler.
bool isOurPicture(const wxString& location) {
    return (location.StartsWith(brandingScheme) || location.StartsWith(fetchedScheme)) &&
           !location.Contains("#");
}

class Pictures : public wxFileSystemHandler {
public:
    bool CanOpen(const wxString& location) override { return isOurPicture(location); }

    wxFSFile* OpenFile(wxFileSystem&, const wxString& location) override {
        const std::vector<uint8_t> bytes = readPicture(location);
        if (bytes.empty()) return nullptr;
        wxMemoryOutputStream copy;
        copy.Write(bytes.data(), bytes.size());
        // The bytes end with this call, so the stream gets a copy of its own. The toolkit owns the
        // returned file, and the file owns the stream.
        return new wxFSFile(new wxMemoryInputStream(copy), location, "", "", wxDateTime());
    }
};

/// On a fine screen the toolkit would enlarge the pictures. Where the branding has one twice as large, that
/// takes the same room.
void useFinePictures(wxString& page) {
    const wxString opening = wxString("src=\"") + brandingScheme;
    for (size_t at = page.find(opening); at != wxString::npos; at = page.find(opening, at)) {
        // Moves past the opening, so that the search goes on even where a picture is skipped
        // below.
        at += opening.length();
        const wxString name = page.Mid(at).BeforeFirst('"');
        const wxString fineName = name.BeforeLast('.') + "@2x.png";
        std::vector<uint8_t> bytes;
        if (!BrandingConfig::getInstance().readVariant(name, fineName, bytes)) continue;
        wxMemoryInputStream stream(bytes.data(), bytes.size());
        const wxImage fine(stream);
        if (!fine.IsOk()) continue;
        page.replace(at, name.length(),
                     wxString::Format(R"(%s" width="%d" height="%d)", fineName, fine.GetWidth() / 2,
                                      fine.GetHeight() / 2));
    }
}

wxString htmlColour(const wxColour& colour) {
    return colour.GetAsString(wxC2S_HTML_SYNTAX);
}

}  // namespace

HtmlView::HtmlView(wxWindow* parent, const wxSize& size)
    : wxHtmlWindow(parent, wxID_ANY, wxDefaultPosition, size, wxHW_SCROLLBAR_AUTO, "htmlWindow") {
    static std::once_flag once;
    // Handlers are global to the toolkit, which takes ownership; each further view would add
    // another one.
    std::call_once(once, [] { wxFileSystem::AddHandler(new Pictures); });
    // SetFonts() reads exactly seven sizes, one for each of HTML's font sizes 1 to 7.
    const int sizes[] = {7, 8, 9, 11, 13, 16, 20};
    SetFonts(SwitchObject::getTextStyle(SwitchTextStyleId::rightPanel).toWxFont().GetFaceName(), "", sizes);
}

void HtmlView::showOwnPage(const wxString& path) {
    const auto textColour = [](SwitchTextStyleId style) {
        return htmlColour(SwitchObject::getTextStyle(style).colour);
    };
    // A file that can't be read gives an empty page.
    wxString page = translate(readFileText(path).value_or(""));
    // Finds only a bare body tag; one with attributes of its own keeps its colours.
    page.Replace("<body>", wxString::Format(R"(<body bgcolor="%s" text="%s" link="%s">)",
                                            htmlColour(SwitchObject::getColour(SwitchColourId::rightPanel)),
                                            textColour(SwitchTextStyleId::rightPanel),
                                            textColour(SwitchTextStyleId::normalHyperLink)));
    if (GetContentScaleFactor() > 1) useFinePictures(page);
    SetBorders(10);
    SetPage(page);
}

void HtmlView::showFetchedPage(const wxString& path) {
    SetBorders(1);
    // The toolkit's own reading takes a page that doesn't name UTF-8 for Latin 1.
    SetPage(readFileText(path).value_or(""));
}

void HtmlView::OnLinkClicked(const wxHtmlLinkInfo& link) {
    if (link.GetHref().StartsWith("#")) {
        ScrollToAnchor(link.GetHref().Mid(1));
    } else {
        openLink(link.GetHref());
    }
}

// After a redirect the toolkit asks again with the new address, so that must be one that
// isOurPicture() accepts, or the asking would go on. For example, pics/ht12.jpg becomes
// fetched:ht12.jpg if a loader has left that file, and otherwise branding:blank.png.
wxHtmlOpeningStatus HtmlView::OnOpeningURL(wxHtmlURLType, const wxString& url, wxString* redirect) const {
    if (isOurPicture(url)) return wxHTML_OPEN;
    const wxString name = url.AfterLast('/');
    const bool isFetched = !findFetchedPicture(name).empty();
    *redirect = isFetched ? fetchedScheme + name : brandingScheme + wxString("blank.png");
    return wxHTML_REDIRECT;
}

}  // namespace Ov

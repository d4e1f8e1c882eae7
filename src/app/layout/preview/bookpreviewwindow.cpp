/*
 * Runs a dialog that leafs through the pages of the current document. Buttons, keys and the page
 * field all end in one command method, which works out a page, hands it to the page state and
 * shows the result. Each time pages are shown or the window becomes active, the photo files of the
 * visible pages are searched for in the background, and changed ones are taken over when the
 * search ends. The painting area only reads the page state, so it has to be refreshed after each
 * change and destroyed before that state.
 */
#include "app/layout/preview/bookpreviewwindow.h"

#include <gdk/gdkwayland.h>
#include <gtk/gtk.h>
#include <wx/sizer.h>
#include <wx/textctrl.h>

#include "app/layout/changedphotos.h"
#include "app/layout/pagecounttext.h"
#include "app/layout/pagename.h"
#include "app/layout/preview/previewarea.h"
#include "app/widgets/bitmapbutton.h"
#include "app/widgets/commandid.h"
#include "app/widgets/compactcontrols.h"
#include "app/widgets/mainwindow.h"
#include "app/widgets/switchstatictext.h"
#include "app/widgets/switchwindow.h"
#include "engine/model/doctypes/base.h"
#include "engine/model/document/currentdocument.h"
#include "engine/model/document/ovdoc.h"
#include "engine/model/document/photolookup.h"
#include "engine/settings/appsettings.h"
#include "engine/settings/translate.h"

namespace Ov {

using namespace CommandId;

BookPreviewWindow::BookPreviewWindow(wxWindow* mainWindow, const wxString& title, int page, bool facing)
    // Without a resize border the desktop wouldn't maximise it.
    : wxDialog(mainWindow, wxID_ANY, title, wxDefaultPosition, wxDefaultSize,
               wxDEFAULT_DIALOG_STYLE | wxRESIZE_BORDER | wxMAXIMIZE_BOX, "dialog"),
      m_pages(*windowDocument(), page, facing),
      m_area(new PreviewArea(this, m_pages)) {
    // The bar has to exist before the lines below: it creates the page field, and its width sets
    // the smallest width of the window.
    SetSizer(new wxBoxSizer(wxVERTICAL));
    GetSizer()->Add(m_area, wxSizerFlags(1).Expand());
    GetSizer()->Add(makeBar(), wxSizerFlags().Expand());
    SetMinClientSize({GetSizer()->GetMinSize().x, 200});
    SetClientSize(mainWindow->GetClientSize());  // for desktops that don't maximise dialogs
    // Some window managers of X11 give a dialog that is maximised no title and no close box.
    if (!GDK_IS_WAYLAND_DISPLAY(gdk_display_get_default()))
        gtk_window_set_type_hint(GTK_WINDOW(GetHandle()), GDK_WINDOW_TYPE_HINT_NORMAL);
    Maximize();
    m_pageField->SetFocus();
    showPages();

    // Cancel is passed on, so that the dialog's own handler closes the window.
    Bind(wxEVT_BUTTON,
         [this](wxCommandEvent& event) { event.GetId() == wxID_CANCEL ? event.Skip() : run(event.GetId()); });
    Bind(wxEVT_TEXT_ENTER, [this](wxCommandEvent&) { run(pageNumberEntry); });
    // Covers the ids from the first to the last of this range, so the page buttons must have ids
    // within it. The two view buttons aren't asked about here.
    Bind(
        wxEVT_UPDATE_UI, [this](wxUpdateUIEvent& event) { event.Enable(isEnabled(event.GetId())); },
        coverPage, lastPage);
    // This event comes before the focused field gets the key. Without it, Home and End would move
    // the cursor in the page field instead of leafing.
    Bind(wxEVT_CHAR_HOOK, &BookPreviewWindow::onKey, this);
    Bind(wxEVT_ACTIVATE, [this](wxActivateEvent& event) {
        if (event.GetActive()) checkPhotos();  // the user may come from a photo editor
        event.Skip();
    });
}

BookPreviewWindow::~BookPreviewWindow() {
    m_area->Destroy();  // before the pages that it paints
}

// Also sets the page field, which the constructor and `showPages` use. The stretching spaces at
// both ends keep the row in the middle.
wxWindow* BookPreviewWindow::makeBar() {
    constexpr SwitchColourId colour = SwitchColourId::middlePanelBar;
    constexpr SwitchTextStyleId style = SwitchTextStyleId::middlePanelBar;
    const auto document = windowDocument();
    const DocType::Base& docType = document->getDocType();
    auto* bar = new SwitchWindow(this, wxID_ANY, colour);
    keepFieldsLight(*bar);
    auto* row = new wxBoxSizer(wxHORIZONTAL);
    bar->SetSizer(row);
    const auto add = [&](int id, const char* image, const wxString& label, const char* toolTip, int gap = 0) {
        row->Add(new BitmapButton(bar, id, image, OvColour(SwitchObject::getColour(colour)),
                                  label.empty() ? label : translate(label), SwitchObject::getTextStyle(style),
                                  translate(toolTip)),
                 wxSizerFlags().Expand().Border(wxLEFT, gap));
    };

    row->AddStretchSpacer();
    // A document type that forces one of the views gets no buttons to switch.
    if (!docType.forcesSinglePageView() && !docType.forcesSpreadView()) {
        add(singlePageId, "preview-bar-singlepage.png", "Single page", "View single page");
        add(facingPagesId, "preview-bar-facingpages.png", "Facing pages", "View facing pages");
    }
    add(coverPage, "layout-bar-cover.png", "Cover", "Go to cover (Ctrl+Home)", 10);
    add(firstPage, "layout-bar-page-first.png", "", "Go to first page (Home)");
    add(previousPage, "layout-bar-page-prev.png", "", "Go to previous page (Page up)");
    // The text is replaced by `showPages`. Without wxTE_PROCESS_ENTER the field wouldn't send the
    // event that starts a typed page.
    m_pageField = new wxTextCtrl(bar, pageNumberEntry, "1", wxDefaultPosition, wxDefaultSize,
                                 wxTE_PROCESS_ENTER | wxTE_CENTRE);
    fitToPageNames(*m_pageField);
    row->Add(m_pageField, wxSizerFlags().CentreVertical().Border(wxLEFT | wxRIGHT, 2));
    add(nextPage, "layout-bar-page-next.png", "", "Go to next page (Page down)");
    add(lastPage, "layout-bar-page-last.png", "", "Go to last page (End)");
    row->Add(new SwitchStaticText(bar, wxID_ANY, pageCountText(*document), style, colour),
             wxSizerFlags().CentreVertical());
    row->AddStretchSpacer();
    return bar;
}

// Asked by the buttons for their look and by `run` before it acts, so a key can't do what its
// button refuses.
bool BookPreviewWindow::isEnabled(int command) const {
    switch (command) {
        case coverPage:
            return m_pages.canGoToCover();
        case firstPage:
            return m_pages.getCurrent() != windowDocument()->getDocType().getStartPageIndex();
        case previousPage:
            return m_pages.canGoBack();
        case nextPage:
        // Counts from the last page shown: when the pair 22 and 23 closes a document of 23 pages,
        // there is nothing to go on to.
        case lastPage:
            return m_pages.canGoOn();
        default:
            return true;
    }
}

void BookPreviewWindow::run(int command) {
    if (!isEnabled(command)) return;
    // Read before the view changes. Turning on the facing view at page 5 of the pair 4 and 5 moves
    // the state to 4, and going to 5 again below ends at 4 as well.
    int page = m_pages.getCurrent();
    if (command == singlePageId || command == facingPagesId) m_pages.setFacing(command == facingPagesId);
    if (command == coverPage) page = m_pages.getLowest();
    if (command == firstPage) page = windowDocument()->getDocType().getStartPageIndex();
    if (command == previousPage) page = m_pages.getPrevious();
    if (command == nextPage) page = m_pages.getNext();
    if (command == lastPage) page = m_pages.getLast();
    // Text that isn't a whole number leaves the page as it is, and `showPages` then puts the right
    // text back. The limits are applied before the cast, so that 5000000000 leads to the last page
    // and doesn't overflow an int.
    if (wxLongLong_t typed = 0;
        command == pageNumberEntry && m_pageField->GetValue().Strip(wxString::both).ToLongLong(&typed))
        page = int(std::clamp<wxLongLong_t>(typed, -1, m_pages.getLast()));
    m_pages.goTo(page);
    showPages();
}

void BookPreviewWindow::showPages() {
    // The pair of -1 and 0 is one cover in two halves, so it gets one name.
    const bool isWholeCover = m_pages.getShown().back() == 0 && m_pages.getShown().size() > 1;
    // Unlike SetValue, this sends no text event.
    m_pageField->ChangeValue(isWholeCover ? translate("Cover") : pageNumberOrName(m_pages.getCurrent()));
    m_pageField->SelectAll();  // a number that is typed replaces it
    checkPhotos();
    m_area->Refresh();
}

void BookPreviewWindow::checkPhotos() {
    // Just one search runs at a time. A check that comes meanwhile is noted, and the callback then
    // starts it for the pages shown at that moment instead of taking over the old result.
    m_isCheckDue = m_photoSearch && !m_photoSearch->hasEnded();
    if (m_isCheckDue) return;
    // As a set, a photo that is on both pages is searched for once.
    std::set<wxString> photos;
    for (const int page : m_pages.getShown())
        photos.merge(collectPhotoLocations(*windowDocument(), page, page));
    m_photoSearch.emplace(std::move(photos), [this] {
        // Those of pages that have been turned since are looked for first.
        m_isCheckDue ? checkPhotos() : takeOverPhotos();
    });
}

void BookPreviewWindow::takeOverPhotos() {
    // Not named again below, but it has to stay alive for the loop: the files that were found are
    // at hand while it exists.
    const Media::KnownPhotoFiles known(m_photoSearch->getFiles());
    for (const int page : m_pages.getShown()) {
        if (!takeOverChangedPhotos(page)) continue;
        m_area->Refresh();
        // The main window shows the same document, so its pages have to follow.
        if (MainWindow* window = MainWindow::get()) window->refreshAllPages();
    }
}

void BookPreviewWindow::onKey(wxKeyEvent& event) {
    switch (event.GetKeyCode()) {
        case WXK_ESCAPE:
            return EndDialog(wxID_CANCEL);
        case WXK_PAGEUP:
            return run(previousPage);
        case WXK_PAGEDOWN:
            return run(nextPage);
        case WXK_HOME:
            return run(event.ControlDown() ? coverPage : firstPage);
        case WXK_END:
            return run(lastPage);
        default:
            // Digits and other keys must go on to the page field.
            event.Skip();
    }
}

}  // namespace Ov

// The Sort tab's tool bar, and how its list comes from the document and goes back.
#include "app/sort/sortpanel.h"

#include <wx/sizer.h>

#include "app/layout/canvaspanel.h"
#include "app/pagethumb/pagethumbpanel.h"
#include "app/sort/view.h"
#include "app/widgets/commandid.h"
#include "app/widgets/controlevent.h"
#include "app/widgets/mainwindow.h"
#include "app/widgets/savebutton.h"
#include "app/widgets/switchbitmaptogglebutton.h"
#include "app/widgets/switchstaticbitmap.h"
#include "app/widgets/switchwindow.h"
#include "engine/autolayout/layoutrun.h"
#include "engine/model/document/currentdocument.h"
#include "engine/model/document/ovdoc.h"
#include "engine/settings/translate.h"

namespace Ov {

namespace {

constexpr SwitchTextStyleId textStyle = SwitchTextStyleId::middlePanelBar;
constexpr SwitchColourId barColour = SwitchColourId::middlePanelBar;

}  // namespace

SortPanel::SortPanel(wxWindow* parent, CanvasPanel& canvasPanel)
    : SizerWindow(parent, wxID_ANY, wxDefaultPosition, wxSize(100, 100)), m_canvasPanel(canvasPanel) {
    auto* sizer = new wxBoxSizer(wxVERTICAL);
    sizer->Add(buildToolBar(), wxSizerFlags().Expand());
    m_view = new Sort::View(this, wxID_ANY);
    sizer->Add(m_view, wxSizerFlags(1).Expand());
    SetSizer(sizer);
    onSwitch();

    // The buttons are children of the tool bar. Their events are command events, which travel up
    // through the parents, so they can be bound here by their ids.
    bindAction(*this, wxEVT_BUTTON, smallSize, [this] { setSize(Priority::Low); });
    bindAction(*this, wxEVT_BUTTON, mediumSize, [this] { setSize(Priority::Medium); });
    bindAction(*this, wxEVT_BUTTON, largeSize, [this] { setSize(Priority::High); });
    bindAction(*this, wxEVT_BUTTON, deleteItems, [this] { onDelete(); });
    bindAction(*this, wxEVT_BUTTON, resetBreaks, [this] { onResetPageBreaks(); });
    bindAction(*this, wxEVT_BUTTON, clearBreaks, [this] { onClearPageBreaks(); });
    bindAction(*this, wxEVT_BUTTON, allBackgrounds, [this] { onSetAllBackgrounds(); });
}

// Also sets m_saveButton and m_wizardButton, which stay null until it has run.
wxWindow* SortPanel::buildToolBar() {
    auto* bar = new SwitchWindow(this, wxID_ANY, barColour);
    auto* sizer = new wxBoxSizer(wxHORIZONTAL);
    bar->SetSizer(sizer);

    const auto separator = [&] {
        sizer->Add(new SwitchStaticBitmap(bar, wxID_ANY, "toolbar-all-separator-v.png", "", barColour),
                   wxSizerFlags().Expand());
    };
    const auto button = [&](int id, const char* image, const char* label, const char* toolTip, int side = 0,
                            int border = 0) {
        // In a label "&&" stands for one ampersand, but a tool tip shows both. The text is
        // translated first, because the key holds the doubled form.
        wxString tip = translate(toolTip);
        tip.Replace("&&", "&");
        sizer->Add(
            new SwitchBitmapButton(bar, id, image, "", "", translate(label), tip, textStyle, barColour),
            wxSizerFlags().CentreVertical().Border(side, border));
    };

    m_saveButton = new SaveButton(bar, wxID_SAVE, "main-butt-save.png", "", textStyle, barColour);
    m_saveButton->SetToolTip(translate("Save"));
    sizer->Add(m_saveButton, wxSizerFlags().Expand());
    separator();
    button(clearBreaks, "sort-bar-clear.png", "Clear", "Clear all page breaks", wxLEFT, 10);
    button(resetBreaks, "sort-bar-repag.png", "Reset", "Clear && re-insert page breaks", wxRIGHT, 5);
    separator();
    m_wizardButton = new SwitchBitmapToggleButton(bar, wxID_ANY, "checkbox-off.png", "checkbox-on.png",
                                                  barColour, translate("Layout Wizard"), textStyle, "");
    // On at the start, so chooseOptions() goes on to the theme or the wizard unless the user
    // switches it off.
    m_wizardButton->setValue(true);
    sizer->Add(m_wizardButton, wxSizerFlags().CentreVertical().Border(wxLEFT, 2));
    sizer->AddStretchSpacer();
    button(CommandId::rotateLeft, "sort-bar-rot-l.png", "", "Rotate all/selected photos left");
    button(CommandId::rotateRight, "sort-bar-rot-r.png", "", "Rotate all/selected photos right");
    button(smallSize, "sort-bar-small.png", "", "Make all/selected photos small size");
    button(mediumSize, "sort-bar-medium.png", "", "Make all/selected photos medium size");
    button(largeSize, "sort-bar-large.png", "", "Make all/selected photos large size");
    button(allBackgrounds, "sort-bar-bkg.png", "", "Set all photos to the background");
    button(deleteItems, "sort-bar-del.png", "", "Remove all/selected photos && text");
    sizer->AddSpacer(15);
    return bar;
}

void SortPanel::onSwitch() {
    SetBackgroundColour(getColour(SwitchColourId::sortPanel));
    Refresh();
}

bool SortPanel::Show(bool show) {
    // In wxWidgets, Show() returns false when the window already is in that state. Showing the
    // visible tab again thus doesn't load the list anew over the user's edits.
    if (!SizerWindow::Show(show)) return false;
    if (show) {
        GetParent()->Layout();  // the list can be scrolled only when its height is known
        reload();
        m_view->SetFocusIgnoringChildren();
        if (MainWindow* window = MainWindow::get()) window->showQuickHelp(0);
    }
    return true;
}

void SortPanel::reload() {
    // As long as this is false, storeInCopy() writes nothing and isWithinLimits() refuses nothing,
    // so a list that is half loaded can't get into a document.
    m_hasList = false;  // the auto-save may come while the progress is shown
    m_view->loadFromDocument();
    m_hasList = true;
    const SortDoc& list = m_view->getList();
    // The canvas's selection is turned into positions in the list before it is cleared below.
    // passSelectionToCanvas() goes the other way.
    const SortDoc::Positions selection = list.findItems(m_canvasPanel.getSpread().getSelection());
    m_view->setSelection(selection);
    m_canvasPanel.getSpread().clearSelection();  // no command may reach what is out of sight
    // Scrolls to the start of the page that holds the first selected tile, not to the tile itself.
    if (!selection.empty()) m_view->scrollToItem(list.pageRangeOf(*selection.begin()).start);
}

void SortPanel::forgetList() {
    // From here until the next reload(), storing leaves the inner pages and the cover alone, and
    // createLayouts() without a script returns at once. So the old project's tiles can't end up in
    // the new one.
    m_hasList = false;
    m_view->clear();
    m_view->scrollToItem(0);
}

void SortPanel::storeInDocument() {
    // This puts the typed caption into the view's own list. storeInCopy() alone works on a list
    // that includes the typed text and commits nothing.
    m_view->commitCaptionEdit();
    storeInCopy(*windowDocument());
    windowDocument()->setModified(true);
    m_canvasPanel.getPageThumbs()->rebuildThumbnails();  // or the old ones would be saved with the project
}

void SortPanel::storeInCopy(OvDoc& copy) const {
    if (!m_hasList) return;
    const SortDoc list = m_view->getListAsTyped();
    // The cover has to be in place before the inner pages are stored, since that step measures it.
    list.storeCover(copy);
    storeInnerPages(copy, list.convertAllTo(copy));  // which measures the cover anew
}

bool SortPanel::isWithinLimits() const {
    if (!m_hasList) return true;
    const auto document = windowDocument();
    // The count comes first, and when it is refused the pages aren't converted, so the user hears
    // of one problem at a time. The list is taken as typed, as storeInCopy() does, so that what is
    // checked is what would be stored.
    return checkPageCount(countPages(), *document) &&
           checkPageLimits(m_view->getListAsTyped().convertTo(*document), *document);
}

int SortPanel::countPages() const {
    // Counts the pages that the list would make. Until they are stored, this can differ from what
    // the document has.
    return m_view->getList().countPages(*windowDocument());
}

}  // namespace Ov

/*
 * Builds the main window, binds its events, and keeps the selection of the canvas in step with
 * changes to the model. The constructor makes the canvas panel before the side panels, which are
 * given a reference to it, and shows the start panel in the centre. Sizing follows once the
 * content stands, then the handlers. Registering with MainWindow, the event handler registry and
 * Exit comes last, when all that others may call exists; the destructor takes these back in
 * reverse order.
 */
#include "app/controller/frame.h"

#include <wx/iconbndl.h>
#include <wx/image.h>
#include <wx/sizer.h>
#include <wx/utils.h>

#include <algorithm>

#include "app/controller/frameeditingview.h"
#include "app/controller/projectopenchecks.h"
#include "app/dialogs/colour/colourchoicedialog.h"
#include "app/layout/canvas.h"
#include "app/layout/canvaspanel.h"
#include "app/online/hotpackinstallevent.h"
#include "app/panels/leftpanel.h"
#include "app/panels/rightpanel.h"
#include "app/widgets/commandid.h"
#include "app/widgets/switchwindow.h"
#include "app/widgets/tabbedpanel.h"
#include "engine/editing/clipboard.h"
#include "engine/image/brandingimage.h"
#include "engine/media/photosearch.h"
#include "engine/model/doctypes/base.h"
#include "engine/model/document/currentdocument.h"
#include "engine/model/document/ovdoc.h"
#include "engine/values/frametype.h"
#include "engine/work/eventhandlerregistry.h"
#include "engine/work/exit.h"
#include "engine/work/workitemevent.h"
#include "engine/work/workqueue.h"

namespace Ov {

namespace {

constexpr int bottomStripHeight = 3;

/// For title bar, task list and wherever else the desktop shows it, each in its own size.
wxIconBundle programIcons() {
    const wxImage image = getBrandingWxImage("app-icon.png");
    wxIconBundle icons;
    // Without the image the bundle stays empty, and the window is simply left without icons of its
    // own.
    if (!image.IsOk()) return icons;
    for (const int size : {16, 24, 32, 48, 128}) {
        wxIcon icon;
        icon.CopyFromBitmap(wxBitmap(image.Scale(size, size, wxIMAGE_QUALITY_HIGH)));
        icons.AddIcon(icon);
    }
    return icons;
}

}  // namespace

Frame::Frame(const wxString& title)
    : wxFrame(nullptr, wxID_ANY, title, wxDefaultPosition, wxSize(1280, 800)),
      m_currentPage(windowDocument()->getDocType().getStartPageIndex()) {
    SetBackgroundStyle(wxBG_STYLE_SYSTEM);  // or all that is painted first offers it to be erased
    SetIcons(programIcons());
    createMenuBar();

    auto* mainSizer = new wxBoxSizer(wxVERTICAL);
    m_mainRowSizer = new wxBoxSizer(wxHORIZONTAL);
    mainSizer->Add(m_mainRowSizer, wxSizerFlags(1).Expand());
    m_bottomStrip = new SwitchWindow(this, wxID_ANY, SwitchColourId::border, wxDefaultPosition,
                                     wxSize(-1, bottomStripHeight));
    mainSizer->Add(m_bottomStrip, wxSizerFlags().Expand());

    m_canvasPanel = new CanvasPanel(this);
    createSideColumn(m_leftColumn, new LeftPanel(this, *m_canvasPanel));
    m_centreSizer = new wxBoxSizer(wxVERTICAL);
    m_mainRowSizer->Add(m_centreSizer, wxSizerFlags(1).Expand());
    m_centreSizer->Add(createTabBar(), wxSizerFlags().Expand());
    m_centreSizer->Add(createStartPanel(), wxSizerFlags(1).Expand());
    // Shares the centre with the start panel, both with proportion 1. A hidden item takes no room
    // in a sizer, so the one that is shown fills the whole space below the tab bar.
    m_centreSizer->Add(m_canvasPanel, wxSizerFlags(1).Expand());
    m_centreSizer->Show(m_canvasPanel, false);
    m_editingView = std::make_unique<FrameEditingView>(*this);
    m_clipboard = std::make_unique<Clipboard>();
    m_contentAnswers = std::make_unique<ContentAnswers>();
    createSideColumn(m_rightColumn, new RightPanel(this, *m_canvasPanel));
    // Asks the right panel for its tab, so it can't stand before the right column is made.
    tickView(getRightPanel()->getCurrentTab());
    SetSizer(mainSizer);
    limitSize();
    showSideColumns();
    // Without a client size the toolkit first lays the window out two pixels wide, too narrow for its menus,
    // and forgets the size to come back to.
    const wxSize screen = wxGetClientDisplayRect().GetSize();
    // On a desktop of 1920 by 1040 this gives 1280 by 750; on one of 1280 by 720 it gives 1152 by
    // 576, so that the restored window always leaves a margin.
    SetClientSize(std::min(1280, screen.x * 9 / 10), std::min(750, screen.y * 8 / 10));
    Maximize();
    Bind(wxEVT_CHAR_HOOK, &Frame::OnCharHook, this);
    // Handlers added with Bind are asked before the event table, so the gesture has ended by the
    // time the command runs. Without Skip the event would stop here and no menu command would be
    // carried out.
    Bind(wxEVT_MENU, [this](wxCommandEvent& event) {
        m_canvasPanel->endGesture();  // a key may give a command while the mouse drags
        event.Skip();
    });

    m_autoSaveTimer.SetOwner(this, CommandId::autoSaveTimer);
    Bind(
        wxEVT_TIMER,
        [this](wxTimerEvent&) {
            // Started again before saving, so the next save is due even if this one finds nothing
            // to write.
            restartAutoSaveTimer();  // it may have been set to come sooner
            autoSave();
        },
        m_autoSaveTimer.GetId());
    Bind(EVT_WORK_ITEM, &Frame::OnAutoSaveDone, this);
    // The dialog sends one type of event for both outcomes; the id tells OK from Cancel.
    Bind(EVT_COLOUR_CHOICE, &Frame::OnColourChosen, this, wxID_OK);
    Bind(EVT_COLOUR_CHOICE, &Frame::OnColourChoiceCancelled, this, wxID_CANCEL);
    Bind(EVT_HOT_PACK_INSTALL, &Frame::OnHotPackInstall, this);
    Bind(EVT_PICTURE_SELECTION_CHANGED, [this](wxCommandEvent&) { getLeftPanel()->refreshForSelection(); });
    Bind(EVT_PHOTOS_READ, [this](wxCommandEvent&) { getLeftPanel()->redrawPhotos(); });
    Bind(wxEVT_CLOSE_WINDOW, &Frame::OnClose, this);

    // Only sets up the idle steps. No search starts yet, as m_isPageCheckDue is false until a
    // check is asked for.
    keepCheckingPhotos();

    MainWindow::set(this);
    EventHandlerRegistry::getInstance().add(this);
    // An end of the program that comes through Exit takes the same way as closing the window, with
    // the same questions.
    Exit::getInstance()->setCloseHandler([this](wxCloseEvent& event) { OnClose(event); });
}

Frame::~Frame() {
    // The handler holds this window's pointer, so it has to be gone before the window is.
    Exit::getInstance()->setCloseHandler({});
    EventHandlerRegistry::getInstance().remove(this);
    MainWindow::set(nullptr);
}

// The canvas keeps its selection on the objects that it stood for.

void Frame::objectRemoved(int page, int index) {
    m_canvasPanel->getSpread().objectRemoved(page, index);
}

void Frame::objectInserted(int page, int index) {
    m_canvasPanel->getSpread().objectInserted(page, index);
}

void Frame::objectsReordered(int page, const IndexSet& moved) {
    // Unlike the two above, this doesn't adjust the selection but replaces it: the moved objects
    // on this page are selected afterwards, whatever was before.
    m_canvasPanel->getSpread().setSelection(page, moved);
}

}  // namespace Ov

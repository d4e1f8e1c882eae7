/*
 * Ends the main window. The exit command merely asks it to close; the close handler first asks
 * about unsaved changes, then either gives up or stops the background work before destroying the
 * frame.
 */
#include "controller/app.h"
#include "controller/frame.h"
#include "core/workqueue.h"
#include "dibrenderer/canvasimagecache.h"
#include "model/currentdocument.h"

namespace Ov {

void Frame::OnExitCommand(wxCommandEvent&) {
    Close();
}

void Frame::OnClose(wxCloseEvent& event) {
    if (askSaveChanges(true) == wxCANCEL) {
        if (auto* app = dynamic_cast<App*>(wxTheApp)) app->setPendingFile("");
        if (event.CanVeto()) event.Veto();
        return;
    }
    stopBackgroundWork();
    Destroy();
}

void Frame::stopBackgroundWork() {
    m_autoSaveTimer.Stop();
    m_autoSaveQueue.reset();
    CanvasImageCache::instance().shutdown();
}

}  // namespace Ov

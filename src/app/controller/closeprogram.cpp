#include "app/controller/app.h"
#include "app/controller/frame.h"
#include "app/layout/canvaspanel.h"
#include "app/pagethumb/pagethumbpanel.h"
#include "engine/dibrenderer/caches/canvasimagecache.h"
#include "engine/model/document/currentdocument.h"
#include "engine/work/workqueue.h"

namespace Ov {

void Frame::OnExitCommand(wxCommandEvent&) {
    Close();
}

void Frame::OnClose(wxCloseEvent& event) {
    const int answer = askSaveChanges(true);
    if (answer == wxCANCEL) {
        if (auto* app = dynamic_cast<App*>(wxTheApp)) app->setPendingFile("");
        if (event.CanVeto()) event.Veto();
        return;
    }
    // After "No" the strip shows what the project's file lacks.
    if (answer == wxYES) m_canvasPanel->getPageThumbs()->updateCache();
    stopBackgroundWork();
    Destroy();
}

void Frame::stopBackgroundWork() {
    m_autoSaveTimer.Stop();
    m_autoSaveQueue.reset();
    CanvasImageCache::instance().shutdown();
}

}  // namespace Ov

#include "app/controller/frame.h"
#include "app/layout/canvaspanel.h"
#include "app/layout/draggeditems.h"
#include "app/online/htmlpanel.h"
#include "app/online/uploaderdisplayitem.h"
#include "app/pagethumb/pagethumbpanel.h"
#include "app/panels/leftpanel.h"
#include "app/panels/rightpanel.h"
#include "engine/dibrenderer/caches/canvasimagecache.h"
#include "engine/work/workqueue.h"

namespace Ov {

void Frame::OnExitCommand(wxCommandEvent&) {
    Close();
}

void Frame::OnClose(wxCloseEvent& event) {
    // The toolkit's drag has a loop of its own, which never ends once its window has gone.
    if (isDraggingItems() || downloadBlocksClose() || uploadBlocksClose()) {
        if (event.CanVeto()) event.Veto();
        return;
    }
    const int answer = askSaveChanges(true);
    if (answer == wxCANCEL) {
        getRightPanel()->getUpdater()->reload();
        if (UploaderDisplayItem* uploader = getRightPanel()->getUploader()) uploader->goOn();
        setPendingFile("");
        if (event.CanVeto()) event.Veto();
        return;
    }
    // After "No" the strip shows what the project's file lacks.
    if (answer == wxYES) m_canvasPanel->getPageThumbs()->updateCache();
    Hide();  // a disk that hangs may hold the workers up
    stopBackgroundWork();
    Destroy();
}

void Frame::stopBackgroundWork() {
    m_autoSaveTimer.Stop();
    m_autoSaveQueue.reset();
    getLeftPanel()->stopWork();
    m_errands.clear();
    getRightPanel()->stopUpdater();
    getRightPanel()->removeTempFiles();
    CanvasImageCache::instance().shutdown();
}

}  // namespace Ov

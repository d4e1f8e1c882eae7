// What follows when the user plugs in a screen, or gives it another size.
#include <gdk/gdk.h>

#include "app/controller/frame.h"
#include "app/layout/canvaspanel.h"
#include "app/library/librarypanel.h"
#include "app/pagethumb/pagethumbpanel.h"
#include "engine/dibrenderer/caches/canvasimagecache.h"
#include "engine/dibrenderer/caches/librarythumbcache.h"
#include "engine/image/colourprofilestore.h"
#include "engine/platform/screenfigures.h"

namespace Ov {

void Frame::followScreenChanges() {
    // The toolkit has no event for this.
    const auto onChange = +[](GdkScreen*, gpointer) {
        if (auto* frame = dynamic_cast<Frame*>(MainWindow::get())) frame->CallAfter(&Frame::onScreenChanged);
    };
    g_signal_connect(gdk_screen_get_default(), "monitors-changed", G_CALLBACK(onChange), nullptr);
}

void Frame::onScreenChanged() {
    ColourProfileStore& profiles = ColourProfileStore::instance();
    const wxString colours = profiles.getDisplayKey();
    ScreenFigures::refresh();
    CanvasImageCache::instance().clearMemory();
    if (profiles.getDisplayKey() != colours) makeThumbnailsAnew();
    Refresh();
}

void Frame::makeThumbnailsAnew() {
    LibraryThumbCache::instance().clear();
    getLibraryPanel()->reloadFolder();
    m_canvasPanel->getPageThumbs()->rebuildThumbnails();
}

}  // namespace Ov

// What follows when the user plugs in a screen, or gives it another size.
#include <gdk/gdk.h>
#include <wx/display.h>

#include "app/controller/frame.h"
#include "app/layout/canvaspanel.h"
#include "app/library/librarypanel.h"
#include "app/pagethumb/pagethumbpanel.h"
#include "engine/dibrenderer/caches/canvasimagecache.h"
#include "engine/dibrenderer/caches/librarythumbcache.h"
#include "engine/image/brandingimage.h"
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
    const int iconScale = getIconScale();
    ScreenFigures::refresh();
    limitSize();
    CanvasImageCache::instance().clearMemory();
    if (profiles.getDisplayKey() != colours) makeThumbnailsAnew();
    if (getIconScale() != iconScale) m_canvasPanel->getPageThumbs()->rebuildThumbnails();
    Refresh();
}

void Frame::limitSize() {
    // In a narrower window the tabs and the tool bars don't fit between the two side columns. How wide they
    // are differs by some pixels from desktop to desktop.
    wxSize least(1110, 600);
    // But wherever it comes to, the title bar's buttons have to be on the screen.
    for (unsigned i = 0; i < wxDisplay::GetCount(); ++i) least.DecTo(wxDisplay(i).GetClientArea().GetSize());
    SetMinSize(least);
}

void Frame::makeThumbnailsAnew() {
    LibraryThumbCache::instance().clear();
    getLibraryPanel()->reloadFolder();
    m_canvasPanel->getPageThumbs()->rebuildThumbnails();
}

}  // namespace Ov

// Filling the grid, and getting its thumbnails.
#include "app/library/library.h"

#include <wx/utils.h>

#include "app/library/librarypanelbase.h"
#include "app/library/progressbar.h"
#include "app/widgets/mainwindow.h"
#include "engine/dibrenderer/caches/librarythumbcache.h"
#include "engine/media/item.h"
#include "engine/media/patientdisk.h"
#include "engine/model/doctypes/base.h"
#include "engine/model/document/currentdocument.h"
#include "engine/model/document/ovdoc.h"
#include "engine/model/progress.h"
#include "engine/settings/appsettings.h"
#include "engine/settings/translate.h"

namespace Ov {

// The thread's callback does nothing but queue onThumbEvent with CallAfter, so that the grid is
// only touched in the window's thread.
Library::Library(LibraryPanelBase* parent, bool packageImages)
    : KeyboardGrid(parent, wxID_ANY, wxDefaultPosition, wxDefaultSize, columns),
      m_parentPanel(parent),
      m_packageImages(packageImages),
      m_sortOrder(AppSettings::getInstance().getStartTabSortType()),
      m_thumbThread(std::make_unique<ThumbThread>([this] { CallAfter(&Library::onThumbEvent); })),
      m_progressTimer(this) {
    SetBackgroundStyle(wxBG_STYLE_PAINT);
    Library::onSwitch();
    Bind(wxEVT_PAINT, &Library::onPaint, this);
    Bind(wxEVT_LEFT_DOWN, &Library::onLeftDown, this);
    Bind(wxEVT_LEFT_UP, &Library::onLeftUp, this);
    Bind(wxEVT_MOTION, &Library::onMotion, this);
    Bind(wxEVT_LEFT_DCLICK, &Library::onLeftDClick, this);
    if (!packageImages) Bind(wxEVT_KEY_DOWN, &Library::keepDelete, this);
    // The timer fires once, 300 ms after beginProgress. The work may be over by then, and the bar
    // stays hidden.
    Bind(wxEVT_TIMER, [this](wxTimerEvent&) {
        if (m_thumbnailing) m_parentPanel->showProgressBar();
    });
}

Library::~Library() {
    m_thumbThread.reset();  // while its workers can still post to this window
}

// ---- Filling

bool Library::setCwd(const wxString& folder, bool onlyIfChanged) {
    if (onlyIfChanged && !folder.empty() && folder == m_folder) return true;
    UnsetToolTip();
    if (!Media::mayFolderBeThere(folder)) return false;  // or else the workers find out
    LibraryThumbCache::instance().setMaxBytes(AppSettings::getInstance().getThumbCacheMaxBytes());
    m_folder = folder;
    wxLogMessage("Library:setCwd %s", folder);
    // Has to come before m_isOpening is set, since it resets that flag along with the others.
    clearThumbs();
    updateVirtualSize();
    Scroll(0, 0);
    // A slow disk takes long to say what is in a large folder.
    m_isOpening = true;
    beginProgress(20);
    // After beginProgress, which empties the label.
    m_parentPanel->getProgressBar()->SetLabel(translate("Please wait..."));
    m_thumbThread->rescan(folder);
    return true;
}

void Library::reload() {
    // A request during the work is only remembered, and showProgress makes up for it at the end.
    // Otherwise the rescan starts now and nothing is owed.
    m_owesRescan = m_thumbnailing;
    if (!m_folder.empty() && !m_thumbnailing) m_thumbThread->rescan(m_folder);
}

void Library::clearThumbs() {
    // The thread drops its work before the flags and the list are reset.
    m_thumbThread->clear();
    m_thumbnailing = m_isOpening = m_owesRescan = m_folderIsEmpty = false;
    m_parentPanel->hideProgressBar();
    m_thumbs.fill({});
    m_thumbs.sort(m_sortOrder);
    m_pixels.clear();
    Refresh();
}

void Library::setItems(const std::vector<std::shared_ptr<const Media::Item>>& items, const PageFormat& format,
                       bool sort) {
    UnsetToolTip();
    clearThumbs();
    const auto document = windowDocument();
    std::vector<Thumb> thumbs;
    for (const auto& item : items) {
        // One common orientation bit is enough: masks 3 and 2 share 2 and pass, while 1 and 2
        // share none and the item is left out.
        if ((item->info().orientationMask & PageFormat::getOrientationMask(format.orientation)) &&
            document->getDocType().hasElementType(item->info().productType))
            thumbs.push_back({item->reference()});
    }
    m_thumbs.fill(std::move(thumbs));
    if (sort) m_thumbs.sort(m_sortOrder);
    updateVirtualSize();
    Scroll(0, 0);
}

void Library::setSortOrder(int order) {
    m_sortOrder = order;
    m_thumbs.sort(order);
    Refresh();
}

bool Library::isUsed(const Thumb& thumb) {
    const MainWindow* window = MainWindow::get();
    // Without a main window no photo counts as used.
    return window && window->isPhotoUsed(thumb.reference.path);
}

void Library::setHideUsed(bool hide) {
    // A null filter shows all of them again.
    m_thumbs.setHidden(hide ? isUsed : nullptr);
    m_hideUsed = hide;
    Refresh();
}

void Library::refreshUsed() {
    if (m_hideUsed) m_thumbs.refilter();
    Refresh();
}

// ---- Thumbnails

bool Library::hasThumbnail(int cell) const {
    const Thumb* thumb = m_thumbs.getCell(cell);
    return thumb && m_pixels.contains(thumb->reference.location);
}

void Library::startThumbnails(const std::vector<wxString>& locations, bool resetRotation) {
    Refresh();
    // No progress is begun here. If setCwd has begun one, the showProgress that follows in
    // onThumbEvent ends it when nothing is pending.
    if (locations.empty()) return;
    std::vector<ThumbRequest> requests;
    for (const wxString& location : locations) {
        // The old pixels go, so that requestThumbnails asks for the location anew.
        m_pixels.erase(location);
        requests.push_back({location, resetRotation});
    }
    m_thumbThread->addRequests(requests);
    // One more than is pending, to match the starting value of 1: with 7 pending the range is 8,
    // showProgress computes 8 - 7 = 1, and the bar is full when none are left.
    beginProgress(m_thumbThread->getPendingCount() + 1);
    if (IsShownOnScreen()) requestThumbnails();  // else with the first painting
}

void Library::beginProgress(int range) {
    m_thumbnailing = true;
    ProgressBar& bar = *m_parentPanel->getProgressBar();
    bar.setRange(range);
    bar.setValue(1);
    bar.SetLabel("");
    m_progressTimer.StartOnce(300);
}

/// Those that are seen first, then a screenful below and above. Any farther away are forgotten.
void Library::requestThumbnails() {
    const auto [first, end] = getVisibleCells();
    const int screenful = end - first;
    // Rounded to a whole number: 1.25 gives 1 and 1.5 gives 2.
    const int scale = int(std::lround(GetContentScaleFactor()));
    std::map<wxString, Pixels> kept;
    std::vector<wxString> wanted;
    const auto want = [&](int cell) {
        const Thumb* thumb = m_thumbs.getCell(cell);
        if (!thumb) return;
        auto pixels = m_pixels.extract(thumb->reference.location);
        // Those of another screen stay until the others come.
        if (!pixels || pixels.mapped().getScale() != scale) wanted.push_back(thumb->reference.location);
        if (pixels) kept.insert(std::move(pixels));
    };
    // The order of the wishes is their urgency. With cells 10 to 19 in view, this wants 10 to 29,
    // and the next loop 9 down to 0.
    for (int cell = first; cell < end + screenful; ++cell) want(cell);
    for (int cell = first - 1; cell >= first - screenful; --cell) want(cell);
    // What want hasn't moved to kept is dropped here, which bounds the memory however large the
    // folder is.
    m_pixels = std::move(kept);
    m_thumbThread->hurry(wanted, scale);
}

void Library::onThumbEvent() {
    ThumbThread::News news = m_thumbThread->takeNews();
    for (const wxString& location : news.failed) m_thumbs.setFailed(location);
    for (const wxString& location : news.gone) m_thumbs.setGone(location);
    // Before the new thumbnails are stored, so that one which came in the same batch isn't erased
    // again.
    for (const wxString& location : news.unturned) m_pixels.erase(location);
    for (auto& [location, image] : news.thumbnails) m_pixels[location] = {std::move(image)};
    if (!news.failed.empty() || !news.gone.empty() || !news.unturned.empty() || !news.thumbnails.empty())
        Refresh();
    // Before showProgress, because the new photos add requests. Counted earlier, nothing might be
    // pending and the progress would end too soon.
    if (news.folder) showFolder(std::move(*news.folder));
    if (m_thumbnailing) showProgress(news.started);
}

void Library::showFolder(std::vector<Thumb> photos) {
    m_folderIsEmpty = photos.empty();
    // The first listing after setCwd clears the flag and keeps rotations. Any later one is a
    // rescan, where the photos that update returns have theirs reset.
    const bool isKnownFolder = !std::exchange(m_isOpening, false);
    // Takes away the "Please wait...", which would also make showProgress reload at the end.
    if (!isKnownFolder) m_parentPanel->getProgressBar()->SetLabel("");
    startThumbnails(m_thumbs.update(std::move(photos)), isKnownFolder);
}

void Library::waitForPhotos() {
    if (!m_isOpening) return;
    // Stays unset if the scan gives no result, which differs from a folder without photos.
    std::optional<std::vector<Thumb>> photos;
    runWithProgress(translate("Please wait..."),
                    [&, folder = m_folder](Progress&) { photos = scanFolder(folder); });
    // If onThumbEvent has shown the folder meanwhile, the flag is off and this listing is dropped.
    // Showing it as well would count as a rescan.
    if (m_isOpening && photos) showFolder(std::move(*photos));
}

void Library::showProgress(const wxString& started) {
    ProgressBar& bar = *m_parentPanel->getProgressBar();
    const int pending = m_thumbThread->getPendingCount();
    bar.setValue(bar.getRange() - pending);
    if (!started.empty()) bar.SetLabel(started);
    if (pending > 0) return;
    // Must be off before reload, which would otherwise only put the rescan off again.
    m_thumbnailing = false;
    m_parentPanel->hideProgressBar();
    // With a name on the bar it took a while, and photos may have come meanwhile.
    if (m_owesRescan || !bar.GetLabel().empty()) reload();
}

}  // namespace Ov

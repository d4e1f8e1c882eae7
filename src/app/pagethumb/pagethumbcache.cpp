// The strip's pictures on disk. A project's file holds the bare pixels (red, green, blue) of all pages in the
// strip, one after the other, and carries the time of the project that it belongs to: any other project under
// the same name, or a later state of it, doesn't match. For a fine screen they have twice as many rows and
// columns.
#include <wx/file.h>
#include <wx/image.h>
#include <wx/log.h>

#include <algorithm>
#include <filesystem>
#include <set>
#include <utility>

#include "app/pagethumb/pagethumbcacheindex.h"
#include "app/pagethumb/pagethumbpanel.h"
#include "engine/core/textexception.h"
#include "engine/image/brandingimage.h"
#include "engine/model/document/currentdocument.h"
#include "engine/model/document/ovdoc.h"
#include "engine/platform/guithread.h"
#include "engine/settings/translate.h"

namespace fs = std::filesystem;

namespace Ov {

namespace {

fs::path toPath(const wxString& path) {
    return path.utf8_string();
}

/// The least time when there is no such file.
fs::file_time_type timeOf(const wxString& path) {
    std::error_code error;
    return fs::last_write_time(toPath(path), error);
}

size_t countBytes(int width, int scale) {
    return size_t(width * scale) * size_t(PageThumb::height * scale) * 3;
}

/// Each text once a run: the strip works without its file, and the next one may fail like this one.
void report(const wxString& text) {
    static std::set<wxString> reported;
    if (reported.insert(text).second) postNotice(text, translate("Error"), NoticeKind::error);
}

}  // namespace

void PageThumbPanel::loadCache() {
    clearThumbnails();
    readCache();
    updateScrollStep();  // may paint at once, and what has no picture by then is drawn anew
    Refresh();
}

void PageThumbPanel::readCache() {
    const auto document = windowDocument();
    const wxString project = document->getFilePath();
    if (document->isModified() || project.empty()) return;
    m_projectTime = timeOf(project);
    m_savesWhenComplete = true;  // unless it needn't be drawn
    try {
        const wxString name = PageThumbCacheIndex::instance().getCacheFileName(project);
        if (!wxFileExists(name) || timeOf(name) != m_projectTime) return;
        wxFile file(name);
        if (!file.IsOpened()) return;

        int width = 0;
        for (int page = firstPage(); page <= lastPage(); ++page) width += thumbWidth(page);
        const auto isMadeFor = [&](int scale) {
            return file.Length() == wxFileOffset(countBytes(width, scale));
        };
        const int scale = getIconScale();
        if (isMadeFor(scale == 1 ? 2 : 1)) return;  // another screen: nothing is wrong with it
        if (!isMadeFor(scale))
            throw TextException(
                translate("Page thumbnail cache isn't the correct size.  Regenerating previews."));
        std::vector<PageThumb> thumbs;
        for (int page = firstPage(); page <= lastPage(); ++page) {
            wxImage image(thumbWidth(page) * scale, PageThumb::height * scale, false);
            const size_t bytes = countBytes(thumbWidth(page), scale);
            if (file.Read(image.GetData(), bytes) != ssize_t(bytes))
                throw TextException(translate(
                    "Couldn't read page %d from the page thumbnail cache.  Regenerating previews.", page));
            thumbs.emplace_back(wxBitmap(image, wxBITMAP_SCREEN_DEPTH, scale));
        }
        m_thumbs = std::move(thumbs);
        m_savesWhenComplete = false;
    } catch (const TextException& error) {
        report(error.message());
    }
}

void PageThumbPanel::saveCache() {
    const auto document = windowDocument();
    if (document->getFilePath().empty() || document->isModified()) return;
    m_projectTime = timeOf(document->getFilePath());
    growToPageCount();
    m_savesWhenComplete = true;
    if (isComplete()) writeCache();
}

void PageThumbPanel::updateCache() {
    if (!windowDocument()->getFilePath().empty() && isComplete()) writeCache();
}

void PageThumbPanel::writeCache() {
    // The cover shows its spine, which grows with the book.
    for (int page = firstPage(); page <= lastPage(); ++page) {
        if (findThumb(page)->getWidth() != thumbWidth(page)) refreshOne(page);
    }
    if (!isComplete()) return;
    // Photos that can't be read now may be there next time.
    if (std::ranges::any_of(m_thumbs, &PageThumb::lacksPhotos)) return;
    m_savesWhenComplete = false;
    const auto document = windowDocument();
    if (document->isModified()) return;
    const wxString project = document->getFilePath();
    try {
        const wxString name = PageThumbCacheIndex::instance().getCacheFileName(project);
        const wxString failure = translate("Can't save to page thumb cache");
        wxFile file(name, wxFile::write);
        if (!file.IsOpened()) {
            wxLogMessage("Can't save to page thumb cache - failed in IsOpened - GetLastError = %s %d", name,
                         file.GetLastError());
            throw TextException(failure + "\n\n" + name);
        }
        for (const PageThumb& thumb : m_thumbs) {
            const wxImage image = thumb.getBitmap().ConvertToImage();
            const size_t bytes = size_t(image.GetWidth()) * size_t(image.GetHeight()) * 3;
            if (file.Write(image.GetData(), bytes) == bytes) continue;
            wxLogMessage("Can't save to page thumb cache - failed in Write - GetLastError = %s %d", name,
                         file.GetLastError());
            throw TextException(failure);
        }
        file.Close();
        std::error_code ignored;  // without the project's time the file is simply not used
        fs::last_write_time(toPath(name), m_projectTime, ignored);
    } catch (const TextException& error) {
        report(error.message());
    }
}

}  // namespace Ov

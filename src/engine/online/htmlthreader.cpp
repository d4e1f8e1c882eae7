// Bringing a partner's page, or what it links to, onto the disk.
#include "engine/online/htmlthreader.h"

#include <wx/file.h>
#include <wx/filename.h>
#include <wx/scopeguard.h>

#include <cstdlib>

#include "engine/core/privatetempfolder.h"
#include "engine/core/tempfileset.h"
#include "engine/image/pixelcount.h"
#include "engine/online/address.h"
#include "engine/online/installindex.h"
#include "engine/online/tamepage.h"
#include "engine/online/urldownloader.h"
#include "engine/platform/utf8.h"
#include "engine/platform/wholefile.h"
#include "engine/settings/translate.h"
#include "engine/work/eventhandlerregistry.h"

namespace Ov {

wxDEFINE_EVENT(EVT_HTML_THREAD, HtmlThreadEvent);

namespace {

constexpr int64_t largestPicture = 32 << 20;
// That is 33,554,432 pixels for a whole page, or 256 MiB at eight bytes each.
constexpr int64_t mostPixels = 32 << 20;  // of a page's pictures; each takes eight bytes on the screen

// The first loader gets 1. It is atomic so that loaders made on different threads still get
// different ids.
std::atomic<int> lastLoaderId = 0;
// Set once either set of temporary files has been asked for.
std::atomic<bool> hasTempFiles = false;

/// The files of the pictures that any panel has fetched, by address. The lock isn't held while one is
/// fetched: a silent server would hold up the other panel's stopping.
class PictureFiles {
public:
    wxString find(const wxString& address) {
        const std::lock_guard lock(m_mutex);
        const auto found = m_files.find(address);
        // The file is looked for on the disk as well, since the entries outlive
        // removeHtmlTempFiles(). An entry whose file is gone counts as not found, and the picture
        // is fetched again.
        return found != m_files.end() && wxFileExists(found->second) ? found->second : wxString();
    }
    void add(const wxString& address, const wxString& file) {
        const std::lock_guard lock(m_mutex);
        // Two panels may have fetched the same address at once; the later file takes the entry.
        m_files[address] = file;
    }

private:
    std::mutex m_mutex;
    std::map<wxString, wxString> m_files;
} pictureFiles;

/// One that is no UTF-8 becomes empty.
std::vector<wxString> linesOf(const std::string& page) {
    std::vector<wxString> lines;
    // "\r\n" counts as one break, a lone "\r" or "\n" as one too: "a\r\nb\n\nc" gives "a", "b", ""
    // and "c". At the end of a page without a last break, end is the page's size and start goes
    // past it, which ends the loop.
    for (size_t start = 0; start < page.size();) {
        const size_t end = std::min(page.find_first_of("\r\n", start), page.size());
        lines.push_back(wxString::FromUTF8(page.data() + start, end - start));
        start = end + (page.compare(end, 2, "\r\n") == 0 ? 2 : 1);
    }
    return lines;
}

bool mayHavePictures(const wxString& line) {
    return line.Contains("img");
}

bool isPictureAddress(const wxString& token) {
    // The ending need only contain the kind, so that "jpg?size=2" passes too.
    const wxString ending = token.AfterLast('.');
    return isWebAddress(token) &&
           (ending.Contains("jpg") || ending.Contains("gif") || ending.Contains("png"));
}

/// Empty when the picture can't be had.
wxString fetchPicture(const wxString& address, UrlDownloader& downloader) {
    wxString file = pictureFiles.find(address);
    if (!file.empty()) return file;
    file = getHtmlTempFiles().newTempFile(TempFileSet::jpeg);
    if (!downloader.downloadToFile(address, file, UrlDownloader::Report::refusals, largestPicture)) return {};
    // Entered only after the whole download, so that the other panel can't be handed half a
    // picture.
    pictureFiles.add(address, file);
    return file;
}

/// Where the user finds it under its name, alone. Empty when it can't be put there.
wxString moveToOwnFolder(const wxString& file, const wxString& name) {
    // mkdtemp() writes the folder's final name over the X's, hence a string of our own that it may
    // change. As the folder is new, the file keeps its name even when one of the same name came
    // before. The name must have passed isPlainFileName(), as it is joined to the path.
    std::string folder = toUtf8(privateTempFolder() + "/received-XXXXXX");
    if (!mkdtemp(folder.data())) return {};
    const wxString path = wxString::FromUTF8(folder) + "/" + name;
    return moveFile(file, path) ? path : wxString();
}

}  // namespace

TempFileSet& getDownloadTempFiles() {
    static TempFileSet files("dl", true);
    hasTempFiles = true;
    return files;
}

TempFileSet& getHtmlTempFiles() {
    static TempFileSet files("ht", true);
    hasTempFiles = true;
    return files;
}

void removeHtmlTempFiles() {
    // Without this check the two getters would make the sets just to empty them.
    if (!hasTempFiles) return;
    getDownloadTempFiles().removeAll();
    getHtmlTempFiles().removeAll();
}

HtmlThreader::HtmlThreader(wxEvtHandler* panel, const wxString& url, Job job)
    : m_panel(panel),
      m_url(url),
      m_job(job),
      m_id(++lastLoaderId),
      m_errand([this](const std::atomic<bool>& stop) { run(stop); }) {}

void HtmlThreader::run(const std::atomic<bool>& stop) const {
    // The panel waits for a last word, also when there is no room for a temporary file and that throws.
    bool hasAnswered = false;
    wxScopeGuard lastWord = wxMakeGuard([&] {
        if (!hasAnswered)
            post(m_job == Job::page ? HtmlThreadEvent::pageFailed : HtmlThreadEvent::linkFailed);
    });
    wxUnusedVar(lastWord);
    UrlDownloader downloader(m_panel, stop, m_id);
    // True means that the panel needs no further word. A page that was stopped counts as answered
    // and so ends silently; a download that failed leaves it false, and the guard posts linkFailed
    // without a text.
    hasAnswered = m_job == Job::page ? loadPage(downloader, stop) || stop : downloadLinkTarget(downloader);
}

bool HtmlThreader::loadPage(UrlDownloader& downloader, const std::atomic<bool>& stop) const {
    post(HtmlThreadEvent::start);
    std::string page;
    if (!downloader.downloadToString(m_url, page, UrlDownloader::Report::refusals)) return false;
    const std::vector<wxString> lines = linesOf(page);
    // Posted before any step. The one added keeps the range above zero on a page without pictures:
    // three lines with "img" give 4.
    post(HtmlThreadEvent::range, int(std::ranges::count_if(lines, mayHavePictures)) + 1);

    wxString copy;
    int64_t room = mostPixels;
    for (const wxString& line : lines) {
        if (stop) return false;
        copy << (mayHavePictures(line) ? withLocalPictures(line, downloader, room) : line) << "\n";
    }
    // Works on the joined copy, when the pictures' names are already in it.
    if (!tamePage(copy)) return false;
    const wxString path = getHtmlTempFiles().newTempFile(TempFileSet::html);
    wxFile file(path, wxFile::write);
    // The file must be closed before the panel hears of it, as the panel is given its path.
    // Closing is checked like writing, and a stop that came late still keeps the page from being
    // reported as done.
    if (stop || !file.IsOpened() || !file.Write(copy, wxConvUTF8) || !file.Close()) return false;
    post(HtmlThreadEvent::done, 0, path);
    return true;
}

wxString HtmlThreader::withLocalPictures(const wxString& line, UrlDownloader& downloader,
                                         int64_t& room) const {
    wxString result;
    // Cuts the line at its quotes, so that a quoted address is a token of its own: <img src="X">
    // gives <img src=, X and >. The quote that ended a token is put back behind it; at the end of
    // the line there is none, and substr() gives an empty string.
    for (size_t start = 0; start < line.length();) {
        const size_t end = std::min(line.find_first_of("'\"", start), line.length());
        wxString token = line.substr(start, end - start);
        // The opening quote is already in the result, so its last six signs are href and = with
        // that quote.
        const bool isLink = result.Right(6).Lower().StartsWith("href=");  // to a picture, which stays a link
        if (!isLink && isPictureAddress(token)) {
            const wxString file = fetchPicture(token, downloader);
            const int64_t pixels = file.empty() ? 0 : countPixels(file);
            // A picture that can't be had, can't be measured or doesn't fit keeps its web address.
            // One of 4000 x 3000 leaves 21,554,432 of the full room; a later one may still fit
            // after a larger one was refused. A picture shown twice is counted twice.
            if (pixels > 0 && pixels <= room) {
                room -= pixels;
                // The bare name is enough because the page's copy comes from the same set of
                // temporary files and is to lie beside it.
                token = file.AfterLast('/');
            }
            post(HtmlThreadEvent::step);
        }
        result << token << line.substr(end, 1);
        start = end + 1;
    }
    return result;
}

bool HtmlThreader::downloadLinkTarget(UrlDownloader& downloader) const {
    const auto failForRights = [this] {
        post(HtmlThreadEvent::linkFailed, 0,
             translate("Error:0x0C - Download could not start because you do not have enough rights. Please "
                       "see your administrator."));
        // True, because the panel has its last word already; false would make run() post a second
        // linkFailed.
        return true;
    };
    wxString name = getFileNameOf(m_url);
    const bool isPackage = name.AfterLast('.').IsSameAs("qpk", false);
    // The kind is settled before the name is replaced: ".qpk" is a package but no plain name, and
    // becomes "download.qpk".
    if (!isPlainFileName(name)) name = isPackage ? "download.qpk" : "download";
    // Appending nothing still makes the index and opens it for writing, so missing rights show
    // before the download and not after it.
    if (isPackage && !appendToInstallIndex({})) return failForRights();

    const wxString file = getDownloadTempFiles().newTempFile();
    if (!downloader.downloadToFile(m_url, file, UrlDownloader::Report::everything)) return false;
    if (isPackage) {
        // Entered only when the file is complete, as the installer may take the index at any time.
        if (!appendToInstallIndex({{file, name}})) return failForRights();
        post(HtmlThreadEvent::packageArrived);
    } else {
        const wxString path = moveToOwnFolder(file, name);
        if (path.empty()) return failForRights();
        post(HtmlThreadEvent::fileArrived, m_url.Contains(".exe") || m_url.Contains(".pkg"), path);
    }
    return true;
}

void HtmlThreader::post(HtmlThreadEvent::Kind kind, int value, const wxString& text) const {
    EventHandlerRegistry::getInstance().post(m_panel, HtmlThreadEvent(m_id, kind, value, text));
}

}  // namespace Ov

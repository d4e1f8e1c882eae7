/*
 * Looks for photos on a detached thread and hands the result to the window thread. The search
 * works on its own copy of the locations and holds the findings only weakly, so nothing is
 * delivered once the PhotoSearch is gone. The findings are filled in on the window thread, where
 * they are also read, and so need no lock.
 */
#include "engine/media/photosearch.h"

#include <wx/filefn.h>

#include <algorithm>
#include <map>
#include <ranges>
#include <vector>

#include "engine/core/exceptiontext.h"
#include "engine/media/imagereference.h"
#include "engine/media/patientdisk.h"
#include "engine/media/photoheaderstore.h"
#include "engine/platform/guithread.h"
#include "engine/platform/threads.h"

namespace Ov::Media {

PhotoSearch::PhotoSearch(std::set<wxString> locations, std::function<void()> done)
    : m_locations(std::move(locations)) {
    m_findings->done = std::move(done);
    const auto search = [locations = m_locations, kept = std::weak_ptr(m_findings)] {
        PhotoFiles files;
        try {
            files = find(locations);
        } catch (...) {
            // An exception that left the thread would end the program. Here files stays empty, and
            // the search still ends and calls done.
            wxLogError("PhotoSearch: %s", describeCurrentException());
        }
        runOnGuiThreadLater([kept, files = std::move(files)] {
            // Holds the findings until done returns, even if done destroys the PhotoSearch.
            const auto findings = kept.lock();
            if (!findings) return;
            findings->files = files;
            findings->hasEnded = true;
            if (findings->done) findings->done();
        });
    };
    startThread("PhotoSearch", normalPriority, search).detach();
}

bool PhotoSearch::covers(const std::set<wxString>& locations) const {
    // Needs both ranges sorted alike, which the sets ensure. An empty set is always covered.
    return std::ranges::includes(m_locations, locations);
}

PhotoFiles PhotoSearch::find(const std::set<wxString>& locations) {
    std::map<wxString, std::vector<wxString>> photos;  // of each folder
    for (const wxString& location : locations) {
        const ImageReference photo(location);
        if (photo.isFile()) photos[wxPathOnly(photo.path)].push_back(photo.path);
    }
    const auto folders = photos | std::views::keys;
    const std::set<wxString> there = findFolders({folders.begin(), folders.end()});

    PhotoFiles files;
    std::vector<wxString> paths;
    for (const auto& [folder, inFolder] : photos) {
        if (there.contains(folder)) {
            paths.insert(paths.end(), inFolder.begin(), inFolder.end());
        } else {
            for (const wxString& path : inFolder)
                files[path] = {};  // one that is gone answers for all of them
        }
    }
    files.merge(findPhotoFiles(paths));
    // While it stands, getAll takes times and sizes from here instead of asking the disk again.
    // The headers it returns aren't needed, only that the store now has them.
    const KnownPhotoFiles known(files);
    PhotoHeaderStore::instance().getAll(paths);
    return files;
}

}  // namespace Ov::Media

/*
 * Separates photos whose folder is gone from those worth looking up, then finds the latter on disk
 * and has their headers read. The stop flag is checked between steps, so a run that is stopped
 * leaves its results incomplete.
 */
#include "app/controller/photosearch.h"

#include <wx/filefn.h>

#include <map>
#include <vector>

#include "engine/media/imagereference.h"
#include "engine/media/photoheaderstore.h"

namespace Ov {

// m_files is declared before m_errand, so it exists before the errand that fills it and is
// destroyed after it.
PhotoSearch::PhotoSearch(std::set<wxString> locations)
    : m_errand([this, locations = std::move(locations)](
                   const std::atomic<bool>& stop) { run(locations, stop); },
               [] {}) {}

void PhotoSearch::run(const std::set<wxString>& locations, const std::atomic<bool>& stop) {
    std::map<wxString, bool> folders;  // one that is gone answers for all its photos
    std::vector<wxString> paths;
    for (const wxString& location : locations) {
        const ImageReference photo(location);
        if (!photo.isFile()) continue;
        const auto [folder, isNew] = folders.try_emplace(wxPathOnly(photo.path));
        if (isNew) folder->second = wxDirExists(folder->first);
        if (folder->second) {
            paths.push_back(photo.path);
        } else {
            // Entered without a query of its own: 50 photos in one lost folder cost a single
            // wxDirExists.
            m_files[photo.path] = {};
        }
        if (stop) return;
    }
    m_files.merge(Media::findPhotoFiles(paths));
    if (stop) return;
    const Media::KnownPhotoFiles known(m_files);
    Media::PhotoHeaderStore::instance().getAll(paths);
}

}  // namespace Ov

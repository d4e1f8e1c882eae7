/*
 * Puts a question to many photos at once and gathers the answers by location. Repeated locations
 * are dropped first, then files whose folder isn't there, and the rest are asked in parallel.
 */
#include "engine/export/askphotos.h"

#include <wx/filefn.h>

#include <exception>
#include <mutex>
#include <set>

#include "engine/export/exportcontext.h"
#include "engine/media/imagereference.h"
#include "engine/media/patientdisk.h"
#include "engine/work/parallel.h"

namespace Ov::Export {

std::unordered_map<wxString, int> askPhotos(const ExportContext& context,
                                            const std::vector<const ImageReference*>& photos,
                                            const std::function<int(const ImageReference& photo)>& question) {
    std::unordered_map<wxString, int> answers;
    // The pointers into the map outlast its growth, since an unordered_map never moves its
    // elements.
    std::vector<std::pair<const ImageReference*, int*>> open;
    for (const ImageReference* photo : photos) {
        // A new entry starts at 0, which remains the answer of photos that are dropped below.
        const auto [answer, isNew] = answers.try_emplace(photo->location);
        if (isNew) open.emplace_back(photo, &answer->second);
    }
    std::set<wxString> folders;
    for (const auto& [photo, answer] : open) {
        if (photo->isFile()) folders.insert(wxPathOnly(photo->path));
    }
    const std::set<wxString> there = Media::findFolders(folders);
    std::erase_if(open, [&](const auto& asked) {
        const ImageReference& photo = *asked.first;
        return photo.isFile() && !there.contains(wxPathOnly(photo.path));
    });
    std::mutex mutex;
    std::exception_ptr failure;
    // Each call writes to an int of its own, so only the shared failure needs the lock. The first
    // exception is kept and thrown once the loop has ended.
    forEachWaiting(open.size(), [&](size_t i) {
        try {
            context.checkCancel();
            *open[i].second = question(*open[i].first);
        } catch (...) {
            const std::lock_guard lock(mutex);
            if (!failure) failure = std::current_exception();
        }
    });
    if (failure) std::rethrow_exception(failure);
    return answers;
}

}  // namespace Ov::Export

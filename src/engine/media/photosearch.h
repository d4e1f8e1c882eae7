#pragma once

#include <wx/string.h>

#include <functional>
#include <memory>
#include <set>

#include "engine/media/photofiles.h"

namespace Ov::Media {

/// Asks the disk which photos are there, on a thread of its own: a slow one keeps nobody from working on.
/// What it finds is in memory afterwards, with size and orientation. Belongs to the window thread.
class PhotoSearch {
public:
    /// `done` follows, unless the search is destroyed before, and then the program becomes idle once more.
    explicit PhotoSearch(std::set<wxString> locations, std::function<void()> done = {});

    /// False when photos have come since.
    bool covers(const std::set<wxString>& locations) const;
    bool hasEnded() const { return m_findings->hasEnded; }
    /// Once it has ended.
    const PhotoFiles& getFiles() const { return m_findings->files; }

private:
    /// The thread's own: nobody waits for it.
    struct Findings {
        PhotoFiles files;
        bool hasEnded = false;
        std::function<void()> done;
    };
    static PhotoFiles find(const std::set<wxString>& locations);

    const std::set<wxString> m_locations;
    const std::shared_ptr<Findings> m_findings = std::make_shared<Findings>();
};

}  // namespace Ov::Media

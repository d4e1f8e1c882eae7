#pragma once

#include <wx/string.h>

#include <set>

#include "engine/media/photofiles.h"
#include "engine/work/errand.h"

namespace Ov {

/// Asks the disk which photos are there, on a thread of its own: a slow one keeps nobody from working on.
/// What it finds is in memory afterwards, with size and orientation.
class PhotoSearch {
public:
    /// The program becomes idle once more when it has ended.
    explicit PhotoSearch(std::set<wxString> locations);

    bool hasEnded() const { return m_errand.hasEnded(); }
    /// Once it has ended.
    const Media::PhotoFiles& getFiles() const { return m_files; }

private:
    void run(const std::set<wxString>& locations, const std::atomic<bool>& stop);

    Media::PhotoFiles m_files;
    Errand m_errand;
};

}  // namespace Ov

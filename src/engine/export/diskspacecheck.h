#pragma once

#include <map>

#include "engine/export/pageprocessor.h"

namespace Ov::Export {

/// Stops an export at its start when a file system hasn't the room that it is likely to need.
class DiskSpaceCheck : public PageProcessor {
public:
    using PageProcessor::PageProcessor;

    Answer begin() override;

    /// Bytes, by the mount point of the file system.
    static std::map<wxString, uint64_t> estimate(const OvDoc& document);
    static wxString formatSize(uint64_t bytes);
};

}  // namespace Ov::Export

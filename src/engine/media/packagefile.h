#pragma once

#include "engine/core/ziparchive.h"

namespace Ov::Media {

/// The sealed files inside a package, for the items that read them. Any thread.
class PackageFile : public ZipArchive {
public:
    using ZipArchive::ZipArchive;

    /// The deciphered bytes; nothing for an entry that is missing, damaged or exchanged.
    std::optional<std::vector<uint8_t>> readEntry(const wxString& name) const;
};

}  // namespace Ov::Media

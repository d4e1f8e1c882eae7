/*
 * Reads in two steps: the archive gives the stored bytes, then openSealedEntry opens them under
 * the entry's name. A missing entry gives nothing and no log line from here.
 */
#include "engine/media/packagefile.h"

#include <wx/log.h>

#include "engine/media/sealedentry.h"

namespace Ov::Media {

std::optional<std::vector<uint8_t>> PackageFile::readEntry(const wxString& name) const {
    const auto sealed = ZipArchive::readEntry(name);
    if (!sealed) return {};
    auto content = openSealedEntry(name, *sealed);
    if (!content) wxLogError("%s: \"%s\" is damaged or wrongly signed", getPath(), name);
    return content;
}

}  // namespace Ov::Media

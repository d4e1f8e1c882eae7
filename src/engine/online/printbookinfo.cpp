/*
 * Takes a stamp of the file and then its signed values once, at construction; the hash is worked
 * out later, on demand, and kept under a mutex.
 */
#include "engine/online/printbookinfo.h"

#include "engine/export/signedmeta.h"
#include "engine/online/messagedigest.h"

namespace Ov::Uploader {

PrintBookInfo::PrintBookInfo(const wxString& path) : m_path(path), m_stamp(FileStamp::of(path)) {
    const auto values = Export::readSignedMeta(path);
    m_valid = values.has_value();
    if (values) m_values = *values;
}

wxString PrintBookInfo::get(const wxString& key) const {
    const auto found = m_values.find(key);
    return found == m_values.end() ? wxString() : found->second;
}

wxString PrintBookInfo::getFileHash(const std::function<bool()>& isStopped) const {
    const std::lock_guard lock(m_hashMutex);
    if (m_hash.empty()) {
        MessageDigest digest(MessageDigest::sha1);
        // The stamp is compared after the reading, so a file that changed meanwhile gives no hash.
        // Nothing is kept then, and the next call reads it again.
        if (digest.addFile(getPath(), isStopped) && isCurrent()) m_hash = "SHA1:" + digest.hex();
    }
    return m_hash;
}

}  // namespace Ov::Uploader

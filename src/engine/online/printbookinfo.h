#pragma once

#include <wx/string.h>

#include <functional>
#include <map>
#include <mutex>

#include "engine/online/filestamp.h"

namespace Ov::Uploader {

/// What a Master File said of itself at one moment. Any thread.
class PrintBookInfo {
public:
    /// Reads the signed description only. A file that is missing or no Master File is not valid, and all its
    /// values are empty.
    explicit PrintBookInfo(const wxString& path);

    bool isValid() const { return m_valid; }
    wxString getPath() const { return m_path; }
    /// Without its folder.
    wxString getFileName() const { return m_path.AfterLast('/'); }
    const FileStamp& getStamp() const { return m_stamp; }
    /// Whether the disk still has the file that was read.
    bool isCurrent() const { return FileStamp::of(m_path) == m_stamp; }

    wxString getVersion() const { return get("Version"); }
    wxString getDocType() const { return get("DocType"); }
    wxString getEmail() const { return get("Email"); }
    wxString getSoftwareCode() const { return get("SoftwareCode"); }
    wxString getOperatingSystem() const { return get("OperatingSystem"); }

    /// "SHA1:" and the digest. The first call reads the whole file, so it is nothing for the window thread.
    /// Empty when it was stopped, or the file has changed or gone.
    wxString getFileHash(const std::function<bool()>& isStopped = {}) const;

private:
    wxString get(const wxString& key) const;

    const wxString m_path;
    const FileStamp m_stamp;
    bool m_valid = false;
    std::map<wxString, wxString> m_values;
    mutable std::mutex m_hashMutex;
    mutable wxString m_hash;
};

}  // namespace Ov::Uploader

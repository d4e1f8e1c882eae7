#pragma once

#include <wx/string.h>

#include <vector>

namespace Ov::Export {

/// A file that is written under a hidden name beside its place, so that the old one stays until all is well.
/// The names are the same each time: what a killed export has left goes when the next one begins.
class StagedFile {
public:
    explicit StagedFile(const wxString& path);
    /// Deletes what hasn't been put in place.
    ~StagedFile() { discard(); }
    StagedFile(const StagedFile&) = delete;
    StagedFile& operator=(const StagedFile&) = delete;

    const wxString& getPath() const { return m_path; }
    const wxString& getDraftPath() const { return m_draftPath; }

    /// All of them or none: a new proof must never lie beside an old Master File. Throws FileFailure.
    static void putInPlace(const std::vector<const StagedFile*>& files);

private:
    void discard() const;

    const wxString m_path;
    const wxString m_draftPath;
    const wxString m_formerPath;  // of the old file, while the new ones move in
};

}  // namespace Ov::Export

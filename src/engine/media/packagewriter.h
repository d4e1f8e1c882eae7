#pragma once

#include <wx/wfstream.h>
#include <wx/zipstrm.h>

#include <cstdint>
#include <vector>

namespace Ov::Media {

/// Makes a content package. The file appears under its name only when it is whole. Failures throw a
/// TextException.
class PackageWriter {
public:
    explicit PackageWriter(const wxString& path);
    ~PackageWriter();

    void add(const wxString& name, const std::vector<uint8_t>& content);
    void finish();
    /// For packages that people make: also throws what the program would refuse or pass over in silence.
    void finishChecked();

private:
    void require(bool success) const;
    void close();

    const wxString m_path;
    const wxString m_part;
    wxFFileOutputStream m_file;
    wxZipOutputStream m_zip;
    std::vector<wxString> m_names;
};

}  // namespace Ov::Media

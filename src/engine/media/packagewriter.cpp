#include "engine/media/packagewriter.h"

#include <wx/filefn.h>

#include "engine/core/files.h"
#include "engine/core/textexception.h"
#include "engine/media/sealedentry.h"

namespace Ov::Media {

PackageWriter::PackageWriter(const wxString& path)
    : m_path(path), m_part(path + ".part"), m_file(m_part), m_zip(m_file, 0, wxConvUTF8) {
    require(m_file.IsOk());
}

PackageWriter::~PackageWriter() {
    removeFileIfThere(m_part);
}

void PackageWriter::require(bool success) const {
    if (!success) throw TextException("can't write " + m_path);
}

void PackageWriter::add(const wxString& name, const std::vector<uint8_t>& content) {
    const auto sealed = sealEntry(name, content);
    auto* entry = new wxZipEntry(name);
    entry->SetMethod(wxZIP_METHOD_STORE);  // enciphered bytes don't compress
    require(m_zip.PutNextEntry(entry) && m_zip.WriteAll(sealed.data(), sealed.size()));
}

void PackageWriter::finish() {
    require(m_zip.Close() && m_file.Close() && wxRenameFile(m_part, m_path));
}

}  // namespace Ov::Media

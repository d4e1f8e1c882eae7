/*
 * Writes sealed entries into a zip file beside the target, named with ".part", and moves it to its
 * real name at the end. Call add for each entry, then either finish or finishChecked once. Each
 * step goes through require, which turns a failure into an exception.
 */
#include "engine/media/packagewriter.h"

#include <wx/filefn.h>
#include <wx/log.h>

#include "engine/core/exceptiontext.h"
#include "engine/core/files.h"
#include "engine/core/textexception.h"
#include "engine/media/package.h"
#include "engine/media/packagefaults.h"
#include "engine/media/sealedentry.h"
#include "engine/platform/wholefile.h"

namespace Ov::Media {

// The comma expression tests the file before the zip stream is built on it.
PackageWriter::PackageWriter(const wxString& path)
    : m_path(path),
      m_part(path + ".part"),
      m_file(m_part),
      m_zip((require(m_file.IsOk()), m_file), 0, wxConvUTF8) {}

PackageWriter::~PackageWriter() {
    // After a successful move nothing is left under this name; otherwise this clears away the
    // unfinished file.
    removeFileIfThere(m_part);
}

void PackageWriter::require(bool success) const {
    if (!success) throw TextException("can't write " + m_path);
}

void PackageWriter::add(const wxString& name, const std::vector<uint8_t>& content) {
    m_names.push_back(name);
    const auto sealed = sealEntry(name, content);
    auto* entry = new wxZipEntry(name);
    entry->SetMethod(wxZIP_METHOD_STORE);  // enciphered bytes don't compress
    // PutNextEntry takes ownership of the entry.
    require(m_zip.PutNextEntry(entry) && m_zip.WriteAll(sealed.data(), sealed.size()));
}

void PackageWriter::close() {
    // The zip stream goes first, as closing it still writes the archive's directory into the file.
    require(m_zip.Close() && m_file.Close());
}

void PackageWriter::finish() {
    close();
    require(moveFile(m_part, m_path));
}

void PackageWriter::finishChecked() {
    // The check reads the file back from disk, so it has to be complete by then. With faults the
    // exception comes before the move, and a file already at m_path stays.
    close();
    wxString faults;
    try {
        const wxLogNull quiet;  // what the package says of its items is thrown below
        for (const wxString& fault : findFaults(*Package::load(m_part), m_names)) faults += "\n  " + fault;
    } catch (const std::exception& error) {
        faults = " " + textOf(error);
    }
    if (!faults.empty()) throw TextException("meta.xml:" + faults);
    require(moveFile(m_part, m_path));
}

}  // namespace Ov::Media

#include "engine/core/filestreamlog.h"

#include <cstdio>

namespace Ov {

FileStreamLog::FileStreamLog(const wxString& path, bool append)
    : m_file(path, append ? wxFile::write_append : wxFile::write) {}

void FileStreamLog::DoLogText(const wxString& message) {
    const std::string line = message.utf8_string() + "\n";
    if (m_toTerminal) std::fputs(line.c_str(), stderr);
    // A failed write would be logged, and end here again.
    const wxLogNull quiet;
    if (m_file.IsOpened()) m_file.Write(line.data(), line.size());
}

}  // namespace Ov

/*
 * Writes the lines that uploads and downloads report to one log file each, with logins and cookies
 * blanked first. The blanking happens inside write, so callers pass their text as it is. Both logs
 * are created on first use, and a mutex in each keeps lines from different threads whole.
 */
#include "engine/online/transferlog.h"

#include <wx/log.h>

#include "engine/settings/programenvironment.h"

namespace Ov {

namespace {

const char* const blank = "***";

/// To the end of the line where the closing text is missing.
void blankBetween(wxString& line, const wxString& opening, const wxString& closing) {
    for (size_t at = line.find(opening); at != wxString::npos; at = line.find(opening, at)) {
        at += opening.length();
        line.replace(at, std::min(line.find(closing, at), line.length()) - at, blank);
    }
}

/// It may have attributes.
void blankElement(wxString& line, const wxString& name) {
    const wxString opening = "<" + name;
    for (size_t at = line.find(opening); at != wxString::npos; at = line.find(opening, at)) {
        at = line.find('>', at);
        if (at == wxString::npos) return;
        // An element that closes itself has no content; going on would blank the text that follows
        // it.
        if (line[at++ - 1] == '/') continue;
        line.replace(at, std::min(line.find("</" + name, at), line.length()) - at, blank);
    }
}

void blankPasswordsOfAddresses(wxString& line) {
    for (size_t at = line.find("://"); at != wxString::npos; at = line.find("://", at)) {
        at += 3;
        const wxString authority = line.substr(at, line.find_first_of("/ ", at) - at);
        const size_t colon = authority.find(':');
        const size_t end = authority.rfind('@');
        // In the authority bob:pw@host, colon is 3 and end is 6, so 6 - 3 - 1 = 2 characters give
        // way to the stars. The last @ counts, since a password may contain one.
        if (end != wxString::npos && colon < end) line.replace(at + colon + 1, end - colon - 1, blank);
    }
}

}  // namespace

wxString blankSecrets(wxString line) {
    blankElement(line, "password");
    blankElement(line, "URL");  // the same login once more, not always escaped
    blankPasswordsOfAddresses(line);
    if (line.Contains("cookie ")) blankBetween(line, "=\"", "\" for domain");
    return line;
}

void TransferLog::write(const wxString& line) {
    const std::lock_guard lock(m_mutex);
    const wxLogNull quiet;
    // If the file can't be created, this line is dropped without a message and the next one tries
    // again.
    if (!m_file.IsOpened())
        m_file.Create(ProgramEnvironment::getInstance().getUserDataDir() + "/" + m_name, true);
    if (m_file.IsOpened()) m_file.Write(blankSecrets(line) + "\n", wxConvUTF8);
}

UploadLog& UploadLog::instance() {
    static UploadLog log;
    return log;
}

DownloadLog& DownloadLog::instance() {
    static DownloadLog log;
    return log;
}

}  // namespace Ov

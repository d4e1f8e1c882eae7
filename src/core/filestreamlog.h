#pragma once

#include <wx/file.h>
#include <wx/log.h>

namespace Ov {

/// Writes the program's log to a file, one line a message, in UTF-8. Without the file the lines are lost.
class FileStreamLog : public wxLog {
public:
    FileStreamLog(const wxString& path, bool append);

protected:
    void DoLogText(const wxString& message) override;

private:
    wxFile m_file;
};

}  // namespace Ov

#pragma once

#include <wx/file.h>
#include <wx/string.h>

#include <mutex>

namespace Ov {

/// The line without the passwords and cookies that transfers deal with: users send their logs to support.
wxString blankSecrets(wxString line);

/// A log in the user's data folder. Its first line in a run empties it. Any thread.
class TransferLog {
public:
    void write(const wxString& line);

protected:
    explicit TransferLog(const char* name) : m_name(name) {}

private:
    const char* const m_name;
    std::mutex m_mutex;
    wxFile m_file;
};

class UploadLog : public TransferLog {
public:
    static UploadLog& instance();

private:
    UploadLog() : TransferLog("upload.log") {}
};

class DownloadLog : public TransferLog {
public:
    static DownloadLog& instance();

private:
    DownloadLog() : TransferLog("download.log") {}
};

}  // namespace Ov

#pragma once

#include <wx/file.h>
#include <wx/string.h>

namespace Ov {

/// What became of each project of a batch export: "BatchExport.log" in the user's data folder, emptied at its
/// first use in a run. Without the file the lines are lost.
class BatchExportLog {
public:
    static BatchExportLog& instance();

    void writeLine(const wxString& line);

private:
    BatchExportLog();

    wxFile m_file;
};

}  // namespace Ov

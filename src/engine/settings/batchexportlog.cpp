#include "engine/settings/batchexportlog.h"

#include "engine/settings/programenvironment.h"

namespace Ov {

BatchExportLog& BatchExportLog::instance() {
    static BatchExportLog log;
    return log;
}

BatchExportLog::BatchExportLog()
    : m_file(ProgramEnvironment::getInstance().getUserDataDir() + "/BatchExport.log", wxFile::write) {}

void BatchExportLog::writeLine(const wxString& line) {
    if (m_file.IsOpened()) m_file.Write(line + "\n", wxConvUTF8);
}

}  // namespace Ov

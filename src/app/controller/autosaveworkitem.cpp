#include "app/controller/autosaveworkitem.h"

#include "app/controller/autosavefiles.h"
#include "engine/model/document/ovdoc.h"

namespace Ov {

int AutoSaveWorkItem::run(wxEvtHandler*) {
    const wxString path = findAutoSave(m_copy->getFilePath());
    // A second time, because the first failure may have passed.
    m_succeeded = m_copy->saveCopy(path) || m_copy->saveCopy(path);
    m_copy.reset();
    return RunDone;
}

}  // namespace Ov

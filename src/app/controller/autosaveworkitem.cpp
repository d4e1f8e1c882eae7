#include "app/controller/autosaveworkitem.h"

#include "app/controller/autosavefiles.h"

namespace Ov {

int AutoSaveWorkItem::run(wxEvtHandler*) {
    // A second time, because the first failure may have passed.
    m_succeeded = writeAutoSave(*m_copy, m_fileAsKnown) || writeAutoSave(*m_copy, m_fileAsKnown);
    m_copy.reset();
    return RunDone;
}

}  // namespace Ov

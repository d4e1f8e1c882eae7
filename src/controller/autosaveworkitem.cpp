#include "controller/autosaveworkitem.h"

#include "model/ovdoc.h"

namespace Ov {

int AutoSaveWorkItem::run(wxEvtHandler*) {
    // A second time, because the first failure may have passed.
    m_succeeded = m_copy->saveCopy(m_path) || m_copy->saveCopy(m_path);
    m_copy.reset();
    return RunDone;
}

}  // namespace Ov

#include "controller/autosaveworkitem.h"

#include <wx/log.h>

#include "core/exceptiontext.h"
#include "model/currentdocument.h"
#include "model/doctypes/base.h"
#include "model/ovdoc.h"

namespace Ov {

bool AutoSaveWorkItem::save() const {
    try {
        const WorkingDocument working(*m_copy);
        if (!m_copy->saveCopy(m_path)) return false;
        OvDoc check(m_copy->getDocType().clone());
        return check.load(m_path);
    } catch (...) {
        wxLogError("%s: %s", m_path, describeCurrentException());
        return false;
    }
}

int AutoSaveWorkItem::run(wxEvtHandler*) {
    m_succeeded = save() || save();  // a second time, because the first failure may have passed
    m_copy.reset();
    return RunDone;
}

}  // namespace Ov

/*
 * Passes on the function's answer, or RunFailed with the message of a BasicException; other
 * exceptions go through to the caller.
 */
#include "engine/work/functionworkitem.h"

#include "engine/core/basicexception.h"

namespace Ov {

std::unique_ptr<WorkItem> FunctionWorkItem::clone() const {
    return std::make_unique<FunctionWorkItem>(*this);
}

int FunctionWorkItem::run(wxEvtHandler* owner) {
    try {
        return m_function(owner);
    } catch (const BasicException& exception) {
        setMessage(exception.message());
        return RunFailed;
    }
}

}  // namespace Ov

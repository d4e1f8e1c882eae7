/*
 * Deletes one file per item and answers RunDone even when the removal fails, so that a file left
 * behind doesn't end the batch.
 */
#include "engine/work/deletefileworkitem.h"

#include <wx/filefn.h>

namespace Ov {

std::unique_ptr<WorkItem> DeleteFileWorkItem::clone() const {
    return std::make_unique<DeleteFileWorkItem>(*this);
}

int DeleteFileWorkItem::run(wxEvtHandler*) {
    wxRemoveFile(m_path);
    return RunDone;
}

bool DeleteFileWorkItem::isSameJob(const WorkItem* other) const {
    const auto* item = dynamic_cast<const DeleteFileWorkItem*>(other);
    return item && item->m_path == m_path;
}

}  // namespace Ov

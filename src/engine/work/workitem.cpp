/*
 * Ties each new item to the document that is current when it is made, and passes cancelling
 * through a flag that the item only borrows from its worker.
 */
#include "engine/work/workitem.h"

namespace Ov {

namespace {

std::atomic<WorkItem::DocumentSource> documentSource = nullptr;

std::shared_ptr<OvDoc> currentDocument() {
    const auto source = documentSource.load();
    return source ? source() : nullptr;
}

}  // namespace

WorkItem::WorkItem(std::intptr_t tag) : m_tag(tag), m_doc(currentDocument()) {}

WorkItem::WorkItem(const WorkItem& other)
    : m_tag(other.m_tag), m_cancelFlag(other.m_cancelFlag), m_doc(other.m_doc) {}

WorkItem::~WorkItem() = default;

bool WorkItem::isCancelled() const {
    return m_cancelFlag && *m_cancelFlag;
}

// Does nothing without a flag, so an item can't be cancelled before a worker takes it.
void WorkItem::setCancelled(bool cancelled) {
    if (m_cancelFlag) *m_cancelFlag = cancelled;
}

void WorkItem::setDocumentSource(DocumentSource source) {
    documentSource = source;
}

}  // namespace Ov

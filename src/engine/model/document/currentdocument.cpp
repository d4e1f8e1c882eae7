#include "engine/model/document/currentdocument.h"

#include <mutex>
#include <utility>

#include "engine/model/document/ovdoc.h"
#include "engine/work/workitem.h"

namespace Ov {
namespace {

std::mutex windowMutex;
std::shared_ptr<OvDoc> shownDocument;
thread_local OvDoc* workingDocument = nullptr;

StyleSheet* currentStyleSheet() {
    const auto document = currentDocument();
    return document ? &document->getStyleSheet() : nullptr;
}

/// A work item outlives its maker's document unless it can own it.
std::shared_ptr<OvDoc> documentToKeep() {
    return workingDocument ? workingDocument->weak_from_this().lock() : windowDocument();
}

/// Lower floors ask for the current document through these. Nothing is current before the first call, which
/// may come from any thread.
void answerLowerFloors() {
    static const bool answered = [] {
        WorkItem::setDocumentSource(documentToKeep);
        StyleSheet::setCurrentSheet(currentStyleSheet);
        return true;
    }();
    (void)answered;
}

}  // namespace

std::shared_ptr<OvDoc> currentDocument() {
    // Not owned: whoever named it keeps it alive.
    if (workingDocument) return {std::shared_ptr<OvDoc>(), workingDocument};
    return windowDocument();
}

std::shared_ptr<OvDoc> windowDocument() {
    const std::scoped_lock lock(windowMutex);
    return shownDocument;
}

void setWindowDocument(std::shared_ptr<OvDoc> document) {
    answerLowerFloors();
    // The old one ends after the lock is given back: its history and objects may ask for the current
    // document.
    const std::scoped_lock lock(windowMutex);
    shownDocument.swap(document);
}

WorkingDocument::WorkingDocument(OvDoc& document) : m_previous(std::exchange(workingDocument, &document)) {
    answerLowerFloors();
}

WorkingDocument::~WorkingDocument() {
    workingDocument = m_previous;
}

}  // namespace Ov

#pragma once

#include <mutex>
#include <set>

#include "engine/export/exportobserver.h"

class OvDoc;

namespace Ov::Export {

/// Counts what an export has done and words it for the observer. Any thread.
class ExportProgress {
public:
    /// Stands among the pages in progress for what comes after the last of them.
    static constexpr int finishing = -1;

    ExportProgress(const OvDoc& document, ExportObserver& observer)
        : m_document(document), m_observer(observer) {}

    void setGaugeRange(int steps);
    void postGaugeStep();
    void addPageInProgress(int page);
    void removePageInProgress(int page);
    void postPreview(const Image& picture, int page);

private:
    void postPagesInProgress();

    const OvDoc& m_document;
    ExportObserver& m_observer;
    std::mutex m_mutex;  // also while the observer is told, so that it hears of things in their order
    std::multiset<int> m_pages;
    int m_steps = 0;
    int m_range = 0;
};

}  // namespace Ov::Export

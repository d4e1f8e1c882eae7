/*
 * Keeps the count of steps and the pages in work, and passes each change on to the observer. One
 * mutex guards both and stays locked during the observer's call, so an observer must not call back
 * into the gauge or page methods. Previews touch neither and go out without the lock.
 */
#include "engine/export/exportprogress.h"

#include "engine/model/doctypes/base.h"
#include "engine/model/document/ovdoc.h"
#include "engine/settings/translate.h"

namespace Ov::Export {

void ExportProgress::setGaugeRange(int steps) {
    const std::lock_guard lock(m_mutex);
    m_range = steps;
    m_observer.showProgress(m_steps, m_range);
}

void ExportProgress::postGaugeStep() {
    const std::lock_guard lock(m_mutex);
    // Steps beyond the range are dropped: with a range of 20, the 21st call tells nobody.
    if (m_steps < m_range) m_observer.showProgress(++m_steps, m_range);
}

void ExportProgress::addPageInProgress(int page) {
    const std::lock_guard lock(m_mutex);
    m_pages.insert(page);
    postPagesInProgress();
}

void ExportProgress::removePageInProgress(int page) {
    const std::lock_guard lock(m_mutex);
    // Takes out a single entry, where erase(page) would drop all equal ones.
    m_pages.extract(page);
    // Between two pages the last one's name stays: the export isn't finalising yet.
    if (!m_pages.empty()) postPagesInProgress();
}

void ExportProgress::postPagesInProgress() {
    // As -1 it sorts before the page numbers, so looking at the first entry is enough.
    if (*m_pages.begin() == finishing) return m_observer.showPagesInProgress(translate("Finalising export"));
    wxString text;
    for (const int page : m_pages) {
        if (!text.empty()) text += translate(" && ");
        text += m_document.getDocType().getPageName(page);
    }
    m_observer.showPagesInProgress(text);
}

void ExportProgress::postPreview(const Image& picture, int page) {
    wxString text = m_document.getDocType().getPageName(page);
    // No cover is one of so many pages, whatever it is called.
    if (page > 0 && text != translate("Cover")) text += translate(" of %d", m_document.getNrPages());
    m_observer.showPreview(picture, text);
}

}  // namespace Ov::Export

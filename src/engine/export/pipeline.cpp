/*
 * Takes the pages through the processors in two passes that overlap in time. Workers render a page
 * and give it to each processor's processRenderedPage; the calling thread waits for the pages in
 * printing order and gives them to processPage. Before that, all the preChecks run, then all the
 * begins; afterwards come the finishes still due. A worker's failure is kept under the mutex,
 * stops the context and is thrown again on the calling thread.
 */
#include "engine/export/pipeline.h"

#include "engine/core/experr.h"
#include "engine/export/renderfailure.h"
#include "engine/model/doctypes/base.h"
#include "engine/model/document/currentdocument.h"
#include "engine/model/document/ovdoc.h"
#include "engine/model/objects/ovpageobject.h"
#include "engine/platform/systeminfo.h"
#include "engine/platform/threads.h"
#include "engine/settings/appsettings.h"
#include "engine/work/functionworkitem.h"
#include "engine/work/workqueue.h"

namespace Ov::Export {
namespace {

using Answer = PageProcessor::Answer;

// As an exception, an abort on a worker ends up in the same catch as a failure, and so stops the
// others as well.
Answer stopAtAbort(Answer answer) {
    if (answer == Answer::Abort) throw Stopped();
    return answer;
}

/// Failures of the work name the page.
void workOnPage(ExportContext& context, int index, const std::function<void()>& work) {
    context.checkCancel();
    context.progress.addPageInProgress(index);
    try {
        work();
    } catch (ExpErr& failure) {
        // Changes the exception in flight, so the bare throw passes on the same object with its
        // type. Other exceptions go through without a page.
        failure.text += pageLine(context.document, index);
        throw;
    }
    context.progress.removePageInProgress(index);
    context.progress.postGaugeStep();
}

/// A picture is a step, and so is a page in each of its two passes; the end is the last one.
int countGaugeSteps(const OvDoc& document, const std::vector<int>& pages) {
    // Two pages, one with three pictures and one with none, make 1 + 5 + 2 = 8 steps.
    int steps = 1;
    for (const int page : pages)
        steps += 2 + int(std::ranges::count_if(document.getPage(page).objects(), &OvPageObject::isPicture));
    return steps;
}

}  // namespace

// Four pages with the cover among them give 2, 3, 4, 1. A separate cover is page 0 and goes in
// front.
std::vector<int> getExportOrder(const OvDoc& document) {
    const DocType::Base& product = document.getDocType();
    std::vector<int> pages;
    for (int page = 1; page <= document.getNrPages(); ++page) pages.push_back(page);
    // The back of the cover, the first page, is the last one on paper.
    if (product.hasCoverAmongPages() && !pages.empty()) std::ranges::rotate(pages, pages.begin() + 1);
    if (product.hasCover()) pages.insert(pages.begin(), 0);
    return pages;
}

// Members are initialised in the order of their declaration, so m_pages has to stay declared
// before m_isRendered, which takes its size.
Pipeline::Pipeline(ExportContext& context, OvDoc& document, Processors processors)
    : m_context(context),
      m_document(document),
      m_processors(std::move(processors)),
      m_pages(getExportOrder(document)),
      m_isRendered(m_pages.size()) {
    for (const auto& processor : m_processors) m_unfinished.push_back(processor.get());
}

void Pipeline::run() {
    m_context.progress.setGaugeRange(countGaugeSteps(m_document, m_pages));
    for (const auto& processor : m_processors) stopAtAbort(processor->preCheck());
    for (const auto& processor : m_processors) stopAtAbort(processor->begin());
    processAllPages();
    m_renderedPages.clear();  // each is large
    m_context.progress.addPageInProgress(ExportProgress::finishing);
    // Those that answered Done were finished in processPage and have left this list, so none is
    // finished twice.
    for (PageProcessor* processor : m_unfinished) {
        m_context.checkCancel();
        stopAtAbort(processor->finish());
    }
}

int Pipeline::countWorkers() const {
    // A page, a photo as large with its turned copy, and a photo that the image library holds as a whole.
    const OvRect page = m_document.getPageRect(1);
    const OvDoc::PixelSize photo = m_document.getLargestImageSize();
    // A page of 200 x 300 mm at 12 pixels per mm takes 104 MB and a photo of 6000 x 4000 another
    // 192 MB. With 1 GB free, that allows 3 workers.
    const double bytesEach =
        3 * 4 * page.w * page.h * std::pow(m_context.pixelsPerMm(), 2) + 8 * photo.width * photo.height;
    double count =
        std::min<double>(AppSettings::getInstance().getExporterNrThreads(), double(m_pages.size()));
    // An answer of 0 leaves the memory out of the count.
    if (const uint64_t free = getMemoryStatus().physicalFree)
        count = std::min(count, double(free) / bytesEach);
    // One worker remains even when memory is short of a single page, or nothing would be rendered.
    return std::max(1, int(count));
}

void Pipeline::processAllPages() {
    WorkQueue workers(nullptr, "Export", countWorkers(), normalPriority);
    for (size_t position = 0; position < m_pages.size(); ++position) {
        workers.add(std::make_unique<FunctionWorkItem>(
            [this, position](wxEvtHandler*) { return renderPage(position); }));
    }
    try {
        for (size_t position = 0; position < m_pages.size(); ++position) {
            waitForPage(position);
            processPage(m_pages[position]);
        }
    } catch (const Stopped&) {
        m_context.stop();
        workers.stop();
        // waitForPage throws a plain Stopped for a failed worker too; the kept exception says what
        // happened.
        if (m_failure) std::rethrow_exception(m_failure);  // which may be why all have stopped
        throw;
    } catch (...) {
        // A failure on this thread: the workers are told to give up at their next check.
        m_context.stop();
        throw;
    }
}

int Pipeline::renderPage(size_t position) {
    try {
        const WorkingDocument working(m_document);
        RenderedPage& rendered = getThreadRenderedPage();
        const int index = m_pages[position];
        const OvPage& page = m_context.document.getPage(index);
        workOnPage(m_context, index, [&] {
            rendered.renderPage(index, page);
            for (const auto& processor : m_processors)
                stopAtAbort(processor->processRenderedPage(index, page, rendered));
        });
        const std::lock_guard lock(m_mutex);
        m_isRendered[position] = true;
        m_changed.notify_one();
        return WorkItem::RunDiscard;
    } catch (...) {
        const std::lock_guard lock(m_mutex);
        // Kept before the context is stopped, so the Stopped exceptions that this sets off in
        // other workers can't take the place of the cause.
        if (!m_failure) m_failure = std::current_exception();
        m_context.stop();
        m_changed.notify_one();
        return WorkItem::RunStop;
    }
}

RenderedPage& Pipeline::getThreadRenderedPage() {
    const std::lock_guard lock(m_mutex);
    // Each worker reuses its own entry from page to page. Entries of a std::map stay put when
    // others are added, so the reference holds after the lock is released.
    return m_renderedPages.try_emplace(std::this_thread::get_id(), m_context).first->second;
}

void Pipeline::waitForPage(size_t position) {
    std::unique_lock lock(m_mutex);
    // The condition is tested before sleeping, so a page that was ready earlier isn't missed. A
    // failure on any page ends the wait, even if this one is done.
    m_changed.wait(lock, [&] { return m_isRendered[position] || m_failure; });
    if (m_failure) throw Stopped();
}

void Pipeline::processPage(int index) {
    const OvPage& page = m_context.document.getPage(index);
    workOnPage(m_context, index, [&] {
        for (auto next = m_unfinished.begin(); next != m_unfinished.end();) {
            // A processor that is done is finished at once and gets no later page.
            if (stopAtAbort((*next)->processPage(index, page)) == Answer::Done) {
                stopAtAbort((*next)->finish());
                next = m_unfinished.erase(next);
            } else {
                ++next;
            }
        }
    });
}

}  // namespace Ov::Export

#pragma once

#include <condition_variable>
#include <exception>
#include <map>
#include <thread>

#include "engine/export/pageprocessor.h"
#include "engine/export/renderedpage.h"

namespace Ov::Export {

using Processors = std::vector<std::unique_ptr<PageProcessor>>;

/// The pages of a document in the order in which they are printed.
std::vector<int> getExportOrder(const OvDoc& document);

/// Takes the pages of a document through a chain of steps. Workers render them; the calling thread follows in
/// the order of printing, so that the PDFs grow while later pages are still being rendered.
class Pipeline {
public:
    /// The document is the context's, which every worker names as its own.
    Pipeline(ExportContext& context, OvDoc& document, Processors processors);

    /// Throws the first failure, or Stopped. No worker is left either way.
    void run();

private:
    int countWorkers() const;
    void processAllPages();
    /// On a worker; answers what its queue asks.
    int renderPage(size_t position);
    RenderedPage& getThreadRenderedPage();
    void waitForPage(size_t position);
    void processPage(int index);

    ExportContext& m_context;
    OvDoc& m_document;
    const Processors m_processors;
    std::vector<PageProcessor*> m_unfinished;
    const std::vector<int> m_pages;

    std::map<std::thread::id, RenderedPage> m_renderedPages;  // of each worker
    std::vector<bool> m_isRendered;
    std::exception_ptr m_failure;  // the first of a worker
    std::mutex m_mutex;            // guards the three above
    std::condition_variable m_changed;
};

}  // namespace Ov::Export

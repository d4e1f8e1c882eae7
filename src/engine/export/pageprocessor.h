#pragma once

#include "engine/export/exportcontext.h"

class OvPage;

namespace Ov::Export {

class RenderedPage;

/// One step of an export. All steps are asked in the order of their chain, pass after pass. A step fails by
/// throwing; its destructor cleans up. Page 0 is the cover.
class PageProcessor {
public:
    enum class Answer {
        Continue,
        Done,  ///< from processPage only: finish this step now, it wants no more pages
        Abort  ///< stop the export; the user knows why
    };

    explicit PageProcessor(ExportContext& context) : m_context(context) {}
    virtual ~PageProcessor() = default;
    PageProcessor(const PageProcessor&) = delete;
    PageProcessor& operator=(const PageProcessor&) = delete;

    /// Before anything is written.
    virtual Answer preCheck() { return Answer::Continue; }
    virtual Answer begin() { return Answer::Continue; }
    /// On the worker that rendered the page: for several pages at once, in any order, and while earlier pages
    /// go through processPage. The image is the worker's again afterwards.
    virtual Answer processRenderedPage(int /*index*/, const OvPage&, RenderedPage&) {
        return Answer::Continue;
    }
    /// In the order of printing, each page after all steps have had its image; on the thread of begin and
    /// finish.
    virtual Answer processPage(int /*index*/, const OvPage&) { return Answer::Continue; }
    /// When the workers have ended.
    virtual Answer finish() { return Answer::Continue; }

protected:
    ExportContext& m_context;
};

}  // namespace Ov::Export

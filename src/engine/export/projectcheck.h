#pragma once

#include "engine/export/pageprocessor.h"

namespace Ov::Export {

/// Stops an export before its first page when the project can't be exported as it is: the product can't have
/// so many pages, some wait for their layout, or the disk takes no name for the files.
class ProjectCheck : public PageProcessor {
public:
    using PageProcessor::PageProcessor;

    Answer preCheck() override;

private:
    /// Empty when there is none.
    wxString describeObstacle() const;
};

}  // namespace Ov::Export

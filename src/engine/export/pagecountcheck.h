#pragma once

#include "engine/export/pageprocessor.h"

namespace Ov::Export {

/// Stops an export before its first page when the product can't have so many.
class PageCountCheck : public PageProcessor {
public:
    using PageProcessor::PageProcessor;

    Answer preCheck() override;
};

}  // namespace Ov::Export

#pragma once

#include "engine/export/pageprocessor.h"

namespace Ov::Export {

/// Stops an export before its first page when photos can't be printed, and names them all with their pages.
class PhotoCheck : public PageProcessor {
public:
    using PageProcessor::PageProcessor;

    Answer preCheck() override;
};

}  // namespace Ov::Export

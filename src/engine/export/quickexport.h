#pragma once

#include "engine/export/pageprocessor.h"

namespace Ov::Export {

/// A quick proof must not pass for the proof of an older Master File: that is deleted with it, if the user
/// agrees.
class QuickExport : public PageProcessor {
public:
    using PageProcessor::PageProcessor;

    Answer preCheck() override;
};

}  // namespace Ov::Export

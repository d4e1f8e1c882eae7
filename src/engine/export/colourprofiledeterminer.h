#pragma once

#include "engine/export/pageprocessor.h"

namespace Ov::Export {

/// Chooses the profile that all colours of the export are converted into: the partner's, or that of most
/// photos. It stands before every step that draws.
class ColourProfileDeterminer : public PageProcessor {
public:
    using PageProcessor::PageProcessor;

    Answer begin() override;

private:
    /// As ColourProfileStore::ExportKind.
    int chooseByPhotos() const;
};

}  // namespace Ov::Export

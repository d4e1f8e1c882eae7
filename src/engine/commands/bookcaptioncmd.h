#pragma once

#include "engine/commands/bookcmd.h"
#include "engine/model/document/ovdoc.h"

namespace Ov {

/// Empties the captions of all photos, or sets them to the names of their files.
class BookCaptionCmd : public BookCmd {
public:
    enum class Captions { clear, fileNames };

    BookCaptionCmd(EditedSpread& spread, Captions captions) : BookCmd(spread), m_captions(captions) {}

private:
    bool run() override {
        m_captions == Captions::clear ? getDocument().clearCaptions()
                                      : getDocument().resetCaptionsFromSource();
        return true;
    }

    const Captions m_captions;
};

}  // namespace Ov

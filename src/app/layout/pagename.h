#pragma once

#include <wx/textctrl.h>

#include "engine/model/doctypes/base.h"
#include "engine/model/document/currentdocument.h"
#include "engine/model/document/ovdoc.h"

namespace Ov {

/// What a box shows in which the user can type a page's number: covers have their names.
inline wxString pageNumberOrName(int page) {
    return page > 0 ? wxString::Format("%d", page) : windowDocument()->getDocType().getPageName(page);
}

/// Three digits and the names of covers fit in, however large the desktop's letters are. The toolkit's own
/// height is for small ones.
inline void fitToPageNames(wxTextCtrl& box) {
    constexpr int frame = 5;
    int width = box.GetSizeFromText("000").x;
    for (int cover = windowDocument()->getDocType().getFirstPageNumber(); cover <= 0; ++cover)
        width = std::max(width, box.GetSizeFromText(pageNumberOrName(cover)).x);
    box.SetInitialSize({width, box.GetCharHeight() + 2 * frame});
}

}  // namespace Ov

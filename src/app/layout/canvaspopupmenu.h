#pragma once

#include <wx/menu.h>

namespace Ov {

class EditedSpread;

/// The context menu of the pages. It only offers the main window's commands, which enables and ticks them.
class CanvasPopupMenu : public wxMenu {
public:
    /// What is selected.
    struct Facts {
        int count = 0;
        bool isOnCover = false;  // and its colour may be chosen
        bool hasText = false;
        bool hasPhoto = false;
        bool hasPlaceholder = false;
        bool hasBackground = false;
        bool hasEmbellishment = false;
    };
    static Facts describe(const EditedSpread& spread);

    explicit CanvasPopupMenu(const Facts& facts);
};

}  // namespace Ov

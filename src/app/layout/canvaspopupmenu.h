#pragma once

#include <wx/menu.h>

#include "app/widgets/menurows.h"

namespace Ov {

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
    /// With those that these facts hide.
    static MenuRows rows(const Facts& facts);

    explicit CanvasPopupMenu(const Facts& facts);
};

}  // namespace Ov

#pragma once

#include <wx/modalhook.h>

#include <vector>

class wxEventLoopBase;

namespace Ov {

/// The toolkit can be left waiting for a modal dialog that nobody sees, and then no menu works any more.
/// While one of these lives, that happens to no dialog of the program, and file choosers fit on the screen.
class ModalDialogGuard : wxModalDialogHook {
public:
    ModalDialogGuard() { Register(); }

private:
    int Enter(wxDialog* dialog) override;
    void Exit(wxDialog* dialog) override;

    struct Open {
        wxDialog* dialog;
        wxEventLoopBase* loopBelow;
    };
    std::vector<Open> m_open;  // the topmost last
};

}  // namespace Ov

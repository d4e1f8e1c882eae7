#pragma once

#include <wx/scrolwin.h>

namespace Ov {

/// For a window that scrolls while some of its children are hidden. The toolkit moves these too, which the
/// desktop calls a critical fault.
class ScrolledPanel : public wxScrolled<wxPanel> {
public:
    using wxScrolled<wxPanel>::wxScrolled;

    /// The toolkit lets no panel have the keyboard that a child could have, not even a child that is closing.
    void SetFocusIgnoringChildren();
    void ScrollWindow(int dx, int dy, const wxRect* rect = nullptr) override;
};

}  // namespace Ov

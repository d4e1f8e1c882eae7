#pragma once

#include "app/widgets/sizerwindow.h"

namespace Ov {

class ProgressBar;

/// A page of the left panel that holds a Library. The derived panel puts its rows into the top sizer, and the
/// grid below that into the main sizer, which is the window's already.
class LibraryPanelBase : public SizerWindow {
public:
    explicit LibraryPanelBase(wxWindow* parent);

    ProgressBar* getProgressBar() const { return m_progressBar; }
    /// Below the rows of the top sizer.
    void showProgressBar();
    void hideProgressBar();
    bool hidesFileNames() const { return m_hideFileNames; }
    virtual void setHideUsed(bool hide) = 0;

protected:
    wxSizer* const m_topSizer;
    wxSizer* const m_mainSizer;
    bool m_hideFileNames = false;

private:
    ProgressBar* const m_progressBar;
};

}  // namespace Ov

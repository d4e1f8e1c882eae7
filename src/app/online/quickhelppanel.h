#pragma once

#include "app/online/titledpage.h"

namespace Ov {

class HtmlView;

/// A short page of help for the step that the user is at.
class QuickHelpPanel : public TitledPage {
public:
    explicit QuickHelpPanel(wxWindow* parent);

    /// 0 sorting, 1 and 2 laying out, 3 exporting; any other changes nothing.
    void showStep(int step);
    static wxString helpPageFor(int step);

    bool Show(bool show = true) override;
    void onSwitch() override;

private:
    void loadPage();

    HtmlView* m_view;
    int m_step = 2;
    bool m_isLoaded = false;  // most users never look
};

}  // namespace Ov

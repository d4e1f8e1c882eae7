#pragma once

#include "app/sort/acedisplay.h"
#include "app/widgets/progressbarpanel.h"
#include "app/widgets/safegauge.h"

namespace Ov {

/// The ACE Layouts sub-tab: layouts for the page that is being edited, renewed for as long as it is shown.
class ACEPanel : public ProgressBarPanel, public SwitchObject {
public:
    enum Id {
        reduceLowResolution = 10219,
        redrawButton = 10220,
        stopButton = 10221,
        randomizeButton = 10222
    };

    ACEPanel(wxWindow* parent, EditedSpread& spread);
    void onSwitch() override;
    bool Show(bool show = true) override;

    /// After any change of the page, or of which page is shown. It costs little when nothing has changed.
    void refreshIfShown();
    void showMenu(const wxWindow& button);
    /// When the program ends.
    void shutdown() { m_display->stop(); }

    ACEDisplay& getDisplay() const { return *m_display; }
    SafeGauge& getGauge() const { return *m_gauge; }

private:
    wxSizer* makeButtonRow();
    void generate(ACEDisplay::Run run);

    EditedSpread& m_spread;
    ACEDisplay* m_display = nullptr;
    bool m_checkResolution = true;
};

}  // namespace Ov

/*
 * Shows or hides the gauge for a caller on whichever thread: off the GUI thread the wish is queued
 * as an event, whose handler calls the same method again where windows may be touched.
 */
#include "app/widgets/progressbarpanel.h"

#include "app/widgets/safegauge.h"
#include "engine/platform/guithread.h"
#include "engine/work/showprogressgaugeevent.h"

namespace Ov {

ProgressBarPanel::ProgressBarPanel(wxWindow* parent, wxWindowID id, const wxPoint& position,
                                   const wxSize& size)
    : SizerWindow(parent, id, position, size),
      m_gauge(new SafeGauge(this, wxID_ANY, 1, wxDefaultPosition, wxSize(-1, 20),
                            wxGA_HORIZONTAL | wxGA_SMOOTH)) {
    Bind(EVT_SHOW_PROGRESS_GAUGE,
         [this](ShowProgressGaugeEvent& event) { showProgressGauge(event.isShown()); });
}

void ProgressBarPanel::showProgressGauge(bool show) {
    if (!isGuiThread()) {
        QueueEvent(new ShowProgressGaugeEvent(show));
        return;
    }
    m_gauge->Show(show);
    // Sizers give hidden windows no room, so the rows have to be placed anew.
    Layout();
}

}  // namespace Ov

// The question whether new photos get Auto Enhance: once after the start and once for each opened project,
// when the Layout tab shows its page.
#include <glib.h>

#include "app/controller/frame.h"
#include "app/dialogs/onetimeaskenhancedialog.h"
#include "app/layout/canvas.h"
#include "app/layout/canvaspanel.h"

namespace Ov {

void Frame::allowEnhanceQuestion() {
    for (const int side : {1, 2}) {
        m_canvasPanel->getCanvas(side)->Bind(wxEVT_PAINT, [this](wxPaintEvent& event) {
            event.Skip();
            if (m_enhanceQuestion == Question::open && m_activeTab == MainTab::layout)
                m_enhanceQuestion = Question::due;
        });
    }
    const auto isTimeToAsk = [this] {
        // The program is also idle while a command waits for a dialog or shows its progress.
        const bool isInsideCommand = g_main_depth() > 1;
        return m_enhanceQuestion == Question::due && m_activeTab == MainTab::layout && !isInsideCommand &&
               !m_canvasPanel->isGestureRunning();
    };
    const auto ask = [=, this] {
        if (!isTimeToAsk()) return;  // another question was quicker
        m_enhanceQuestion = Question::asked;
        askAboutAutoEnhance();
    };
    Bind(wxEVT_IDLE, [=, this](wxIdleEvent& event) {
        event.Skip();
        if (isTimeToAsk()) CallAfter(ask);
    });
    m_canvasPanel->refreshCanvases();
}

}  // namespace Ov

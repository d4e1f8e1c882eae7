// The question whether new photos get Auto Enhance: once after the start and once for each opened project,
// when the Layout tab shows its page.
#include "app/controller/frame.h"
#include "app/dialogs/onetimeaskenhancedialog.h"
#include "app/layout/canvas.h"
#include "app/layout/canvaspanel.h"
#include "app/widgets/whenidle.h"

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
        return m_enhanceQuestion == Question::due && m_activeTab == MainTab::layout && !isInsideCommand() &&
               !m_canvasPanel->isGestureRunning();
    };
    callWhenIdle(*this, isTimeToAsk, [this] {
        m_enhanceQuestion = Question::asked;
        askAboutAutoEnhance();
    });
    m_canvasPanel->refreshCanvases();
}

}  // namespace Ov

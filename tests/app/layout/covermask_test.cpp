// The board of a cover with a window makes way for the pointer.
#include "canvaswindow.h"
#include "engine/model/product/record.h"

using namespace Ov;

namespace {

class WindowedBook : public TestBook {
public:
    std::unique_ptr<Base> clone() const override { return std::make_unique<WindowedBook>(*this); }
    int getMaskType() const override { return int(MaskType::dynamic); }
    MaskSpec getMask(int) const override { return MaskSpec({50, 50, 100, 60}, ""); }
};

class CoverMask : public CanvasWindowTest {
protected:
    void SetUp() override {
        CanvasWindowTest::SetUp();
        // Takes the place of the plain book opened by the base class, so the page has to be chosen
        // and the window waited for again.
        open(6, WindowedBook());
        m_frame->goToPage(2);
        ASSERT_TRUE(waitUntil([&] { return m_frame->IsActive() && m_frame->IsMaximized(); }));
        look(panel());
    }
    bool isShown() const {
        const Canvas& canvas = *panel().getCanvas(1);
        // With the board on, the visible part is the window in it; without it, the whole page.
        return canvas.getMaskRect() != canvas.getPageSizeRect();
    }
    /// While the dialog for a text is open.
    void moveMeanwhile(const wxPoint& place) {
        m_dialogs.use([=, this](wxDialog& dialog) {
            EXPECT_TRUE(waitUntil([&] { return dialog.IsActive(); }));
            const bool wasShown = isShown();
            // Sent without moveTo(), which would wait for a motion event that the windows behind a
            // modal dialog needn't get. Here it is enough that the pointer has arrived.
            simulator().MouseMove(place);
            EXPECT_TRUE(waitUntil([&] { return wxGetMousePosition() == place; }));
            settle();
            EXPECT_EQ(isShown(), wasShown) << "the text is written on the page as it was";
            dialog.EndModal(wxID_CANCEL);
        });
        panel().editText(2, 0);
        EXPECT_TRUE(waitUntil([&] { return m_frame->IsActive(); }));
    }
};

}  // namespace

TEST_F(CoverMask, KnowsWhereThePointerIsAfterADialog) {
    document().getPage(2).addObject(makeText("Our summer", {60, 60, 80, 10}));
    // The window in the board reaches down to 50 + 60 = 110 mm, so this point is on the board
    // itself; the other is in the corner of the panel, off the pages.
    const wxPoint onPage = at(100, 150), beside = panel().ClientToScreen({4, 4});
    moveTo(onPage);
    EXPECT_FALSE(isShown());
    moveMeanwhile(beside);
    EXPECT_TRUE(waitUntil([&] { return isShown(); }));
    moveMeanwhile(onPage);
    // The pointer is already there, and moveTo() does nothing for the same place. A few pixels
    // make a real motion.
    moveTo(onPage + wxPoint(5, 5));
    EXPECT_FALSE(isShown());
}

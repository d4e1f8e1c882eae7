/*
 * The preview dialog is driven from inside: a handler queued with ModalDialogs runs while the
 * dialog is open, sends it keys, text and presses, and closes it. It is queued before the menu
 * command is chosen, because that command comes back only when the dialog has gone; then the main
 * window is checked. The last test does without the dialog and compares the pixels of a
 * PreviewArea before and after its page is changed.
 */
#include "app/controller/testwindow.h"
#include "app/dialogs/controls.h"
#include "app/layout/preview/bookpreviewwindow.h"
#include "app/layout/preview/previewarea.h"
#include "app/widgets/commandid.h"
#include "engine/editing/editedspread.h"
#include "engine/model/objects/ovtext.h"
#include "engine/model/objects/pictureplaceholder.h"
#include "engine/settings/appsettings.h"
#include "support/look.h"
#include "support/modaldialogs.h"
#include "support/sampleprojects.h"

using namespace Ov;

namespace {

class PreviewTab : public WindowTest {};

TEST_F(PreviewTab, KeysAndNumbersTurnPagesAndTheWindowStaysOnTheLastOneSeen) {
    open(10);
    ModalDialogs dialogs;
    dialogs.use([](wxDialog& dialog) {
        auto& field = control<wxTextCtrl>(dialog, CommandId::pageNumberEntry);
        // The event goes to the dialog itself and not to the field, so the result does not depend
        // on which control has the focus.
        const auto key = [&](int code, bool control = false) {
            wxKeyEvent event(wxEVT_CHAR_HOOK);
            event.m_keyCode = code;
            event.SetControlDown(control);
            dialog.ProcessWindowEvent(event);
            return field.GetValue();
        };
        const auto enter = [&](const char* text) {
            field.SetValue(text);
            send(field, wxEVT_TEXT_ENTER);
            return field.GetValue();
        };
        // Facing pages are 1, 2-3, 4-5, 6-7, 8-9 and 10, and the field names the left one. A step
        // back from 10 therefore gives 8, and 5 entered below becomes 4.
        EXPECT_EQ(key(WXK_PAGEDOWN), "2");
        EXPECT_EQ(key(WXK_END), "10");
        EXPECT_EQ(key(WXK_PAGEUP), "8");
        EXPECT_EQ(key(WXK_HOME, true), "Cover");
        EXPECT_EQ(key(WXK_HOME), "1");
        // More than 32 bits can hold; it has to end on the last page and not wrap round to another
        // one.
        EXPECT_EQ(enter("99999999999"), "10");
        EXPECT_EQ(enter("5"), "4");
        EXPECT_EQ(enter("five"), "4");
        ::press(dialog, BookPreviewWindow::singlePageId);
        EXPECT_EQ(enter("5"), "5");
        key(WXK_ESCAPE);
    });
    choose(*m_frame, CommandId::previewTab);
    EXPECT_EQ(m_frame->getCurrentPageIndex(), 5);
    EXPECT_EQ(m_frame->getActiveTab(), MainTab::layout);

    // The second visit starts with the single pages that were chosen in the first one.
    dialogs.use([](wxDialog& dialog) {
        EXPECT_FALSE(static_cast<BookPreviewWindow&>(dialog).getPages().isFacing());
        ::press(dialog, CommandId::coverPage);
        dialog.Close();
    });
    choose(*m_frame, CommandId::previewTab);
    EXPECT_EQ(m_frame->getActiveTab(), MainTab::cover);
}

TEST_F(PreviewTab, AMereLookLeavesPageAndSelection) {
    open(10);
    const int object =
        windowDocument()->getPage(5).addObject(PageObjects::PicturePlaceHolder({10, 60, 90, 60}));
    m_frame->goToPage(5);
    m_frame->getSpread().selectIndex(5, object);
    ModalDialogs dialogs;
    dialogs.use([](wxDialog& dialog) { dialog.Close(); });
    choose(*m_frame, CommandId::previewTab);
    EXPECT_EQ(m_frame->getCurrentPageIndex(), 5);
    EXPECT_EQ(m_frame->getSpread().getSelection().getFirst(), std::pair(5, object));
}

TEST_F(PreviewTab, OpensForEveryProduct) {
    const TestBook products;
    for (const wxString& type : AppSettings::getInstance().getProductsList()) {
        openProject(samples::makeProduct(type, PageFormat())->createDocument());
        ModalDialogs dialogs;
        bool isOpen = false;
        // The flag stays false when no dialog comes up, so it also tells that the handler has run
        // at all.
        dialogs.use([&](wxDialog& dialog) { isOpen = dialog.Close(); });
        choose(*m_frame, CommandId::previewTab);
        EXPECT_TRUE(isOpen) << type;
    }
}

TEST_F(PreviewTab, ShowsNothingThatIsNotPrinted) {
    open(2);
    const PreviewPages pages(*windowDocument(), 1, false);
    wxFrame frame(nullptr, wxID_ANY, "", wxDefaultPosition, {600, 450});
    auto* area = new PreviewArea(&frame, pages);
    frame.Show();
    const auto pixels = [&] {
        const wxImage image = look(*area);
        return std::vector(image.GetData(), image.GetData() + 3 * image.GetWidth() * image.GetHeight());
    };
    // The reference picture is taken after the window has become active, so that this change
    // cannot fall between two pictures.
    ASSERT_TRUE(waitUntil([&] { return frame.IsActive(); }));
    const auto blank = pixels();

    OvPage& page = windowDocument()->getPage(1);
    page.addObject(PageObjects::PicturePlaceHolder(OvRect(10, 60, 90, 60)));
    OvText text;
    text.setRect({-9, 10, 100, 20});  // so near the edge that the canvas warns
    text.setDefaultText("Your title");
    const int index = page.addObject(text);
    EXPECT_TRUE(pixels() == blank);
    // A text of its own does get printed. This also proves that the area draws the page, without
    // which the comparison before would mean nothing.
    page.getObject(index)->setText("Mine");
    EXPECT_FALSE(pixels() == blank);
}

}  // namespace

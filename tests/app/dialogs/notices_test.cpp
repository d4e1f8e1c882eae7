/*
 * Checks that notices raised while another is being read are gathered by title into one later
 * message each, cut after five texts with an ellipsis.
 */
#include "app/dialogs/notices.h"

#include "support/modaldialogs.h"

using namespace Ov;

TEST(Notices, ThatComeWhileOneIsReadFollowTogether) {
    ModalDialogs dialogs;
    dialogs.run([] {
        for (const char* photo : {"b", "c", "d", "e", "f", "g"})
            showNotice(photo, "Photos", NoticeKind::error);
        showNotice("x", "Other", NoticeKind::error);
    });
    for (int i = 0; i < 2; ++i) dialogs.answer(wxID_OK);
    showNotice("a", "Photos", NoticeKind::error);
    EXPECT_EQ(dialogs.messages, (std::vector<wxString>{"a", "b\n\nc\n\nd\n\ne\n\nf\n\n...", "x"}));
}

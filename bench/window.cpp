// While the user works, the window asks after nearly every event what can be chosen now. With a large project
// such a round may take one and a half times as long as with a new one.

#include "app/layout/canvaspanel.h"
#include "app/widgets/commandid.h"
#include "setup.h"
#include "sidebyside.h"
#include "support/sampleprojects.h"

namespace {

using namespace Ov;

sidebyside::Time askWhatCanBeChosen(const std::shared_ptr<OvDoc>& document) {
    const auto frame = bench::openWindow(document);
    choose(*frame, CommandId::toolsTab);
    frame->getCanvasPanel()->getSpread().selectIndex(1, 0);  // a photo
    wxTheApp->Yield(true);
    const sidebyside::Stopwatch watch;
    for (int i = 0; i < 200; ++i) frame->UpdateWindowUI(wxUPDATE_UI_RECURSE);
    return watch.read();
}

}  // namespace

int main() {
    const bench::Desktop desktop;

    const std::shared_ptr<OvDoc> empty = samples::makeProduct("Photobook", PageFormat())->createDocument();
    empty->getPage(1).addObject(OvPicture("file:///photos/missing.jpg", OvRect(10, 10, 90, 60), false));
    const std::vector<wxString> photos(500, "file:///photos/missing.jpg");
    const std::shared_ptr<OvDoc> large = samples::makeLargeProject(photos);
    sidebyside::compare(
        "new project, 200 times", [&] { return askWhatCanBeChosen(empty); }, "large project",
        [&] { return askWhatCanBeChosen(large); }, 7);
    return 0;
}

// While the user works, the window asks after nearly every event what can be chosen now. With a large project
// such a round may take one and a half times as long as with a new one.
#include <wx/app.h>
#include <wx/init.h>
#include <wx/log.h>

#include "app/controller/frame.h"
#include "app/layout/canvaspanel.h"
#include "app/widgets/commandid.h"
#include "engine/image/colourprofilestore.h"
#include "engine/media/store.h"
#include "engine/model/registerpersistfactories.h"
#include "engine/settings/appsettings.h"
#include "sidebyside.h"
#include "support/sampleprojects.h"
#include "support/window.h"

namespace {

using namespace Ov;

sidebyside::Time askWhatCanBeChosen(const std::shared_ptr<OvDoc>& document) {
    setWindowDocument(document);
    auto* frame = new Frame("");
    frame->Show();
    frame->setActiveTab(MainTab::layout);
    choose(*frame, CommandId::toolsTab);
    frame->getCanvasPanel()->getSpread().selectIndex(1, 0);  // a photo
    wxTheApp->Yield(true);
    const sidebyside::Stopwatch watch;
    for (int i = 0; i < 200; ++i) frame->UpdateWindowUI(wxUPDATE_UI_RECURSE);
    const sidebyside::Time time = watch.read();
    delete frame;
    return time;
}

}  // namespace

int main() {
    wxApp::SetInstance(new wxApp);
    const wxInitializer toolkit;
    wxLog::SetLogLevel(wxLOG_FatalError);  // the photos exist in name only
    registerPersistFactories();
    Media::Store::instance().reloadPackageLists(AppSettings::getInstance().getSoftwareCode());

    const std::shared_ptr<OvDoc> empty = samples::makeProduct("Photobook", PageFormat())->createDocument();
    empty->getPage(1).addObject(OvPicture("file:///photos/missing.jpg", OvRect(10, 10, 90, 60), false, 0));
    const std::vector<wxString> photos(500, "file:///photos/missing.jpg");
    const std::shared_ptr<OvDoc> large = samples::makeLargeProject(photos);
    sidebyside::compare(
        "new project, 200 times", [&] { return askWhatCanBeChosen(empty); }, "large project",
        [&] { return askWhatCanBeChosen(large); }, 15);
    setWindowDocument(nullptr);
    return 0;
}

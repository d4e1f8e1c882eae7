// While the user works, the window asks after nearly every event what can be chosen now. With a large project
// such a round may take one and a half times as long as with a new one.
#include <benchmark/benchmark.h>
#include <wx/app.h>
#include <wx/init.h>
#include <wx/log.h>

#include "controller/frame.h"
#include "image/colourprofilestore.h"
#include "media/store.h"
#include "model/registerpersistfactories.h"
#include "settings/appsettings.h"
#include "support/sampleprojects.h"

namespace {

using namespace Ov;

void askWhatCanBeChosen(benchmark::State& state, std::shared_ptr<OvDoc> document) {
    setWindowDocument(std::move(document));
    auto* frame = new Frame("");
    frame->Show();
    frame->setActiveTab(MainTab::layout);
    wxTheApp->Yield(true);
    for (auto _ : state) frame->UpdateWindowUI(wxUPDATE_UI_RECURSE);
    delete frame;
}

}  // namespace

int main(int argc, char** argv) {
    wxApp::SetInstance(new wxApp);
    const wxInitializer toolkit;
    wxLog::EnableLogging(false);  // of photos that exist in name only
    registerPersistFactories();
    Media::Store::instance().reloadPackageLists(AppSettings::getInstance().getSoftwareCode());
    benchmark::Initialize(&argc, argv);

    const std::shared_ptr<OvDoc> empty = samples::makeProduct("Photobook", PageFormat())->createDocument();
    benchmark::RegisterBenchmark("newProject", askWhatCanBeChosen, empty);
    const std::vector<wxString> photos(500, "file:///photos/missing.jpg");
    const std::shared_ptr<OvDoc> large = samples::makeLargeProject(photos);
    benchmark::RegisterBenchmark("largeProject", askWhatCanBeChosen, large);
    benchmark::RunSpecifiedBenchmarks();
    setWindowDocument(nullptr);
    return 0;
}

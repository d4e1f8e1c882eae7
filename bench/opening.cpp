// Opening the large project until its first page stands, its photos still loading: at most 3 times as long as
// reading the file alone. An automatic save of it holds the window up for at most 1.5 times as long as
// copying the project takes.
#include <wx/app.h>
#include <wx/filename.h>
#include <wx/init.h>
#include <wx/log.h>

#include "app/controller/frame.h"
#include "app/layout/canvas.h"
#include "app/layout/canvaspanel.h"
#include "engine/media/store.h"
#include "engine/model/doctypes/photobook.h"
#include "engine/model/registerpersistfactories.h"
#include "engine/settings/appsettings.h"
#include "engine/settings/programenvironment.h"
#include "engine/work/workitemevent.h"
#include "sidebyside.h"
#include "support/sampleprojects.h"

namespace {

using namespace Ov;
using sidebyside::Stopwatch;
using sidebyside::Time;

Time readFile(const wxString& path) {
    OvDoc document(DocType::Photobook().clone());
    const Stopwatch watch;
    document.load(path);
    return watch.read();
}

Time openProject(Frame& frame, const wxString& path) {
    bool painted = false;
    Canvas* canvas = frame.getCanvasPanel()->getShownCanvases().front();
    const auto onPaint = [&painted](wxPaintEvent& event) {
        painted = true;
        event.Skip();
    };
    const Stopwatch watch;
    frame.openBook(path, true, false);
    canvas->Bind(wxEVT_PAINT, onPaint);
    while (!painted) wxTheApp->Yield(true);
    const Time time = watch.read();
    canvas->Unbind(wxEVT_PAINT, onPaint);
    return time;
}

/// The writer of the last automatic save has filled the processor's caches with its own data.
void warmUp() {
    const auto copy = std::make_shared<OvDoc>(*windowDocument());
}

Time copyProject() {
    warmUp();
    const Stopwatch watch;
    const auto copy = std::make_shared<OvDoc>(*windowDocument());
    return watch.read();
}

Time saveAutomatically(Frame& frame) {
    bool written = false;
    const auto onWritten = [&written](WorkItemEvent& event) {
        written = true;
        event.Skip();
    };
    frame.Bind(EVT_WORK_ITEM, onWritten);
    warmUp();
    windowDocument()->setModified(true);
    const Stopwatch watch;
    frame.autoSave();
    Time time = watch.read();
    while (!written) {
        wxMilliSleep(1);
        const Stopwatch answer;
        wxTheApp->ProcessPendingEvents();
        if (!written) continue;
        const Time answered = answer.read();
        time.clock += answered.clock;
        time.processor += answered.processor;
    }
    frame.Unbind(EVT_WORK_ITEM, onWritten);
    return time;
}

}  // namespace

int main() {
    char home[] = "/tmp/orvela-bench-XXXXXX";
    if (!mkdtemp(home)) return 1;
    setenv("HOME", home, 1);
    wxApp::SetInstance(new wxApp);
    const wxInitializer toolkit;
    wxInitAllImageHandlers();
    wxLog::SetLogLevel(wxLOG_FatalError);  // of all threads
    registerPersistFactories();
    ProgramEnvironment::getInstance().createFolders();
    Media::Store::instance().reloadPackageLists(AppSettings::getInstance().getSoftwareCode());

    const wxString path = wxString(home) + "/Large.qbk";
    {
        const auto project = samples::makeLargeProject(samples::writePhotos(home, 500));
        project->setFilePath(path);
        project->save();
    }
    setWindowDocument(samples::makeProduct("Photobook", PageFormat())->createDocument());
    auto* frame = new Frame("");
    frame->Show();
    frame->setActiveTab(MainTab::layout);
    wxTheApp->Yield(true);

    sidebyside::compare(
        "reading the file", [&] { return readFile(path); }, "opening the project",
        [&] { return openProject(*frame, path); }, 15);
    sidebyside::compare(
        "copying the project", [] { return copyProject(); }, "saving automatically",
        [&] { return saveAutomatically(*frame); }, 15);

    delete frame;
    setWindowDocument(nullptr);
    wxFileName::Rmdir(home, wxPATH_RMDIR_RECURSIVE);
    return 0;
}

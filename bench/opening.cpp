// Opening the large project until its first page stands, its photos still loading: at most 3 times as long as
// reading the file alone. An automatic save of it holds the window up for at most 1.5 times as long as
// copying the project takes.
#include <wx/dialog.h>
#include <wx/modalhook.h>

#include "app/layout/canvas.h"
#include "app/layout/canvaspanel.h"
#include "engine/model/doctypes/photobook.h"
#include "engine/work/workitemevent.h"
#include "setup.h"
#include "sidebyside.h"
#include "support/sampleprojects.h"

namespace {

using namespace Ov;
using sidebyside::Stopwatch;
using sidebyside::Time;

/// Nobody is there to answer one.
struct NoDialogs : wxModalDialogHook {
    int Enter(wxDialog* dialog) override {
        std::fprintf(stderr, "A dialog is in the way: %s\n", dialog->GetTitle().utf8_string().c_str());
        std::abort();
    }
};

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
    const bench::Desktop desktop;
    NoDialogs noDialogs;
    noDialogs.Register();

    const wxString path = bench::Home::path("Large.qbk");
    {
        const auto project = samples::makeLargeProject(samples::writePhotos(wxGetHomeDir(), 500));
        project->setFilePath(path);
        project->save();
    }
    const auto frame = bench::openWindow(samples::makeProduct("Photobook", PageFormat())->createDocument());

    sidebyside::compare(
        "reading the file", [&] { return readFile(path); }, "opening the project",
        [&] { return openProject(*frame, path); }, 15);
    sidebyside::compare(
        "copying the project", [] { return copyProject(); }, "saving automatically",
        [&] { return saveAutomatically(*frame); }, 15);
    return 0;
}

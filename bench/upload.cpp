// A gigabyte to the lab, with the panel showing its progress: at most 1.2 times as long as "curl -T". Its
// hash: no longer than "openssl sha1". Up and down, it takes at most 10 MB more memory than 5 MB do. The
// argument, if any, is another size in megabytes.
#include <sys/resource.h>
#include <wx/frame.h>
#include <wx/textctrl.h>

#include "app/online/uploaderdisplayitem.h"
#include "engine/online/urldownloader.h"
#include "engine/work/functionworkitem.h"
#include "engine/work/workqueue.h"
#include "setup.h"
#include "sidebyside.h"
#include "support/printlab.h"

using namespace Ov;
using Uploader::UploadState;

namespace {

/// Counts the work of all our threads, and of the commands that have ended; not the lab's.
class Stopwatch {
public:
    sidebyside::Time read() const {
        return {now().clock - m_start.clock, now().processor - m_start.processor};
    }

private:
    static sidebyside::Time now() {
        return {sidebyside::now(CLOCK_MONOTONIC), sidebyside::processorTimeOfAll()};
    }

    const sidebyside::Time m_start = now();
};

sidebyside::Time run(const wxString& command) {
    const Stopwatch watch;
    if (std::system((command + " > /dev/null").utf8_str()) != 0) std::exit(1);
    return watch.read();
}

double peakMegabytes() {
    rusage usage;
    getrusage(RUSAGE_SELF, &usage);
    return double(usage.ru_maxrss) / 1024;
}

class Panel {
public:
    Panel() { m_frame->Show(); }
    ~Panel() { delete m_frame; }

    /// From the start of the run to its last byte.
    sidebyside::Time upload(const wxString& file) {
        m_item->setFile(file);
        std::atomic<bool> isHashed = false;
        m_queue->add(std::make_unique<FunctionWorkItem>([&](wxEvtHandler*) {
            isHashed = true;
            return WorkItem::RunDiscard;
        }));
        serveUntil([&] { return isHashed.load(); });
        dynamic_cast<wxTextCtrl&>(*m_item->FindWindow(UploaderDisplayItem::passwordId))
            .SetValue(PrintLab::password);

        const Stopwatch watch;
        m_item->startUpload();
        serveUntil([&] { return m_item->getState() == UploadState::finishing; });
        const sidebyside::Time time = watch.read();
        m_item->cancelUpload();
        serveUntil([&] { return m_item->getState() == UploadState::idle; });
        return time;
    }

private:
    static void serveUntil(const std::function<bool()>& condition) {
        for (; !condition(); wxMilliSleep(1)) wxTheApp->Yield(true);
    }

    wxFrame* m_frame = new wxFrame(nullptr, wxID_ANY, "Upload");
    std::shared_ptr<WorkQueue> m_queue = std::make_shared<WorkQueue>(nullptr, "Upload", 1);
    UploaderDisplayItem* m_item = new UploaderDisplayItem(m_frame, m_queue);
};

void measure(int megabytes) {
    PrintLab lab;
    lab.tell("reply uploadSuccess 200 SILENT");  // no dialog to close
    const wxString small = writeMasterFile(lab.path("www/small.qbf"), 5);
    const wxString large = writeMasterFile(lab.path("www/large.qbf"), megabytes);
    Panel panel;
    const auto upAndDown = [&](const wxString& file) {
        panel.upload(file);
        const std::atomic<bool> stop = false;
        UrlDownloader(nullptr, stop)
            .downloadToFile(lab.http(file.AfterLast('/')), lab.path("back"),
                            UrlDownloader::Report::everything);
        wxRemoveFile(lab.path("back"));
        return peakMegabytes();
    };
    const double before = upAndDown(small);
    std::printf("memory: %.1f MB more than for 5 MB\n\n", upAndDown(large) - before);

    const auto anew = [&] { wxRemoveFile(lab.path("received/large.qbf")); };
    sidebyside::compare(
        "curl -T", [&] { return anew(), run("curl -s -T '" + large + "' " + lab.tell("ftp")); }, "upload",
        [&] { return anew(), panel.upload(large); }, 3);
    sidebyside::compare(
        "openssl sha1", [&] { return run("openssl sha1 '" + large + "'"); }, "hash",
        [&] {
            const Stopwatch watch;
            Uploader::PrintBookInfo(large).getFileHash();
            return watch.read();
        },
        1);
}

}  // namespace

int main(int argc, char** argv) {
    const bench::Toolkit toolkit(new wxApp);  // the lab brings its own branding
    wxEventLoop loop;
    const wxEventLoopActivator active(&loop);
    measure(argc > 1 ? std::atoi(argv[1]) : 1024);
    return 0;
}

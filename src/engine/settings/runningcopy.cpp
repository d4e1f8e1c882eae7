#include "engine/settings/runningcopy.h"

#include <wx/filename.h>
#include <wx/log.h>

#include <thread>

#include "engine/platform/guithread.h"
#include "engine/settings/programenvironment.h"
#include "engine/settings/translate.h"

namespace Ov {

namespace {

wxString lockFile() {
    wxString name = translate("$partnerSoftwareRunning");
    name.Replace("/", "_");
    wxLogMessage("runMutexName = %s", name);
    const ProgramEnvironment& environment = ProgramEnvironment::getInstance();
    // The program also runs for somebody whose home can't be written.
    const wxString userData = environment.getUserDataDir();
    return (wxFileName::IsDirWritable(userData) ? userData : environment.getTempDir()) + "/" + name + ".lock";
}

void refuse(const wxString& text) {
    postNotice(text, translate("$partnerSoftware"), NoticeKind::error);
}

}  // namespace

ProcessGuard& RunningCopy::guard() {
    return m_guard ? *m_guard : m_guard.emplace(lockFile());
}

bool RunningCopy::alreadyRunning() {
    switch (guard().claim()) {
        case ProcessGuard::Result::claimed:
            return false;
        case ProcessGuard::Result::taken:
            refuse(translate("You can only run one copy of $partnerSoftware at a time."));
            return true;
        case ProcessGuard::Result::failed:
            break;
    }
    refuse(translate("$partnerSoftware is unable to run.\nError code %08x.", guard().getError()));
    return true;
}

bool RunningCopy::alreadyRunningWait(std::chrono::milliseconds pause) {
    for (int attempt = 0; attempt < 5; ++attempt) {
        // What is free now is claimed at once, so that no third copy comes in between.
        if (guard().claim() != ProcessGuard::Result::taken) return true;
        std::this_thread::sleep_for(pause);
    }
    return false;
}

}  // namespace Ov

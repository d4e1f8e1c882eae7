// Every minute, and when the program is stopped from outside, the project is saved by itself: as a copy that
// is offered after a crash. Saving it removes the copy.
#include <wx/utils.h>

#include "app/controller/autosavefiles.h"
#include "app/controller/autosaveworkitem.h"
#include "app/controller/frame.h"
#include "app/dialogs/messageboxes.h"
#include "app/layout/canvaspanel.h"
#include "app/online/outsidedialogs.h"
#include "app/sort/sortpanel.h"
#include "engine/core/files.h"
#include "engine/model/document/currentdocument.h"
#include "engine/model/document/ovdoc.h"
#include "engine/settings/appsettings.h"
#include "engine/settings/programenvironment.h"
#include "engine/settings/translate.h"
#include "engine/work/workitemevent.h"
#include "engine/work/workqueue.h"

namespace Ov {

void Frame::restartAutoSaveTimer() {
    const int seconds = AppSettings::getInstance().getAutoSaveInterval();
    if (seconds > 0) {
        m_autoSaveTimer.Start(seconds * 1000);
    } else {
        m_autoSaveTimer.Stop();
    }
}

void Frame::autoSave() {
    constexpr int secondsAfterGesture = 3;
    const auto document = windowDocument();
    if (!document->getAutoSaveFlag()) return;
    if (m_canvasPanel->isGestureRunning()) {
        m_autoSaveTimer.StartOnce(secondsAfterGesture * 1000);
        return;
    }
    if (!document->isModified()) return removeStaleAutoSave();
    // The user goes on editing while the copy is written.
    auto item = std::make_unique<AutoSaveWorkItem>(copyForAutoSave(), m_fileAsKnown, m_autoSaveSession);
    m_autoSaveTimer.Stop();
    document->setAutoSaveFlag(false);
    setSaveButtonsHighlighted(true);
    if (!m_autoSaveQueue) m_autoSaveQueue = std::make_unique<WorkQueue>(this, "AutoSave", 1);
    m_autoSaveQueue->add(std::move(item));
}

std::shared_ptr<OvDoc> Frame::copyForAutoSave() const {
    const auto copy = std::make_shared<OvDoc>(*windowDocument());
    if (getSortView()) m_sortPanel->storeInCopy(*copy);
    if (m_colourDialog) copy->coverColour = m_coverColourBefore;  // the other one is only being tried
    if (m_isOnlyCopyReadable) copy->setFilePath("");
    return copy;
}

wxString Frame::getPathForAutoSave() const {
    return m_isOnlyCopyReadable ? wxString() : windowDocument()->getFilePath();
}

void Frame::saveBeforeForcedEnd() {
    const auto document = windowDocument();
    if (!document) return;
    if (!document->isModified()) return removeStaleAutoSave();
    m_autoSaveQueue.reset();  // waits for what is being written
    writeAutoSave(*copyForAutoSave(), m_fileAsKnown);
}

void Frame::OnAutoSaveDone(WorkItemEvent& event) {
    const auto item = event.takeItem();
    const auto* save = dynamic_cast<const AutoSaveWorkItem*>(item.get());
    if (!save || save->getTag() != m_autoSaveSession) return;
    if (!save->hasSucceeded()) windowDocument()->setAutoSaveFlag(true);
    setSaveButtonsHighlighted(false);
    restartAutoSaveTimer();
    if (save->hasSucceeded()) {
        m_isAutoSaveFailureTold = false;
    } else if (!m_isAutoSaveFailureTold && !m_canvasPanel->isGestureRunning()) {
        m_isAutoSaveFailureTold = true;
        callOutsideDialogs(*this, [this] {
            if (!m_isAutoSaveFailureTold) return;  // it has worked since
            tell(translate("Your work can't be saved automatically: nothing can be written to "
                           "\"%s\".\n\nPlease look whether the disk is full, and save often until then.",
                           ProgramEnvironment::getInstance().getUserDataDir()),
                 "Save", wxICON_WARNING);
        });
    }
}

void Frame::finishAutoSave() {
    const wxBusyCursor busy;
    m_autoSaveSession++;
    m_autoSaveQueue.reset();  // waits for what is being written
    setSaveButtonsHighlighted(false);
    restartAutoSaveTimer();
}

/// Of a project that is unchanged again: it would bring back what the user has given up.
void Frame::removeStaleAutoSave() {
    const auto document = windowDocument();
    if (!document->getAutoSaveFlag()) return;
    document->setAutoSaveFlag(false);
    removeAutoSave(getPathForAutoSave());
}

void Frame::removeAutoSave(const wxString& projectPath) {
    finishAutoSave();
    removeFileIfThere(findAutoSave(projectPath));
}

}  // namespace Ov

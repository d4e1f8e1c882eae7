/*
 * Opens the main window on a four-page book while a lab plays the server, for tests of what the
 * program does online. A test prepares its replies and dialog answers first and then calls open(),
 * because the window begins to load at once.
 */
#pragma once

#include <wx/weakref.h>

#include "app/controller/frame.h"
#include "app/dialogs/notices.h"
#include "app/panels/rightpanel.h"
#include "engine/model/document/currentdocument.h"
#include "engine/model/testbook.h"
#include "support/backgroundwork.h"
#include "support/labtest.h"
#include "support/modaldialogs.h"
#include "support/window.h"

/// The main window, with the lab as its partner.
class OnlineWindowTest : public LabTest {
protected:
    OnlineWindowTest() {
        // The handlers stay registered for the whole process, so the first test adds them for all.
        if (!wxImage::FindHandler(wxBITMAP_TYPE_PNG)) wxInitAllImageHandlers();
        Ov::setNoticePresenter(Ov::showNotice);
    }
    // The reference is empty if the window has closed itself. Destroy() is carried out later, so
    // events are run before the document is taken away from under the window.
    ~OnlineWindowTest() override {
        if (frame) frame->Destroy();
        settle();
        Ov::setWindowDocument(nullptr);
        Ov::setNoticePresenter({});
    }

    void open() {
        Ov::setWindowDocument(makeBook(4));
        Ov::windowDocument()->setModified(false);
        frame = new Ov::Frame("Test");
        frame->Show();
        settle();
    }
    Ov::RightPanel& rightPanel() const { return *frame->getRightPanel(); }
    void disconnect() {
        for (const char* key :
             {"uploaderStartURL", "updaterStartURL", "updaterDownloadURL", "versionCheckURL"})
            lab.configure(key, "https://www.orvela.example/");
    }
    bool waitForMessages(size_t count) {
        return waitUntil([&] { return dialogs.messages.size() >= count; });
    }

    wxWeakRef<Ov::Frame> frame;
    ModalDialogs dialogs;
};

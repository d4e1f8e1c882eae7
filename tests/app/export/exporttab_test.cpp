/*
 * Runs the export tab in a real main window, from the list of warnings and the order details to
 * the finished files. Each test starts with a saved four-page project called Trip, enters the tab
 * through enter() and presses its controls. Dialogs are modal, so a test queues the answers in
 * m_dialogs beforehand, in the order in which the dialogs will appear, and afterwards checks the
 * messages, the files and the state of the document. The later tests cover cancelling, the quick
 * proof and the batch export.
 */
#include <gmock/gmock.h>
#include <wx/ffile.h>
#include <wx/textctrl.h>

#include "app/controller/testwindow.h"
#include "app/export/exportprogressdialog.h"
#include "app/export/exportsuccessdialog.h"
#include "app/export/finishpanel.h"
#include "app/export/warningtreectrl.h"
#include "app/online/uploaderdisplayitem.h"
#include "app/panels/rightpanel.h"
#include "app/widgets/commandid.h"
#include "app/widgets/keyboardstops.h"
#include "engine/editing/editedspread.h"
#include "engine/export/exportpaths.h"
#include "engine/export/signedmeta.h"
#include "engine/media/store.h"
#include "engine/model/objects/spinetext.h"
#include "engine/model/progress.h"
#include "engine/platform/guithread.h"
#include "engine/platform/wholefile.h"
#include "engine/settings/appsettings.h"
#include "engine/settings/programenvironment.h"
#include "support/modaldialogs.h"
#include "support/sampleprojects.h"

using namespace Ov;
using testing::HasSubstr;

namespace {

class ExportTab : public WindowTest {
protected:
    void SetUp() override {
        ProgramEnvironment::getInstance().createFolders();
        Media::Store::instance().rescanPackages();
        // Named after the running test, so that projects and exported files of different tests do
        // not meet in one folder.
        m_folder = wxGetHomeDir() + "/" + testing::UnitTest::GetInstance()->current_test_info()->name();
        wxMkdir(m_folder);
        m_photos = samples::writePhotos(m_folder, 2);
        // All details are filled in, so an export asks only for what a test has emptied or spoilt.
        AppSettings::getInstance().setUserInfo({"Ada", "Byron", "ada@example.org", "12345678"});
        open(1);
        ASSERT_TRUE(m_frame->openBook(save("Trip", m_photos), true, false));
        // Saved once more after opening, so that later checks of isModified() tell about the
        // test's own steps.
        choose(*m_frame, wxID_SAVE);
    }
    wxString save(const wxString& name, const std::vector<wxString>& photos) const {
        const auto project =
            samples::makeProject("Photobook", PageFormat(PageFormat::landscape, 2), 4, photos);
        project->saveAs(m_folder + "/" + name + ".qbk");
        return project->getFilePath();
    }
    FinishPanel& enter() const {
        choose(*m_frame, CommandId::exportTab);
        EXPECT_EQ(m_frame->getActiveTab(), MainTab::exporting);
        return *m_frame->getFinishPanel();
    }
    // Finds a text field by its position among the panel's children: 0 is the title, 1 the email
    // address and 4 the phone number. Adding or moving a field in the panel shifts these numbers;
    // at() throws when there are too few.
    static wxTextCtrl& field(const FinishPanel& panel, size_t number) {
        std::vector<wxTextCtrl*> fields;
        for (wxWindow* child : panel.GetChildren()) {
            if (auto* text = dynamic_cast<wxTextCtrl*>(child)) fields.push_back(text);
        }
        return *fields.at(number);
    }
    wxString masterFile(const wxString& name = "Trip") const {
        return Export::getMasterFilePath(m_folder + "/" + name + ".qbk");
    }
    // Queues a handler that only checks the kind of dialog and presses nothing, so the export runs
    // to its end and closes the dialog itself.
    void letRun() {
        m_dialogs.use(
            [](wxDialog& dialog) { EXPECT_TRUE(dynamic_cast<Export::ExportProgressDialog*>(&dialog)); });
    }

    wxString m_folder;
    std::vector<wxString> m_photos;
    ModalDialogs m_dialogs;
};

// Collects the top level of the tree only; the entries for single pages below it are left out.
wxString shownWarnings(FinishPanel& panel) {
    auto& tree = *static_cast<WarningTreeCtrl*>(panel.FindWindow(WarningTreeCtrl::id));
    wxString shown;
    wxTreeItemIdValue cookie;
    for (auto item = tree.GetFirstChild(tree.GetRootItem(), cookie); item.IsOk();
         item = tree.GetNextChild(tree.GetRootItem(), cookie))
        shown += tree.GetItemText(item) + "\n";
    return shown;
}

// Searches depth first, starting with the item itself, and returns the first exact match. Without
// a match the returned item is invalid, which IsOk() tells.
wxTreeItemId findItem(const wxTreeCtrl& tree, const wxTreeItemId& item, const wxString& text) {
    if (tree.GetItemText(item) == text) return item;
    wxTreeItemIdValue cookie;
    for (auto child = tree.GetFirstChild(item, cookie); child.IsOk();
         child = tree.GetNextChild(item, cookie)) {
        if (const wxTreeItemId found = findItem(tree, child, text); found.IsOk()) return found;
    }
    return {};
}

}  // namespace

TEST_F(ExportTab, AWarningLeadsToItsObject) {
    OvPage& page = windowDocument()->getPage(3);
    const int first = page.addObject(PageObjects::PicturePlaceHolder({30, 30, 40, 40}));
    page.addObject(PageObjects::PicturePlaceHolder({80, 30, 40, 40}));
    auto& tree = *static_cast<WarningTreeCtrl*>(enter().FindWindow(WarningTreeCtrl::id));
    EXPECT_FALSE(windowDocument()->isModified()) << "by a mere visit";
    // The line that sums up all pages leads nowhere and gives false. Its child for page 3 does
    // lead on, and selects the first of the two placeholders there.
    EXPECT_FALSE(tree.goToWarning(findItem(tree, tree.GetRootItem(), "2 empty placeholders")));
    EXPECT_TRUE(tree.goToWarning(findItem(tree, tree.GetRootItem(), "2 empty placeholders on page 3")));
    ASSERT_TRUE(waitUntil([&] { return m_frame->isLayoutShown(); }));
    EXPECT_EQ(m_frame->getCurrentPageIndex(), 3);
    EXPECT_EQ(m_frame->getSpread().getSelection().getFirst(), std::pair(3, first));
}

TEST_F(ExportTab, AWarningLeadsToTheBackCover) {
    // Page 0 holds the whole cover, and a negative x such as -150 lies on its back.
    const int index =
        windowDocument()->getPage(0).addObject(PageObjects::PicturePlaceHolder({-150, 30, 40, 40}));
    auto& tree = *static_cast<WarningTreeCtrl*>(enter().FindWindow(WarningTreeCtrl::id));
    EXPECT_TRUE(tree.goToWarning(findItem(tree, tree.GetRootItem(), "1 empty placeholder on back cover")));
    ASSERT_TRUE(waitUntil([&] { return m_frame->isLayoutShown(); }));
    EXPECT_EQ(m_frame->getActiveTab(), MainTab::cover);
    EXPECT_EQ(m_frame->getSpread().getSelection().getFirst().value().second, index);
}

TEST_F(ExportTab, TheTabKeyReachesEveryControlAndReturnPressesIt) {
    FinishPanel& panel = enter();
    std::set<wxWindow*> reached;
    // Tab is pressed until the focus comes to a window that is already in the set; insert() then
    // reports false and the loop ends. Waiting for the focus to change keeps one press from being
    // counted twice.
    for (wxWindow* focus = wxWindow::FindFocus(); reached.insert(focus).second;
         focus = wxWindow::FindFocus()) {
        press(WXK_TAB);
        EXPECT_TRUE(waitUntil([&] { return wxWindow::FindFocus() != focus; }));
    }
    EXPECT_TRUE(reached.contains(panel.FindWindow(WarningTreeCtrl::id)));
    for (wxWindow* control : keyboardStops(*m_frame))
        EXPECT_TRUE(reached.contains(control)) << control->GetId() << control->GetLabel();

    // An empty title makes the export stop with a message, which is the proof that Return really
    // pressed the button.
    field(panel, 0).SetValue("");
    panel.FindWindow(FinishPanel::exportButton)->SetFocus();
    m_dialogs.answer(wxID_OK);
    press(WXK_RETURN);
    EXPECT_TRUE(waitUntil([&] { return m_dialogs.messages.size() == 1; }));
}

TEST_F(ExportTab, TypingATitleWaitsForNoPhotos) {
    wxTextCtrl& title = field(enter(), 0);
    title.SetValue("");
    int waits = 0;  // the next letters would be lost
    // Counts how often long work would be shown, instead of running it. The presenter refers to
    // the local waits and is therefore taken away before the test ends.
    setProgressPresenter([&](const wxString&, const LongWork&) { ++waits; });
    title.SetValue("S");
    setProgressPresenter({});
    EXPECT_EQ(waits, 0);
    EXPECT_EQ(windowDocument()->bookTitle, "S");
}

TEST_F(ExportTab, TheListClosesForAWarningThatAsksSomething) {
    windowDocument()->coverColour = OvColour(255, 255, 255);
    windowDocument()->getPage(0).addObject(PageObjects::PicturePlaceHolder({30, 30, 40, 40}));
    m_dialogs.use([](wxDialog& list) {
        auto& tree = *static_cast<WarningTreeCtrl*>(list.FindWindow(WarningTreeCtrl::id));
        EXPECT_TRUE(tree.goToWarning(findItem(tree, tree.GetRootItem(), "Cover background colour is white")));
        EXPECT_FALSE(list.IsModal());
        // Going to this warning should already have ended the modal list. If it has not, the list
        // is ended here, so that the test fails at the check above and does not hang.
        if (list.IsModal()) list.EndModal(wxID_CANCEL);
    });
    choose(*m_frame, CommandId::checkForWarnings);
    EXPECT_TRUE(waitUntil([] { return wxWindow::FindWindowByLabel("Cover Background Colour"); }));
}

TEST_F(ExportTab, TheListOfWarningsGoesWithItsProject) {
    const auto isListShown = [] {
        const wxWindow* list = wxWindow::FindWindowByLabel("Warnings");
        return list && list->IsShown();
    };
    choose(*m_frame, CommandId::pageSizeA3);
    EXPECT_TRUE(isListShown());
    // Saved first, because opening another project with unsaved changes would ask a question for
    // which no answer is queued.
    windowDocument()->save();
    ASSERT_TRUE(m_frame->openBook(save("Other", m_photos), true, false));
    EXPECT_FALSE(isListShown());
}

TEST_F(ExportTab, APhotoThatHasGoneIsNamedAndStandsAmongTheWarnings) {
    FinishPanel& panel = enter();
    wxRemoveFile(m_photos[0].Mid(7));
    m_dialogs.answer(wxID_OK);
    letRun();
    // Three dialogs follow one another: a message before the export, the progress, and the message
    // that names the lost photo.
    m_dialogs.answer(wxID_OK);
    ::press(panel, FinishPanel::exportButton);
    EXPECT_THAT(m_dialogs.messages.back().utf8_string(), HasSubstr("photo001.jpg"));
    EXPECT_THAT(shownWarnings(panel).utf8_string(), HasSubstr("missing image"));
}

TEST_F(ExportTab, APhotoThatWasCroppedElsewhereIsSavedAndPrintedInItsNewShape) {
    // Overwrites the first photo in another shape and sets its time explicitly. The three times
    // differ, so a change can be noticed even though the files are written within moments of each
    // other.
    const auto crop = [this](int width, int height, time_t time) {
        photos::save(m_photos[0].Mid(7), photos::makeJpeg({.width = width, .height = height}));
        const wxDateTime changed(time);
        wxFileName(m_photos[0].Mid(7)).SetTimes(&changed, &changed, nullptr);
    };
    const auto proportion = [this] {
        // Loads the project from disk into a separate document, so the result tells what was saved
        // and not just what the window holds.
        OvDoc saved(*windowDocument());
        saved.load(m_folder + "/Trip.qbk");
        for (int page = 0; page <= saved.getNrPages(); ++page) {
            for (const OvPageObject& object : saved.getPage(page).objects()) {
                const auto* photo = asExactly<OvPicture>(object);
                if (photo && photo->getImageReference().location == m_photos[0])
                    return photo->getStoredRect().w / photo->getStoredRect().h;
            }
        }
        // Returned when the photo is in no page; it is near neither 0.5 nor 2, so the checks fail.
        return 0.0;
    };
    crop(30, 60, 1000000);
    m_dialogs.answer(wxID_OK);  // the project has to be saved
    FinishPanel& panel = enter();
    // 30 by 60 pixels give 0.5: entering the tab has taken up the new shape and saved it.
    EXPECT_NEAR(proportion(), 0.5, 0.01);
    const wxString warnings = shownWarnings(panel);

    crop(3000, 1500, 2000000);
    // Cancelled before any file is made, yet the proportion on disk is already 3000 / 1500 = 2, so
    // the photos are looked at and the project saved before this question.
    m_dialogs.answer(wxID_CANCEL);  // just before it begins
    ::press(panel, FinishPanel::exportButton);
    EXPECT_NEAR(proportion(), 2, 0.01);
    const wxString better = shownWarnings(panel);
    EXPECT_NE(better, warnings) << "it has enough pixels now";

    crop(30, 60, 3000000);
    // This time the project is not saved, so only the warnings are compared: with 30 by 60 pixels
    // they must differ from those of the large photo.
    m_dialogs.answer(wxID_CANCEL);  // the project is left unsaved
    choose(*m_frame, CommandId::exportQuickProofPdf);
    EXPECT_NE(shownWarnings(panel), better);
}

TEST_F(ExportTab, AsksForWhatTheLabNeeds) {
    FinishPanel& panel = enter();
    field(panel, 0).SetValue("");
    m_dialogs.answer(wxID_OK);
    ::press(panel, FinishPanel::exportButton);
    field(panel, 0).SetValue("Lisbon");
    // A title typed here goes to the spine at once.
    EXPECT_EQ(windowDocument()->getSpineTextString(), "Lisbon");
    field(panel, 1).SetValue("no address");
    m_dialogs.answer(wxID_OK);
    ::press(panel, FinishPanel::exportButton);
    // Answers a third message: with a wrong email address the tab cannot be left, so goToPage(1)
    // complains again, stays here and puts the focus into that field.
    m_dialogs.answer(wxID_OK);
    m_frame->goToPage(1);
    EXPECT_EQ(m_frame->getActiveTab(), MainTab::exporting);
    EXPECT_TRUE(waitUntil([&] { return field(panel, 1).HasFocus(); }));
    ASSERT_EQ(m_dialogs.messages.size(), 3u);
    EXPECT_THAT(m_dialogs.messages[0].utf8_string(), HasSubstr("enter a title"));
    EXPECT_THAT(m_dialogs.messages[2].utf8_string(), HasSubstr("a valid email address"));
    EXPECT_FALSE(wxFileExists(masterFile()));
}

TEST_F(ExportTab, ADetailCanBeRemovedAndIsAskedForBeforeTheExport) {
    FinishPanel& panel = enter();
    wxTextCtrl& phone = field(panel, 4);
    phone.SetValue("");
    // An empty detail, unlike a wrong one, does not hold the user back. It is stored on leaving,
    // and the other details are kept.
    choose(*m_frame, CommandId::layoutTab);
    EXPECT_EQ(m_frame->getActiveTab(), MainTab::layout);
    UserInfo stored;
    EXPECT_TRUE(AppSettings::getInstance().getUserInfo(stored));
    EXPECT_EQ(stored.phoneNumber, "");
    EXPECT_EQ(stored.firstName, "Ada");

    enter();
    m_dialogs.answer(wxID_OK);
    ::press(panel, FinishPanel::exportButton);
    // Missing details are asked for only when the export is started, with a single message and the
    // focus in the field concerned.
    ASSERT_EQ(m_dialogs.messages.size(), 1u);
    EXPECT_THAT(m_dialogs.messages[0].utf8_string(), HasSubstr("Phone number"));
    EXPECT_TRUE(waitUntil([&] { return phone.HasFocus(); }));
}

TEST_F(ExportTab, TheTitleIsWhatWasTypedOnTheSpine) {
    // With 73 characters this is longer than what the spine's own editor accepts, so it shows that
    // taking over the title cuts nothing off.
    const wxString typed = "Lisbon, Porto and all the small towns that we saw between the two of them";
    windowDocument()->getSpineText()->setText(typed);
    EXPECT_EQ(field(enter(), 0).GetValue(), typed);
    EXPECT_EQ(windowDocument()->bookTitle, typed);
    EXPECT_EQ(windowDocument()->getSpineTextString(), typed);
    // Taking the title from the spine is no change by the user.
    EXPECT_FALSE(windowDocument()->isModified());
}

TEST_F(ExportTab, ALockedTitleCanBeTypedWhereThereIsNone) {
    windowDocument()->lockSpineText = true;
    // The order matters: the first title was there from the start and is locked. After the empty
    // one the field stays open, even for "Clas 4b" and after a save in between.
    for (const char* text : {"Class 4a", "", "Clas 4b"}) {
        SCOPED_TRACE(text);
        windowDocument()->setTitle(text);
        wxTextCtrl& title = field(enter(), 0);
        // The enabled state is set by update events, which normally come in idle time; this call
        // brings it up to date before it is read.
        title.UpdateWindowUI();
        EXPECT_EQ(title.IsEnabled(), wxString(text) != "Class 4a") << "also to mend what was typed";
        choose(*m_frame, wxID_SAVE);
        choose(*m_frame, CommandId::layoutTab);
    }
}

TEST_F(ExportTab, RunsToTheSuccessDialog) {
    FinishPanel& panel = enter();
    field(panel, 0).SetValue("Lisbon");
    // Three dialogs come in turn: the question before the start, the progress, and the success
    // dialog, which has to offer the upload.
    m_dialogs.answer(wxID_OK);
    letRun();
    m_dialogs.use([](wxDialog& dialog) {
        EXPECT_TRUE(dialog.FindWindow(Export::ExportSuccessDialog::upload));
        dialog.EndModal(wxID_OK);
    });
    ::press(panel, FinishPanel::exportButton);
    const auto meta = Export::readSignedMeta(masterFile());
    ASSERT_TRUE(meta);
    EXPECT_EQ(meta->at("FirstName"), "Ada");
    EXPECT_TRUE(wxFileExists(Export::getProofPath(windowDocument()->getFilePath())));
    EXPECT_FALSE(windowDocument()->isModified());

    RightPanel& side = *m_frame->getRightPanel();
    EXPECT_TRUE(wxWindow::FindWindowByLabel("File: Trip MASTER.qbf", side.getUploader()));
    // After an export the side panel turns to the uploader by itself, with the new file listed;
    // going back to the layout brings the tools again.
    EXPECT_EQ(side.getCurrentTab(), CommandId::uploaderTab);
    choose(*m_frame, CommandId::layoutTab);
    EXPECT_EQ(side.getCurrentTab(), CommandId::toolsTab);
}

TEST_F(ExportTab, CancelLeavesNoFileAndSaysSo) {
    m_dialogs.answer(wxID_OK);
    // Cancel is pressed inside the running progress dialog. The last queued answer is for the
    // message that reports the cancelling.
    m_dialogs.use([](wxDialog& dialog) { ::press(dialog, wxID_CANCEL); });
    m_dialogs.answer(wxID_OK);
    ::press(enter(), FinishPanel::exportButton);
    EXPECT_FALSE(wxFileExists(masterFile()));
    EXPECT_TRUE(m_dialogs.messages.back().StartsWith("The export was cancelled."))
        << m_dialogs.messages.back();
}

TEST_F(ExportTab, ABookletThatCannotBeFoldedIsNotExported) {
    const wxString path = m_folder + "/Booklet.qbk";
    // Ten pages leave a remainder of 2 when divided by 4, so the booklet cannot be folded. Both
    // ways are tried, the tab and the quick proof.
    samples::makeProject("Booklet", PageFormat(PageFormat::landscape, 2), 10, m_photos)->saveAs(path);
    ASSERT_TRUE(m_frame->openBook(path, true, false));
    std::string told;
    setNoticePresenter(
        [&](const wxString& text, const wxString&, NoticeKind) { told += text.utf8_string(); });
    choose(*m_frame, CommandId::exportTab);
    EXPECT_EQ(m_frame->getActiveTab(), MainTab::layout);
    choose(*m_frame, CommandId::exportQuickProofPdf);
    EXPECT_FALSE(wxFileExists(Export::getProofPath(path)));
    // Lets notices that are still under way reach the presenter before it is removed; it writes
    // into the local told.
    settle();
    setNoticePresenter({});
    EXPECT_THAT(told, HasSubstr("must be a multiple of 4"));
}

TEST_F(ExportTab, AQuickProofAsksBeforeItDeletesTheMasterFile) {
    // One byte is enough, since only the existence of the master file matters here.
    photos::save(masterFile(), {1});
    letRun();
    // The question comes after the progress dialog, hence the order of the answers. "No" keeps the
    // master file; "Yes" deletes it, and one more message follows.
    m_dialogs.answer(wxID_NO);
    choose(*m_frame, CommandId::exportQuickProofPdf);
    EXPECT_TRUE(wxFileExists(masterFile()));
    letRun();
    m_dialogs.answer(wxID_YES);
    m_dialogs.answer(wxID_OK);
    choose(*m_frame, CommandId::exportQuickProofPdf);
    EXPECT_FALSE(wxFileExists(masterFile()));
    EXPECT_TRUE(wxFileExists(Export::getProofPath(windowDocument()->getFilePath())));
}

TEST_F(ExportTab, ABatchExportsWhatItCanAndLogsTheRest) {
    copyFile(m_folder + "/photo001.jpg", m_folder + "/lost.jpg");
    save("Lost", {"file://" + m_folder + "/lost.jpg"});
    // Removed only after the project was saved, so the project file exists but its photo does not.
    wxRemoveFile(m_folder + "/lost.jpg");
    // One progress dialog is enough for two projects, because Lost fails before its export begins.
    // No message is answered either: a batch writes its troubles to the log.
    letRun();
    m_frame->batchExportFolder(m_folder);
    EXPECT_FALSE(m_frame->isBatchExporting());
    EXPECT_FALSE(wxFileExists(masterFile("Lost")));
    // The batch does not use the stored details, or the first name would be "Ada" here.
    EXPECT_EQ(Export::readSignedMeta(masterFile()).value().at("FirstName"), "abcd");
    wxString log;
    wxFFile(ProgramEnvironment::getInstance().getUserDataDir() + "/BatchExport.log").ReadAll(&log);
    // Lost comes before Trip, so the log also shows that a failure does not end the batch.
    EXPECT_EQ(log, "Starting Batch Export\nExporting file " + m_folder +
                       "/Lost.qbk\nUnable to open this QBK\n" + "Exporting file " + m_folder + "/Trip.qbk\n");
}

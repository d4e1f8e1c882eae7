/*
 * Saving, opening, automatic copies and recovery are tried on real files in a temporary folder,
 * through the commands of a test window. The answers to dialogs are queued in m_dialogs before the
 * command that asks for them, in the order of the questions; a command that should ask nothing
 * gets no answer. A restart is played by opening a new window with a new book while the files stay
 * on the disk. The automatic copies lie in the user's data folder, outside the temporary one, so
 * they are counted and removed separately.
 */
#include <filesystem>

#include <sys/xattr.h>
#include <unistd.h>
#include <wx/filename.h>
#include <wx/menu.h>
#include "app/controller/autosavefiles.h"
#include "app/controller/testwindow.h"
#include "app/dialogs/checks/photolocationdialog.h"
#include "app/dialogs/workqueueprogressdialog.h"
#include "app/layout/canvaspanel.h"
#include "app/pagethumb/pagethumbpanel.h"
#include "app/sort/view.h"
#include "app/starttab/panel.h"
#include "app/widgets/commandid.h"
#include "engine/dibrenderer/caches/picturecache.h"
#include "engine/image/brandingimage.h"
#include "engine/image/image.h"
#include "engine/model/objects/logo.h"
#include "engine/model/objects/ovtext.h"
#include "engine/platform/guithread.h"
#include "engine/settings/appsettings.h"
#include "engine/settings/programenvironment.h"
#include "support/files.h"
#include "support/modaldialogs.h"
#include "support/sampleprojects.h"
#include "support/secondpartner.h"
#include "support/storedtext.h"

using namespace Ov;
namespace fs = std::filesystem;

namespace {

class Projects : public WindowTest {
protected:
    void SetUp() override {
        // The data folder has to exist before autoSaves() walks through it, as the directory
        // iterator throws when it cannot open a folder.
        ProgramEnvironment::getInstance().createFolders();
        // An array and not a pointer to a literal, because mkdtemp() writes the final name over
        // the six X. The slash added below lets file names simply be appended to m_folder.
        char name[] = "/tmp/orvela-projects-XXXXXX";
        m_folder = wxString(mkdtemp(name)) + "/";
        startAgain();
    }
    void TearDown() override {
        WindowTest::TearDown();
        fs::remove_all(m_folder.utf8_string());
        // autoSaves() has collected its list before the first file is removed, so the removal does
        // not disturb the walk through the folder. A copy left here would spoil the counts of the
        // next test.
        for (const fs::path& copy : autoSaves()) fs::remove(copy);
    }

    static std::shared_ptr<OvDoc> book() { return windowDocument(); }
    /// As after the program was killed: a new window with a new book.
    void startAgain() {
        open(2);
        // The question in the recovery test names this type together with the number of pages.
        book()->setDocType(DocType::Photobook());
    }
    // Adds a text object with each call instead of replacing the last one, so "text" and then "
    // and more" are read back by written() as "text and more". The modified flag is what the
    // questions about saving and the automatic copies depend on.
    static void write(const wxString& text) {
        OvText object;
        object.setText(text);
        book()->getPage(1).addObject(object);
        book()->setModified(true);
    }
    /// What was written on the first page.
    static wxString written() {
        wxString all;
        for (const OvPageObject& object : book()->getPage(1).objects()) all += object.getText();
        return all;
    }
    // The name is taken as it would be typed, perhaps without an extension, and may contain a
    // subfolder. A project that is there already under the full name is replaced.
    void save(const wxString& name) {
        m_dialogs.chooseFile(m_folder + name);
        choose(*m_frame, wxID_SAVEAS);
    }
    bool openFile(const wxString& name) {
        // Drops unsaved changes, so that no question about them takes an answer meant for
        // something else. Tests of that question queue the file and choose the command themselves.
        book()->setModified(false);
        m_dialogs.chooseFile(m_folder + name);
        choose(*m_frame, wxID_OPEN);
        // The path changes only with success, so this is false when the old book has stayed open.
        return book()->getFilePath() == m_folder + name;
    }
    /// As another computer does in a folder that is kept in step.
    void saveByAnother(const wxString& name) const {
        // A second document writes the file, so the one in the window learns nothing of the
        // change.
        const auto other = makeBook(2);
        OvText text;
        text.setText("by another");
        other->getPage(1).addObject(text);
        ASSERT_TRUE(other->saveCopy(m_folder + name));
    }
    void autoSave() {
        m_frame->autoSave();
        // The path of the copy follows from the path of the project; a book without a name has the
        // copy of the empty path. The file is written in the background, hence the waiting, and
        // settle() lets the window finish what follows.
        const wxString copy = findAutoSave(book()->getFilePath());
        EXPECT_TRUE(waitUntil([&] { return wxFileExists(copy); })) << copy;
        settle();
    }
    static std::vector<fs::path> autoSaves() {
        std::vector<fs::path> copies;
        const wxString folder = ProgramEnvironment::getInstance().getUserDataDir();
        for (const auto& file : fs::directory_iterator(folder.utf8_string())) {
            // Other files in the data folder do not count, nor do names that end in another
            // spelling of the extension.
            if (file.path().extension() == ".qbk") copies.push_back(file);
        }
        return copies;
    }

    wxString m_folder;
    ModalDialogs m_dialogs;
};

TEST_F(Projects, AreSavedUnderAnyNameAndOpenedAgain) {
    // A name may hold what looks like a format directive ("% o") or an extension (".2"). "Version
    // 1.2" has to become "Version 1.2.qbk" and must not lose its last part.
    const std::pair<const char*, const char*> cases[] = {
        {"Trip.qbk", "Trip.qbk"},
        {"50% off", "50% off.qbk"},
        {"Version 1.2", "Version 1.2.qbk"},
        {"Größe & 京都.qbk", "Größe & 京都.qbk"},
    };
    for (const auto& [entered, stored] : cases) {
        const wxString name = wxString::FromUTF8(stored);
        startAgain();
        write(name);
        save(wxString::FromUTF8(entered));
        EXPECT_FALSE(book()->isModified());
        // GetName() cuts at the last dot only, so "Version 1.2.qbk" is expected in the title as
        // "Version 1.2".
        EXPECT_TRUE(m_frame->GetTitle().EndsWith(wxFileName(name).GetName())) << m_frame->GetTitle();

        // With a new book in between, the text can only come from the file.
        startAgain();
        EXPECT_TRUE(openFile(name)) << stored;
        EXPECT_EQ(written(), name);
        EXPECT_FALSE(book()->isModified());
    }
}

TEST_F(Projects, AreWrittenByAWorkerWhileTheWindowGoesOn) {
    int saves = 0;
    setProgressPresenter([&](const wxString& title, const LongWork& work) {
        runBehindProgressDialog(title, [&](Progress& progress) {
            // Adds one for each piece of work that runs outside the window's thread. The sum is
            // compared after the commands have returned.
            saves += !isGuiThread();
            work(progress);
        });
    });
    write("text");
    save("Trip.qbk");
    EXPECT_FALSE(book()->isModified());
    // A folder that has the name of the file makes the save fail even for the superuser, whom file
    // permissions would not stop.
    fs::create_directory((m_folder + "Taken.qbk").utf8_string());
    write(" and more");
    m_dialogs.chooseFile(m_folder + "Taken.qbk");
    m_dialogs.run([] {});  // what the failure has to say, on the window's thread
    choose(*m_frame, wxID_SAVEAS);
    EXPECT_TRUE(book()->isModified());
    // The failed "Save as" has left the old path in place, so this goes to "Trip.qbk" without
    // asking for a name. It is the third save that is counted: one for the first project, one that
    // failed, and this one.
    choose(*m_frame, wxID_SAVE);
    EXPECT_EQ(saves, 3);
    // The presenter holds a reference to the local counter and must not outlive this test.
    setProgressPresenter({});
    startAgain();
    EXPECT_TRUE(openFile("Trip.qbk"));
    EXPECT_EQ(written(), "text and more");
}

// The file dialog sees only "Trip", which does not exist. Once the extension is added the name is
// that of a project, so the program has to ask by itself.
TEST_F(Projects, ALongerNameThatExistsIsAskedAbout) {
    save("Trip.qbk");
    startAgain();
    write("new");
    m_dialogs.chooseFile(m_folder + "Trip");
    // Refusing to replace the file leads back to the choice of a name, not out of the save.
    m_dialogs.answer(wxID_NO);
    m_dialogs.answer(wxID_CANCEL);  // the file dialog, which comes again
    choose(*m_frame, wxID_SAVE);
    EXPECT_TRUE(book()->isModified());
    EXPECT_EQ(book()->getFilePath(), "");
    EXPECT_TRUE(openFile("Trip.qbk"));
    EXPECT_EQ(written(), "");
}

TEST_F(Projects, AFailedSaveChangesNothing) {
    write("text");
    save("Trip.qbk");
    write("more");
    // The copy has to be there before the save fails, for the count at the end: it may go only
    // after a save that worked.
    autoSave();
    const wxString title = m_frame->GetTitle();
    fs::create_directory((m_folder + "Taken.qbk").utf8_string());
    m_dialogs.chooseFile(m_folder + "Taken.qbk");
    // Closes the message about the failure; its text is kept in m_dialogs.messages.
    m_dialogs.answer(wxID_OK);
    choose(*m_frame, wxID_SAVEAS);
    EXPECT_TRUE(m_dialogs.messages.back().StartsWith("There was an error trying to save your file."));
    EXPECT_EQ(book()->getFilePath(), m_folder + "Trip.qbk");
    EXPECT_EQ(m_frame->GetTitle(), title);
    EXPECT_TRUE(book()->isModified());
    EXPECT_EQ(autoSaves().size(), 1u);
}

/// The superuser may write to every file. The disk answers that question for the real user, who is somebody
/// else as long as this lives.
class NotTheSuperuser {
public:
    NotTheSuperuser() { change(65534); }
    ~NotTheSuperuser() { change(geteuid()); }

private:
    // The value -1 leaves the effective and the saved user as they are, so files are still opened
    // with the old rights and the destructor may put the real user back. It takes the effective
    // one for that, which assumes that both were the same before. For an ordinary user the first
    // change is refused, which does no harm, as he is not the superuser anyway.
    static void change(uid_t user) { std::ignore = setresuid(user, -1, -1); }
};

TEST_F(Projects, ThatAreReadOnlyAreNotReplacedUnasked) {
    write("finished");
    save("Trip.qbk");
    // This replaces the whole mode, so the right to write is gone for the owner, the group and
    // others.
    fs::permissions((m_folder + "Trip.qbk").utf8_string(), fs::perms::owner_read);
    write(", changed");
    {
        const NotTheSuperuser user;
        // Both ways to the same file have to ask: the plain save, and "Save as" with the name of
        // the project itself. Cancelling leaves the changes unsaved.
        m_dialogs.answer(wxID_CANCEL);
        choose(*m_frame, wxID_SAVE);
        m_dialogs.chooseFile(m_folder + "Trip.qbk");
        m_dialogs.answer(wxID_CANCEL);
        choose(*m_frame, wxID_SAVEAS);
        ASSERT_EQ(m_dialogs.messages.size(), 2u);
        for (const wxString& message : m_dialogs.messages) EXPECT_TRUE(message.Contains("'read only'"));
        EXPECT_TRUE(book()->isModified());

        // Agreeing does not replace the file; it leads to the choice of another name.
        m_dialogs.answer(wxID_OK);
        m_dialogs.chooseFile(m_folder + "Variant.qbk");
        choose(*m_frame, wxID_SAVE);
    }
    EXPECT_EQ(book()->getFilePath(), m_folder + "Variant.qbk");
    EXPECT_TRUE(openFile("Trip.qbk"));
    EXPECT_EQ(written(), "finished");
}

TEST_F(Projects, ANameThatIsTooLongIsToldSo) {
    write("text");
    m_dialogs.answer(wxID_OK);
    // 252 letters and the extension make 256 bytes, one more than the 255 that file systems
    // usually allow. Setting the path directly spares the file dialog.
    book()->setFilePath(m_folder + wxString('x', 252) + ".qbk");
    choose(*m_frame, wxID_SAVE);
    EXPECT_TRUE(m_dialogs.messages.back().Contains("name is too long"));
}

TEST_F(Projects, AFailedSaveNamesItsCauseAndTheWayOut) {
    const wxString folder = m_folder + "Stick";
    fs::create_directory(folder.utf8_string());
    write("text");
    save("Stick/Trip.qbk");
    write("more");
    // The folder goes after a successful save, as when a stick is pulled out. The message has to
    // name the folder, since the cause lies there and not in the file.
    fs::remove_all(folder.utf8_string());
    m_dialogs.answer(wxID_OK);
    choose(*m_frame, wxID_SAVE);
    EXPECT_TRUE(m_dialogs.messages.back().Contains("\"" + folder + "\" is gone"));
    EXPECT_TRUE(m_dialogs.messages.back().Contains("\"Save as\""));
    EXPECT_TRUE(book()->isModified());
}

TEST_F(Projects, ThatCannotBeSavedKeepTheWindowOpen) {
    write("text");
    // No file can be made in /proc, not even by the superuser.
    book()->setFilePath("/proc/Trip.qbk");
    // Yes to saving, then OK to the message about the failure. Close() has to return false after
    // that, or the work would be lost with the window.
    for (const int answer : {wxID_YES, wxID_OK}) m_dialogs.answer(answer);
    EXPECT_FALSE(m_frame->Close());
    EXPECT_TRUE(m_dialogs.messages.back().StartsWith("There was an error trying to save your file."));
    EXPECT_TRUE(book()->isModified());
}

/// Changes the text that the project is stored as.
void replaceStored(const wxString& path, const wxString& old, const wxString& replacement) {
    wxString text = readStoredText(path);
    // Exactly one place must match. Without this check a changed format would leave the file as it
    // was, and the test would go on with an ordinary project.
    EXPECT_EQ(text.Replace(old, replacement), 1u);
    // The text goes back as plain UTF-8, which the program reads as well.
    writeFile(path, text.utf8_string());
}

/// Makes the project one of another version.
void setVersion(const wxString& path, int version) {
    // Works only on a file that this program has just saved, because the version before must be
    // 21. Whoever calls it twice for a file has to save in between.
    replaceStored(path, "<fileVersion>21<", wxString::Format("<fileVersion>%d<", version));
}

TEST_F(Projects, WhatCannotBeOpenedLeavesTheOpenProjectAlone) {
    save("Good.qbk");
    const std::string good = (m_folder + "Good.qbk").utf8_string();
    // The good project is the base of both, so each has a single defect: half of its bytes, or a
    // version number of 22 where 21 is the current one.
    for (const char* name : {"Cut.qbk", "Newer.qbk"}) fs::copy_file(good, (m_folder + name).utf8_string());
    fs::resize_file((m_folder + "Cut.qbk").utf8_string(), fs::file_size(good) / 2);
    setVersion(m_folder + "Newer.qbk", 22);
    writeFile(m_folder + "Empty.qbk", "");
    writeFile(m_folder + "Letter.qbk", "Dear Sir or Madam,");

    startAgain();
    write("unsaved");
    autoSave();
    const std::pair<const char*, const char*> cases[] = {
        {"Cut.qbk", "This project file cannot be opened."},
        {"Empty.qbk", "This project file cannot be opened."},
        {"Letter.qbk", "This is not a valid"},
        {"Newer.qbk", "You are attempting to open a file from a newer version"},
    };
    for (const auto& [name, message] : cases) {
        m_dialogs.answer(wxID_NO);  // not to be saved
        m_dialogs.chooseFile(m_folder + name);
        m_dialogs.answer(wxID_OK);
        choose(*m_frame, wxID_OPEN);
        EXPECT_TRUE(m_dialogs.messages.back().StartsWith(message)) << name << m_dialogs.messages.back();
        // The answer was not to save, but as nothing else could be opened, the unsaved book has to
        // stay, and its automatic copy with it.
        EXPECT_EQ(written(), "unsaved");
        EXPECT_TRUE(book()->isModified());
        EXPECT_EQ(autoSaves().size(), 1u);
    }
    // The copy that is made of old projects must not be made of a file that could not be read.
    EXPECT_EQ(fs::exists((m_folder + "Cut pre-v7.8.qbk").utf8_string()), false);
}

TEST_F(Projects, BringTheFolderOfTheirPhotosIntoTheRecentOnes) {
    // Without the final slash, as the list of recent folders has it. The list is emptied below so
    // that it can be compared as a whole.
    const wxString folder = m_folder.BeforeLast('/');
    const auto photos = samples::writePhotos(folder, 2);
    samples::makeProject("Photobook", PageFormat(PageFormat::landscape, 2), 4, photos)
        ->saveAs(m_folder + "Trip.qbk");
    AppSettings::getInstance().setRecentFolderList("");
    startAgain();
    EXPECT_TRUE(m_frame->openBook(m_folder + "Trip.qbk", true, false));
    EXPECT_EQ(AppSettings::getInstance().getRecentFolderList(), folder);
}

TEST_F(Projects, OfOldVersionsAreKeptAsTheyWere) {
    save("Trip.qbk");
    const std::string backup = (m_folder + "Trip pre-v7.8.qbk").utf8_string();
    // The order matters: both versions bring the message, but only 17 leaves a backup. As nobody
    // removes that backup, 18 has to come first.
    for (const int version : {18, 17}) {
        setVersion(m_folder + "Trip.qbk", version);
        startAgain();
        m_dialogs.answer(wxID_OK);
        EXPECT_TRUE(m_frame->openBook(m_folder + "Trip.qbk", true, false));
        EXPECT_TRUE(m_dialogs.messages.back().StartsWith("This project was started in an earlier version."));
        EXPECT_EQ(fs::exists(backup), version == 17);
        // Brings the file back to the current version, which setVersion() looks for in the next
        // round.
        save("Trip.qbk");
    }
}

// Registered before main() begins, so the second partner is set up before the first test and stays
// for the whole run. The test library takes over the object and deletes it.
const testing::Environment* const secondPartner = testing::AddGlobalTestEnvironment(new SecondPartner);

TEST_F(Projects, OfOtherPartnersOpenOnlyWhereTheirLookIsInstalled) {
    const AppSettings& settings = AppSettings::getInstance();
    // The partner that is installed comes last, because opening its project switches the settings,
    // and the other two expect the first partner still to be in force.
    for (const char* code : {"UNKNOWN", "GONE", "TWO"}) {
        save("Trip.qbk");
        replaceStored(m_folder + "Trip.qbk", "<value>ORV<", wxString::Format("<value>%s<", code));
        startAgain();
        // Compared as a string, since two literals would be compared by their addresses.
        const bool opens = code == std::string("TWO");
        if (!opens) m_dialogs.answer(wxID_OK);
        EXPECT_EQ(m_frame->openBook(m_folder + "Trip.qbk", true, false), opens) << code;
        EXPECT_EQ(settings.getSoftwareCode(), opens ? "TWO" : "ORV");
        EXPECT_TRUE(opens || m_dialogs.messages.back().EndsWith(code));
    }
    EXPECT_EQ(m_frame->getActiveTab(), MainTab::layout);
    EXPECT_EQ(m_frame->GetMenuBar()->GetLabel(wxID_ABOUT), "&About Bookish...");
    // The settings are shared by the whole program, so the partner is switched back for the tests
    // that follow.
    m_frame->getStartPanel()->switchSoftwareCode("ORV");
}

TEST_F(Projects, OfAnotherPartnerThatAreGivenUpLeaveTabAndPartnerAsTheyWere) {
    // The file of this photo does not exist, so a dialog asks for it in the middle of opening.
    // That is the moment at which the project is given up.
    book()->getPage(1).addObject(makePhoto("gone", {10, 10, 60, 40}));
    save("Trip.qbk");
    replaceStored(m_folder + "Trip.qbk", "<value>ORV<", "<value>TWO<");
    for (const MainTab tab : {MainTab::layout, MainTab::sort, MainTab::start}) {
        startAgain();
        write("unsaved");
        m_frame->onProductChanged();
        m_frame->setActiveTab(tab);
        m_frame->updateTitle(tab == MainTab::start);
        // Deleting the page contents in the sort tab is one more change that has to outlast the
        // failed opening. That is why no text is expected there at the end, but "unsaved" in the
        // other tabs.
        if (Sort::View* list = m_frame->getSortView()) {
            list->selectAll();
            list->deleteSelection();
        }
        const wxString title = m_frame->GetTitle();
        const bool hadSizes = m_frame->GetMenuBar()->FindItem(CommandId::pageSizeMenu);
        // By now the window has gone to the start tab and carries the name of the other partner.
        // What is compared after openBook() has therefore really been put back, and was not simply
        // left alone.
        m_dialogs.use([&](wxDialog& dialog) {
            EXPECT_EQ(m_frame->getActiveTab(), MainTab::start);
            EXPECT_EQ(m_frame->GetTitle(), "Bookish");
            dialog.EndModal(PhotoLocationDialog::closeProject);
        });
        EXPECT_FALSE(m_frame->openBook(m_folder + "Trip.qbk", true, false));
        EXPECT_EQ(AppSettings::getInstance().getSoftwareCode(), "ORV");
        EXPECT_EQ(m_frame->getActiveTab(), tab);
        EXPECT_EQ(m_frame->GetTitle(), title);
        EXPECT_EQ(m_frame->GetMenuBar()->GetLabel(wxID_ABOUT), "&About Orvela...");
        EXPECT_EQ(m_frame->GetMenuBar()->FindItem(CommandId::pageSizeMenu) != nullptr, hadSizes);
        EXPECT_EQ(written(), tab == MainTab::sort ? "" : "unsaved");
        EXPECT_TRUE(book()->isModified());
    }
}

TEST_F(Projects, OpenedAsTemplatesKeepOnlyThePlacesOfPhotos) {
    OvPicture fixed = makePhoto("fixed", {10, 10, 60, 40});
    // A picture that cannot be deleted belongs to the design and keeps its photo. The other one
    // becomes an empty place, so there are still two objects but only one photo in use.
    fixed.lockDelete = true;
    book()->getPage(1).addObject(fixed);
    book()->getPage(1).addObject(makePhoto("any", {80, 10, 60, 40}));
    save("Trip.qbk");
    m_dialogs.answer(wxID_CANCEL);
    choose(*m_frame, CommandId::openProjectAsTemplate);
    EXPECT_EQ(book()->getFilePath(), m_folder + "Trip.qbk");

    m_dialogs.chooseFile(m_folder + "Trip.qbk");
    choose(*m_frame, CommandId::openProjectAsTemplate);
    EXPECT_EQ(book()->getFilePath(), "") << "or the next save would replace the project";
    EXPECT_TRUE(m_frame->GetTitle().EndsWith("Untitled"));
    EXPECT_EQ(book()->getPage(1).getObjectCount(), 2);
    EXPECT_TRUE(m_frame->isPhotoUsed("/photos/fixed.jpg"));
    EXPECT_FALSE(m_frame->isPhotoUsed("/photos/any.jpg"));
}

TEST_F(Projects, AreAskedAboutBeforeTheyGo) {
    save("Good.qbk");
    write("unsaved");
    autoSave();
    // Cancelling the question has to stop opening as well as closing, with the work and its
    // automatic copy untouched.
    m_dialogs.answer(wxID_CANCEL);
    choose(*m_frame, wxID_OPEN);
    m_dialogs.answer(wxID_CANCEL);
    m_frame->Close();
    settle();
    EXPECT_EQ(written(), "unsaved");
    EXPECT_EQ(autoSaves().size(), 1u);

    // Saved or given up, the changes no longer need their copy, so both answers have to remove it.
    m_dialogs.answer(wxID_YES);
    EXPECT_EQ(m_frame->askSaveChanges(true), wxYES);
    EXPECT_FALSE(book()->isModified());
    EXPECT_EQ(autoSaves().size(), 0u);

    write("more");
    m_frame->autoSave();  // still being written when its file is to go
    m_dialogs.answer(wxID_NO);
    EXPECT_EQ(m_frame->askSaveChanges(true), wxNO);
    EXPECT_EQ(autoSaves().size(), 0u);
}

TEST_F(Projects, ThatAreUnchangedAgainLeaveNoAutomaticCopy) {
    save("Good.qbk");
    // The second flag asks for the next automatic save. That save then finds a book without
    // changes and has to remove the old copy instead of writing a new one.
    const auto giveUp = [] {  // as "Cancel" does after typing
        book()->setModified(false);
        book()->setAutoSaveFlag(true);
    };
    // The periodic save, the question before the book goes, and the forced end. The question is
    // not shown, as nothing is modified, so no answer is queued and the result is wxYES.
    const std::function<void()> ends[] = {[&] { m_frame->autoSave(); },
                                          [&] { EXPECT_EQ(m_frame->askSaveChanges(false), wxYES); },
                                          [&] { m_frame->saveBeforeForcedEnd(); }};
    for (const auto& end : ends) {
        write("given up");
        autoSave();
        EXPECT_EQ(autoSaves().size(), 1u);
        giveUp();
        end();
        EXPECT_EQ(autoSaves().size(), 0u);
    }
}

TEST_F(Projects, NeverSavedComeBackAfterACrash) {
    write("unsaved");
    autoSave();
    startAgain();
    // Sets the copy apart from the path that the next unnamed book writes to, or "next" would
    // replace "unsaved". The copy stays in the same folder, so the count below is two.
    std::vector<wxString> copies = setAsideUntitledAutoSaves();
    ASSERT_EQ(copies.size(), 1u);
    write("next");
    autoSave();  // touches no copy that wasn't offered yet
    EXPECT_EQ(autoSaves().size(), 2u);

    startAgain();
    copies = setAsideUntitledAutoSaves();
    ASSERT_EQ(copies.size(), 2u);
    // One answer for each copy: the one with "next" is refused, the one with "unsaved" is taken.
    for (const int answer : {wxID_NO, wxID_YES}) m_dialogs.answer(answer);
    m_frame->offerRecovery(copies);
    EXPECT_TRUE(m_dialogs.messages.at(0).Contains("Photobook, 2 pages"));
    EXPECT_EQ(written(), "unsaved");
    EXPECT_TRUE(book()->isModified());
    EXPECT_EQ(book()->getFilePath(), "");
    EXPECT_TRUE(m_frame->GetTitle().EndsWith("Untitled"));

    startAgain();  // killed again at once
    // The refused copy is gone. The one that was taken is still there, as the recovered book has
    // not been saved yet.
    EXPECT_EQ(setAsideUntitledAutoSaves().size(), 1u);
}

TEST_F(Projects, ACopyThatCannotBeReadIsKept) {
    write("unsaved");
    autoSave();
    const std::vector<wxString> copies = setAsideUntitledAutoSaves();
    // Cut to 100 bytes it can no longer be read. The answers below agree to the recovery and then
    // close the message about its failure; the copy must outlast both.
    fs::resize_file(copies.at(0).utf8_string(), 100);
    startAgain();
    m_dialogs.answer(wxID_YES);
    m_dialogs.answer(wxID_OK);
    m_frame->offerRecovery(copies);
    EXPECT_EQ(autoSaves().size(), 1u);
    EXPECT_FALSE(book()->isModified());
}

TEST_F(Projects, SavedOnesAreOfferedTheirNewerCopy) {
    // The character takes three bytes in UTF-8, so the name has 80 * 3 + 4 = 244 bytes. That
    // leaves little room for a longer name made from it, such as that of the automatic copy.
    const wxString name = wxString(80, L'京') + ".qbk";  // as long as the disk allows
    write("saved");
    save(name);
    write(" and more");
    autoSave();
    // The copy is about to look older than the project. It still has to be offered, so its time
    // alone must not decide.
    const wxString copy = findAutoSave(book()->getFilePath());
    // The clock of the machine that has it is behind.
    fs::last_write_time(copy.utf8_string(), fs::file_time_type::clock::now() - std::chrono::hours(1));

    startAgain();
    m_dialogs.chooseFile(m_folder + name);
    // Cancelling the offer opens neither the project nor the copy, and the new book stays.
    m_dialogs.answer(wxID_CANCEL);
    choose(*m_frame, wxID_OPEN);
    EXPECT_EQ(book()->getFilePath(), "");

    m_dialogs.chooseFile(m_folder + name);
    m_dialogs.answer(wxID_YES);
    choose(*m_frame, wxID_OPEN);
    EXPECT_EQ(book()->getFilePath(), m_folder + name);
    EXPECT_EQ(written(), "saved and more");
    EXPECT_TRUE(book()->isModified());
    EXPECT_TRUE(wxFileExists(copy)) << "it still protects the work";
}

TEST_F(Projects, OfOneNameInTwoFoldersHaveACopyEach) {
    fs::create_directory((m_folder + "Rome").utf8_string());
    for (const char* name : {"Trip.qbk", "Rome/Trip.qbk"}) {
        startAgain();
        save(name);
        // Each project holds its own path as text, so a mix-up of the two copies would show when
        // they are recovered.
        write(name);
        autoSave();
    }
    EXPECT_EQ(autoSaves().size(), 2u);
    for (const char* name : {"Trip.qbk", "Rome/Trip.qbk"}) {
        startAgain();
        m_dialogs.chooseFile(m_folder + name);
        m_dialogs.answer(wxID_YES);
        choose(*m_frame, wxID_OPEN);
        EXPECT_EQ(written(), name);
    }
}

TEST_F(Projects, ADamagedCopyLeadsToTheProjectAndOneLikeItIsNotOffered) {
    write("saved");
    save("Trip.qbk");
    const wxString copy = findAutoSave(book()->getFilePath());
    // A copy with the same content as the project. The openFile() that follows has no answer
    // queued, so it works only when nothing is asked.
    ASSERT_TRUE(book()->saveCopy(copy));
    startAgain();
    EXPECT_TRUE(openFile("Trip.qbk"));

    fs::resize_file(copy.utf8_string(), 100);
    startAgain();
    m_dialogs.chooseFile(m_folder + "Trip.qbk");
    // Yes to the copy, OK to the message that it cannot be read. After that the project itself is
    // opened, and as it comes from its own file it is not modified.
    for (const int answer : {wxID_YES, wxID_OK}) m_dialogs.answer(answer);
    choose(*m_frame, wxID_OPEN);
    EXPECT_EQ(book()->getFilePath(), m_folder + "Trip.qbk");
    EXPECT_FALSE(book()->isModified());
    EXPECT_EQ(written(), "saved");
}

TEST_F(Projects, ChangedByOthersMeanwhileAreKeptBesideTheSavedOne) {
    save("Trip.qbk");
    // Replaces the file while the window has it open, so the next save meets a file that it does
    // not know.
    saveByAnother("Trip.qbk");

    write("mine");
    m_dialogs.answer(wxID_OK);
    choose(*m_frame, wxID_SAVE);
    ASSERT_EQ(m_dialogs.messages.size(), 1u);
    write(" and more");
    // No answer is queued: the first save has made the file known again, so the second one asks
    // nothing and sets nothing aside.
    choose(*m_frame, wxID_SAVE);

    // The middle of the name is not fixed, so a pattern finds the file. The message has to give
    // the full name, as the user could not find it otherwise.
    const wxString kept = wxFindFirstFile(m_folder + "Trip (changed *.qbk");
    ASSERT_FALSE(kept.empty());
    EXPECT_TRUE(m_dialogs.messages[0].Contains(wxFileName(kept).GetFullName()));
    EXPECT_TRUE(openFile(wxFileName(kept).GetFullName()));
    EXPECT_EQ(written(), "by another");
    EXPECT_TRUE(openFile("Trip.qbk"));
    EXPECT_EQ(written(), "mine and more");
}

TEST_F(Projects, RecoveredOnesKeepWhatAnotherComputerHasSavedMeanwhile) {
    struct Case {
        bool isChangedElsewhere;
        bool keepsAttributes;  // the disk with the automatic copy
        int copyIsYounger;     // hours
    };
    // With the attribute the times must not matter, so both orders are tried. Without it only the
    // times are left to go by, and the cases are those in which they tell the truth: an older copy
    // when the file was changed elsewhere, a younger one when it was not.
    const Case cases[] = {{true, true, 1},  {true, true, -1},  {true, false, -1},
                          {false, true, 1}, {false, true, -1}, {false, false, 1}};
    const wxString copies = ProgramEnvironment::getInstance().getUserDataDir();
    // Tries out whether the disk of the copies takes attributes; without them the cases cannot be
    // told apart.
    if (setxattr(copies.utf8_str(), "user.test", "", 0, 0) != 0) GTEST_SKIP() << "this disk keeps none";
    for (const auto& [isChangedElsewhere, keepsAttributes, copyIsYounger] : cases) {
        SCOPED_TRACE(testing::Message() << isChangedElsewhere << keepsAttributes << copyIsYounger);
        // A name for each case, such as "Trip 11-1.qbk", keeps the files set aside in one round
        // from matching the pattern of the next.
        const wxString name =
            wxString::Format("Trip %d%d%d.qbk", isChangedElsewhere, keepsAttributes, copyIsYounger);
        startAgain();
        save(name);
        write("mine");
        autoSave();
        if (isChangedElsewhere) saveByAnother(name);
        // Comes after the other computer has saved. The copy must still tell of the file as this
        // window last knew it, or the change would go unnoticed.
        m_frame->saveBeforeForcedEnd();
        const std::string copy = findAutoSave(m_folder + name).utf8_string();
        if (!keepsAttributes) removexattr(copy.c_str(), "user.orvela.fileasknown");
        fs::last_write_time(copy, fs::file_time_type::clock::now() + std::chrono::hours(copyIsYounger));

        startAgain();
        m_dialogs.chooseFile(m_folder + name);
        m_dialogs.answer(wxID_YES);
        choose(*m_frame, wxID_OPEN);
        EXPECT_EQ(written(), "mine");
        // One answer for two saves: the first one tells that the file was set aside, the second
        // one has nothing more to say.
        if (isChangedElsewhere) m_dialogs.answer(wxID_OK);
        for (int times = 0; times < 2; ++times) choose(*m_frame, wxID_SAVE);
        EXPECT_EQ(wxFindFirstFile(m_folder + wxFileName(name).GetName() + " (changed *.qbk").empty(),
                  !isChangedElsewhere);
    }
}

// It may be a newer program's.
TEST_F(Projects, ThatCannotBeReadStayBesideWhatIsSavedFromTheirCopy) {
    save("Trip.qbk");
    write("mine");
    autoSave();
    setVersion(m_folder + "Trip.qbk", 22);
    const wxString unreadable = readStoredText(m_folder + "Trip.qbk");

    startAgain();
    m_dialogs.chooseFile(m_folder + "Trip.qbk");
    // First the copy is refused. Then the project turns out to be unreadable, and the copy is
    // offered once more.
    for (const int answer : {wxID_NO, wxID_YES}) m_dialogs.answer(answer);
    choose(*m_frame, wxID_OPEN);
    EXPECT_EQ(written(), "mine");
    m_dialogs.answer(wxID_OK);
    for (int times = 0; times < 2; ++times) choose(*m_frame, wxID_SAVE);
    const wxString kept = wxFindFirstFile(m_folder + "Trip (changed *.qbk");
    ASSERT_FALSE(kept.empty());
    // The file is set aside exactly as it was, although this program could not read it.
    EXPECT_EQ(readStoredText(kept), unreadable);
}

/// A project whose automatic copy holds more, after the program was killed. A stick that is pulled out too
/// early leaves half of a file.
class ProjectsWithCopies : public Projects {
protected:
    // Leaves "saved" in the project and "saved, found" in its copy. The project is cut only after
    // the copy was written, so a damaged one has its content nowhere but in the copy.
    void leaveCopy(bool isDamaged) {
        startAgain();
        write("saved");
        save("Trip.qbk");
        write(", found");
        autoSave();
        const std::string project = (m_folder + "Trip.qbk").utf8_string();
        if (isDamaged) fs::resize_file(project, fs::file_size(project) / 2);
        startAgain();
    }
    // Does not clear the modified flag as openFile() does. With unsaved changes, the answer to the
    // question about them has to be queued before the call.
    void openFrom(const wxString& name, const std::vector<int>& answers) {
        m_dialogs.chooseFile(m_folder + name);
        for (const int answer : answers) m_dialogs.answer(answer);
        choose(*m_frame, wxID_OPEN);
    }
    bool hasFoundCopy() const { return wxFileExists(findAutoSave(m_folder + "Trip.qbk")); }
};

TEST_F(ProjectsWithCopies, LoseThemWithTheChangesOnlyWhereTheirFileCanBeRead) {
    save("Other.qbk");
    // Whether the project is damaged, and the answers that lead to its copy. A damaged one offers
    // the copy again after a refusal, so No and then Yes also gets there.
    const std::pair<bool, std::vector<int>> questions[] = {
        {true, {wxID_YES}}, {true, {wxID_NO, wxID_YES}}, {false, {wxID_YES}}};
    const std::function<void()> ends[] = {[&] { EXPECT_EQ(m_frame->askSaveChanges(true), wxNO); },
                                          [&] { openFrom("Other.qbk", {}); }};
    for (const auto& [isDamaged, answers] : questions) {
        for (const auto& end : ends) {
            // The last number is the position in the list of ends, 0 for the question alone and 1
            // for opening another project.
            SCOPED_TRACE(testing::Message() << isDamaged << answers.size() << " " << (&end - ends));
            leaveCopy(isDamaged);
            openFrom("Trip.qbk", answers);
            EXPECT_EQ(book()->getFilePath(), m_folder + "Trip.qbk");
            // This change is saved automatically and then given up. For a damaged project the copy
            // has to fall back to what was found, "saved, found", without the regretted part.
            write(", regretted");
            autoSave();
            m_dialogs.answer(wxID_NO);
            end();
            EXPECT_EQ(hasFoundCopy(), isDamaged);
            EXPECT_EQ(autoSaves().size(), isDamaged ? 1u : 0u);
            // A readable project has lost its copy, so it opens without a question and shows only
            // what was saved.
            openFrom("Trip.qbk", isDamaged ? answers : std::vector<int>());
            EXPECT_EQ(written(), isDamaged ? "saved, found" : "saved");
        }
    }
}

TEST_F(ProjectsWithCopies, WhoseFileCannotBeReadKeepThemUntilTheyAreSaved) {
    leaveCopy(true);
    openFrom("Trip.qbk", {wxID_YES});
    write(", regretted");
    autoSave();
    m_dialogs.answer(wxID_NO);
    openFrom("Trip.qbk", {wxID_YES});  // to begin anew
    EXPECT_EQ(written(), "saved, found");
    write(", changed");
    // Saving under another name does not make the damaged file readable, so its copy has to stay.
    save("Variant.qbk");
    EXPECT_TRUE(hasFoundCopy());

    openFrom("Trip.qbk", {wxID_YES});
    write(", edited");
    // The new edits go into a copy without a name, beside the found one. That is why they come
    // back through offerRecovery() and not by opening the project.
    m_frame->saveBeforeForcedEnd();
    startAgain();
    m_dialogs.answer(wxID_YES);
    m_frame->offerRecovery(setAsideUntitledAutoSaves());
    EXPECT_EQ(written(), "saved, found, edited");
    // Now a readable file takes the place of the damaged one, and neither copy is needed any
    // longer.
    save("Trip.qbk");
    EXPECT_EQ(autoSaves().size(), 0u);
}

TEST_F(Projects, OfAnotherBrandThatRunsBesideAreNotOffered) {
    write("theirs");
    autoSave();
    // From here on copies are written and looked for under the other name, as if a second program
    // shared the folder.
    nameAutoSavesAfter("Bookish");
    EXPECT_TRUE(setAsideUntitledAutoSaves().empty());
    write("ours");
    autoSave();
    EXPECT_EQ(setAsideUntitledAutoSaves().size(), 1u);
    // Also puts the name back for the tests that follow. The first copy is still waiting, while
    // the count below takes in those of both brands.
    nameAutoSavesAfter("Orvela");
    EXPECT_EQ(setAsideUntitledAutoSaves().size(), 1u);
    EXPECT_EQ(autoSaves().size(), 2u);
}

TEST_F(Projects, ThatCannotBeSavedAutomaticallyAreToldAboutOnce) {
    ProgramEnvironment& environment = ProgramEnvironment::getInstance();
    const wxString folder = environment.getUserDataDir();
    writeFile(m_folder + "file", "");  // where no thread can make the folder that it needs
    environment.setDir(ProgramEnvironment::Folder::UserData, m_folder + "file");
    const wxLogNull quiet;
    write("unsaved");
    m_frame->CaptureMouse();  // a box in the middle of a drag could never be closed
    // Two failures, but only one answer is queued further down: the second one must not bring
    // another message.
    for (int i = 0; i < 2; ++i) {
        m_frame->autoSave();
        EXPECT_TRUE(waitUntil([] { return book()->getAutoSaveFlag(); })) << "it is tried again";
        settle();
    }
    // The message waits for the mouse to be released. It appears in the settle() below, so the
    // answer has to be queued before that.
    m_dialogs.answer(wxID_OK);
    m_frame->ReleaseMouse();
    settle();
    // The folder is put back before the last save, which has to work, and also for TearDown(),
    // which walks through it.
    environment.setDir(ProgramEnvironment::Folder::UserData, folder);
    m_frame->saveBeforeForcedEnd();
    EXPECT_TRUE(wxFileExists(findAutoSave("")));
}

TEST_F(Projects, OpenedAgainAreNotOfferedTheChangesJustGivenUp) {
    write("saved");
    save("Trip.qbk");
    write(" and regretted");
    autoSave();
    const wxString copy = findAutoSave(book()->getFilePath());
    // A copy that is clearly newer would be offered if it were still there when the project is
    // opened.
    fs::last_write_time(copy.utf8_string(), fs::file_time_type::clock::now() + std::chrono::minutes(1));

    m_dialogs.answer(wxID_NO);
    m_dialogs.chooseFile(m_folder + "Trip.qbk");
    choose(*m_frame, wxID_OPEN);
    EXPECT_EQ(written(), "saved");
    EXPECT_FALSE(wxFileExists(copy));
}

// Somebody may look for his work by himself.
TEST_F(Projects, CopiesOpenWithoutANameAndStay) {
    // The second save keeps the file of the first one as "Trip.bak".
    save("Trip.qbk");
    save("Trip.qbk");
    startAgain();
    write("unsaved");
    autoSave();
    for (const wxString& copy : {findAutoSave(""), m_folder + "Trip.bak"}) {
        book()->setModified(false);
        EXPECT_TRUE(m_frame->openBook(copy, true, false));
        EXPECT_TRUE(wxFileExists(copy));
        // Without a path the next save asks for a name and cannot overwrite the copy that was
        // opened.
        EXPECT_EQ(book()->getFilePath(), "");
        EXPECT_TRUE(book()->isModified());
    }
}

// As old discs have it.
TEST_F(Projects, InCapitalsAreSavedWhereTheyLie) {
    save("TRIP.qbk");
    const fs::path file = (m_folder + "TRIP.QBK").utf8_string();
    fs::rename((m_folder + "TRIP.qbk").utf8_string(), file);
    ASSERT_TRUE(openFile("TRIP.QBK"));
    write("text");
    choose(*m_frame, wxID_SAVE);
    EXPECT_FALSE(book()->isModified());
    EXPECT_EQ(book()->getFilePath(), m_folder + "TRIP.QBK");
    // A save that did not recognise the extension in capitals would add its own and leave a third
    // file.
    EXPECT_EQ(std::distance(fs::directory_iterator(file.parent_path()), {}), 2)
        << "the project and its backup";
}

TEST_F(Projects, OpenOnTheirFirstPageWhateverWasShownBefore) {
    save("Small.qbk");
    // Neither page is one to stay on: 25 does not exist in a book of two pages, and 0 lies before
    // the first one.
    for (const int page : {0, 25}) {
        open(30);
        m_frame->goToPage(25);
        m_frame->goToPage(page);
        EXPECT_TRUE(openFile("Small.qbk"));
        EXPECT_EQ(m_frame->getCurrentPageIndex(), 1);
        EXPECT_EQ(m_frame->getActiveTab(), MainTab::layout);
        EXPECT_TRUE(m_frame->GetTitle().EndsWith("Small"));
    }
}

TEST_F(Projects, HaveTheirPageInTheStripWhenItIsReachedFromAnotherTab) {
    open(60);
    PageThumbPanel& strip = *m_frame->getCanvasPanel()->getPageThumbs();
    // The strip is out of sight while the start tab is open, yet it has to be scrolled to the page
    // once that is reached. GetViewStart() counts in scroll steps, not in pixels.
    m_frame->setActiveTab(MainTab::start);
    m_frame->goToPage(55);
    EXPECT_GT(strip.GetViewStart().x, 30);
    m_frame->setActiveTab(MainTab::start);
    m_frame->goToPage(0);
    EXPECT_EQ(strip.GetViewStart().x, 0);
}

TEST_F(Projects, NewOnesDoNotShowTheLogosOfThePartnerBefore) {
    const PageObjects::Logo logo("pkg://res/cover-centre-back.png", {0, 0, 100, 100}, 1, 5, ObjectType::fixed,
                                 false);
    book()->getPage(2).addObject(logo);
    Image before;
    ASSERT_TRUE(loadBrandingImage("main-logo.png", before));
    // Puts a picture into the cache under the logo's key, as if it had been drawn for the partner
    // before. The comparison at the end passes whether the entry is gone or holds another picture.
    PictureCache::instance().replace(logo, before);
    const auto cached = PictureCache::instance().find(logo);
    ASSERT_TRUE(cached);
    m_frame->onProjectReplaced(true);
    EXPECT_NE(PictureCache::instance().find(logo), cached);
}

TEST_F(Projects, TakeThePreviewsOfTheirPhotosAlongWhenAnotherOneIsOpened) {
    save("Trip.qbk");
    const OvPicture photo("file:///photo.jpg", 10, false);
    PictureCache::instance().insert(photo, Image(90, 60), false);
    // The same project is opened again, so the previews are still of use and must stay. Only after
    // another book has been open may they go.
    EXPECT_TRUE(openFile("Trip.qbk"));
    EXPECT_TRUE(PictureCache::instance().find(photo));
    startAgain();
    EXPECT_TRUE(openFile("Trip.qbk"));
    EXPECT_FALSE(PictureCache::instance().find(photo));
}

TEST_F(Projects, OpenInFullScreenWithoutLeavingIt) {
    save("Trip.qbk");
    m_frame->toggleFullscreenLayout();
    EXPECT_TRUE(openFile("Trip.qbk"));
    // The strip is hidden in full screen, and opening a project must not bring it back. It has to
    // return with the end of full screen, so the mode was kept and not just the look of it.
    EXPECT_FALSE(m_frame->getCanvasPanel()->getPageThumbs()->IsShown());
    m_frame->toggleFullscreenLayout();
    EXPECT_TRUE(m_frame->getCanvasPanel()->getPageThumbs()->IsShown());
}

}  // namespace

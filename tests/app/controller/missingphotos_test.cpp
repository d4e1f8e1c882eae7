// Projects whose photos have moved, or whose fonts are gone.
#include <wx/filename.h>
#include <wx/listbox.h>
#include <wx/scopeguard.h>

#include "app/controller/testwindow.h"
#include "app/dialogs/checks/missingphotodialog.h"
#include "app/dialogs/checks/photolocationdialog.h"
#include "engine/commands/edits.h"
#include "engine/editing/editedspread.h"
#include "engine/editing/missingcontent.h"
#include "engine/library/thumblist.h"
#include "engine/model/document/gutter.h"
#include "engine/model/objects/ovtext.h"
#include "engine/model/objects/pictureplaceholder.h"
#include "engine/model/progress.h"
#include "engine/settings/programenvironment.h"
#include "engine/text/textstylecustom.h"
#include "support/modaldialogs.h"
#include "support/near.h"
#include "support/photos.h"

using namespace Ov;

namespace {

/// Page 1 has a and b, 2 and 3 share s, 3 has the upright u. All but b lie in "sea", b in "hills".
class MissingPhotos : public WindowTest {
protected:
    // The order of placing matters: page 3 gets its half of s from spanObject before u is added,
    // so s is object 0 and u is object 1 there, and later tests rely on these indexes.
    void SetUp() override {
        ProgramEnvironment::getInstance().createFolders();
        m_folder = wxGetHomeDir() + "/" + testing::UnitTest::GetInstance()->current_test_info()->name() + "/";
        open(4);
        book().setDocType(DocType::Photobook());
        place("sea/a.jpg", 1).setSize({10, 10, 30, 20});
        place("hills/b.jpg", 1).setFineRotation(12);
        place("sea/s.jpg", 2);
        book().spanObject(2, 0, true, false);
        place("sea/u.jpg", 3, 6);
        book().saveAs(project());
        ASSERT_TRUE(reopen());
        // Copied after the reopening, so comparisons are with what loading yields and not with the
        // objects as first placed.
        m_before = std::make_unique<OvDoc>(book());
    }
    static OvDoc& book() { return *windowDocument(); }
    wxString project() const { return m_folder + "Trip.qbk"; }
    bool reopen() { return m_frame->openBook(project(), true, false); }

    void write(const wxString& name, int orientation = 0) const {
        wxFileName(m_folder + name).Mkdir(wxS_DIR_DEFAULT, wxPATH_MKDIR_FULL);
        photos::save(m_folder + name,
                     photos::makeJpeg({.width = 1200, .height = 800, .orientation = orientation}));
    }
    OvPageObject& place(const wxString& name, int page, int orientation = 0) const {
        write(name, orientation);
        OvPage& objects = book().getPage(page);
        addLibraryPicture(objects, ImageReference("file://" + m_folder + name), false);
        return *objects.getObject(objects.getObjectCount() - 1);
    }
    // A plain rename: a folder takes its contents along, the parent of the target has to exist,
    // and a file already at the target is replaced. Modification times stay as they were.
    void move(const wxString& from, const wxString& to) const {
        ASSERT_EQ(rename((m_folder + from).utf8_str(), (m_folder + to).utf8_str()), 0);
    }
    // Queues two answers, the button in the dialog about one photo and then the file to choose.
    // Calls must stand before the step that opens the dialogs, in the order of the questions.
    void locate(const wxString& name) {
        m_dialogs.use([](wxDialog& dialog) { ::press(dialog, MissingPhotoDialog::locate); });
        m_dialogs.chooseFile(m_folder + name);
    }
    // In the state that SetUp leaves, this gives "ab|s|su|": s counts on both pages it spans. Page
    // 4 is left out.
    static wxString names() {
        wxString text;
        for (int page = 1; page <= 3; ++page) text += namesOn(book().getPage(page)) + "|";
        return text;
    }
    // Compares geometry and not file names, so tests ask isPhotoUsed for those. The counts are
    // asserted first because one index is used for both the new and the old page.
    void expectAllInPlace() const {
        for (int page = 1; page <= 3; ++page) {
            ASSERT_EQ(book().getPage(page).getObjectCount(), m_before->getPage(page).getObjectCount());
            for (int i = 0; i < book().getPage(page).getObjectCount(); ++i) {
                const auto &now = *book().getPage(page).getObject(i),
                           &before = *m_before->getPage(page).getObject(i);
                EXPECT_EQ(now.getRect().toDisplayText(), before.getRect().toDisplayText());
                EXPECT_EQ(now.getLocalRect().toDisplayText(), before.getLocalRect().toDisplayText());
                EXPECT_EQ(now.getRotation(), before.getRotation());
                EXPECT_EQ(now.getSpan(), before.getSpan());
            }
        }
    }

    wxString m_folder;
    std::unique_ptr<OvDoc> m_before;
    ModalDialogs m_dialogs;
};

}  // namespace

TEST_F(MissingPhotos, OneAnswerForEachFolderBringsAllBackAsTheyWere) {
    move("sea", "coast");
    move("hills", "peaks");
    move("coast/u.jpg", "coast/U.JPG");
    // This b has the right name and lies in a folder that is about to be pointed out. Its time,
    // 1000000 seconds or about 11.6 days into 1970, is not that of the real one, so b must still
    // be asked about.
    write("coast/b.jpg");  // of another holiday
    const wxDateTime longAgo(time_t(1000000));
    wxFileName(m_folder + "coast/b.jpg").SetTimes(&longAgo, &longAgo, nullptr);
    m_dialogs.answer(PhotoLocationDialog::locate);
    locate("coast/a.jpg");
    locate("peaks/b.jpg");
    ASSERT_TRUE(reopen());
    expectAllInPlace();
    EXPECT_TRUE(m_frame->isPhotoUsed(m_folder + "peaks/b.jpg"));
    EXPECT_TRUE(m_frame->isPhotoUsed(m_folder + "coast/U.JPG"));
    EXPECT_TRUE(book().isModified());
    book().save();
    ASSERT_TRUE(reopen());
    expectAllInPlace();
}

TEST_F(MissingPhotos, APhotoOfOtherProportionsStillLiesOverBothPages) {
    OvPageObject& half = *book().getPage(2).getObject(0);
    // With 150 on either side, the 300 wide picture is centred on the gutter. Its box has the 3:2
    // of the 1200 by 800 file, which the square one lacks.
    half.setSize({gutterOn(book(), 2) - 150, 0, 300, 200});
    book().moveSpanPartnerWith(2, 0, half.getFramedRect());
    const OvDoc before(book());
    photos::save(m_folder + "square.jpg", photos::makeJpeg({.width = 900, .height = 900}));
    EXPECT_EQ(relinkPhoto(book(), "file://" + m_folder + "sea/s.jpg", "file://" + m_folder + "square.jpg"),
              2);
    for (const int page : {2, 3}) {
        const OvRect rect = book().getPage(page).getObject(0)->getRect();
        EXPECT_TRUE(isNear(rect, before.getPage(page).getObject(0)->getRect()));
        EXPECT_NEAR(rect.x + rect.w / 2, gutterOn(book(), page), 0.01);
    }
    EXPECT_EQ(names(), "ab|square|squareu|");
}

TEST_F(MissingPhotos, AFileThatIsNoPhotoIsNotTakenAndClosingLeavesTheOpenProject) {
    move("hills", "peaks");
    // Overwrites the moved photo with three bytes, so the name fits but the content is no image.
    // The answers below expect a message to confirm and then the same question again.
    photos::save(m_folder + "peaks/b.jpg", {1, 2, 3});
    // This title is not saved, so finding it afterwards shows that the window still has the
    // document from before the failed opening.
    book().setTitle("open");
    m_dialogs.answer(PhotoLocationDialog::locate);
    locate("peaks/b.jpg");
    m_dialogs.answer(wxID_OK);
    m_dialogs.answer(MissingPhotoDialog::closeProject);
    EXPECT_FALSE(reopen());
    EXPECT_EQ(book().bookTitle, "open");
}

TEST_F(MissingPhotos, AReplacementSaysNothingAboutWhereTheOthersWent) {
    move("sea", "coast");
    write("elsewhere/other.jpg");
    // A tempting match right beside the file chosen for a. As other.jpg has another name than
    // a.jpg, the choice counts as a replacement and not as a sign that the folder moved, so s
    // keeps its missing path.
    write("elsewhere/s.jpg");
    m_dialogs.answer(PhotoLocationDialog::locate);
    locate("elsewhere/other.jpg");
    m_dialogs.answer(wxID_CANCEL);  // it asks about s, too
    ASSERT_TRUE(reopen());
    EXPECT_EQ(names(), "otherb|s|su|");
    EXPECT_FALSE(m_frame->isPhotoUsed(m_folder + "elsewhere/s.jpg"));
}

TEST_F(MissingPhotos, OfTwoWithOneNameInMergedFoldersEachFindsItsOwn) {
    for (const int day : {1, 2}) {
        const wxString name = day == 1 ? "sea/IMG_1.jpg" : "rome/IMG_1.jpg";
        write(name);
        // Set before the picture is added and kept by the renames below, the times still tell the
        // two files apart when their names no longer do.
        const wxDateTime time(wxDateTime::wxDateTime_t(day), wxDateTime::Jul, 2024);
        wxFileName(m_folder + name).SetTimes(&time, &time, nullptr);
        addLibraryPicture(book().getPage(4), ImageReference("file://" + m_folder + name), false);
    }
    book().save();
    move("sea", "2024");
    // Has to come before the next move, which would otherwise overwrite the photo of day 1.
    // Afterwards the name IMG_1.jpg belongs to that of day 2.
    move("2024/IMG_1.jpg", "2024/IMG_1 (2).jpg");
    move("rome/IMG_1.jpg", "2024/IMG_1.jpg");
    m_dialogs.answer(PhotoLocationDialog::locate);
    locate("2024/a.jpg");
    locate("2024/IMG_1 (2).jpg");
    ASSERT_TRUE(reopen());
    EXPECT_EQ(namesOn(book().getPage(4)), "IMG_1 (2)IMG_1");
}

TEST_F(MissingPhotos, OfTwoCamerasCopiedTogetherEachKeepsItsOwn) {
    // All four get the same time, so for equal names just the folders anna and ben tell which is
    // which. One answer has to lead to all four.
    const wxDateTime time(wxDateTime::wxDateTime_t(1), wxDateTime::Jul, 2024);
    const std::vector<wxString> photos{"anna/IMG_1.jpg", "anna/IMG_2.jpg", "ben/IMG_1.jpg", "ben/IMG_2.jpg"};
    for (const wxString& name : photos) {
        write("trip/" + name);
        wxFileName(m_folder + "trip/" + name).SetTimes(&time, &time, nullptr);
        addLibraryPicture(book().getPage(4), ImageReference("file://" + m_folder + "trip/" + name), false);
    }
    book().save();
    move("trip", "rome");
    m_dialogs.answer(PhotoLocationDialog::locate);
    locate("rome/anna/IMG_1.jpg");
    ASSERT_TRUE(reopen());
    for (const wxString& name : photos) EXPECT_TRUE(m_frame->isPhotoUsed(m_folder + "rome/" + name)) << name;
}

TEST_F(MissingPhotos, AreFoundAfterAMacHasWrittenTheirAccentsAsSignsOfTheirOwn) {
    place(L"trip/caf\u00e9.jpg", 4);
    place(L"trip/Z\u00fcrich.jpg", 4);
    book().save();
    move("trip", "mac");
    // One letter becomes two signs: U+00E9 turns into e and U+0301, and below U+00FC into u and
    // U+0308. The names look alike but differ as strings.
    move(L"mac/caf\u00e9.jpg", L"mac/cafe\u0301.jpg");
    move(L"mac/Z\u00fcrich.jpg", L"mac/Zu\u0308rich.jpg");
    m_dialogs.answer(PhotoLocationDialog::locate);
    locate(L"mac/cafe\u0301.jpg");
    ASSERT_TRUE(reopen());
    EXPECT_TRUE(m_frame->isPhotoUsed(m_folder + L"mac/Zu\u0308rich.jpg"));
}

TEST_F(MissingPhotos, WhatIsFoundForAPageIsFoundForTheWholeBook) {
    m_frame->allowPageChecks();
    // s has to leave the folder before that is renamed, so that the answer about a leads to u but
    // not yet to s.
    move("sea/s.jpg", "s.jpg");
    move("sea", "coast");
    m_dialogs.answer(PhotoLocationDialog::locate);
    locate("coast/a.jpg");
    m_frame->onAppActivated();
    ASSERT_TRUE(waitUntil([&] { return m_frame->isPhotoUsed(m_folder + "coast/u.jpg"); }));
    move("s.jpg", "coast/s.jpg");
    m_frame->goToPage(2);  // whose photo nobody is asked about any more
    EXPECT_TRUE(waitUntil([&] { return m_frame->isPhotoUsed(m_folder + "coast/s.jpg"); }));
}

TEST_F(MissingPhotos, AreNotAskedForBetweenUndoAndRedo) {
    const auto letChecksEnd = [] {
        const wxStopWatch watch;
        waitUntil([&] { return watch.Time() > 500; });
    };
    m_frame->allowPageChecks();
    m_frame->goToPage(1);
    changePages(m_frame->getSpread(),
                [](EditedSpread& spread) { spread.getPage(1).getObject(0)->moveHorizontally(5); });
    letChecksEnd();
    // The photo goes after the change but before the undo. If a check then stored a command of its
    // own, the step to redo would be dropped and x would stay at 10 instead of returning to 15.
    move("sea/a.jpg", "a.jpg");
    choose(*m_frame, wxID_UNDO);
    letChecksEnd();
    EXPECT_EQ(book().getPage(1).getObject(0)->getRect().x, 10);
    choose(*m_frame, wxID_REDO);
    EXPECT_EQ(book().getPage(1).getObject(0)->getRect().x, 15);
}

TEST_F(MissingPhotos, EscapeCountsForAllThatAreMissingAtThatMoment) {
    m_frame->allowPageChecks();
    bool isAsked = false;
    m_dialogs.run([&] { isAsked = true; });
    m_dialogs.answer(wxID_CANCEL);  // of the first photo
    move("sea", "away");
    ASSERT_TRUE(waitUntil([&] { return isAsked; }));
    m_frame->goToPage(2);  // which is no longer asked about
    settle();
    EXPECT_EQ(names(), "ab|s|su|");
}

TEST_F(MissingPhotos, CanBeRemovedOrLeaveTheirPlaces) {
    move("sea", "coast");
    m_dialogs.answer(PhotoLocationDialog::removeAll);
    ASSERT_TRUE(reopen());
    // Removal takes a, both halves of s and u, while b lies in the other folder and stays. A
    // single undo has to bring all of them back.
    EXPECT_EQ(names(), "b|||");
    choose(*m_frame, wxID_UNDO);
    EXPECT_EQ(names(), "ab|s|su|") << "the disk may only have been away";

    m_dialogs.answer(PhotoLocationDialog::locate);
    // Three answers do for four objects, since s is asked about once for both its pages.
    for (int photo = 0; photo < 3; ++photo) m_dialogs.answer(MissingPhotoDialog::usePlaceholder);
    ASSERT_TRUE(reopen());
    ASSERT_EQ(book().getPage(3).getObjectCount(), 1);
    const auto& place = dynamic_cast<const PageObjects::PicturePlaceHolder&>(*book().getPage(3).getObject(0));
    EXPECT_EQ(place.fileName, "u.jpg");
    // u is shown upright, 800 by 1200, and its placeholder has to keep that shape.
    EXPECT_LT(place.getRect().w, place.getRect().h);
}

TEST_F(MissingPhotos, WithItsDiskAwayAProjectStaysWhole) {
    m_frame->allowPageChecks();
    // The second round opens the file that the first one saved while the photos were away, so it
    // also shows that such a save loses nothing.
    for (const bool byKey : {true, false}) {
        move("sea", "away");
        m_dialogs.use([=](wxDialog& dialog) {
            if (!byKey) return ::press(dialog, PhotoLocationDialog::usePlaceholders);
            ASSERT_TRUE(waitUntil([&] { return dialog.IsActive(); }));
            simulator().Char(WXK_ESCAPE);
        });
        ASSERT_TRUE(reopen());
        m_frame->goToPage(3);
        settle();
        book().save();
        // Page 1 is on view when the folder returns, yet u on page 3 is awaited below: the repair
        // must reach beyond the pages shown.
        m_frame->goToPage(1);
        move("away", "sea");
        m_frame->onAppActivated();
        const auto turn = [](const OvDoc& document) {
            return document.getPage(3).getObject(1)->getRotation();
        };
        EXPECT_TRUE(waitUntil([&] { return turn(book()) == turn(*m_before); }));
        expectAllInPlace();
    }
}

TEST_F(MissingPhotos, ThoseThatGoMeanwhileAreAskedAboutWithTheirPage) {
    // From here on, any display of progress fails the test, as a check that runs while pages are
    // turned must not hold up the user.
    setProgressPresenter([](const wxString& title, const LongWork&) {
        ADD_FAILURE() << "keys and clicks wait for " << title;
    });
    // The presenter would outlive the test, so it is reset even when an assertion ends the test
    // early.
    wxON_BLOCK_EXIT0([] { setProgressPresenter({}); });
    m_frame->allowPageChecks();
    move("sea/u.jpg", "sea/v.jpg");
    settle();
    m_dialogs.use([](wxDialog& dialog) {
        EXPECT_FALSE(dialog.FindWindow(PhotoLocationDialog::closeProject));
        setProgressPresenter({});  // whoever answers is not in the middle of something else
        ::press(dialog, PhotoLocationDialog::removeAll);
    });
    m_frame->goToPage(2);
    ASSERT_TRUE(waitUntil([] { return names() == "ab|s|s|"; })) << names();
    EXPECT_FALSE(m_frame->isPhotoUsed(m_folder + "sea/u.jpg"));
}

TEST_F(MissingPhotos, MissingFontsAreReplacedOrTheProjectIsClosed) {
    TextStyleDef style;
    style.face = "Nobody Has This";
    OvText text = makeText("Lisbon", {10, 10, 50, 20});
    text.setTextStyle(std::make_shared<TextStyleCustom>(style));
    for (const int page : {1, 4}) book().getPage(page).addObject(text);
    book().save();
    m_frame->batchExportFolder(m_folder);  // which asks nothing
    m_dialogs.use([](wxDialog& dialog) {
        const auto* list = dynamic_cast<wxListBox*>(dialog.GetChildren()[1]);
        EXPECT_EQ(list->GetString(0), L"\u2022 Nobody Has This on pages 1, 4");
        dialog.Close();
    });
    EXPECT_FALSE(reopen());
    m_dialogs.answer(wxID_OK);
    ASSERT_TRUE(reopen());
    // Stores the replaced fonts, so the next opening has nothing to ask and gets no answer queued.
    book().save();
    EXPECT_TRUE(reopen());
}

// The real program is killed at random moments, again and again, while somebody types, edits and sorts. What
// it brings back must never lack more than the time between two automatic saves. ORVELA_ROUNDS says how
// often.
#include <gtest/gtest.h>
#include <wx/filename.h>
#include <wx/stopwatch.h>
#include <wx/utils.h>

#include <fstream>
#include <random>

#include "app/controller/autosavefiles.h"
#include "app/road/user.h"
#include "engine/model/objects/ovtext.h"
#include "engine/model/testbook.h"
#include "engine/text/textstyleid.h"
#include "support/photosinfolder.h"
#include "support/printlab.h"

using namespace Ov;

namespace {

// Photo i goes to page 1 + i / 3, so photo 11 lands on page 4, and SetUp asks makeBook for 12 / 3
// = 4. The count has to stay a multiple of photosPerPage, or the remainder would need a further
// page.
constexpr int photoCount = 12, photosPerPage = 3;
// The interval has to agree with the autoSaveInterval that SetUp configures. Together the two
// allow 5000 ms: what was typed earlier than that before the kill has to be there.
constexpr long interval = 1000, timeToWrite = 4000;  // milliseconds; eight cores may all be busy
const wxRect pages(300, 250, 850, 400);              // on a screen of 1440 by 900 pixels
const wxPoint firstLineOnCover(415, 237);

class SuddenEnds : public testing::Test {
protected:
    void SetUp() override {
        m_lab.configure("autoSaveInterval", "1");
        m_program = m_lab.installProgram();
        // The question about Auto Enhance would come in between.
        for (const char* folder : {"/.Orvela", "/Orvela"}) {
            wxFileName::Mkdir(m_home + folder, wxS_DIR_DEFAULT, wxPATH_MKDIR_FULL);
        }
        // The folders come first, as an ofstream makes none and fails in silence. Both streams are
        // temporaries and so are closed before the program can read the files.
        std::ofstream(m_preferences.utf8_string()) << "DontRemindOfAutoEnhanceIsOn=1\n";
        std::ofstream(m_silenced.utf8_string()) << "/DontRemindOfAutoEnhanceIsOn\n";

        const auto book = makeBook(photoCount / photosPerPage);
        book->setDocType(DocType::Photobook());
        OvText text;
        text.setRect({20, 20, 250, 10});
        text.setText("Diary: ");
        text.setTextStyle(std::make_shared<TextStyleId>("para"));
        book->getPage(0).addObject(text);
        for (int i = 0; i < photoCount; ++i) {
            OvPicture photo(wxString::Format("file://%s/%04d.jpg", m_photos.path, i), 80, false);
            photo.ensurePixelSize();
            photo.setRect({20.0 + 90 * (i % photosPerPage), 50, 80, 60});
            book->getPage(1 + i / photosPerPage).addObject(photo);
        }
        book->saveAs(m_project);
        // recover prefers such a copy to the project, so one left over would be read instead of
        // the new book.
        const wxString copy = findAutoSave(m_project);
        if (wxFileExists(copy)) wxRemoveFile(copy);  // of the test before, whose photos are gone
    }
    void TearDown() override {
        m_user.kill();  // it would write them again
        for (const wxString& file : {m_preferences, m_silenced}) wxRemoveFile(file);
    }

    int chance(int most) { return std::uniform_int_distribution(0, most)(m_random); }
    wxPoint somewhere() { return pages.GetPosition() + wxSize(chance(pages.width), chance(pages.height)); }

    /// As the user gets it who says yes to what is offered.
    std::unique_ptr<OvDoc> recover() const {
        auto book = makeBook(0);
        const wxString copy = findAutoSave(m_project);
        // An automatic save is taken wherever there is one, whatever its age; otherwise the
        // project itself is read.
        book->load(wxFileExists(copy) ? copy : m_project);
        return book;
    }
    static wxString wordsOf(const OvDoc& book) {
        // Without such a text the answer is empty, and the test then holds even the oldest word to
        // the time limit.
        for (const OvPageObject& object : book.getPage(0).objects())
            if (object.getText().StartsWith("Diary: ")) return object.getText();
        return {};
    }

    void start() {
        m_user.start(m_program, m_home, m_project);
        // After a kill a question may come first. alt+y is pressed at each look that finds it,
        // until the project's window has the keyboard.
        m_user.waitUntil("the project", [&] {
            if (m_user.findWindow("Open")) m_user.press("alt+y");
            return bool(m_user.findWindow("Orvela - Trip"));
        });
    }
    void type(long end);
    void edit(long end);
    void sort(long end);

    const TestBook m_products;
    PrintLab m_lab;
    const wxString m_home = wxGetHomeDir();
    const wxString m_preferences = m_home + "/.Orvela/preferences.conf";
    const wxString m_silenced = m_home + "/Orvela/OneTimeDialogEntries.idx";
    const wxString m_project = m_home + "/Trip.qbk";
    const PhotosInFolder m_photos{photoCount};
    wxString m_program;
    User m_user;
    std::mt19937 m_random{std::random_device()()};
    wxStopWatch m_watch;
    // The index is the number in the word: m_typed[5] belongs to "w5 ". The list lives through all
    // rounds of a test, so words from round 0 are still looked for after round 2.
    std::vector<long> m_typed;  // when each word was
};

void SuddenEnds::type(long end) {
    m_user.press("ctrl+Home");
    m_user.waitUntil("the editor", [&] {
        if (m_user.findWindow("Edit text")) return true;
        m_user.click(firstLineOnCover, 2);  // the first may come before the cover
        wxMilliSleep(500);
        return false;
    });
    m_user.press("ctrl+End");
    while (m_watch.Time() < end) {
        // The blank at the end tells "w1 " from "w12 " when the words are looked for later.
        m_user.type("w" + std::to_string(m_typed.size()) + " ");
        m_typed.push_back(m_watch.Time());
    }
}

void SuddenEnds::edit(long end) {
    m_user.press("Home");
    while (m_watch.Time() < end) {
        m_user.click(somewhere());
        // chance includes both ends, so each of the three has its own draw of one in three, and a
        // turn may press none or all.
        for (const char* keys : {"Right Right Down", "ctrl+z", "ctrl+s"})
            if (chance(2) == 0) m_user.press(keys);
    }
}

void SuddenEnds::sort(long end) {
    m_user.press("F2");
    while (m_watch.Time() < end) {
        m_user.click(somewhere());
        m_user.press(chance(3) ? "ctrl+z" : "ctrl+s");
    }
}

}  // namespace

TEST_F(SuddenEnds, LoseNoMoreThanTheTimeBetweenTwoAutomaticSaves) {
    const char* const rounds = std::getenv("ORVELA_ROUNDS");
    for (int round = 0; round < (rounds ? std::atoi(rounds) : 3); ++round) {
        SCOPED_TRACE(testing::Message() << "round " << round);
        start();
        const long end = m_watch.Time() + 3000 + chance(8000);
        if (round % 3 == 0) type(end);
        if (round % 3 == 1) edit(end);
        if (round % 3 == 2) sort(end);
        m_user.kill();

        const long killed = m_watch.Time();
        const auto book = recover();
        const wxString words = wordsOf(*book);
        // Killed at 26000 ms, the limit is 21000: a missing word typed at 20000 fails the test,
        // one typed at 22000 may be lost. The list is then cut at that word, which ends the loop,
        // and the next typing gives those numbers anew.
        for (size_t word = 0; word < m_typed.size(); ++word) {
            if (words.Contains(wxString::Format("w%zu ", word))) continue;
            ASSERT_GT(m_typed[word], killed - interval - timeToWrite) << "word " << word << " of " << words;
            m_typed.resize(word);
        }
        ASSERT_EQ(photosOn(*book, 1, book->getNrPages()).size(), size_t(photoCount));
    }
}

class ProjectFromTheDesktop : public SuddenEnds {};

TEST_F(ProjectFromTheDesktop, TakesTheKeysAtOnce) {
    start();
    m_user.press("ctrl+a Right Right");
    // In SetUp photo 0 stands at x = 20. Nothing is clicked or saved by hand, so the wait ends
    // only if the window takes keys from the start and an automatic save then writes the move.
    m_user.waitUntil("the move", [&] { return recover()->getPage(1).getObject(0)->getRect().x > 20; });
}

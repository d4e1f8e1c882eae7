/*
 * Imports the texts of one calendar's dates into another through the real command, with the file
 * choice and the dialogs answered by the test. The fixture opens a calendar with "Tree" on 24
 * December; save() writes further calendars to import from, and texts() reads back what the open
 * one holds. The first test covers choosing, replacing and undoing, the second imports that bring
 * nothing new.
 */
#include <gmock/gmock.h>

#include "app/controller/testwindow.h"
#include "app/widgets/commandid.h"
#include "app/widgets/wxcustomlistctrl.h"
#include "engine/model/objects/clonedpageobject.h"
#include "engine/settings/programenvironment.h"
#include "support/modaldialogs.h"
#include "support/sampleprojects.h"

using namespace Ov;
using namespace std::chrono_literals;
using std::chrono::December;

namespace {

class CalendarImport : public WindowTest {
protected:
    void SetUp() override {
        ProgramEnvironment::getInstance().createFolders();
        open(2);
        ASSERT_TRUE(m_frame->openBook(save("New", {{24, "Tree"}}), true, false));
        // Set by hand, so that the last test can tell whether an import without result clears it.
        windowDocument()->setModified(true);
    }
    /// A calendar with these texts on days of December.
    static wxString save(const wxString& name, const std::map<unsigned, wxString>& texts) {
        const auto calendar = samples::makeProduct("Calendar::MonthPerPage", PageFormat())->createDocument();
        const WorkingDocument working(*calendar);
        OvDoc::CalendarTexts dates;
        for (const auto& [day, words] : texts) {
            OvText text;
            text.setText(words);
            // The year is the same for every calendar made here, so equal days are equal dates and
            // can collide.
            dates[2024y / December / day].emplace_back(text);
        }
        calendar->setDateTexts(dates);
        calendar->saveAs(wxGetHomeDir() + "/" + name + ".qbk");
        return calendar->getFilePath();
    }
    static wxString texts() {
        // Brings calendarTexts up to date before it is read. Only the first text of each date is
        // returned.
        windowDocument()->collectCalendarTexts();
        wxString all;
        for (const auto& [date, kept] : windowDocument()->calendarTexts)
            all += kept.front().object->getText() + " ";
        return all;
    }

    ModalDialogs m_dialogs;
};

}  // namespace

TEST_F(CalendarImport, TakesTheTickedDatesAndWarnsOfThoseThatHaveAText) {
    const wxString old = save("Old", {{10, "Ada"}, {12, "Ben"}, {24, "Eve"}});
    m_dialogs.chooseFile(old);
    m_dialogs.use([](wxDialog& dialog) {
        auto& list = *static_cast<wxCustomListCtrl*>(dialog.FindWindow(10281));
        EXPECT_NE(list.GetItemTextColour(0), *wxRED);
        // The rows are the 10th, 12th and 24th. Only the last already has a text in the open
        // calendar, so only it is red.
        EXPECT_EQ(list.GetItemTextColour(2), *wxRED);
        list.setChecked(1, false);
        dialog.EndModal(wxID_OK);
    });
    choose(*m_frame, CommandId::importCalendarDates);
    // Ben was unticked in row 1, and Eve has replaced Tree on the 24th.
    EXPECT_EQ(texts(), "Ada Eve ");

    // One undo takes back all imported dates together and returns the text that was replaced.
    choose(*m_frame, wxID_UNDO);
    EXPECT_EQ(texts(), "Tree ");
    choose(*m_frame, wxID_REDO);
    EXPECT_EQ(texts(), "Ada Eve ");
}

TEST_F(CalendarImport, ThatBringsNothingLosesNothing) {
    m_dialogs.chooseFile(save("Same", {{24, "Tree"}}));
    m_dialogs.answer(wxID_OK);
    choose(*m_frame, CommandId::importCalendarDates);
    // Three bytes are no project, so opening this file has to fail.
    photos::save(wxGetHomeDir() + "/Bad.qbk", {1, 2, 3});
    for (const wxString& path : {save("Empty", {}), wxGetHomeDir() + "/Bad.qbk"}) {
        m_dialogs.chooseFile(path);
        m_dialogs.answer(wxID_OK);
        choose(*m_frame, CommandId::importCalendarDates);
    }
    // The first message belongs to the empty calendar, so the import of the same text before it
    // gave none.
    EXPECT_THAT(m_dialogs.messages.at(0).utf8_string(), testing::HasSubstr("doesn't contain any text"));
    EXPECT_THAT(m_dialogs.messages.at(1).utf8_string(), testing::HasSubstr("cannot be opened"));
    EXPECT_EQ(texts(), "Tree ");
    EXPECT_TRUE(windowDocument()->isModified());
}

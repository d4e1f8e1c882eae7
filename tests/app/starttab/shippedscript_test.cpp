// Our own start script, clicked through in the main window.
#include <gmock/gmock.h>

#include "app/controller/frame.h"
#include "app/starttab/panel.h"
#include "app/widgets/commandid.h"
#include "app/widgets/facebutton.h"
#include "engine/media/store.h"
#include "engine/model/calendar/calendargrid.h"
#include "engine/model/doctypes/photobook.h"
#include "engine/model/document/currentdocument.h"
#include "engine/model/registerpersistfactories.h"
#include "engine/settings/appsettings.h"
#include "engine/settings/programenvironment.h"
#include "startpage.h"
#include "support/modaldialogs.h"
#include "support/photosinfolder.h"
#include "support/secondpartner.h"

using namespace Ov;

namespace {

// Registered before main() runs, so its setup comes before the first test. Googletest owns and
// deletes it.
const testing::Environment* const secondPartner = testing::AddGlobalTestEnvironment(new SecondPartner);

class ShippedScript : public testing::Test {
protected:
    // The order matters: factories, folders, package lists and settings are in place before the
    // frame is made, and the script is loaded once the frame is shown.
    ShippedScript() {
        registerPersistFactories();
        ProgramEnvironment::getInstance().createFolders();
        AppSettings& settings = AppSettings::getInstance();
        Media::Store::instance().reloadPackageLists(settings.getSoftwareCode());
        // The settings object is shared by all tests, so the range of 2 to 4 photos per page is
        // set anew for each.
        settings.setStartTabPicsPerPage(true);
        settings.setStartTabMinPicsPerPage(2);
        settings.setStartTabMaxPicsPerPage(4);
        setWindowDocument(DocType::Photobook().createDocument());
        frame = new Frame("Test");
        frame->Show();
        EXPECT_TRUE(frame->reloadStartTabScript());
        settle();
    }
    ~ShippedScript() override {
        // Background work stops first. Destroy() on a frame just schedules its end, which settle()
        // lets happen, and the document goes last because the frame may use it until then.
        frame->stopBackgroundWork();
        frame->Destroy();
        settle();
        setWindowDocument(nullptr);
    }

    wxWindow& page() const { return *frame->getStartPanel(); }
    static OvDoc& project() { return *windowDocument(); }
    void clickThrough(const std::vector<wxString>& labels) {
        for (const wxString& label : labels) {
            // Measures the page before each click, so the page that the last click leads to is not
            // measured here.
            expectFits();
            click(page(), label);
        }
    }
    // Returns copies of the labels, which stay usable when a click replaces the buttons. "Back" is
    // left out, so the counts are of choices alone.
    std::vector<wxString> tiles() const {
        std::vector<wxString> names;
        for (const wxWindow* tile : shownIn<FaceButton>(page())) {
            if (tile->GetLabel() != "Back") names.push_back(tile->GetLabel());
        }
        return names;
    }
    void expectFits() const {
        // Starts empty, and the first shown window then sets it. The size runs from the outermost
        // edges of the windows: from x = 40 to x = 700 is a width of 660, wherever the page
        // begins.
        wxRect all;
        for (const wxWindow* window : page().GetChildren().front()->GetChildren()) {
            if (window->IsShown()) all.Union(window->GetRect());
        }
        EXPECT_TRUE(all.width <= 720 && all.height <= 580) << all.width << " by " << all.height;
    }
    /// Answers product, shape and size of what was opened.
    wxString saveAndReopen() {
        EXPECT_TRUE(frame->isLayoutShown());
        const wxString path = wxGetHomeDir() + "/new.qbk";
        project().saveAs(path);
        EXPECT_TRUE(frame->openBook(path, true, false));
        // Asked for after openBook(), so the answer describes the project read from the file and
        // not the one that was saved.
        const DocType::Base& product = project().getDocType();
        EXPECT_TRUE(product.isExportSize(ExportSize(99 + product.getPageFormat().size)));
        return product.getTypeName() + " " + product.getPageFormat().getCode() +
               product.getPageFormat().getSizeName();
    }
    void startAnew() {
        // Without this, New would ask about the changes and wait for an answer.
        project().setModified(false);
        choose(*frame, wxID_NEW);
    }

    // Made before the constructor's body and destroyed after the destructor's, so it is there for
    // the frame's whole life. A test that expects a dialog makes its own object and gives the
    // answer beforehand.
    const ModalDialogs unexpected;
    // Ended with Destroy() and never deleted directly, as wxWidgets frees it itself.
    Frame* frame;
};

}  // namespace

TEST_F(ShippedScript, LeadsToEveryFormatAndDesignAndEachProjectOpensAgain) {
    ModalDialogs dialogs;
    std::set<wxString> formats, designs;
    for (const wxString& product : tiles()) {
        click(page(), product);
        // Taken once, as the loop below leaves this page and comes back to it for every choice.
        const std::vector<wxString> choices = tiles();
        const bool isCalendar = product.EndsWith("calendar");
        for (const wxString& choice : choices) {
            // The bool counts as 0 or 1: a calendar goes round twice, for entries 0 and 1 of its
            // third box, and other products once.
            for (int size = 0; size <= isCalendar; ++size) {
                SCOPED_TRACE(product + ": " + choice);
                startAnew();
                clickThrough({product});
                // A booklet needs two answers waiting before its choice is clicked; for other
                // products the loop does not run.
                for (int reminder = 0; product == "Booklet" && reminder < 2; ++reminder)
                    dialogs.answer(wxID_OK);
                if (isCalendar) chooseEntry(page(), 2, size);
                clickThrough({choice});
                // Some choices open the layout at once, others ask for a design or go through
                // "Create" first, so each click depends on where the last one led.
                if (frame->getActiveTab() == MainTab::start && findLabel(page(), "Plain"))
                    clickThrough({"Plain"});
                if (frame->getActiveTab() == MainTab::start) clickThrough({"Create"});
                const wxString format = saveAndReopen();
                formats.insert(format);
                // For other products the condition is false from the start. On a calendar's page 1
                // the objects that are no grid are passed over.
                for (int i = 0; isCalendar && i < project().getPage(1).getObjectCount(); ++i) {
                    if (const auto* grid =
                            dynamic_cast<PageObjects::CalendarGrid*>(project().getPage(1).getObject(i)))
                        designs.insert(format + grid->styleID);
                }
            }
        }
        // Back to the first page, where the next product's tile is.
        startAnew();
    }
    // Sets keep equal names once, so these are counts of different results and not of the ways
    // taken.
    EXPECT_EQ(formats.size(), 60u);
    EXPECT_EQ(designs.size(), 40u);
}

TEST_F(ShippedScript, FiveClicksMakeABookWithEveryPhotoOnceAndNoEmptyPlace) {
    const PhotosInFolder folder(60);
    clickThrough({"Photobook", "Regular landscape", "Gallery"});
    addFolder(page(), folder.path);
    clickThrough({"Create"});

    EXPECT_EQ(frame->getActiveTab(), MainTab::layout);
    // Page 0 is counted by itself, so its photo does not disturb the count of 60 inside.
    EXPECT_EQ(photosOn(project(), 0, 0).size(), 1u);
    const auto photos = photosOn(project(), 1, project().getNrPages());
    EXPECT_EQ(photos.size(), 60u);
    // 60 photos of which 60 differ: none is placed twice, so none is left out either.
    EXPECT_EQ(std::set(photos.begin(), photos.end()).size(), 60u);
    // Runs to the last page inclusive, since page 0 comes on top of getNrPages().
    for (int page = 0; page <= project().getNrPages(); ++page) {
        EXPECT_EQ(project().getPage(page).countPhotoSlots(true), 0) << page;
        EXPECT_FALSE(project().getPage(page).hasObjectNeedingLayout()) << page;
    }
    EXPECT_TRUE(frame->isPhotoUsed(photos[0]));
    EXPECT_TRUE(project().isModified());
}

TEST_F(ShippedScript, WhatAnEarlierChoiceSaidIsForgotten) {
    const PhotosInFolder folder(12);
    // Goes into a diary and out again, then picks one design and swaps it for another, so that
    // leftovers of either choice would show in the result.
    clickThrough({"Diary", "Next", "Back", "Back", "Photobook", "Large square", "Night", "Back", "Plain"});
    addFolder(page(), folder.path);
    clickThrough({"Advanced Options", "One photo fills each page"});
    // One photo on each page uses 12 of the 20 pages, which leaves 8 empty.
    EXPECT_TRUE(findLabel(page(), "Result: 12 photos on about 20 pages, 8 of them empty"));
    EXPECT_FALSE(findLabel(page(), "Date")->IsEnabled());  // they come by their names
    // The folder is not added again after "Back", yet its 12 photos are placed below, so it
    // outlasts the change of page.
    clickThrough({"Advanced Options", "Back", "Plain", "Create"});
    EXPECT_TRUE(project().quickbookFullPath.empty());
    EXPECT_EQ(project().getNrPages(), 20);
    EXPECT_EQ(photosOn(project(), 1, project().getNrPages()).size(), 12u);
    EXPECT_EQ(photosOn(project(), 0, 0).size(), 1u);
}

TEST_F(ShippedScript, ACalendarKeepsItsMonthsAndSizeOnTheWayBack) {
    // Reads the boxes afresh at each call, as going back and forth may replace the controls.
    const auto chosen = [&] {
        std::vector<int> entries;
        for (const wxComboBox* box : shownIn<wxComboBox>(page())) entries.push_back(box->GetSelection());
        return entries;
    };
    clickThrough({"Wall calendar"});
    const std::vector<int> proposed = chosen();
    for (const int box : {0, 1, 2}) chooseEntry(page(), box, 1);
    clickThrough({"Classic"});
    EXPECT_TRUE(findLabel(page(), "· 18 months"));
    clickThrough({"Back"});
    EXPECT_EQ(chosen(), std::vector({1, 1, 1}));
    // One step back keeps the entries, but leaving the product and choosing it again brings back
    // the proposed ones.
    clickThrough({"Back", "Wall calendar"});
    EXPECT_EQ(chosen(), proposed);
}

TEST_F(ShippedScript, ACalendarAndADiaryAreFilledAndKeepTheirDays) {
    // The first entry names its type and the others take it over. Each number is both the photos
    // made and the places expected, so every place must be filled.
    for (const auto& [way, photos] : {std::pair{std::vector<wxString>{"Wall calendar", "Fresh"}, 12u},
                                      {{"Desk calendar", "Retro"}, 12u},
                                      {{"Diary", "Next"}, 28u}}) {
        const PhotosInFolder folder(int(photos), 1200);
        startAnew();
        clickThrough(way);
        // A copy from before any photo is added, to compare the calendar parts with after
        // "Create".
        const OvDoc empty(project());
        addFolder(page(), folder.path);
        EXPECT_TRUE(findLabel(page(), wxString::Format("Result: %u photos in %u places", photos, photos)));
        clickThrough({"Create"});
        // The loop below reads the same page numbers from both projects, so it must not go on with
        // different counts.
        ASSERT_EQ(project().getNrPages(), empty.getNrPages());
        EXPECT_EQ(photosOn(project(), 1, project().getNrPages()).size(), photos);
        const auto days = [](const OvPage& page) {
            std::vector<OvRect> rects;
            for (const OvPageObject& object : page.objects()) {
                if (object.isCalendarObject()) rects.push_back(object.getFramedRect());
            }
            return rects;
        };
        for (int page = 1; page <= empty.getNrPages(); ++page)
            EXPECT_EQ(days(project().getPage(page)), days(empty.getPage(page))) << way[0] << page;
    }
}

TEST_F(ShippedScript, AFolderThatIsGoneIsToldAndThePageStillAnswers) {
    const PhotosInFolder folder(3);
    clickThrough({"Scrapbook", "Regular square", "Mosaic"});
    addFolder(page(), folder.path);
    // Goes after the folder has been accepted, so it is "Create" that finds it gone.
    folder.remove();
    ModalDialogs dialogs;
    dialogs.answer(wxID_OK);
    clickThrough({"Create"});
    EXPECT_EQ(frame->getActiveTab(), MainTab::start);
    // Three choices led here, so three times "Back" returns to the first tiles. A product that
    // needs no photos then shows that the page still works.
    clickThrough({"Back", "Back", "Back", "Mouse mat", "Regular square"});
    EXPECT_TRUE(frame->isLayoutShown());
}

TEST_F(ShippedScript, NewAsksAboutChangesAndCancelKeepsAll) {
    clickThrough({"Greeting card", "Square, top fold"});
    project().setModified(true);
    const wxString title = frame->GetTitle();
    ModalDialogs dialogs;
    dialogs.answer(wxID_CANCEL);
    choose(*frame, CommandId::startTab, wxEVT_BUTTON);
    EXPECT_EQ(frame->getActiveTab(), MainTab::layout);
    EXPECT_EQ(frame->GetTitle(), title);
    EXPECT_TRUE(project().isModified());

    // Refusing to save lets New go on, and the title no longer names a project.
    dialogs.answer(wxID_NO);
    choose(*frame, wxID_NEW);
    EXPECT_EQ(frame->getActiveTab(), MainTab::start);
    EXPECT_EQ(frame->GetTitle(), "Orvela");
    EXPECT_EQ(tiles().size(), 14u);
}

TEST_F(ShippedScript, TheFirstTabLeadsToTheFirstTile) {
    // Simulated keys go to the active window, so the frame has to be that first.
    ASSERT_TRUE(waitUntil([&] { return frame->IsActive(); }));
    simulator().Char(WXK_TAB);
    ASSERT_TRUE(waitUntil([&] { return findLabel(page(), "Photobook")->HasFocus(); }));
    clickThrough({"Diary", "Next"});  // the tile that had the keyboard is gone, and the canvas has a page
    simulator().Char(WXK_TAB);
    EXPECT_TRUE(waitUntil([&] { return findLabel(page(), "Add Folder")->HasFocus(); }));
}

TEST_F(ShippedScript, AnUntouchedProjectIsNothingToExport) {
    const auto canExport = [&] {
        // The event starts out disabled, so the answer is true only if a handler enables it.
        wxUpdateUIEvent event(CommandId::exportTab);
        frame->ProcessWindowEvent(event);
        return event.GetEnabled();
    };
    clickThrough({"Photobook", "Regular square", "Plain", "Create"});
    EXPECT_FALSE(canExport());
    project().setModified(true);
    EXPECT_TRUE(canExport());
}

TEST_F(ShippedScript, SwitchesOnlyToAPartnerThatIsInstalled) {
    StartTab::Panel& start = *frame->getStartPanel();
    EXPECT_FALSE(start.switchSoftwareCode("GONE"));
    EXPECT_EQ(tiles().size(), 14u);
    EXPECT_TRUE(start.switchSoftwareCode("TWO"));
    EXPECT_EQ(AppSettings::getInstance().getSoftwareCode(), "TWO");
    // The switch empties the page, and the tiles come back when the script runs again.
    EXPECT_TRUE(tiles().empty());
    start.rerunScript();
    EXPECT_EQ(tiles().size(), 14u);
    // The settings outlive this test, and the next constructor loads its packages by the code
    // stored there.
    EXPECT_TRUE(start.switchSoftwareCode("ORV"));
}

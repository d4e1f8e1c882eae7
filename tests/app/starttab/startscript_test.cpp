// Scripts of the tests' own, on a start tab without the main window.
#include <gmock/gmock.h>
#include <wx/listbox.h>
#include <wx/radiobut.h>
#include <wx/spinctrl.h>

#include "app/starttab/panel.h"
#include "app/starttab/script/guiengine.h"
#include "app/widgets/facebutton.h"
#include "engine/core/xmldocument.h"
#include "engine/media/store.h"
#include "engine/model/doctypes/photobook.h"
#include "engine/model/document/currentdocument.h"
#include "engine/model/registerpersistfactories.h"
#include "engine/settings/appsettings.h"
#include "startpage.h"
#include "support/modaldialogs.h"
#include "support/photosinfolder.h"

using namespace Ov;
using testing::ElementsAre;

namespace {

/// Notes what is asked of it.
struct Window : StartTab::Host {
    // The reference must outlive the page that owns this host. The fixture declares the string
    // before the page and destroys the frame in its destructor body, so the string is still there
    // for the last call.
    explicit Window(wxString& calls) : calls(calls) {}
    void tellScriptMissing() override { calls += "missing "; }
    // Noted although it always agrees, so a test that compares the whole string also fails when
    // this question comes unexpectedly.
    bool mayDiscardProject() override {
        calls += "discard ";
        return true;
    }
    void setProject(const OvDoc& project) override {
        // The project is really taken over and not just noted, so that a test can read the outcome
        // from the window's document, as the one about the filling does with its 12 pages.
        windowDocument()->assign(project, "");
        calls += "project ";
    }
    void remindCardTemplates() override { calls += "remind "; }
    void createLayouts(const Script::Engine&) override { calls += "layouts "; }
    // No tab at all gives "page ", the sort tab "sort ", and every other tab "layout ".
    void showFirstPage(std::optional<MainTab> tab) override {
        calls += !tab ? "page " : tab == MainTab::sort ? "sort " : "layout ";
    }
    void resetTitle() override { calls += "title "; }
    void showDefaultLeftPanel() override {}
    void selectPackageInPanels(const wxString&) override {}
    // The number is written in decimal: `<switch-right-panel id='help'/>` arrives here as "10014
    // ", which several tests use as the sign that a tile still answers.
    void showRightPanel(int tab) override { calls << tab << " "; }
    wxString getLibraryFolder() const override { return {}; }
    void setLibraryFolder(const wxString&) override {}
    void switchPartner(const wxString& code) override { calls += code + " "; }

    wxString& calls;
};

// A tile of 100 by 40 pixels. Its tooltip serves as the label by which `click` and `findLabel`
// find it. Both arguments go into the markup as they are, so they must already be valid XML: an
// ampersand has to come as an entity.
wxString tile(const wxString& name, const wxString& onClick = {}) {
    return "<button><tileInfo><size width='100' height='40'/><margins top='0' left='0' right='0'/>"
           "<background path='pkg://Gone/gone.png'/><tooltip>" +
           name + "</tooltip></tileInfo><onClick>" + onClick + "</onClick></button>";
}

const wxString createBooklet =
    "<create-doc productName='Booklet' pageFormat='Square' pageSize='a4' exportSize='Standard' refresh='f'/>";
// The list writes its summary into the paragraph that `textCtrlName` points to. "none" is replaced
// by a text that begins with "Result", which is what `result()` looks for.
const wxString photosPage =
    "<auto-fill-photo-folder-list autofillAdvancedOptionsCtrlName='options' textCtrlName='result'/><br/>"
    "<p name='result' style='s'>none</p>";
// Names the same paragraph as the folder list, so a change to an option rewrites the same summary.
const wxString options =
    "<auto-fill-advanced-options name='options' displayOption='PageCtrl|PhotoCtrl' textCtrlName='result'/>";

// Builds a start tab for each test, feeds it a script and reads back what the page shows, what the
// engine's variables hold and what the host was asked. A test may call `run` repeatedly; the
// settings and the engine stay the same between the runs.
class StartScript : public testing::Test {
protected:
    StartScript() {
        registerPersistFactories();
        Media::Store::instance().reloadPackageLists(settings.getSoftwareCode());
        setWindowDocument(DocType::Photobook().createDocument());
        settings.setStartTabPicsPerPage(true);
        // The expected page counts rest on this range. With 2 to 4 photos per page the middle is
        // 3, so 30 photos fill 10 pages.
        settings.setStartTabMinPicsPerPage(2);
        settings.setStartTabMaxPicsPerPage(4);
        frame->SetClientSize(700, 400);
        frame->Show();
        // The page is sized directly, since it does not simply follow the frame. The positions
        // expected in the tests are worked out from these 700 by 400 pixels.
        resize(700, 400);
    }
    ~StartScript() override {
        // A frame is not deleted at once but when pending events are handled. Settling here
        // therefore ends the page while the document and `calls` still exist; only then is the
        // document taken away.
        frame->Destroy();
        settle();
        setWindowDocument(nullptr);
    }

    // Wraps the markup into a first page that declares the text style `s`, which the texts of the
    // tests refer to. Further pages must bring their own `<page>` elements. It returns after the
    // events have settled, so positions can be read straight away.
    void run(const wxString& firstPage, const wxString& otherPages = {}) {
        const auto script = std::make_shared<XmlDocument>();
        script->parse(
            "<script><pages><page id='first'><text-style id='s' font='Arial' size='9' colour='0'/>" +
            firstPage + "</page>" + otherPages + "</pages></script>");
        engine.setScript(script);
        // The run goes through the guard so that an error in the script itself, such as a page
        // that goes to itself, ends in a message instead of an exception in the test.
        engine.runGuarded([this] { engine.run(); });
        settle();
    }
    void resize(int width, int height) {
        page.SetSize(width, height);
        settle();
    }
    // The label must be on the page, because a missing one gives a null pointer here. It is
    // matched by its beginning, and the place is relative to the parent window, which inside a
    // flip-down is not the page.
    wxPoint placeOf(const wxString& label) { return findLabel(page, label)->GetPosition(); }
    wxString result() { return findLabel(page, "Result")->GetLabel(); }

    AppSettings& settings = AppSettings::getInstance();
    const ModalDialogs unexpected;
    wxString calls;
    wxFrame* const frame = new wxFrame(nullptr, wxID_ANY, "Start");
    wxPanel* const ground = new wxPanel(frame);  // the desktop takes its time over the size of a frame
    // A reference to a window on the heap: its parent `ground` owns it and deletes it along with
    // the frame, so the fixture must not.
    StartTab::Panel& page = *new StartTab::Panel(ground, std::make_unique<Window>(calls));
    Script::GUIEngine& engine = page.getEngine();
};

}  // namespace

TEST_F(StartScript, AChangeOfSizeOnlyFlowsTheRowsAnew) {
    run(tile("a") + "<padding size='20px'/>" + tile("b") + tile("c") + "<br/>" + tile("d") +
        "<img path='pkg://Gone/gone.png'/>");
    const wxWindow* const first = findLabel(page, "a");
    // The first row is 100 + 20 + 100 + 100 = 320 wide, so it starts at (700 - 320) / 2 = 190, and
    // `c` stands 220 further on. Two rows of 40 with 5 between them are 85 high, which leaves (400
    // - 85) / 2 = 157 above. The missing image takes no room.
    EXPECT_EQ(placeOf("a"), wxPoint(190, 157));
    EXPECT_EQ(placeOf("c"), wxPoint(410, 157));
    // The short second row keeps the left edge of the block instead of being centred by itself.
    EXPECT_EQ(placeOf("d"), wxPoint(190, 202));

    resize(300, 400);
    // Now `c` no longer fits beside the others. The widest row is 220, so the block starts at (300
    // - 220) / 2 = 40 and `b` at 160. A wrapped row follows after 40 pixels, a line break after
    // 45: 125 in all, hence 137 at the top.
    EXPECT_EQ(placeOf("b"), wxPoint(160, 137));
    EXPECT_EQ(placeOf("c"), wxPoint(40, 177));
    EXPECT_EQ(placeOf("d"), wxPoint(40, 222));  // never across a line break
    resize(700, 80);
    // The 85 pixels of content exceed the height of 80, so the block starts at the top edge and
    // not above it.
    EXPECT_EQ(placeOf("c").y, 0);
    // The same window as before: a new size moves the controls and does not run the script again.
    EXPECT_EQ(findLabel(page, "a"), first);
}

TEST_F(StartScript, EveryErrorIsToldOnceAndThePageStillAnswers) {
    // Each case holds the statements of a tile and a part of the message they must lead to. The
    // third has `<layout/>` after the failing statement, and as no "layouts " is expected, nothing
    // after an error may run.
    const std::pair<wxString, const char*> cases[] = {
        {"<go-to-page id='gone'/>", "can't find page 'gone'"},
        {"<go-to-page/>", "can't find attribute 'id'"},
        {"<create-doc productName='Mug' pageFormat='Square' pageSize='a4'/><layout/>",
         "improper product name"},
        {createBooklet + "<go-to-page id='gone'/>", "can't find page"},
        {"<switch-software-code softwareCode='NO,NEITHER'/>", "unknown software code"},
    };
    for (const auto& [statements, error] : cases) {
        calls.clear();
        run(tile("bad", statements) + tile("good", "<switch-right-panel id='help'/>"));
        ModalDialogs dialogs;
        // Must be in place before the click, because the message comes up while the click is still
        // being handled.
        dialogs.answer(wxID_OK);
        click(page, "bad");
        EXPECT_TRUE(dialogs.messages.at(0).Contains(error)) << dialogs.messages[0];
        click(page, "good");
        // What ran before the error stays done: a booklet created ahead of the missing page leaves
        // "project ". The other cases leave only the trace of the good tile.
        EXPECT_EQ(calls, statements.StartsWith(createBooklet) ? "project 10014 " : "10014 ");
    }
    ModalDialogs dialogs;
    // Here the answer has to be ready before `run`, as the page fails while it is being built and
    // not on a click.
    dialogs.answer(wxID_OK);
    run("<go-to-page id='first'/>");
    EXPECT_TRUE(dialogs.messages.at(0).Contains("circle"));
}

TEST_F(StartScript, GoesFromPageToPageAndKeepsTheTabThatWasAskedFor) {
    // The entity becomes a plain ampersand in the variable. The label shows it doubled, because a
    // single one in a label marks the shortcut letter.
    run(tile("next", "<set id='name' type='string'>R &amp; D</set><go-to-page id='a-size'/><flop/>"),
        "<page id='a-size'><text style='s' variableName='name'>For</text>" +
            tile("off",
                 "<set id='switchTabIsTurnedOn' type='bool'>false</set><switch-tab id='layout-view'/>") +
            tile("sort", "<undef id='switchTabIsTurnedOn'/><switch-tab id='sort-view'/><flop/>") + "</page>");
    click(page, "next");
    EXPECT_FALSE(findLabel(page, "next"));
    EXPECT_TRUE(findLabel(page, "For R && D"));
    click(page, "off");
    click(page, "sort");
    click(page, "sort");  // the page has done its work
    // The first tile asks for the layout view while switching is off, and no "layout " appears.
    // The next removes that variable, so its own request gets through, and the second click on it
    // adds nothing.
    EXPECT_EQ(calls, "title sort ");
}

TEST_F(StartScript, TilesTakeTheKeyboard) {
    wxString back = tile("back");
    // The tile comes first on its page but last in the tab order, so after the page change the
    // focus has to land on `c`.
    back.Replace("<button>", "<button tabKeyLast='true'>");
    run(tile("a") + tile("b", "<go-to-page id='next'/>"),
        "<page id='next'>" + back + tile("c") + tile("d") + "</page>");
    // Simulated keys go to the window that is active on the desktop, so nothing may be typed
    // before this one is.
    ASSERT_TRUE(waitUntil([&] { return frame->IsActive(); }));
    findLabel(page, "a")->SetFocus();
    simulator().Char(WXK_TAB);
    ASSERT_TRUE(waitUntil([&] { return findLabel(page, "b")->HasFocus(); }));
    simulator().Char(WXK_RETURN);
    // `c` exists only once the Return key has changed the page, so each attempt looks it up anew
    // and checks it for null.
    EXPECT_TRUE(waitUntil([&] { return findLabel(page, "c") && findLabel(page, "c")->HasFocus(); }));
}

TEST_F(StartScript, ChoicesDeclareTheirVariables) {
    const wxString items =
        "width='55' height='default'><items><i title='One'>1</i><i title='Two'>2</i></items>";
    run("<start-date-combobox width='default' height='default'/><combo-box id='c' type='int' " + items +
            "</combo-box><radio-box id='b' type='string' " + items + "</radio-box>" +
            "<radio-button-group id='g' type='int' " + items + "</radio-button-group>" +
            "<check-box width='default' height='default'><items><i title='Tick' id='t' "
            "type='bool'>true</i></items>"
            "<onSelect><if condition='t'><switch-right-panel id='help'/><else><go-to-page "
            "id='other'/></else></if>"
            "</onSelect></check-box>",
        "<page id='other'/>");
    // The proposed month is 1 or 7, the only months that leave 1 when divided by 6.
    EXPECT_EQ(engine.getInt("startMonth") % 6, 1);
    EXPECT_EQ(engine.getString("b"), "1");
    // The script asks for a width of 55, which is taken as a minimum: the box grows until its
    // entries fit.
    EXPECT_GT(shownIn<wxComboBox>(page)[1]->GetSize().x, 55);
    const int proposed = engine.getInt("startYear") * 12 + engine.getInt("startMonth");
    chooseEntry(page, 0, 23);
    // Year times 12 plus month counts in months, so the difference holds across a new year. Going
    // to entry 23 moves the date by 17 months, so the proposal was entry 6.
    EXPECT_EQ(engine.getInt("startYear") * 12 + engine.getInt("startMonth"), proposed + 17);
    chooseEntry(page, 1, 1);
    EXPECT_EQ(engine.getInt("c"), 2);
    wxRadioButton* const second = shownIn<wxRadioButton>(page).at(1);
    // Setting the value from code raises no event, so it is sent by hand, as `chooseEntry` does
    // for the boxes.
    second->SetValue(true);
    send(*second, wxEVT_RADIOBUTTON);
    EXPECT_EQ(engine.getInt("g"), 2);

    // The first click ticks the box, `t` holds and the help panel is asked for. The second clears
    // it, so the else branch goes to an empty page.
    click(page, "Tick");
    EXPECT_EQ(calls, "10014 ");
    click(page, "Tick");  // takes the box itself away
    EXPECT_FALSE(engine.isDeclared("t") || findLabel(page, "Tick"));
}

TEST_F(StartScript, AFlipDownOpensWhereItWasAfterAnyReflowAndIsRemembered) {
    const wxString script = tile("flip", "<flip flipDownCtrlName='group'/><flip flipDownCtrlName='label'/>") +
                            tile("b") + "<br/><flip-down name='group' padding='7'>" + tile("in1") +
                            tile("in2") + "</flip-down><br/><text name='label' style='s'>last</text>";
    run(script);
    const wxPoint open = placeOf("last");
    // Inside the flip-down the tiles stand one below the other, measured from its own corner: 40
    // for the first tile and 7 of padding.
    EXPECT_EQ(placeOf("in2"), wxPoint(0, 47));
    click(page, "flip");
    EXPECT_FALSE(findLabel(page, "in1"));
    resize(150, 400);
    // Closed in one run, the group must still be closed after the next, which builds all windows
    // anew. The width of 150 in between makes sure that no position from the wide page is simply
    // kept.
    run(script);
    EXPECT_FALSE(findLabel(page, "in1"));
    resize(700, 400);
    click(page, "flip");
    EXPECT_EQ(placeOf("last"), open);
}

TEST_F(StartScript, FoldersAreToldApartByTheirPathsAndMovedAtOnce) {
    const PhotosInFolder one(1), two(2), three(3);
    const wxString longName = "/" + wxString('x', 120);
    // These long folders hold no photos, as the pictures lie one level above. Only `three` adds to
    // the count.
    for (const PhotosInFolder* folder : {&one, &two}) wxMkdir(folder->path + longName);
    run(photosPage);
    EXPECT_EQ(result(), "Result: 0 photos on about 1 page");
    for (const wxString& folder : {one.path + longName, two.path + longName, three.path, three.path})
        addFolder(page, folder);
    // `three` was added twice but counts once: 3 photos and not 6, and 20 - 3 = 17 empty pages.
    EXPECT_EQ(result(), "Result: 3 photos on about 20 pages, 17 of them empty");
    wxListBox& list = *shownIn<wxListBox>(page).at(0);
    // A long path is shortened at its start, so the rows of `one` and `two` show little but the
    // same x's. Only the full paths in the variable tell them apart.
    EXPECT_TRUE(list.GetString(0).StartsWith("...x"));

    list.SetSelection(0);
    send(list, wxEVT_LISTBOX);
    EXPECT_FALSE(findLabel(page, "Move Up")->IsEnabled());
    // The list allows several selections, so this adds row 2 to row 0. The first Move Up brings
    // `three` to row 1 while `one` stays on top; the second finds both at the top and changes
    // nothing. Remove then takes both away.
    list.SetSelection(2);
    click(page, "Move Up");
    click(page, "Move Up");
    EXPECT_THAT(engine.getVectorString("photoFolderList"),
                ElementsAre(one.path + longName, three.path, two.path + longName));
    click(page, "Remove");
    EXPECT_THAT(engine.getVectorString("photoFolderList"), ElementsAre(two.path + longName));
    list.SetSelection(0);
    click(page, "Remove");
    // Removing the last folder takes the variable away altogether; it does not remain as an empty
    // list.
    EXPECT_FALSE(engine.isDeclared("photoFolderList"));
}

TEST_F(StartScript, ARerunWaitsForTheFolderChooser) {
    const PhotosInFolder folder(2);
    run(photosPage);
    const wxWeakRef<wxWindow> button = findLabel(page, "Add Folder");
    // The function runs while the chooser is open, that is, inside the click handler of the
    // button. A rerun carried out at once would delete that button under its own handler.
    addFolder(page, folder.path, [&] {
        page.rerunScript();
        settle();
        EXPECT_TRUE(button && button->IsShownOnScreen());
    });
    // The weak reference turns null when the window is deleted, which proves that the rerun was
    // postponed and not dropped. The folder chosen meanwhile is counted on the new page.
    EXPECT_FALSE(button);
    EXPECT_EQ(result(), "Result: 2 photos on about 20 pages, 18 of them empty");
}

TEST_F(StartScript, TheFillingUsesWhatTheOptionsShow) {
    const PhotosInFolder folder(30);
    settings.setStartTabNrPages(60);  // more than a booklet has
    run(tile("booklet", createBooklet + "<go-to-page id='photos'/>"),
        "<page id='photos'>" + photosPage + options + tile("create", "<layout/>") + "</page>");
    click(page, "booklet");
    addFolder(page, folder.path);
    EXPECT_EQ(result(), "Result: 30 photos on about 12 pages");

    const auto spins = shownIn<wxSpinCtrl>(page);
    spins.at(0)->SetValue(6);
    send(*spins[0], wxEVT_SPINCTRL);
    // The lower bound went from 2 to 6, past the upper bound of 4, so the upper one is drawn
    // along, and with it the variable and the stored setting.
    EXPECT_EQ(spins[1]->GetValue(), 6);
    EXPECT_EQ(engine.getInt("maxNrPicsPerPage"), 6);
    EXPECT_EQ(settings.getStartTabMaxPicsPerPage(), 6);
    EXPECT_EQ(result(), "Result: 30 photos on about 8 pages");

    const auto modes = shownIn<wxRadioButton>(page);
    send(*modes.at(0), wxEVT_RADIOBUTTON);
    EXPECT_FALSE(modes[1]->GetValue());
    // The stored 60 is cut to 48. Of the 18 pages beyond the 30 photos only 16 are reported as
    // empty, so two pages of a booklet stand outside the count.
    EXPECT_EQ(result(), "Result: 30 photos on about 48 pages, 16 of them empty");
    wxComboBox& pages = *shownIn<wxComboBox>(page).at(0);
    pages.SetValue("-4");
    // -4 is raised to 8 pages. Without the two that do not count, 30 photos on 6 pages give 5
    // each.
    const wxWindow* const grown = findLabel(page, "pages with about 5 photos per page");
    ASSERT_TRUE(grown);
    // The text has become longer than the one it replaces, so the label must have been given room
    // for it without running over the edge of its parent.
    EXPECT_GE(grown->GetSize().x, grown->GetBestSize().x);
    EXPECT_LE(grown->GetRect().GetRight(), grown->GetParent()->GetSize().x);
    EXPECT_EQ(result(), "Result: 30 photos on about 8 pages");
    pages.SetFocus();
    settle();
    // While the field has the focus, the typed number stays as it is and only the result uses the
    // limit. Leaving the field writes the limit of 48 into it.
    pages.SetValue("9999");
    EXPECT_EQ(result(), "Result: 30 photos on about 48 pages, 16 of them empty");
    modes[0]->SetFocus();
    settle();
    EXPECT_EQ(pages.GetValue(), "48");
    pages.SetValue("12");

    click(page, "create");
    // The 12 was typed and never confirmed by leaving the field, and the layouts use it all the
    // same.
    EXPECT_EQ(windowDocument()->getNrPages(), 12);
    EXPECT_EQ(calls, "project layouts ");
}

TEST_F(StartScript, TheRealWheelScrollsThePageAndChangesNothingBelowIt) {
    run("<combo-box id='c' type='int' width='60' height='default'><items><i title='One'>1</i>"
        "<i title='Two'>2</i></items></combo-box>" +
        options + "<br/>" + tile("below"));
    // Low enough that the content needs scrolling; otherwise the wheel could have no effect on the
    // page.
    resize(700, 110);
    const wxSpinCtrl& photos = *shownIn<wxSpinCtrl>(page).at(0);
    const auto lists = shownIn<wxComboBox>(page);
    auto& scrolled = dynamic_cast<wxScrolled<wxPanel>&>(*lists.at(0)->GetParent());
    const auto chosen = [&] {
        return wxString() << lists[0]->GetValue() << " " << lists.at(1)->GetValue() << " "
                          << photos.GetValue();
    };
    const wxString before = chosen();
    // The attempt ends when either the page has scrolled or a value has changed, so the comparison
    // after it decides which of the two happened. Each attempt scrolls back to the top first, so
    // that the control is where the pointer goes.
    for (const wxWindow* control : std::vector<const wxWindow*>{lists[0], lists[1], &photos}) {
        // Again and again: the window may still be on its way to its place.
        EXPECT_TRUE(waitUntil([&] {
            scrolled.Scroll(0, 0);
            settle();
            simulator().MouseMove(control->GetScreenPosition() + control->GetSize() - wxPoint(10, 10));
            EXPECT_EQ(std::system("xdotool click 5"), 0);
            settle();
            return scrolled.GetViewStart().y > 0 || chosen() != before;
        }));
        EXPECT_EQ(chosen(), before);
    }
}

TEST_F(StartScript, TheOptionsOfTheProgramAreStoredAtOnce) {
    run("<auto-fill-advanced-registry-options/>");
    const auto orders = shownIn<wxRadioButton>(page);
    EXPECT_TRUE(orders.at(0)->GetValue());
    send(*orders.at(1), wxEVT_RADIOBUTTON);
    EXPECT_EQ(settings.getStartTabSortType(), int(PhotoSortOrder::byName));
    send(*orders[0], wxEVT_RADIOBUTTON);
    EXPECT_EQ(settings.getStartTabSortType(), int(PhotoSortOrder::byDate));
    // The two boxes are clicked in turn and checked between the clicks. In the first round the
    // captions are on and the adjusting is still off; in the second the captions are off again and
    // the adjusting is on from the click before.
    for (const bool on : {true, false}) {
        click(page, "use the filename as the photo captions");
        EXPECT_EQ(settings.getUseFilenameAsCaption(), on);
        EXPECT_EQ(settings.getACCApplyToNewPhotos(), !on);
        click(page, "automatically adjust the colour and exposure of all photos");
    }
}

TEST_F(StartScript, WithoutAStyleThatFitsItGoesOnElsewhere) {
    wxString model = tile("style");
    // Matches the end of the opening and of the closing tag, so both are renamed at once.
    model.Replace("button>", "style-button>");
    const wxString styles = "<text-style id='tileName' font='Arial' size='9' colour='0'/>" + tile("before") +
                            "<generate-preview-buttons skipShape='t'>" + model + "<onNoStyle>" +
                            tile("instead") + "</onNoStyle></generate-preview-buttons>" + tile("after");
    run(styles);
    click(page, "Linen");
    EXPECT_EQ(engine.getString("stylePathSQ"), "pkg://Linen/Linen_SQ.qbk");
    // The tiles before and after, and four previews made from the model.
    EXPECT_EQ(shownIn<FaceButton>(page).size(), 6u);

    setWindowDocument(DocType::Base::docType("Diary", {}, PhotoSortOrder::none)->createDocument());
    run(styles);
    // Without a style the alternative takes over the whole page: the tile before is gone again and
    // the one after is never made.
    EXPECT_EQ(shownIn<FaceButton>(page).size(), 1u);
    EXPECT_TRUE(findLabel(page, "instead"));
}

// What the left panel does with a package that arrives while the program runs.
#include <wx/cmdproc.h>
#include <wx/ffile.h>
#include <wx/log.h>

#include <filesystem>

#include "app/controller/testwindow.h"
#include "app/dialogs/controls.h"
#include "app/layout/canvaspanel.h"
#include "app/layout/draggeditems.h"
#include "app/library/library.h"
#include "app/panels/backgroundpanel.h"
#include "app/panels/embellishments/embellishmentdisplay.h"
#include "app/panels/embellishments/embellishmentpanel.h"
#include "app/panels/frames/framedisplay.h"
#include "app/panels/frames/framepanel.h"
#include "app/panels/layoutpanel.h"
#include "app/panels/leftpanel.h"
#include "app/panels/templates/grid.h"
#include "app/panels/templates/panel.h"
#include "app/widgets/combobox.h"
#include "app/widgets/commandid.h"
#include "engine/editing/editedspread.h"
#include "engine/media/packagewriter.h"
#include "engine/newproject/styles.h"
#include "engine/online/installindex.h"
#include "engine/settings/programenvironment.h"
#include "engine/templates/layouts.h"
#include "engine/templates/quickbook.h"
#include "support/modaldialogs.h"
#include "support/photos.h"

using namespace Ov;

namespace {

// The one place for a picture in the test layout. A photo that takes on the layout has to end up
// here.
const OvRect place(20, 20, 90, 60);

/// One of each kind, and three that are damaged: "Torn.qmt", "Torn_LS.qbk" and "Lost_LS.qbk".
wxString writeFreshPackage() {
    // The two "Torn" files are written below with three meaningless bytes, while "Lost_LS.qbk" is
    // listed here but never written.
    const std::string meta = R"(<package><name>Fresh</name><version>1</version>
        <displayName>Fresh</displayName><productType>standard</productType><items>
        <background path="01_bkg.jpg"/>
        <image path="dot.jpg" category="Mixed"/>
        <frame path="Edge" innerRect="30,30,120,90" outerRect="0,0,180,150" category="Mixed"/>
        <template path="Torn.qmt" docType="Photobook" category="Fresh"/>
        <template path="One.qft" category="Fresh"/>
        <template path="Other.qft" category="Mixed" sortOrder="-1"/>
        <quickBook path="Torn_LS.qbk" docType="Diary" label="Torn"/>
        <quickBook path="Lost_LS.qbk" docType="Photobook" label="Lost"/>
        <pack path="Pack"><item path="dot.jpg"/><item path="Edge"/><item path="Other.qft"/></pack>
        </items></package>)";
    Template::Doc layout = makeTemplate({place});
    layout.name = wxGetHomeDir() + "/One.qft";
    layout.save();
    // The layout is read back as raw bytes, so that the package holds just what save() writes.
    // Both .qft entries get the same contents.
    wxFFile file(layout.name, "rb");
    std::vector<uint8_t> saved(file.Length());
    file.Read(saved.data(), saved.size());

    const wxString path = wxGetHomeDir() + "/downloaded";
    Media::PackageWriter writer(path);
    writer.add("meta.xml", {meta.begin(), meta.end()});
    // The size matches the outerRect of the frame above, which ends at 180, 150.
    for (const char* name : {"01_bkg.jpg", "dot.jpg", "Edge/frame"})
        writer.add(name, photos::makeJpeg({.width = 180, .height = 150}));
    for (const char* name : {"One.qft", "Other.qft"}) writer.add(name, saved);
    for (const char* name : {"Torn.qmt", "Torn_LS.qbk"}) writer.add(name, {1, 2, 3});
    writer.finish();
    return path;
}

class InstalledContent : public WindowTest {
protected:
    void SetUp() override {
        ProgramEnvironment::getInstance().createFolders();
        namespace fs = std::filesystem;
        const fs::path own = (wxGetHomeDir() + "/program").utf8_string();
        // Removes what an earlier test has installed here. The usual packages are linked and not
        // copied, and the new one goes into this folder instead of the usual one.
        fs::remove_all(own);
        fs::create_directories(own / "Packages");
        for (const auto& package : fs::directory_iterator((m_usualFolder + "/Packages").utf8_string()))
            fs::create_symlink(package, own / "Packages" / package.path().filename());
        useFolder(own.string());
        open(3);
        // Gives the frame and the layout that are dropped later a picture to act on.
        page().addObject(OvPicture("pkg://StartTabGraphics/dummy.jpg", 120, false));
        m_frame->onProjectReplaced();

        ModalDialogs dialogs;
        dialogs.answer(wxID_OK);
        ASSERT_TRUE(appendToInstallIndex({{writeFreshPackage(), "Fresh.qpk"}}));
        m_frame->startHotPackInstall(false);
        // The installation runs on after the call. Its message tells that it is over, and must
        // come while the local dialogs object still exists.
        ASSERT_TRUE(waitUntil([&] { return !dialogs.messages.empty(); }));
    }
    void TearDown() override {
        // The window goes first, while the packages that it shows are still there.
        WindowTest::TearDown();
        useFolder(m_usualFolder);
    }
    static void useFolder(const wxString& folder) {
        ProgramEnvironment::getInstance().setDir(ProgramEnvironment::Folder::Data, folder);
        // The store has to look again, or it would go on listing the packages of the folder
        // before.
        Media::Store::instance().rescanPackages();
    }
    LeftPanel& panel() const { return *m_frame->getLeftPanel(); }
    static OvPage& page() { return windowDocument()->getPage(1); }
    int countCells(int tab, PanelGrid& grid) {
        choose(*m_frame, tab);
        // A grid fills up bit by bit, so an earlier count could be too low.
        EXPECT_TRUE(waitUntil([&] { return !grid.isFilling(); }));
        return grid.getItemCount();
    }

    // Keeps wxWidgets from logging for as long as the fixture lives; the damaged files are there
    // on purpose.
    const wxLogNull m_quiet;
    // Read while the fixture is constructed, before SetUp() changes the folder, so that TearDown()
    // can restore it.
    const wxString m_usualFolder = ProgramEnvironment::getInstance().getDataDir();
};

TEST_F(InstalledContent, EveryTabShowsWhatIsNewAndLeavesOutWhatIsDamaged) {
    for (const int box : std::initializer_list<int>{BackgroundPanel::filter, FramePanel::category,
                                                    EmbellishmentPanel::search, Template::Panel::category})
        EXPECT_EQ(control<ComboBox>(panel(), box).GetValue(), "Fresh") << box;
    EXPECT_EQ(panel().getBackgroundPanel()->getLibrary()->getThumbs().getCellCount(), 1);
    EXPECT_EQ(countCells(CommandId::framesTab, *panel().getFramePanel()->getGrid()), 3);
    EXPECT_EQ(countCells(CommandId::embellishmentsTab, *panel().getEmbellishmentPanel()->getGrid()), 2);
    // Just "One.qft" is counted: "Torn.qmt" cannot be read, and "Other.qft" is in the category
    // Mixed.
    EXPECT_EQ(countCells(CommandId::layoutsTab, *panel().getLayoutPanel()->getTemplatePanel()->getGrid()), 1);

    for (const auto list : {StartTab::listStyles, StartTab::listStyleGroups}) {
        const auto styles = list(TestBook());
        // Neither damaged quick book may add a style, whether its file is unreadable or absent.
        EXPECT_EQ(styles.size(), 4u);
        for (const StartTab::Style& style : styles) EXPECT_NE(style[0]->reference().package, "Fresh");
    }
    EXPECT_FALSE(QuickBook::of(*Media::Store::instance().getQuickBookItem("pkg://Fresh/Torn_LS.qbk")));
}

TEST_F(InstalledContent, APacksFrameAndTemplateAreDrawnAndDroppedAsWhatTheyAre) {
    send(*panel().FindWindow(EmbellishmentPanel::types), wxEVT_BUTTON);
    panel().getEmbellishmentPanel()->selectEntry("Mixed");
    PanelGrid& grid = *panel().getEmbellishmentPanel()->getGrid();
    // The image, the frame and the layout of the category Mixed.
    ASSERT_EQ(countCells(CommandId::embellishmentsTab, grid), 3);
    // A second colour proves that something was drawn, as an empty cell would have one. Counting
    // stops early, since the exact number does not matter.
    for (int cell = 0; cell < 3; ++cell)
        EXPECT_GT(grid.getBitmap(cell).ConvertToImage().CountColours(2), 1u) << cell;

    DroppedItemList items;
    const auto dropAlso = [&](const wxString& path) {
        // The list is shared by the three drops, and each adds its item just before it drops.
        items.add(Media::Store::instance().getItemByText("pkg://Fresh/" + path));
        dropMediaItems(items, {m_frame->getCanvasPanel()->getSpread(), 1, {50, 50}, 0});
    };
    dropAlso("dot.jpg");
    dropAlso("Edge");
    EXPECT_EQ(page().getObject(0)->getFrameType(), FrameType("pkg://Fresh/Edge"));
    dropAlso("Other.qft");
    // The picture has moved into the layout's place, so the template was applied and not added as
    // an object.
    EXPECT_TRUE(isNear(page().getObject(0)->getFramedRect(), place));
    EXPECT_EQ(page().getObjectCount(), 2);
    // Three drops make three commands, so each one can be undone in a single step.
    EXPECT_EQ(windowDocument()->getCommandProcessor().GetCommands().size(), 3u);
}

}  // namespace

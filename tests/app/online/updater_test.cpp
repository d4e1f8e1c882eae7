/*
 * Runs the updater panel, downloads, package installation, branding and quick help in a real
 * window against the lab's server. A test puts files under www or tells the lab how to reply,
 * queues answers for the dialogs in the order in which they will come, and then follows a link or
 * chooses a command. The outcome is read from the page's text, the messages shown, the files
 * installed and the requests that the lab has noted. A reply of SILENT leaves a request hanging,
 * which gives time to cancel or overtake it.
 */
#include <wx/checkbox.h>
#include <wx/statbmp.h>
#include <zlib.h>

#include "app/dialogs/custombrandingpreviewwindow.h"
#include "app/online/htmlpanel.h"
#include "app/online/htmlrenderer.h"
#include "app/online/onlinewindow.h"
#include "app/online/packagechoicedialog.h"
#include "app/online/packageoffers.h"
#include "app/online/quickhelppanel.h"
#include "app/online/updatecheckdialog.h"
#include "app/widgets/commandid.h"
#include "engine/core/privatetempfolder.h"
#include "engine/media/store.h"
#include "engine/platform/screenfigures.h"
#include "support/photos.h"

using namespace Ov;
using testing::ElementsAre;

namespace {

std::string repeat(const std::string& text, int count) {
    std::string all;
    while (count-- > 0) all += text;
    return all;
}

/// With a bit for each pixel, which compress to nearly nothing.
std::string makeWhitePng(uint32_t width, uint32_t height) {
    // PNG stores its numbers with the highest byte first.
    const auto number = [](uint32_t value) {
        return std::string{char(value >> 24), char(value >> 16), char(value >> 8), char(value)};
    };
    // The content begins with the four letters of the chunk's type. They count for the checksum
    // but not for the length, hence the minus 4.
    const auto chunk = [&](std::string content) {
        const auto checksum = crc32(0, reinterpret_cast<const Bytef*>(content.data()), uInt(content.size()));
        return number(uint32_t(content.size() - 4)) + content + number(uint32_t(checksum));
    };
    // A row is a filter byte of 0 and then one bit a pixel, rounded up to whole bytes: a width of
    // 100 takes (100 + 7) / 8 = 13 bytes and 14 with the filter.
    const std::string row = std::string(1, '\0') + std::string((width + 7) / 8, '\xFF');
    const std::string pixels = repeat(row, int(height));
    // The buffer has room for the worst case; compress() then sets length to what it really used,
    // and the rest is cut off.
    std::string packed(compressBound(pixels.size()), '\0');
    uLongf length = packed.size();
    compress(reinterpret_cast<Bytef*>(packed.data()), &length, reinterpret_cast<const Bytef*>(pixels.data()),
             pixels.size());
    packed.resize(length);
    // The last five bytes of the header mean one bit a pixel in grey without interlacing. Their
    // count is given because a plain C string would end at the first zero.
    return "\x89PNG\r\n\x1A\n" +
           chunk("IHDR" + number(width) + number(height) + std::string("\1\0\0\0\0", 5)) +
           chunk("IDAT" + packed) + chunk("IEND");
}

class UpdaterTest : public OnlineWindowTest {
protected:
    // In place before any window is opened, since opening loads this page.
    UpdaterTest() { serve("updater.html", "<p>Start page</p>"); }

    void serve(const wxString& name, const wxString& page) {
        writeFile(lab.path("www/" + name), page.utf8_string());
    }
    void servePackage(const std::string& name) {
        writePackage(lab.path("www/" + name + ".qpk"), name, 1, photos::makeJpeg({}));
    }
    // A package counts as installed once its picture can be found in the store, under the file
    // name that servePackage's package has.
    static bool isInstalled(const wxString& name) {
        return Media::Store::instance().hasItem("pkg://" + name + "/paper.jpg");
    }

    HtmlPanel& updater() const { return *rightPanel().getUpdater(); }
    static wxHtmlWindow& viewOf(wxWindow& panel) {
        return dynamic_cast<wxHtmlWindow&>(*panel.FindWindow("htmlWindow"));
    }
    // The text alone isn't enough: the view must be visible as well, so a page that is hidden
    // behind something else doesn't count.
    bool comesToShow(const wxString& text) const {
        wxHtmlWindow& view = viewOf(updater());
        return waitUntil([&] { return view.IsShown() && view.ToText().Contains(text); });
    }
    void openAtStartPage() {
        open();
        ASSERT_TRUE(comesToShow("Start page"));
        // Reading the list of requests also empties it, so later checks see what was asked for
        // after the start page.
        lab.tell("asked");
    }
    void waitUntilAskedFor(const wxString& name) {
        // Each poll takes the noted requests out of the list, so other names that came by then
        // can't be checked afterwards.
        ASSERT_TRUE(waitUntil([&] { return wxString(lab.tell("asked")).Contains(name); }));
    }
    /// Lets a dialog that ends by itself run.
    void letDownloadRun() {
        // It uses up one place in the queue; without it the next prepared answer would go to the
        // download's dialog.
        dialogs.use([](wxDialog&) {});
    }
};

}  // namespace

TEST_F(UpdaterTest, WithoutAServerItWelcomesAndCommandsSaySo) {
    // Comes before open(), as the window asks for its start page right away.
    disconnect();
    open();
    EXPECT_EQ(rightPanel().getCurrentTab(), CommandId::updaterTab);
    EXPECT_TRUE(comesToShow("Welcome to Orvela"));
    // The check that the program starts by itself has no answer prepared, so it must stay quiet;
    // the three commands that the user chooses get one each.
    frame->startUpdateCheck();
    for (const int command : {CommandId::checkForUpdates, CommandId::getPrice, CommandId::companyWebsite}) {
        dialogs.answer(wxID_OK);
        choose(*frame, command);
    }
    EXPECT_THAT(dialogs.messages, testing::Each("This copy of Orvela is not connected to a server."));
}

TEST_F(UpdaterTest, APageKeepsItsQuotesAndComesWithoutAMissingPicture) {
    photos::save(lab.path("www/sea.jpg"), photos::makeJpeg({.width = 60, .height = 333}));
    // One picture exists, one is missing on the server, and /dev/zero would yield bytes without
    // end if it were opened as a file. The page has to appear with its text whole in spite of the
    // last two.
    serve("updater.html", wxString::FromUTF8("<img src=\"" + lab.https("sea.jpg").utf8_string() +
                                             "\"> It's \"süß\"\r\n<img src='") +
                              lab.http("gone.png") + "'><img src=\"/dev/zero\"> The end");
    open();
    ASSERT_TRUE(comesToShow("The end"));
    EXPECT_THAT(viewOf(updater()).ToText(), Says(wxString::FromUTF8("It's \"süß\"")));
    // The text is far lower than 333, so this height shows that sea.jpg was really laid out.
    EXPECT_GE(viewOf(updater()).GetInternalRepresentation()->GetHeight(), 333);

    // Drops the requests of the first page, which included sea.jpg. The second page shows the same
    // picture, and the program must not ask for it again.
    lab.tell("asked");
    serve("updater.html", "<img src='" + lab.https("sea.jpg") + "'> Again");
    updater().reload();
    ASSERT_TRUE(comesToShow("Again"));
    EXPECT_THAT(lab.tell("asked"), Not(Says("sea.jpg")));
}

TEST_F(UpdaterTest, AFailedPageOffersToReload) {
    lab.tell("reply /updater.html 503 busy");
    open();
    ASSERT_TRUE(comesToShow("Reload"));
    // Without a status the lab goes back to the served file, so the same address now works.
    lab.tell("reply /updater.html");
    updater().followLink("start", "reload");
    EXPECT_TRUE(comesToShow("Start page"));
}

TEST_F(UpdaterTest, APageThatWouldEndTheProgramCountsAsFailed) {
    // A parser that calls itself for each element would go 40000 levels deep here and could run
    // out of stack. Such a page gets the offer to reload, like one that didn't arrive.
    serve("updater.html", repeat("<div>", 40000) + "x" + repeat("</div>", 40000));
    open();
    EXPECT_TRUE(comesToShow("Reload"));
}

TEST_F(UpdaterTest, APictureThatWouldFillTheMemoryIsLeftOut) {
    writeFile(lab.path("www/small.png"), makeWhitePng(100, 700));
    // Packed it is tiny, but 8000 by 6000 are 48 million pixels, or 144 MB at three bytes each.
    writeFile(lab.path("www/huge.png"), makeWhitePng(8000, 6000));
    serve("updater.html",
          "<img src='" + lab.http("huge.png") + "'><br><img src='" + lab.http("small.png") + "'><br>The end");
    open();
    ASSERT_TRUE(comesToShow("The end"));
    const int height = viewOf(updater()).GetInternalRepresentation()->GetHeight();
    // At least 700 means that the small picture is there; less than 6000 means that the huge one
    // is not.
    EXPECT_GE(height, 700);
    EXPECT_LT(height, 6000);
}

TEST_F(UpdaterTest, TheLatestLinkWinsOverOneThatHangs) {
    openAtStartPage();
    lab.tell("reply /slow.html 200 SILENT");
    serve("quick.html", "Quick page");
    updater().followLink("slow.html", "");
    // The link has to be under way before the next ones are followed, otherwise nothing would hang
    // that they could overtake.
    waitUntilAskedFor("slow.html");
    EXPECT_TRUE(waitUntil([&] { return updater().isLoading(); }));
    // Two links follow at once, so the last must win over one that has hardly begun as well as
    // over the hanging one.
    updater().followLink("updater.html", "");
    updater().followLink("quick.html", "");
    EXPECT_TRUE(comesToShow("Quick page"));
}

TEST_F(UpdaterTest, APackageThatALinkOffersIsInstalled) {
    openAtStartPage();
    servePackage("Linked");
    dialogs.answer(wxID_OK);
    // The query behind the question mark belongs to the address but must not get in the way of
    // recognising the package.
    updater().followLink("Linked.qpk?from=page", "download");
    ASSERT_TRUE(waitForMessages(1));
    EXPECT_TRUE(isInstalled("Linked"));
    waitUntilAskedFor("Linked-1-");
}

TEST_F(UpdaterTest, APackageThatArrivesBehindADialogWaitsForItsEnd) {
    openAtStartPage();
    servePackage("Late");
    // The download ends while this dialog is open. Events are run once more to give an early
    // installation its chance, and the package must still be missing before EndModal.
    dialogs.use([&](wxDialog& dialog) {
        updater().followLink("Late.qpk", "download");
        EXPECT_TRUE(waitUntil([] { return !HtmlRenderer::isDownloadInProgress(); }));
        settle();
        EXPECT_FALSE(isInstalled("Late"));
        dialog.EndModal(wxID_OK);
    });
    dialogs.answer(wxID_OK);
    // The dialog is opened from an event in a running loop, as in the program; the loop is left
    // once the dialog has ended, and the installation's message is waited for after that.
    wxEventLoop mainLoop;
    frame->CallAfter([&] {
        wxDialog(frame, wxID_ANY, "At work").ShowModal();
        mainLoop.ScheduleExit();
    });
    mainLoop.Run();
    ASSERT_TRUE(waitForMessages(1));
    EXPECT_TRUE(isInstalled("Late"));
}

TEST_F(UpdaterTest, ABrandingIsImportedUnlessItIsNone) {
    openAtStartPage();
    const wxString file = scratch("studio.qbr"), installed = lab.programFolder() + "/res0.zip";
    const std::string before = readFile(installed);
    // A proper zip, but its config.dat lacks the line that marks a branding. It is refused with a
    // message, and the installed file stays as it was, byte for byte.
    writeZip(file, {{"config.dat", "passwordLength = \"3\"\n"}});
    dialogs.chooseFile(file);
    dialogs.answer(wxID_OK);
    choose(*frame, CommandId::importBranding);
    EXPECT_EQ(readFile(installed), before);

    // This one has the mark and the pictures, which are JPEG data under .png names. It is
    // installed as an exact copy.
    std::map<wxString, std::string> entries{{"config.dat", "ORVELA-CUSTOM-BRANDING-1"}};
    const std::vector<uint8_t> picture = photos::makeJpeg({});
    for (const char* name :
         {"cover-centre-back.png", "cover-flap-front.png", "cover-flap-back.png", "preview.png"})
        entries[name] = {picture.begin(), picture.end()};
    writeZip(file, entries);
    const std::string imported = readFile(file);
    bool isShown = false;
    dialogs.chooseFile(file);
    dialogs.answer(wxID_OK);
    // Third in the queue: after the file is chosen and the message confirmed, a window opens that
    // shows the branding.
    dialogs.run([&] { isShown = true; });
    choose(*frame, CommandId::importBranding);
    ASSERT_TRUE(waitUntil([&] { return isShown; }));
    EXPECT_TRUE(readFile(installed) == imported);
    EXPECT_TRUE(settings.getHasCustomLogo());
    EXPECT_THAT(dialogs.messages,
                ElementsAre(Says("not a valid branding file"), Says("successfully installed")));
}

TEST_F(UpdaterTest, ABrandingsLogosAreSharpOnAFineScreenAndNoSmaller) {
    lab.configure("hasCustomLogo", "true");
    const auto firstLogo = [](int scale) {
        // The figures hold for the whole process and are read as the window is built, so the scale
        // is set before and put back right after.
        ScreenFigures::set({.profilePath = {}, .iconScale = scale});
        const CustomBrandingPreviewWindow window(nullptr, "Photobook", *wxWHITE);
        ScreenFigures::set({});
        return dynamic_cast<wxStaticBitmap&>(*window.FindWindow(wxStaticBitmapNameStr)).GetBitmap();
    };
    const wxBitmap plain = firstLogo(1), fine = firstLogo(2);
    // The logical width is what the logo takes up in the window and stays equal; at scale 2 it is
    // drawn with twice the pixels.
    EXPECT_EQ(fine.GetLogicalWidth(), plain.GetLogicalWidth());
    EXPECT_EQ(fine.GetWidth(), 2 * plain.GetWidth());
}

TEST_F(UpdaterTest, ADownloadKeepsTheProgramOpenAndItsCancelDoesNotEndIt) {
    openAtStartPage();
    // The download can't finish by itself, so it is surely still running when the window is asked
    // to close. Closing is refused with a message, and cancelling the download afterwards must not
    // carry out the close.
    lab.tell("reply /new.exe 200 SILENT");
    updater().followLink("new.exe", "download");
    waitUntilAskedFor("new.exe");
    dialogs.answer(wxID_OK);
    EXPECT_FALSE(frame->Close());
    press(updater(), wxID_CANCEL);
    ASSERT_TRUE(waitUntil([] { return !HtmlRenderer::isDownloadInProgress(); }));
    EXPECT_TRUE(comesToShow("Start page"));

    lab.tell("reply /new.exe 500 sorry");
    frame->CaptureMouse();  // a drag comes to its end first
    updater().followLink("new.exe", "download");
    ASSERT_TRUE(waitUntil([] { return !HtmlRenderer::isDownloadInProgress(); }));
    settle();
    // Queued only now, with the mouse still captured: a message that came during the drag would
    // have found no answer. It appears after the release.
    dialogs.answer(wxID_OK);
    frame->ReleaseMouse();
    ASSERT_TRUE(waitUntil([&] { return settle(), dialogs.messages.size() == 2; }));
    EXPECT_THAT(dialogs.messages, ElementsAre(Says("download is in progress"), Says("(0x500)")));
    settle();
    EXPECT_TRUE(frame);
}

TEST_F(UpdaterTest, AnAcceptedUpdateIsFetchedUnderItsNameAndTheProgramEnds) {
    openAtStartPage();
    serve("Orvela 9.exe", "#!/bin/sh");
    // The address has %20 where the file on disk has a space, and the received file must have the
    // space too.
    lab.tell("reply /version 200 NEEDS_UPDATE\n<a target=download href='" + lab.http("Orvela%209.exe") +
             "'>New</a>");
    settings.setString("/LastUpdateCheck", "");
    dialogs.answer(UpdateCheckDialog::updateNowId);
    dialogs.answer(wxID_OK);
    frame->startUpdateCheck();
    // The reference empties itself when the window is destroyed, which is how the end of the
    // program shows.
    ASSERT_TRUE(waitUntil([&] { return settle(), !frame; }));
    std::vector<wxString> found;
    for (const auto& entry :
         std::filesystem::recursive_directory_iterator(privateTempFolder().utf8_string())) {
        // Other files may lie in the private folder; downloads are in folders of their own whose
        // names begin with received-.
        if (!entry.path().parent_path().filename().string().starts_with("received-")) continue;
        found.push_back(entry.path().string());
        EXPECT_EQ(entry.path().filename(), "Orvela 9.exe");
        // The file is left for the user, without permission to run, and the message says where it
        // lies.
        EXPECT_FALSE(wxIsExecutable(entry.path().string()));
    }
    ASSERT_EQ(found.size(), 1u);
    EXPECT_THAT(dialogs.messages, ElementsAre(AllOf(Says("Orvela 9.exe"), Says(wxPathOnly(found.front())))));
    wxRemoveFile(found.front());
}

TEST_F(UpdaterTest, TheCheckThatTheUserAsksForIsAnsweredOrCanBeCancelled) {
    openAtStartPage();
    lab.tell("reply /version 200 NO_UPDATES");
    // Two dialogs come in turn: the one that waits for the server, which ends by itself, and the
    // message with the result.
    letDownloadRun();
    dialogs.answer(wxID_OK);
    choose(*frame, CommandId::checkForUpdates);
    lab.tell("reply /version 200 SILENT");
    // This time the waiting box would stay open for good, so it is cancelled. No second message
    // may follow.
    dialogs.use([](wxDialog& box) { press(box, wxID_CANCEL); });
    choose(*frame, CommandId::checkForUpdates);
    EXPECT_THAT(dialogs.messages, ElementsAre(Says("latest version")));
}

TEST_F(UpdaterTest, MissingPackagesAreOfferedUntilTheyAreInPlace) {
    openAtStartPage();
    servePackage("Sun & Sea");
    serve("Broken.qpk", "no package");
    // The answers in order: the offer, the download, a message for the package that the server
    // lacks and one for the file that is no package. The offer then returns with the two that are
    // still missing, and the user goes on without them.
    dialogs.answer(PackageChoiceDialog::downloadId);
    letDownloadRun();
    dialogs.answer(wxID_OK);
    dialogs.answer(wxID_OK);
    dialogs.use([](wxDialog& dialog) {
        EXPECT_THAT(dynamic_cast<PackageChoiceDialog&>(dialog).getSelected(),
                    ElementsAre("Broken", "Unknown"));
        press(dialog, PackageChoiceDialog::doWithoutId);
    });
    EXPECT_TRUE(frame->offerMissingPackages({"Broken", "Sun & Sea", "Unknown"}));
    EXPECT_TRUE(isInstalled("Sun & Sea"));
    EXPECT_THAT(dialogs.messages,
                ElementsAre("There is no Unknown.qpk", Says("failed to install correctly:\nBroken")));
}

TEST_F(UpdaterTest, TheOfferComesAgainWithNothingTickedOrNoServerAndEndsWithACancel) {
    openAtStartPage();
    const auto tickAndDownload = [](bool tick) {
        return [tick](wxDialog& dialog) {
            dynamic_cast<wxCheckBox&>(*dialog.FindWindow(22222)).SetValue(tick);
            press(dialog, PackageChoiceDialog::downloadId);
        };
    };
    // With nothing ticked, a message asks for a choice and the offer comes again. Ticked, the
    // download begins and hangs until it is cancelled, and the whole offer then ends with false.
    lab.tell("reply /package 200 SILENT");
    dialogs.use(tickAndDownload(false));
    dialogs.answer(wxID_OK);
    dialogs.use(tickAndDownload(true));
    dialogs.use([](wxDialog& download) { press(download, wxID_CANCEL); });
    EXPECT_FALSE(frame->offerPackageUpdates({"Moon"}));

    // Without a server the download leads to a message and back to the offer; continuing without
    // the packages gives true.
    disconnect();
    dialogs.answer(PackageChoiceDialog::downloadId);
    dialogs.answer(wxID_OK);
    dialogs.answer(PackageChoiceDialog::continueId);
    EXPECT_TRUE(frame->offerPackageUpdates({"Moon"}));
    EXPECT_THAT(dialogs.messages,
                ElementsAre(Says("Select the packages"), Says("not connected to a server")));
}

TEST_F(UpdaterTest, PackagesOfAnEarlierVersionAreInstalledAtTheStart) {
    servePackage("Earlier");
    const wxString list = lab.programFolder() + "/preinstalled.log";
    // The package is listed twice with Windows line ends, yet the queue has room for a single
    // download.
    writeFile(list, "Earlier\r\nEarlier\r\n");
    dialogs.answer(wxID_OK);
    dialogs.answer(PackageChoiceDialog::downloadId);
    letDownloadRun();
    dialogs.answer(wxID_OK);
    installPreinstalledPackages();
    EXPECT_TRUE(wxFileExists(lab.programFolder() + "/Packages/Earlier.qpk"));
    // The list is gone once it has been dealt with, so the next start won't offer the same
    // packages again.
    EXPECT_FALSE(wxFileExists(list));
}

TEST_F(UpdaterTest, QuickHelpFollowsTheStep) {
    openAtStartPage();
    frame->showQuickHelp(0);
    rightPanel().setActiveTab(CommandId::quickHelpTab);
    // Fetched once and read after each change, so the steps have to appear in this same view.
    wxHtmlWindow& view = viewOf(*rightPanel().getQuickHelp());
    EXPECT_THAT(view.ToText(), Says("Sort your photos"));
    frame->setActiveTab(MainTab::layout);
    rightPanel().setActiveTab(CommandId::quickHelpTab);
    EXPECT_THAT(view.ToText(), Says("Lay out your pages"));
    frame->showQuickHelp(3);
    frame->showQuickHelp(4);
    EXPECT_THAT(view.ToText(), Says("Finish and order"));
}

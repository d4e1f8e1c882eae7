// The photos lie on a network folder that drops out. Nobody can tell whether it will ever answer.
#include "support/hangingdisk.h"

#include <wx/scopeguard.h>

#include "app/controller/testwindow.h"
#include "app/dialogs/checks/photolocationdialog.h"
#include "app/library/library.h"
#include "app/library/librarypanel.h"
#include "engine/library/thumblist.h"
#include "engine/media/patientdisk.h"
#include "engine/media/photofiles.h"
#include "engine/settings/appsettings.h"
#include "support/modaldialogs.h"
#include "support/photos.h"
#include "support/photosinfolder.h"

using namespace Ov;

namespace {

constexpr long aMoment = 5000;  // half of what the program would wait

// Eight of the forty photos are placed, one on each page. The folder can be read normally until a
// test creates a HangingDisk for it.
class HangingDiskTest : public WindowTest {
protected:
    void SetUp() override {
        open(8);
        for (int page = 1; page <= 8; ++page)
            addLibraryPicture(windowDocument()->getPage(page), photo(page), false);
    }
    // Numbers start at 0 and are filled up to four digits: photo(7) is "/0007.jpg".
    ImageReference photo(int number) const {
        return ImageReference("file://" + m_photos.path + wxString::Format("/%04d.jpg", number));
    }

    static constexpr int photoCount = 40;
    PhotosInFolder m_photos{photoCount};
};

}  // namespace

TEST_F(HangingDiskTest, PagesCanBeTurnedAndTheProgramIsComeBackTo) {
    m_frame->allowPageChecks();
    m_frame->goToPage(1);
    settle();
    // Created only after page 1 has settled, so the first page is loaded from a disk that answers.
    const HangingDisk disk(m_photos.path.utf8_string());
    const wxStopWatch watch;
    for (const int page : {2, 4, 6}) {
        m_frame->goToPage(page);
        settle();
        repaint(*m_frame);
    }
    m_frame->onAppActivated();
    settle();
    EXPECT_LT(watch.Time(), aMoment);
}

TEST_F(HangingDiskTest, PhotosCountAsAwayForWhoCanWaitNoLonger) {
    // The patience is shared by the whole program. The guard keeps the present value and restores
    // it however the test is left.
    wxON_BLOCK_EXIT_SET(Media::diskPatience, Media::diskPatience);
    Media::diskPatience = std::chrono::milliseconds(200);
    const wxString path = photo(0).path;
    const HangingDisk disk(m_photos.path.utf8_string());
    // This first question may use up the 200 milliseconds; the watch starts after it.
    EXPECT_FALSE(Media::findPhotoFile(path).isThere);
    const wxStopWatch watch;
    // If each question waited for itself, eight would take 8 * 200 = 1600 milliseconds.
    for (int i = 0; i < 8; ++i) EXPECT_FALSE(Media::findPhotoFile(photo(i).path).isThere);
    EXPECT_LT(watch.Time(), 200) << "one wait is enough for all";
    disk.comeBack();
    // The folder need not count as present at once when it answers again, so the question is
    // repeated.
    EXPECT_TRUE(waitUntil([&] { return Media::findPhotoFile(path).isThere; }));
}

TEST_F(HangingDiskTest, PhotosOfADiskThatOnlySleptAreNotRemoved) {
    wxON_BLOCK_EXIT_SET(Media::diskPatience, Media::diskPatience);
    Media::diskPatience = std::chrono::milliseconds(200);
    // A second folder, whose only photo really disappears. Page 1 now has two photos, one of each
    // kind.
    const PhotosInFolder gone(1);
    addLibraryPicture(windowDocument()->getPage(1), ImageReference("file://" + gone.path + "/0000.jpg"),
                      false);
    const wxString project = wxFileName::CreateTempFileName("") + ".qbk";
    windowDocument()->saveAs(project);
    // The order matters: the project is saved while everything exists, then one photo is deleted
    // for good, and only then does the other folder stop answering.
    gone.remove();
    const HangingDisk disk(m_photos.path.utf8_string());
    ModalDialogs dialogs;
    dialogs.use([&](wxDialog& dialog) {
        // The disk wakes up while the question is already on the screen, so what was found missing
        // before is out of date when removeAll is chosen.
        disk.comeBack();
        EXPECT_TRUE(waitUntil([&] { return Media::findPhotoFile(photo(1).path).isThere; }));
        dialog.EndModal(PhotoLocationDialog::removeAll);
    });
    ASSERT_TRUE(m_frame->openBook(project, true, false));
    // Page 1 has lost only the photo that was deleted, and the other pages have lost nothing.
    for (int page = 1; page <= 8; ++page) EXPECT_EQ(windowDocument()->getPage(page).getObjectCount(), 1);
}

TEST_F(HangingDiskTest, ItsFolderIsOpenedWhenItIsBack) {
    AppSettings::getInstance().setRecentFolderList(m_photos.path);
    const HangingDisk disk(m_photos.path.utf8_string());
    const wxStopWatch watch;
    Library& library = *m_frame->getLibraryPanel()->getLibrary();
    // Must return without waiting for the folder. The list is filled later, when the disk answers.
    library.setCwd(m_photos.path, false);
    settle();
    EXPECT_LT(watch.Time(), aMoment);
    disk.comeBack();
    EXPECT_TRUE(waitUntil([&] { return library.getThumbs().getCellCount() == photoCount; }));
}

/*
 * Checks that the search for photos and folders gives up on a disk that doesn't answer, without
 * holding up the others and without a thread for each hanging folder. The fixture makes files in a
 * temporary folder, and a HangingDisk then lets one part of it hang until comeBack(). The tests
 * change the global diskPatience: short where a wait has to run out, long where it must not.
 */
#include "engine/media/patientdisk.h"

#include "support/hangingdisk.h"

#include <gmock/gmock.h>
#include <wx/scopeguard.h>

#include <filesystem>
#include <fstream>
#include <future>

#include "engine/media/photofiles.h"
#include "support/patience.h"

using namespace Ov::Media;
namespace fs = std::filesystem;

namespace {

class PatientDisk : public testing::Test {
protected:
    PatientDisk() {
        fs::remove_all(m_folder);
        diskPatience = shortPatience;
    }
    ~PatientDisk() override {
        diskPatience = m_patience;
        fs::remove_all(m_folder);
    }
    /// Two photos in each folder.
    std::vector<wxString> makePhotos(const std::string& disk, int folders) const {
        std::vector<wxString> photos;
        for (int folder = 0; folder < folders; ++folder) {
            const fs::path path = m_folder / disk / std::to_string(folder);
            fs::create_directories(path);
            for (const char* name : {"a.jpg", "b.jpg"}) {
                std::ofstream(path / name) << "photo";
                photos.push_back(wxString::FromUTF8((path / name).string()));
            }
        }
        return photos;
    }
    static size_t countThere(const std::vector<wxString>& photos) {
        return size_t(std::ranges::count_if(findPhotoFiles(photos),
                                            [](const auto& file) { return file.second.isThere; }));
    }
    // Linux lists each thread of the process as one entry in this folder.
    static size_t countThreads() {
        return size_t(std::distance(fs::directory_iterator("/proc/self/task"), fs::directory_iterator()));
    }

    static bool waitFor(const std::function<bool()>& condition) {
        const auto end = std::chrono::steady_clock::now() + std::chrono::milliseconds(patience);
        while (!condition()) {
            if (std::chrono::steady_clock::now() > end) return false;
            std::this_thread::sleep_for(std::chrono::milliseconds(1));
        }
        return true;
    }

    static constexpr auto shortPatience = std::chrono::milliseconds(300);
    // Initialised before the constructor's body runs, so it holds the usual patience and not the
    // short one.
    const std::chrono::milliseconds m_patience = diskPatience;
    const fs::path m_folder = fs::temp_directory_path() / "patientdisk";
};

}  // namespace

TEST_F(PatientDisk, AFolderThatHangsHoldsUpNoOther) {
    for (const int hanging : {1, 300}) {
        SCOPED_TRACE(hanging);
        const auto share = makePhotos("b share", hanging), healthy = makePhotos("a disk", 100),
                   others = makePhotos("c disk", 100);
        std::vector<wxString> all = share;
        // The share comes to lie between the two sound disks, in the list as well as by name, so
        // there are photos to find behind it either way.
        all.insert(all.end(), healthy.begin(), healthy.end());
        all.insert(all.begin(), others.begin(), others.end());
        // With 300 hanging folders, a thread for each would break the limit of 32 more.
        const size_t threads = countThreads();
        const HangingDisk disk((m_folder / "b share").string());
        EXPECT_EQ(countThere(all), healthy.size() + others.size());
        EXPECT_LE(countThreads(), threads + 32);

        diskPatience = std::chrono::milliseconds(patience);
        const auto begin = std::chrono::steady_clock::now();
        // The share has been waited for above already, so now not even one of the longer waits may
        // pass, for 300 folders as for one.
        EXPECT_EQ(countThere(share), 0u);
        EXPECT_LT(std::chrono::steady_clock::now() - begin, diskPatience) << "one wait is enough for all";
        disk.comeBack();
        EXPECT_TRUE(waitFor([&] { return countThere(all) == all.size(); }));
        diskPatience = shortPatience;
    }
}

TEST_F(PatientDisk, FoldersAreAskedForAtOnce) {
    const std::set<wxString> there{wxString::FromUTF8(m_folder.string())};
    std::set<wxString> folders = there;
    for (const wxString& photo : makePhotos("share", 20)) folders.insert(photo.BeforeLast('/'));
    std::set<wxString> asked = folders;
    asked.insert("/nowhere");
    const HangingDisk disk((m_folder / "share").string());
    EXPECT_EQ(findFolders(asked), there);
    disk.comeBack();
    ASSERT_TRUE(waitFor([&] { return findFolders(asked) == folders; }));

    // All 20 folders hang at the same moment only if they are asked for in parallel. findFolders()
    // blocks, hence the thread, and the long patience keeps it from giving up before comeBack().
    diskPatience = std::chrono::milliseconds(patience);
    const HangingDisk again((m_folder / "share").string());
    auto found = std::async(std::launch::async, findFolders, asked);
    EXPECT_TRUE(waitFor([&] { return again.countWaiting() == 20; })) << "each by itself would cost its time";
    again.comeBack();
    EXPECT_EQ(found.get(), folders);
}

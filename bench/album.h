// What the benchmarks of pictures share: photos as cameras take them, in a folder that is gone afterwards.
#pragma once

#include <benchmark/benchmark.h>
#include <sys/wait.h>
#include <unistd.h>
#include <wx/init.h>
#include <wx/log.h>

#include <cstdlib>
#include <filesystem>
#include <string>

#include "engine/image/colourprofilestore.h"
#include "engine/platform/screenfigures.h"
#include "engine/settings/appsettings.h"
#include "engine/work/parallel.h"
#include "support/photos.h"

namespace Ov::album {

constexpr int photoCount = 40;
inline std::string folder;

inline std::string photoPath(int i) {
    return folder + "/" + std::to_string(i) + ".jpg";
}

/// Of 24 megapixels, in Adobe RGB, and some hours old.
inline void takePhotos() {
    const auto adobe = ColourProfileStore::instance().getSharedProfile(ColourProfileStore::adobeRGB);
    const auto time = std::filesystem::file_time_type::clock::now() - std::chrono::hours(5);
    forEachParallel(photoCount, [&](size_t i) {
        const std::string path = photoPath(int(i));
        photos::save(path, photos::makeJpeg({.width = 6000,
                                             .height = 4000,
                                             .seed = unsigned(i),
                                             .dateTaken = "2024:07:31 18:05:09",
                                             .profile = adobe->profileData}));
        std::filesystem::last_write_time(path, time);
    });
}

inline void useScreenInSRGB() {
    const auto sRGB = ColourProfileStore::instance().getSharedProfile(ColourProfileStore::sRGB);
    photos::save(folder + "/screen.icc", sRGB->profileData);
    ScreenFigures figures;
    figures.profilePath = folder + "/screen.icc";
    ScreenFigures::set(figures);
    AppSettings::getInstance().setEnableColourCorrection(true);
}

/// Such as vipsthumbnail (package libvips-tools).
inline void runProgram(const std::string& command) {
    if (std::system(command.c_str()) != 0) std::abort();
}

/// The benchmarks' main function.
inline int runBenchmarks(int argc, char** argv) {
    folder = std::filesystem::temp_directory_path() / ("orvela-photos-" + std::to_string(getpid()));
    std::filesystem::create_directory(folder);
    setenv("HOME", folder.c_str(), 1);  // not the preferences of whoever runs this
    const wxInitializer toolkit;
    const wxLogNull quiet;
    // Another process, so that its memory isn't counted.
    if (const pid_t photographer = fork()) {
        waitpid(photographer, nullptr, 0);
    } else {
        takePhotos();
        _exit(0);
    }
    useScreenInSRGB();
    benchmark::Initialize(&argc, argv);
    benchmark::RunSpecifiedBenchmarks();
    std::filesystem::remove_all(folder);
    return 0;
}

}  // namespace Ov::album

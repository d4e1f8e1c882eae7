// What the benchmarks of pictures share: photos as cameras take them.
#pragma once

#include <benchmark/benchmark.h>

#include <cstdlib>
#include <filesystem>
#include <string>

#include "engine/image/colourprofilestore.h"
#include "engine/platform/screenfigures.h"
#include "engine/settings/appsettings.h"
#include "engine/work/parallel.h"
#include "setup.h"
#include "sidebyside.h"
#include "support/photos.h"

namespace Ov::album {

inline std::string photoPath(int i) {
    return bench::Home::path(std::to_string(i) + ".jpg");
}

/// Of 24 megapixels, and some hours old. Without a profile they are in sRGB. Eight differ; the others are
/// links to them, which does no harm, for the caches know a photo by its name.
inline void takePhotos(int count, const std::vector<uint8_t>& profile = {}, bool someUpright = false) {
    const int different = std::min(count, 8);
    const auto time = std::filesystem::file_time_type::clock::now() - std::chrono::hours(5);
    sidebyside::inOwnProcess([&] {  // whose memory isn't counted
        forEachParallel(different, [&](size_t i) {
            photos::Photo photo{.width = 6000,
                                .height = 4000,
                                .seed = unsigned(i),
                                .dateTaken = "2024:07:31 18:05:09",
                                .profile = profile};
            if (someUpright && i % 3 == 2) std::swap(photo.width, photo.height);
            photos::save(photoPath(int(i)), photos::makeJpeg(photo));
            std::filesystem::last_write_time(photoPath(int(i)), time);
        });
    });
    for (int i = different; i < count; ++i)
        std::filesystem::create_hard_link(photoPath(i % different), photoPath(i));
}

inline void useScreenInSRGB() {
    const auto sRGB = ColourProfileStore::instance().getSharedProfile(ColourProfileStore::sRGB);
    ScreenFigures figures;
    figures.profilePath = bench::Home::path("screen.icc");
    photos::save(*figures.profilePath, sRGB->profileData);
    ScreenFigures::set(figures);
    AppSettings::getInstance().setEnableColourCorrection(true);
}

/// Such as vipsthumbnail (package libvips-tools), which is no reference where it lacks its vector
/// instructions: it then takes 1.4 times as long.
inline void runProgram(const std::string& command) {
    if (std::system(command.c_str()) != 0) std::abort();
}

/// The main function of those that show photos in Adobe RGB on the screen.
inline int runBenchmarks(int argc, char** argv, int photoCount) {
    const bench::Engine engine;
    takePhotos(photoCount,
               ColourProfileStore::instance().getSharedProfile(ColourProfileStore::adobeRGB)->profileData);
    useScreenInSRGB();
    benchmark::Initialize(&argc, argv);
    benchmark::RunSpecifiedBenchmarks();
    return 0;
}

}  // namespace Ov::album

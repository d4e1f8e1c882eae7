// Pictures as cameras make them, for tests and benchmarks: soft and sharp shapes, grain, EXIF data with an
// embedded preview, colour profiles.
#pragma once

#include <wx/file.h>

#include <cstdint>
#include <random>
#include <string>
#include <vector>

#include "engine/image/colourprofile.h"
#include "engine/image/image.h"
#include "engine/image/magickimage.h"
#include "engine/image/pixeleffects.h"
#include "engine/image/resample.h"

namespace Ov::photos {

struct Photo {
    int width = 600;
    int height = 400;
    unsigned seed = 1;
    int quality = 92;
    std::string dateTaken{};         // "2024:07:31 18:05:09"; without date, turn and preview no EXIF data
    int orientation = 0;             // 1 to 8
    std::vector<uint8_t> preview{};  // a JPEG
    std::vector<uint8_t> profile{};  // ICC
    bool isAdobeRgb = false;         // as cameras say it, without a profile
};

/// Sky, hills and things with edges, under the grain of a sensor. The same seed gives the same picture.
inline Image draw(int width, int height, unsigned seed = 1) {
    std::mt19937 random(seed);
    const auto upTo = [&](int limit) { return int(random() % unsigned(limit)); };
    Image rough(12, 8);
    for (int y = 0; y < 8; ++y) {
        const int light = 230 - 20 * y;
        for (int x = 0; x < 12; ++x) {
            rough.setPixel(x, y, uint8_t(light - 30 + upTo(40)), uint8_t(light - 25 + upTo(40)),
                           uint8_t(light - 40 * (y > 3) - upTo(30)));
        }
    }
    Image photo = resample(rough, width, height);
    for (int i = 0; i < 40; ++i) {
        const int size = std::max(2, std::min(width, height) / (4 + upTo(12)));
        Image thing(size, size);
        thing.fill(OvColour(uint8_t(upTo(256)), uint8_t(upTo(256)), uint8_t(upTo(256))));
        photo.drawImage(thing, upTo(width), upTo(height));
    }
    uint32_t noise = seed * 2654435761u + 1;
    for (int i = 0; i < width * height; ++i) {
        noise = noise * 1664525u + 1013904223u;
        // the sum of two dice is nearly what a sensor adds
        const int grain = int(noise >> 28) + int((noise >> 24) & 15) - 15;
        const uint32_t pixel = photo.pixels()[i];
        int red = redOf(pixel) + grain, green = greenOf(pixel) + grain, blue = blueOf(pixel) + grain;
        clampChannels(red, green, blue);
        photo.pixels()[i] = makePixel(red, green, blue, 255);
    }
    return photo;
}

/// The block that cameras put at the start of a JPEG.
inline std::vector<uint8_t> exifBlock(const Photo& photo) {
    std::vector<uint8_t> tiff{'I', 'I', 42, 0, 8, 0, 0, 0};
    const auto put = [&](uint32_t value, int bytes) {
        for (int i = 0; i < bytes; ++i) tiff.push_back(uint8_t(value >> (8 * i)));
    };
    const auto entry = [&](int tag, int type, uint32_t count, uint32_t value) {
        put(uint32_t(tag), 2), put(uint32_t(type), 2), put(count, 4), put(value, 4);
    };
    constexpr int shortType = 3, longType = 4, textType = 2;
    const uint32_t detailsAt = 8 + 2 + 2 * 12 + 4;
    const uint32_t interoperabilityAt = detailsAt + 2 + 3 * 12 + 4;
    const uint32_t dateAt = interoperabilityAt + 2 + 12 + 4;
    const uint32_t previewDirectoryAt = dateAt + 20;
    const uint32_t previewAt = previewDirectoryAt + 2 + 3 * 12 + 4;
    put(2, 2);
    entry(0x0112, shortType, 1, uint32_t(photo.orientation ? photo.orientation : 1));
    entry(0x8769, longType, 1, detailsAt);
    put(photo.preview.empty() ? 0 : previewDirectoryAt, 4);
    put(3, 2);
    entry(0x9003, textType, 20, dateAt);
    entry(0xA001, shortType, 1, photo.isAdobeRgb ? 0xFFFF : 1);  // neither, or sRGB
    entry(0xA005, longType, 1, interoperabilityAt);
    put(0, 4);
    put(1, 2);
    entry(0x0001, textType, 4, photo.isAdobeRgb ? 0x333052 : 0x383952);  // R03 or R98
    put(0, 4);
    std::string date = photo.dateTaken;
    date.resize(20);
    tiff.insert(tiff.end(), date.begin(), date.end());
    put(3, 2);
    entry(0x0103, shortType, 1, 6);  // JPEG
    entry(0x0201, longType, 1, previewAt);
    entry(0x0202, longType, 1, uint32_t(photo.preview.size()));
    put(0, 4);
    tiff.insert(tiff.end(), photo.preview.begin(), photo.preview.end());

    const size_t length = 2 + 6 + tiff.size();
    const uint8_t header[] = {0xFF, 0xE1, uint8_t(length >> 8), uint8_t(length), 'E', 'x', 'i', 'f', 0, 0};
    tiff.insert(tiff.begin(), std::begin(header), std::end(header));
    return tiff;
}

inline std::vector<uint8_t> makeJpeg(const Photo& photo) {
    MagickImage image(draw(photo.width, photo.height, photo.seed));
    if (!photo.profile.empty()) image.iccProfile(ColourProfile(photo.profile));
    std::vector<uint8_t> jpeg = image.writeJpeg(photo.quality);
    if (!photo.dateTaken.empty() || photo.orientation || !photo.preview.empty()) {
        const std::vector<uint8_t> exif = exifBlock(photo);
        jpeg.insert(jpeg.begin() + 2, exif.begin(), exif.end());
    }
    return jpeg;
}

inline void save(const wxString& path, const std::vector<uint8_t>& bytes) {
    wxFile(path, wxFile::write).Write(bytes.data(), bytes.size());
}

}  // namespace Ov::photos

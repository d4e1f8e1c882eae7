#include "engine/media/photoheader.h"

#include <algorithm>
#include <cstring>
#include <string_view>

#include "engine/image/magickimage.h"
#include "engine/media/exifturn.h"
#include "engine/media/headerfile.h"
#include "engine/media/photofiles.h"
#include "engine/media/readpicture.h"
#include "engine/media/tiffreader.h"

namespace Ov::Media {

namespace {

int readBigEndian16(const uint8_t* at) {
    return at[0] << 8 | at[1];
}
int readBigEndian32(const uint8_t* at) {
    return int(uint32_t(readBigEndian16(at)) << 16 | uint32_t(readBigEndian16(at + 2)));
}

/// Visits a JPEG's segments with their place and mark, and answers where the pixels begin: 0 when it has
/// none.
template <typename Visit>
int64_t visitSegments(HeaderFile& reader, Visit visit) {
    int64_t at = 2;
    while (const uint8_t* segment = reader.bytes(at, 4)) {
        if (segment[0] != 0xFF) return 0;
        const int marker = segment[1];
        if (marker == 0xFF) {  // a fill byte
            at++;
            continue;
        }
        if (marker == 0x01 || (marker >= 0xD0 && marker <= 0xD7)) {  // these have no length
            at += 2;
            continue;
        }
        const int length = readBigEndian16(segment + 2);
        if (marker == 0xD9 || length < 2) return 0;
        visit(at, marker);
        at += 2 + length;
        if (marker == 0xDA) return at;
    }
    return 0;
}

void readJpeg(HeaderFile& reader, PhotoHeader& header) {
    // Some programs leave an empty block before the camera's. A file with thousands would take minutes.
    constexpr int mostExifBlocks = 8;
    int exifBlocks = 0;
    visitSegments(reader, [&](int64_t at, int marker) {
        const bool isFrame =
            marker >= 0xC0 && marker <= 0xCF && marker != 0xC4 && marker != 0xC8 && marker != 0xCC;
        if (const uint8_t* frame = isFrame ? reader.bytes(at + 5, 5) : nullptr) {
            header.height = readBigEndian16(frame);
            header.width = readBigEndian16(frame + 2);
            header.isCmyk = frame[4] == 4;  // components
        }
        if (marker != 0xE1) return;
        const uint8_t* name = reader.bytes(at + 4, 6);
        if (name && std::memcmp(name, "Exif\0\0", 6) == 0 && ++exifBlocks <= mostExifBlocks)
            TiffReader(reader, at + 10, header).read(false);
    });
}

/// The EXIF data stands before the pixels or, from some programs, as one of the last things in the file.
void readPng(HeaderFile& reader, PhotoHeader& header) {
    const auto isExif = [&](const uint8_t* type) { return std::memcmp(type, "eXIf", 4) == 0; };
    int64_t at = 8;
    while (const uint8_t* chunk = reader.bytes(at, 24)) {
        const int64_t length = uint32_t(readBigEndian32(chunk));
        if (std::memcmp(chunk + 4, "IHDR", 4) == 0) {
            header.width = readBigEndian32(chunk + 8);
            header.height = readBigEndian32(chunk + 12);
        }
        if (isExif(chunk + 4)) return TiffReader(reader, at + 8, header).read(false);
        if (std::memcmp(chunk + 4, "IDAT", 4) == 0) break;
        at += 12 + length;
    }
    constexpr int64_t tail = 1 << 14;
    const int64_t end = reader.length(), from = std::max(at, end - tail);
    const uint8_t* bytes = end > from ? reader.bytes(from, size_t(end - from)) : nullptr;
    if (!bytes) return;
    const std::string_view last(reinterpret_cast<const char*>(bytes), size_t(end - from));
    if (const size_t found = last.rfind("eXIf"); found != last.npos)
        TiffReader(reader, from + int64_t(found) + 4, header).read(false);
}

bool hasMark(HeaderFile& reader, int64_t from, int64_t to, std::string_view mark) {
    constexpr int64_t piece = 1 << 16;
    const int64_t overlap = int64_t(mark.size()) - 1;
    for (int64_t at = from; at + overlap < to; at += piece - overlap) {
        const int64_t count = std::min(piece, to - at);
        const uint8_t* bytes = reader.bytes(at, size_t(count));
        if (!bytes) return false;
        const std::string_view text(reinterpret_cast<const char*>(bytes), size_t(count));
        if (text.find(mark) != text.npos) return true;
    }
    return false;
}

/// Nearly always it is the last thing, but some phones hang a video behind the photo.
bool endsWith(HeaderFile& reader, int64_t pixels, std::string_view mark) {
    const int64_t end = reader.length();
    constexpr int64_t tail = 1 << 14;
    return hasMark(reader, std::max(pixels, end - tail), end, mark) || hasMark(reader, pixels, end, mark);
}

/// False for a format whose header only the image library knows.
bool readKnownFormat(HeaderFile& reader, PhotoHeader& header) {
    const uint8_t* start = reader.bytes(0, 24);
    if (!start) return true;
    if (start[0] == 0xFF && start[1] == 0xD8) {
        readJpeg(reader, header);
        return true;
    }
    if (std::memcmp(start, "\x89PNG\r\n\x1A\n", 8) == 0) {
        readPng(reader, header);
        return true;
    }
    TiffReader(reader, 0, header).read(true);
    return header.width > 0;
}

/// Asks the image library where we can't tell ourselves.
PhotoHeader readHeader(const wxString& location, HeaderFile reader,
                       const std::function<void(MagickImage&)>& ask) {
    PhotoHeader header;
    if (!readKnownFormat(reader, header)) {
        readPicture(location, [&] {
            MagickImage image;
            ask(image);
            header.width = int(image.columns());
            header.height = int(image.rows());
            header.isCmyk = image.colorSpace() == Magick::CMYKColorspace;
        });
    }
    if (header.width <= 0 || header.height <= 0) header.width = header.height = 0;
    return header;
}

}  // namespace

wxDateTime PhotoHeader::getDateTaken() const {
    if (!dateTaken) return {};
    const auto part = [this](int64_t divisor, int64_t modulus) { return int(dateTaken / divisor % modulus); };
    return wxDateTime(part(1000000, 100), wxDateTime::Month(part(100000000, 100) - 1),
                      part(10000000000, 10000), part(10000, 100), part(100, 100), part(1, 100));
}

PixelSize PhotoHeader::getSize() const {
    return ExifTurn::of(orientation).liesAcross() ? PixelSize{height, width} : PixelSize{width, height};
}

PhotoHeader readPhotoHeader(const wxString& path) {
    return readHeader(path, HeaderFile(path), [&](MagickImage& image) { image.ping(path); });
}

PhotoHeader readPhotoHeader(const wxString& location, const std::vector<uint8_t>& content) {
    return readHeader(location, HeaderFile(content), [&](MagickImage& image) { image.readBlob(content); });
}

bool isPhotoCutShort(const wxString& path) {
    if (!findPhotoFile(path).isThere) return false;
    HeaderFile reader(path);
    const uint8_t* start = reader.bytes(0, 4);
    if (!start) return false;
    if (std::memcmp(start, "\xFF\xD8", 2) == 0) {
        const int64_t pixels = visitSegments(reader, [](int64_t, int) {});
        return pixels > 0 && !endsWith(reader, pixels, "\xFF\xD9");  // which can't occur among them
    }
    if (std::memcmp(start, "\x89PNG", 4) == 0) return !endsWith(reader, 8, "IEND");
    PhotoHeader header;
    TiffReader tiff(reader, 0, header);
    tiff.read(true);
    return tiff.getPixelsEnd() > reader.length();
}

std::vector<uint8_t> readEmbeddedPreview(const wxString& path, const PhotoHeader& header) {
    // The size is only what the file says; real previews are far below a megabyte.
    if (!header.previewAt || header.previewSize < 2 || header.previewSize > 4 * 1024 * 1024) return {};
    HeaderFile reader(path);
    const uint8_t* bytes = reader.bytes(header.previewAt, size_t(header.previewSize));
    // Anything but a JPEG is no camera's, and could be made to harm its decoder.
    if (!bytes || std::memcmp(bytes, "\xFF\xD8", 2) != 0) return {};
    return {bytes, bytes + header.previewSize};
}

}  // namespace Ov::Media

#include "engine/media/photoheader.h"

#include <fcntl.h>
#include <sys/stat.h>
#include <unistd.h>

#include <algorithm>
#include <cstdio>
#include <cstring>
#include <string>
#include <string_view>
#include <utility>

#include "engine/image/magickimage.h"
#include "engine/media/exifturn.h"
#include "engine/media/photofiles.h"
#include "engine/media/readpicture.h"
#include "engine/platform/utf8.h"

namespace Ov::Media {

namespace {

/// Random access to a file through one buffer: headers lie close together.
class Reader {
public:
    explicit Reader(const wxString& path) : m_file(open(toUtf8(path).c_str(), O_RDONLY | O_CLOEXEC)) {}
    explicit Reader(std::vector<uint8_t> bytes) : m_file(-1), m_buffer(std::move(bytes)) {}
    ~Reader() {
        if (m_file >= 0) close(m_file);
    }
    Reader(Reader&& other) noexcept
        : m_file(std::exchange(other.m_file, -1)),
          m_start(other.m_start),
          m_buffer(std::move(other.m_buffer)) {}

    /// Null when the file ends before.
    const uint8_t* bytes(int64_t at, size_t count) {
        if (at < m_start || at + int64_t(count) > m_start + int64_t(m_buffer.size())) fill(at, count);
        const bool there = at >= m_start && at + int64_t(count) <= m_start + int64_t(m_buffer.size());
        return there ? m_buffer.data() + (at - m_start) : nullptr;
    }

    int64_t length() const {
        struct stat file {};
        return m_file >= 0 && fstat(m_file, &file) == 0 ? file.st_size : int64_t(m_buffer.size());
    }

private:
    void fill(int64_t at, size_t count) {
        if (m_file < 0) return;
        constexpr size_t window = 16 * 1024;
        m_buffer.resize(std::max(window, count));
        const ssize_t read = at >= 0 ? pread(m_file, m_buffer.data(), m_buffer.size(), at) : 0;
        m_buffer.resize(std::max<ssize_t>(read, 0));
        m_start = at;
    }

    int m_file;
    int64_t m_start = 0;
    std::vector<uint8_t> m_buffer;
};

int readBigEndian16(const uint8_t* at) {
    return at[0] << 8 | at[1];
}
int readBigEndian32(const uint8_t* at) {
    return int(uint32_t(readBigEndian16(at)) << 16 | uint32_t(readBigEndian16(at + 2)));
}

/// "2024:05:01 12:30:00", or with a "T" between day and time; zeros and blanks are no date.
int64_t parseDate(const char* text) {
    int year, month, day, hour, minute, second;
    char between;
    if (std::sscanf(text, "%4d%*1[:-]%2d%*1[:-]%2d%c%2d:%2d:%2d", &year, &month, &day, &between, &hour,
                    &minute, &second) != 7)
        return 0;
    const bool valid = (between == ' ' || between == 'T') && year > 0 && month >= 1 && month <= 12 &&
                       day >= 1 && day <= wxDateTime::GetNumberOfDays(wxDateTime::Month(month - 1), year) &&
                       hour >= 0 && hour < 24 && minute >= 0 && minute < 60 && second >= 0 && second < 60;
    if (!valid) return 0;
    return ((((int64_t(year) * 100 + month) * 100 + day) * 100 + hour) * 100 + minute) * 100 + second;
}

/// The directories of a TIFF file, or of the EXIF data in a JPEG, which are the same.
class TiffReader {
public:
    TiffReader(Reader& reader, int64_t start, PhotoHeader& header)
        : m_reader(reader), m_start(start), m_header(header) {}

    void read(bool isWholeFile) {
        const uint8_t* mark = m_reader.bytes(m_start, 8);
        if (!mark || (std::memcmp(mark, "II*\0", 4) != 0 && std::memcmp(mark, "MM\0*", 4) != 0)) return;
        m_bigEndian = mark[0] == 'M';
        const int64_t next = readDirectory(number(mark + 4, 4), isWholeFile ? Main : MainOfJpeg);
        if (m_exif) readDirectory(m_exif, Exif);
        if (!isWholeFile && next) readDirectory(next, Preview);
        if (m_header.previewAt) m_header.previewAt += m_start;
    }
    /// Of the last strip or tile.
    int64_t getPixelsEnd() const { return m_lastPixels + m_lastLength; }

private:
    enum Directory { Main, MainOfJpeg, Exif, Preview };

    uint32_t number(const uint8_t* at, int size) const {
        uint32_t value = 0;
        for (int i = 0; i < size; i++) value |= uint32_t(at[i]) << 8 * (m_bigEndian ? size - 1 - i : i);
        return value;
    }

    int64_t readDirectory(int64_t offset, Directory directory) {
        const uint8_t* head = m_reader.bytes(m_start + offset, 2);
        const int count = head ? int(number(head, 2)) : 0;
        for (int i = 0; i < count; i++) {
            const uint8_t* entry = m_reader.bytes(m_start + offset + 2 + 12 * i, 12);
            if (!entry) return 0;
            const int tag = int(number(entry, 2)), type = int(number(entry + 2, 2));
            const uint32_t value = number(entry + 8, type == 3 ? 2 : 4);
            if (directory == Main && (tag == 0x0111 || tag == 0x0144)) m_lastPixels = lastOf(entry);
            if (directory == Main && (tag == 0x0117 || tag == 0x0145)) m_lastLength = lastOf(entry);
            readTag(directory, tag, value);
        }
        const uint8_t* next = m_reader.bytes(m_start + offset + 2 + 12 * count, 4);
        return next ? number(next, 4) : 0;
    }

    /// Tags with several numbers keep them elsewhere.
    int64_t lastOf(const uint8_t* entry) {
        const int size = number(entry + 2, 2) == 3 ? 2 : 4;
        const int64_t before = std::max<int64_t>(number(entry + 4, 4), 1) * size - size;
        if (before + size <= 4) return number(entry + 8 + before, size);
        const uint8_t* last = m_reader.bytes(m_start + number(entry + 8, 4) + before, size_t(size));
        return last ? number(last, size) : 0;
    }

    void readTag(Directory directory, int tag, uint32_t value) {
        switch (tag) {
            case 0x0100:
                if (directory == Main) m_header.width = int(value);
                break;
            case 0x0101:
                if (directory == Main) m_header.height = int(value);
                break;
            case 0x0106:
                if (directory == Main) m_header.isCmyk = value == 5;
                break;
            case 0x0112:
                if (directory != Preview && value >= 1 && value <= 8) m_header.orientation = int(value);
                break;
            case 0x0201:
                if (directory == Preview) m_header.previewAt = value;
                break;
            case 0x0202:
                if (directory == Preview) m_header.previewSize = value;
                break;
            case 0x8769:
                m_exif = value;
                break;
            case 0x9003:
                if (const uint8_t* text = m_reader.bytes(m_start + value, 19))
                    m_header.dateTaken = parseDate(std::string(text, text + 19).c_str());
                break;
        }
    }

    Reader& m_reader;
    const int64_t m_start;
    PhotoHeader& m_header;
    bool m_bigEndian = false;
    int64_t m_exif = 0;
    int64_t m_lastPixels = 0;
    int64_t m_lastLength = 0;
};

/// Visits a JPEG's segments with their place and mark, and answers where the pixels begin: 0 when it has
/// none.
template <typename Visit>
int64_t visitSegments(Reader& reader, Visit visit) {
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

void readJpeg(Reader& reader, PhotoHeader& header) {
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
        if (name && std::memcmp(name, "Exif\0\0", 6) == 0) TiffReader(reader, at + 10, header).read(false);
    });
}

/// The EXIF data stands before the pixels or, from some programs, as one of the last things in the file.
void readPng(Reader& reader, PhotoHeader& header) {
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

bool hasMark(Reader& reader, int64_t from, int64_t to, std::string_view mark) {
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
bool endsWith(Reader& reader, int64_t pixels, std::string_view mark) {
    const int64_t end = reader.length();
    constexpr int64_t tail = 1 << 14;
    return hasMark(reader, std::max(pixels, end - tail), end, mark) || hasMark(reader, pixels, end, mark);
}

/// False for a format whose header only the image library knows.
bool readKnownFormat(Reader& reader, PhotoHeader& header) {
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
PhotoHeader readHeader(const wxString& location, Reader reader,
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
    return readHeader(path, Reader(path), [&](MagickImage& image) { image.ping(path); });
}

PhotoHeader readPhotoHeader(const wxString& location, const std::vector<uint8_t>& content) {
    return readHeader(location, Reader(content), [&](MagickImage& image) { image.readBlob(content); });
}

bool isPhotoCutShort(const wxString& path) {
    if (!findPhotoFile(path).isThere) return false;
    Reader reader(path);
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
    if (!header.previewAt || header.previewSize <= 0 || header.previewSize > 4 * 1024 * 1024) return {};
    Reader reader(path);
    const uint8_t* bytes = reader.bytes(header.previewAt, size_t(header.previewSize));
    if (!bytes) return {};
    return {bytes, bytes + header.previewSize};
}

}  // namespace Ov::Media

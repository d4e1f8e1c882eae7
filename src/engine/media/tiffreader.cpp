/*
 * Picks the size, colour model, orientation, date and embedded preview out of TIFF directories and
 * puts them into the caller's header. Reading goes from the byte order mark to the first
 * directory, then to the Exif one if a tag points there, and for the data in a JPEG on to the next
 * directory, which describes the preview. Offsets in the data count from m_start, so it is added
 * before the file is asked for bytes.
 */
#include "engine/media/tiffreader.h"

#include <wx/datetime.h>

#include <algorithm>
#include <cstdio>
#include <cstring>
#include <string>

namespace Ov::Media {

namespace {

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
    // Packs the parts into one decimal number that sorts by time: the first example above becomes
    // 20240501123000.
    return ((((int64_t(year) * 100 + month) * 100 + day) * 100 + hour) * 100 + minute) * 100 + second;
}

}  // namespace

void TiffReader::read(bool isWholeFile) {
    const uint8_t* mark = m_file.bytes(m_start, 8);
    if (!mark || (std::memcmp(mark, "II*\0", 4) != 0 && std::memcmp(mark, "MM\0*", 4) != 0)) return;
    m_bigEndian = mark[0] == 'M';
    const int64_t next = readDirectory(number(mark + 4, 4), isWholeFile ? Main : MainOfJpeg);
    // Has to follow the first directory, because readTag sets m_exif there; 0 means that no tag
    // named one.
    if (m_exif) readDirectory(m_exif, Exif);
    if (!isWholeFile && next) readDirectory(next, Preview);
    // 0 stands for no preview and has to stay 0.
    if (m_header.previewAt) m_header.previewAt += m_start;
}

uint32_t TiffReader::number(const uint8_t* at, int size) const {
    uint32_t value = 0;
    for (int i = 0; i < size; i++) value |= uint32_t(at[i]) << 8 * (m_bigEndian ? size - 1 - i : i);
    return value;
}

int64_t TiffReader::readDirectory(int64_t offset, Directory directory) {
    const uint8_t* head = m_file.bytes(m_start + offset, 2);
    const int count = head ? int(number(head, 2)) : 0;
    for (int i = 0; i < count; i++) {
        const uint8_t* entry = m_file.bytes(m_start + offset + 2 + 12 * i, 12);
        // A directory that is cut off answers 0, so no next one is followed; the tags read so far
        // are kept.
        if (!entry) return 0;
        const int tag = int(number(entry, 2)), type = int(number(entry + 2, 2));
        // Type 3 is a 16-bit number at the start of its four-byte field: the big-endian bytes 00
        // 06 00 00 have to give 6, not 393216.
        const uint32_t value = number(entry + 8, type == 3 ? 2 : 4);
        if (directory == Main && (tag == 0x0111 || tag == 0x0144)) m_lastPixels = lastOf(entry);
        if (directory == Main && (tag == 0x0117 || tag == 0x0145)) m_lastLength = lastOf(entry);
        readTag(directory, tag, value);
    }
    const uint8_t* next = m_file.bytes(m_start + offset + 2 + 12 * count, 4);
    return next ? number(next, 4) : 0;
}

/// Tags with several numbers keep them elsewhere.
int64_t TiffReader::lastOf(const uint8_t* entry) {
    const int size = number(entry + 2, 2) == 3 ? 2 : 4;
    // Three 32-bit numbers give 8 here, so the last is read 8 bytes past the stored offset; two
    // 16-bit ones give 2 and still fit into the entry.
    const int64_t before = std::max<int64_t>(number(entry + 4, 4), 1) * size - size;
    if (before + size <= 4) return number(entry + 8 + before, size);
    const uint8_t* last = m_file.bytes(m_start + number(entry + 8, 4) + before, size_t(size));
    return last ? number(last, size) : 0;
}

void TiffReader::readTag(Directory directory, int tag, uint32_t value) {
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
            // The value is the offset of the text. The copy adds the terminating zero that sscanf
            // needs.
            if (const uint8_t* text = m_file.bytes(m_start + value, 19))
                m_header.dateTaken = parseDate(std::string(text, text + 19).c_str());
            break;
    }
}

}  // namespace Ov::Media

#pragma once

#include <cstdint>

#include "engine/media/headerfile.h"
#include "engine/media/photoheader.h"

namespace Ov::Media {

/// The directories of a TIFF file, or of the EXIF data in a JPEG, which are the same.
class TiffReader {
public:
    TiffReader(HeaderFile& file, int64_t start, PhotoHeader& header)
        : m_file(file), m_start(start), m_header(header) {}

    void read(bool isWholeFile);
    /// Of the last strip or tile.
    int64_t getPixelsEnd() const { return m_lastPixels + m_lastLength; }

private:
    enum Directory { Main, MainOfJpeg, Exif, Preview };

    uint32_t number(const uint8_t* at, int size) const;
    /// Answers where the next one begins.
    int64_t readDirectory(int64_t offset, Directory directory);
    int64_t lastOf(const uint8_t* entry);
    void readTag(Directory directory, int tag, uint32_t value);

    HeaderFile& m_file;
    const int64_t m_start;
    PhotoHeader& m_header;
    bool m_bigEndian = false;
    int64_t m_exif = 0;
    int64_t m_lastPixels = 0;
    int64_t m_lastLength = 0;
};

}  // namespace Ov::Media

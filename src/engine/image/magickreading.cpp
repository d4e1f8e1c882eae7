// Reading photos with the image library.
#include <wx/ffile.h>
#include <wx/filename.h>
#include <wx/log.h>
#include <wx/stream.h>

#include <cstring>
#include <string_view>

#include "engine/core/exceptiontext.h"
#include "engine/core/files.h"
#include "engine/image/decodingroom.h"
#include "engine/image/image.h"
#include "engine/image/jngdecoder.h"
#include "engine/image/magickimage.h"
#include "engine/platform/utf8.h"
#include "engine/settings/translate.h"

namespace Ov {
namespace {

constexpr size_t signatureLength = 12;

/// The library would take its decoder from a file's name, and some of them run programs or fetch addresses.
std::string findFormat(const void* data, size_t length) {
    const std::string_view start(static_cast<const char*>(data), std::min(length, signatureLength));
    struct Format {
        std::string_view signature;
        const char* name;
    };
    using namespace std::string_view_literals;
    constexpr Format formats[] = {{"\xFF\xD8\xFF"sv, "JPEG"}, {"\x89PNG\r\n\x1A\n"sv, "PNG"},
                                  {"II*\0"sv, "TIFF"},        {"MM\0*"sv, "TIFF"},
                                  {"II+\0"sv, "TIFF"},        {"MM\0+"sv, "TIFF"},
                                  {"GIF8"sv, "GIF"},          {"BM"sv, "BMP"}};
    for (const Format& format : formats) {
        if (start.substr(0, format.signature.size()) == format.signature) return format.name;
    }
    if (start.substr(0, 4) == "RIFF" && start.size() == signatureLength && start.substr(8) == "WEBP")
        return "WEBP";
    throw Magick::ErrorCorruptImage("not a picture that the program reads");
}

std::string findFileFormat(wxString path) {  // a copy, see toUtf8
    char start[signatureLength];
    wxFFile file;
    // A folder can be opened, but not read.
    if (!wxFileName::FileExists(path) || !file.Open(path, "rb")) {
        const wxString text = translate("couldn't open file");
        throw Magick::ErrorFileOpen(std::string(text.utf8_str()));
    }
    return findFormat(start, file.Read(start, sizeof start));
}

/// The library turns some kinds of TIFF files as their tag says and others not, so it gets none to see.
void removeTurn(std::vector<uint8_t>& tiff) {
    const bool isBigEndian = !tiff.empty() && tiff[0] == 'M';
    const auto read = [&](size_t at, size_t size) {
        size_t value = 0;
        for (size_t i = 0; i < size && at + size <= tiff.size(); ++i)
            value |= size_t(tiff[at + i]) << 8 * (isBigEndian ? size - 1 - i : i);
        return value;
    };
    constexpr size_t orientation = 0x0112;
    const size_t directory = read(4, 4);
    const size_t count = read(directory, 2);
    for (size_t entry = directory + 2; entry < directory + 2 + 12 * count; entry += 12) {
        if (read(entry, 2) != orientation || entry + 12 > tiff.size()) continue;
        tiff[entry + 8] = !isBigEndian;
        tiff[entry + 9] = isBigEndian;
    }
}

/// Warnings leave a picture that can be used, unless there is none.
template <typename Read>
void withoutWarnings(const MagickImage& image, const char* operation, const wxString& name, Read read) {
    wxString warning;
    try {
        read();
    } catch (const Magick::Warning& problem) {
        warning = textOf(problem);
        wxLogMessage("IM::%s warning %s file %s", operation, warning, name);
    }
    if (image.columns() == 0 || image.rows() == 0) {
        throw Magick::ErrorCorruptImage("no pixels " + std::string(warning.utf8_str()));
    }
}

/// Version 6 of the library would show a photo through a selection that was saved in its TIFF, or through a
/// scanner's infrared. For TIFFs only: what is made of them in other formats may still bear the attribute.
void keepOnlyTransparency(Magick::Image& image) {
    if (image.attribute("tiff:alpha") == "unspecified") image.alphaChannel(Magick::DeactivateAlphaChannel);
}

}  // namespace

MagickImage::MagickImage(wxInputStream& stream) {
    std::vector<uint8_t> bytes;
    constexpr size_t piece = 1 << 16;
    while (stream.IsOk() && !stream.Eof()) {
        const size_t length = bytes.size();
        bytes.resize(length + piece);
        stream.Read(bytes.data() + length, piece);
        bytes.resize(length + stream.LastRead());
        if (stream.LastRead() == 0) break;
    }
    readBlob(bytes);
}

Magick::Image MagickImage::waitForRoom(const std::function<void(Magick::Image&)>& ping) {
    m_room.reset();
    Magick::Image header(*this);  // a copy, because it has the target size
    try {
        ping(header);
    } catch (const Magick::Exception&) {
        // Reading it will tell.
    }
    constexpr size_t fewPixels = 1 << 20;  // not worth waiting for
    // The decoder of a progressive JPEG needs room for all of it, however small the picture becomes.
    const bool isProgressive = header.interlaceType() == Magick::JPEGInterlace;
    const size_t pixels =
        isProgressive ? header.baseColumns() * header.baseRows() : header.columns() * header.rows();
    if (pixels > fewPixels) m_room = std::make_shared<DecodingRoom>(pixels);
    return header;
}

void MagickImage::ping(const wxString& path) {
    const std::string source = findFileFormat(path) + ":" + toUtf8(path);
    withoutWarnings(*this, "ping", path, [&] { Magick::Image::ping(source); });
    takeProfileFromExif();
}

void MagickImage::read(const wxString& path) {
    const std::string format = findFileFormat(path);
    const std::string source = format + ":" + toUtf8(path);
    subImage(0);
    subRange(1);
    const Magick::Image header = waitForRoom([&](Magick::Image& image) { image.ping(source); });
    const bool isTurned = format == "TIFF" && header.orientation() > Magick::TopLeftOrientation;
    std::optional<std::vector<uint8_t>> tiff = isTurned ? readFileBytes(path) : std::nullopt;
    withoutWarnings(*this, "read", path, [&] {
        if (!tiff) return Magick::Image::read(source);
        removeTurn(*tiff);
        Magick::Image::read(Magick::Blob(tiff->data(), tiff->size()), Magick::Geometry(), format);
    });
    if (format == "TIFF") keepOnlyTransparency(*this);
    takeProfileFromExif();
}

void MagickImage::readBlob(const void* data, size_t length) {
    if (JngDecoder::isJng(data, length)) {
        *this = MagickImage(JngDecoder::decode(data, length));
        return;
    }
    const std::string format = findFormat(data, length);
    const Magick::Blob blob(data, length);
    subImage(0);
    subRange(1);
    waitForRoom([&](Magick::Image& image) {
        image.magick(format);
        image.ping(blob);
    });
    withoutWarnings(*this, "read blob", wxString(),
                    [&] { Magick::Image::read(blob, Magick::Geometry(), format); });
    if (format == "TIFF") keepOnlyTransparency(*this);
    takeProfileFromExif();
}

void MagickImage::setTargetSize(const wxSize& size) {
    defineValue("jpeg", "size", std::to_string(size.x) + "x" + std::to_string(size.y));
}

void MagickImage::turnTargetSize() {
    if (!defineSet("jpeg", "size")) return;
    const wxString size = defineValue("jpeg", "size");
    defineValue("jpeg", "size", (size.AfterFirst('x') + "x" + size.BeforeFirst('x')).utf8_string());
}

void MagickImage::setProgressMonitor(MagickCore::MagickProgressMonitor monitor, void* clientData) {
    MagickCore::SetImageInfoProgressMonitor(imageInfo(), monitor, clientData);
}

}  // namespace Ov

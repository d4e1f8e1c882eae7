/*
 * Builds, resizes, blends, recolours and writes pictures held by ImageMagick. Most of the pixel
 * work has one pattern: changePixels() hands out rows in the layout of Ov::Image, functions shared
 * with that class change them, and a second picture is brought to plain colours first and read row
 * by row beside them. Resizing small parts of this work to the library is left for cases that its
 * faster replacement doesn't cover. Files are encoded in memory before anything is written to
 * disk.
 */
#include "engine/image/magickimage.h"

#include <unistd.h>
#include <wx/filename.h>
#include <wx/image.h>

#include <cstdlib>

#include "engine/image/image.h"
#include "engine/image/imagemask.h"
#include "engine/image/magickpixels.h"
#include "engine/image/pixeleffects.h"
#include "engine/image/resample.h"
#include "engine/platform/screenfigures.h"
#include "engine/platform/wholefile.h"
#include "engine/values/ovrect.h"

namespace Ov {
namespace {

/// The library reads its limits when it starts, and only from a file: ours lies beside the program. This runs
/// before main, because the environment may be changed only while there is one thread.
[[maybe_unused]] const bool libraryStarted = [] {
    // readlink() adds no terminating zero; the zeroed array, read one byte short, supplies it.
    char program[4096] = {};
    if (readlink("/proc/self/exe", program, sizeof program - 1) > 0) {
        std::string folders = program;
        // Cuts off the program's name: /opt/app/program becomes /opt/app.
        folders.resize(folders.rfind('/'));
        // Folders named by the user come after ours, so that our file is found first.
        if (const char* others = std::getenv("MAGICK_CONFIGURE_PATH")) folders += std::string(":") + others;
        setenv("MAGICK_CONFIGURE_PATH", folders.c_str(), 1);
    }
    // Must follow setenv(), or the library would start without knowing our folder.
    Magick::InitializeMagick(nullptr);
    // No file is mapped into memory: another program that cuts it short, to save it anew, would end this one.
    MagickCore::SetMagickResourceLimit(MagickCore::MapResource, 0);
    return true;
}();

}  // namespace

MagickImage::MagickImage(const Ov::Image& image) {
    // An empty picture has sides of -1, which would turn into huge numbers as size_t.
    if (!image.isOk()) return;
    size(Magick::Geometry(size_t(image.width()), size_t(image.height())));
    // Has to come before the rows, whose alpha would otherwise have no channel to go to.
    addAlpha(*this);
    prepareForWriting(*this);
    for (int y = 0; y < image.height(); ++y) writeRow(*this, y, image.row(y));
}

// Gives a white picture that carries the mask in its alpha, where multiplyAlphaByMask() looks for
// it. A mask byte of 200 becomes alpha 55, with invert alpha 200.
MagickImage::MagickImage(const ImageMask& mask, bool invert) {
    Ov::Image white(mask.width(), mask.height());
    for (int i = 0; i < mask.width() * mask.height(); ++i) {
        white.pixels()[i] = makePixel(255, 255, 255, invert ? mask.bytes()[i] : 255 - mask.bytes()[i]);
    }
    *this = MagickImage(white);
}

wxString MagickImage::getAttribute(const wxString& name) const {
    // The library reads an attribute when it is first asked, hence the copy, which shares the pixels.
    return wxString::FromUTF8(Magick::Image(*this).attribute(std::string(name.utf8_str())));
}

void MagickImage::resize(const Magick::Geometry& geometry, double blur) {
    size_t width = columns(), height = rows();
    ssize_t x = 0, y = 0;
    // Works out the final size from the geometry, its flags and the present size, so that both
    // ways below aim at the same one.
    MagickCore::ParseMetaGeometry(std::string(geometry).c_str(), &x, &y, &width, &height);
    if (width == columns() && height == rows()) return;
    // The library's own takes ten times as long, but knows all filters and inks.
    const bool ours = blur == 1.0 && hasPlainColours(*this) &&
                      (filterType() == Magick::UndefinedFilter || filterType() == Magick::LanczosFilter);
    if (!ours) {
        artifact("filter:blur", wxString::FromCDouble(blur).utf8_string());
        Magick::Image::resize(geometry);
        return m_room.reset();
    }
    // Keeps the old pixels readable while this picture becomes the new canvas. The copy shares
    // them, so it costs little.
    const Magick::Image source(*this);
    prepareForWriting(*this);  // because no palette would fit an empty canvas
    MagickCore::ExceptionInfo* problem = MagickCore::AcquireExceptionInfo();
    // Given a size, cloning takes over the picture's settings but not its pixels; the rows written
    // below fill them in.
    MagickCore::Image* canvas =
        MagickCore::CloneImage(constImage(), width, height, MagickCore::MagickTrue, problem);
    if (canvas) replaceImage(canvas);
    Magick::throwException(problem, quiet());
    MagickCore::DestroyExceptionInfo(problem);
    Ov::resample(
        {int(source.columns()), int(source.rows())},
        [&](int row, uint32_t* pixels) { readRow(source, row, pixels); }, {int(width), int(height)},
        [&](int row, const uint32_t* pixels) { writeRow(*this, row, pixels); });
    // Both ways of resizing end with this, while an unchanged size leaves m_room as it is.
    m_room.reset();
}

// Shrinks to three quarters of the screen, never enlarges. Wide pictures are measured by their
// width alone, square and tall ones by their height: on a screen 1920 wide, 4000 by 2000 becomes
// 1440 by 720. The shorter side stays at least 1, even for extreme panoramas.
wxSize MagickImage::sizeOnScreen(const wxSize& size) {
    if (size.x <= 0 || size.y <= 0) return size;
    const ScreenFigures screen = ScreenFigures::current();
    const double aspect = double(size.x) / size.y;
    const int maxWidth = int(screen.width * 0.75);
    const int maxHeight = int(screen.height * 0.75);
    if (aspect > 1) return size.x > maxWidth ? wxSize(maxWidth, std::max(1, int(maxWidth / aspect))) : size;
    return size.y > maxHeight ? wxSize(std::max(1, int(maxHeight * aspect)), maxHeight) : size;
}

void MagickImage::fitToScreen() {
    const wxSize target = sizeOnScreen(wxSize(int(columns()), int(rows())));
    // One of the filters for which resize() can take its faster way.
    filterType(Magick::LanczosFilter);
    Magick::Geometry geometry(size_t(target.x), size_t(target.y));
    geometry.aspect(true);  // or the rounded height of a panorama would decide over its width
    resize(geometry);
}

// Gives the picture the pixels that the rectangle, in millimetres, needs at this resolution, and
// returns the factor for the width. For 50 mm at 254 dpi, 1000 columns become 500 and the answer
// is 0.5. Both sides follow the rectangle, so the proportions are the caller's concern.
double MagickImage::resizeToMillimetres(const OvRect& rect, double dpi) {
    const double width = rect.w * dpi / 25.4;
    const double height = rect.h * dpi / 25.4;
    // Taken before resizing, which changes columns().
    const double scale = width / double(columns());
    Magick::Geometry geometry(size_t(std::max(1.0, width)), size_t(std::max(1.0, height)));
    geometry.aspect(true);
    resize(geometry);
    return scale;
}

void MagickImage::rotate(double degrees) {
    Magick::Image::rotate(degrees);
}

// Lays the source over this picture, cut to where the two overlap, and answers false when they
// don't. This picture's own alpha stays as it was.
bool MagickImage::composeOver(const MagickImage& source, int x, int y) {
    const int left = std::max(x, 0);
    const int top = std::max(y, 0);
    // Added in 64 bits, so that a far-off position can't overflow.
    const int right = int(std::min(int64_t(columns()), int64_t(x) + int64_t(source.columns())));
    const int bottom = int(std::min(int64_t(rows()), int64_t(y) + int64_t(source.rows())));
    if (right <= left || bottom <= top) return false;
    const Magick::Image plain = withPlainColours(source);
    std::vector<uint32_t> line(plain.columns());
    changePixels(*this, left, top, right - left, bottom - top, [&](uint32_t* pixels, size_t count, int row) {
        readRow(plain, row - y, line.data());
        // Skips the source's columns that lie left of this picture: at x = -10 the first visible
        // one is its tenth, counted from 0.
        const uint32_t* over = line.data() + (left - x);
        for (size_t i = 0; i < count; ++i) {
            const int alpha = alphaOf(over[i]);
            const auto blend = [alpha](int top, int below) {
                // Each part is rounded down on its own, so the result can be slightly too dark:
                // 200 over 100 at alpha 128 gives 100 + 49 = 149. Alpha 0 and 255 are exact.
                return std::min(top * alpha / 255 + below * (255 - alpha) / 255, 255);
            };
            pixels[i] = makePixel(blend(redOf(over[i]), redOf(pixels[i])),
                                  blend(greenOf(over[i]), greenOf(pixels[i])),
                                  blend(blueOf(over[i]), blueOf(pixels[i])), alphaOf(pixels[i]));
        }
    });
    return true;
}

// Takes the mask's alpha, not its colours. Rows are matched one to one, so both must have the same
// size; otherwise it throws before anything is changed.
void MagickImage::multiplyAlphaByMask(const MagickImage& mask) {
    if (mask.columns() != columns() || mask.rows() != rows()) {
        throw Magick::ErrorOption("a mask must have the size of its picture");
    }
    const Magick::Image plain = withPlainColours(mask);
    std::vector<uint32_t> line(columns());
    addAlpha(*this);
    changePixels(*this, [&](uint32_t* pixels, size_t count, int row) {
        readRow(plain, row, line.data());
        // One pixel at a time, because each has its own factor.
        for (size_t i = 0; i < count; ++i) Ov::multiplyAlpha(pixels + i, 1, alphaOf(line[i]));
    });
}

void MagickImage::setBackgroundColour(uint8_t red, uint8_t green, uint8_t blue, uint8_t opacity) {
    // The last pair is the colour's alpha, and the argument counts the other way round: 0 gives
    // ff, which is opaque.
    const wxString colour = wxString::Format("#%02x%02x%02x%02x", red, green, blue, 255 - opacity);
    backgroundColor(Magick::Color(colour.utf8_string()));
}

void MagickImage::applyTone(int tone, const OvColour& colour1, const OvColour& colour2) {
    changePixels(*this, [&](uint32_t* pixels, size_t count, int) {
        Ov::applyTone(pixels, count, tone, colour1, colour2);
    });
}

void MagickImage::adjustSaturation(int saturation) {
    changePixels(
        *this, [&](uint32_t* pixels, size_t count, int) { Ov::adjustSaturation(pixels, count, saturation); });
}

void MagickImage::applyEffects(const ImageEffects& effects) {
    // 256 stands for unchanged, and then no alpha channel is added.
    const bool translucent = effects.opacity != 256;
    if (!translucent && !effects.isActive()) return;
    if (translucent) addAlpha(*this);
    changePixels(*this, [&](uint32_t* pixels, size_t count, int) {
        applyColourEffects(pixels, count, effects);
        if (translucent) Ov::multiplyAlpha(pixels, count, effects.opacity);
    });
}

// Keeps one bit for each of the 16.7 million colours, 2 MB in all, and ignores alpha. Exactly
// limit colours answer false; the first one beyond ends the search.
bool MagickImage::hasMoreColoursThan(size_t limit) const {
    std::vector<bool> seen(size_t(1) << 24);
    size_t colours = 0;
    const Magick::Image plain = withPlainColours(*this);
    std::vector<uint32_t> line(columns());
    for (size_t y = 0; y < rows(); ++y) {
        readRow(plain, int(y), line.data());
        for (const uint32_t pixel : line) {
            const uint32_t colour = pixel & 0xffffff;
            if (seen[colour]) continue;
            seen[colour] = true;
            if (++colours > limit) return true;
        }
    }
    return false;
}

bool MagickImage::toWxImage(wxImage& image) const {
    if (columns() == 0 || rows() == 0) return false;
    image = Ov::Image(*this).toWxImage(false);
    return true;
}

void MagickImage::applyAutoColourCorrection(double strength) {
    Ov::Image image(*this);
    // The picture is built anew from pixels, without its former profile and attributes.
    image.applyAutoColourCorrection(strength);
    *this = MagickImage(image);
}

void MagickImage::write(const wxString& path) {
    // The file's extension chooses the format. Encoding comes first, so if it throws, the file at
    // that path hasn't been touched.
    const std::vector<uint8_t> bytes = writeBlob(std::string(wxFileName(path).GetExt().utf8_str()));
    if (!writeWholeFile(path, bytes.data(), bytes.size(), FileUse::cache))
        throw Magick::ErrorFileOpen("couldn't write " + std::string(path.utf8_str()));
}

std::vector<uint8_t> MagickImage::writeBlob(const std::string& format) {
    Magick::Blob blob;
    Magick::Image::write(&blob, format);
    const auto* bytes = static_cast<const uint8_t*>(blob.data());
    // Copied, because the blob frees its memory at the end of the function.
    return std::vector<uint8_t>(bytes, bytes + blob.length());
}

std::vector<uint8_t> MagickImage::writeJpeg(int quality) {
    // Quality and type are set on a copy, so this picture keeps its own settings and its alpha.
    MagickImage opaque(*this);
    opaque.quality(size_t(quality));
    opaque.type(Magick::TrueColorType);
    return opaque.writeBlob("JPEG");
}

}  // namespace Ov

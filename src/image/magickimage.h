#pragma once

#include <Magick++.h>
#include <wx/string.h>

#include <cstdint>
#include <functional>
#include <iosfwd>
#include <vector>

#include "core/ovcolour.h"

class ImageEffects;
class OvRect;
class wxImage;
class wxInputStream;
class wxOutputStream;

namespace Ov {

class ColourProfile;
class Image;
class ImageMask;

/// A picture of the image library with what the program needs around it: photos under any path, colour
/// conversion for screen and print, and the picture effects. Its samples have 16 bits; our own arithmetic
/// works on 8. Library errors (Magick::Exception) reach the caller, warnings are logged. One thread at a
/// time.
class MagickImage : public Magick::Image {
public:
    MagickImage();
    MagickImage(const Magick::Image& image);
    explicit MagickImage(const Ov::Image& image);
    /// White, as opaque as the mask says or, inverted, as the mask denies.
    MagickImage(const ImageMask& mask, bool invert);
    /// The whole stream, such as an entry of a package.
    explicit MagickImage(wxInputStream& stream);
    ~MagickImage() override = default;

    /// Size and attributes without the pixels.
    void ping(const wxString& path);
    void pingBlob(const void* data, size_t length);
    /// Reads any raster format, told by its first bytes, never by the name. A cut file gives what could be
    /// read; a file without any picture throws.
    void read(const wxString& path);
    void readBlob(const void* data, size_t length);
    void readBlob(const std::vector<uint8_t>& data) { readBlob(data.data(), data.size()); }
    /// A JPEG read after this call is decoded only as large as this target needs: much faster. Others ignore
    /// it.
    void setTargetSize(int width, int height);
    void setProgressMonitor(MagickCore::MagickProgressMonitor monitor, void* clientData);
    /// A library attribute such as "EXIF:ColorSpace"; empty when there is none.
    wxString getAttribute(const wxString& name) const;

    bool hasIccProfile() const;
    std::vector<uint8_t> getIccProfile() const;
    /// Tags an image that has no profile, converts one that has. What can't be converted stays as it was.
    void iccProfile(const ColourProfile& profile);
    /// Keeps the alpha.
    void expandGreyToRgb();
    /// Prepares a photo for print; answers what was done, for the export's log.
    wxString convertColourSpace(const ColourProfile* target);
    /// Prepares a photo for the screen.
    void convertForDisplay();

    void resize(const Magick::Geometry& geometry, double blur = 1.0);
    /// At most three quarters of the screen.
    void fitToScreen();
    /// Exactly the rectangle's size at that resolution; answers the scale.
    double resizeToMillimetres(const OvRect& rect, double dpi);
    void rotate(double degrees);

    /// Alpha-blends the source over this image, clipped on all sides; false when nothing overlaps.
    bool composeOver(const MagickImage& source, int x, int y);
    void multiplyAlphaByMask(const MagickImage& mask);
    /// An opacity of 255 is transparent here.
    void setBackgroundColour(uint8_t red, uint8_t green, uint8_t blue, uint8_t opacity);
    void applyTone(int tone, const OvColour& colour1, const OvColour& colour2);
    void adjustSaturation(int saturation);
    /// With the record's opacity.
    void applyEffects(const ImageEffects& effects);
    bool hasMoreColoursThan(size_t limit) const;
    /// False for an image without pixels.
    bool toWxImage(wxImage& image) const;
    /// As Ov::Image::applyAutoColourCorrection. Profiles and attributes are lost.
    void applyAutoColourCorrection(double strength = 1.0);

    /// The name's ending chooses the format.
    void write(const wxString& path);
    std::vector<uint8_t> writeBlob(const std::string& format);
    /// True colour without alpha, in one piece.
    void writeJpeg(wxOutputStream& stream, int quality);
    void writeJpeg(std::ostream& stream, int quality);
};

}  // namespace Ov

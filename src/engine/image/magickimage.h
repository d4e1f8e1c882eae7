#pragma once

#include <Magick++.h>
#include <wx/gdicmn.h>
#include <wx/string.h>

#include <cstdint>
#include <functional>
#include <memory>
#include <string>
#include <vector>

#include "engine/values/imageeffects.h"

class OvRect;
class wxImage;
class wxInputStream;

namespace Ov {

class ColourProfile;
class DecodingRoom;
class Image;
class ImageMask;

/// A picture of the image library with what the program needs around it: photos under any path, colour
/// conversion for screen and print, and the picture effects. The library's samples have 16 bits; our own
/// arithmetic works on 8. Its errors (Magick::Exception) reach the caller, its warnings are logged. One
/// thread at a time.
class MagickImage : public Magick::Image {
public:
    MagickImage() = default;
    MagickImage(const Magick::Image& image) : Magick::Image(image) {}
    explicit MagickImage(const Ov::Image& image);
    /// White; where the mask shows its picture transparent or, inverted, opaque.
    MagickImage(const ImageMask& mask, bool invert);
    /// The whole stream, such as an entry of a package.
    explicit MagickImage(wxInputStream& stream);

    /// Size and attributes without the pixels.
    void ping(const wxString& path);
    /// Reads a JPEG, PNG, TIFF, GIF, BMP or WebP file, told by its first bytes, never by its name. A cut file
    /// gives what could be read of it; one without any pixels is an error.
    void read(const wxString& path);
    /// The same from memory, and JNG.
    void readBlob(const void* data, size_t length);
    void readBlob(const std::vector<uint8_t>& data) { readBlob(data.data(), data.size()); }
    /// A JPEG read after this call is decoded only as large as that target needs, which is much faster. Other
    /// formats ignore it.
    void setTargetSize(const wxSize& size);
    /// For a photo that lies on its side in its file: the target was that of the upright one.
    void turnTargetSize();
    /// The monitor answers false to abandon the reading.
    void setProgressMonitor(MagickCore::MagickProgressMonitor monitor, void* clientData);
    /// A library attribute such as "EXIF:ColorSpace"; empty when there is none.
    wxString getAttribute(const wxString& name) const;

    bool hasIccProfile() const { return !getIccProfile().empty(); }
    std::vector<uint8_t> getIccProfile() const;
    /// Tags an image that has no profile, converts one that has. What can't be converted stays as it was.
    void iccProfile(const ColourProfile& profile);
    void expandGreyToRgb();
    /// Prepares a photo for print; answers what was done, for the export's log.
    wxString convertColourSpace(const ColourProfile* target);
    /// Prepares a photo for the screen.
    void convertForDisplay();

    /// With the image's filter, Lanczos unless another one is set.
    void resize(const Magick::Geometry& geometry, double blur = 1.0);
    /// What fitToScreen makes of a photo of that size: at most three quarters of the screen.
    static wxSize sizeOnScreen(const wxSize& size);
    void fitToScreen();
    /// To exactly the rectangle's size at that resolution; answers the scale.
    double resizeToMillimetres(const OvRect& rect, double dpi);
    void rotate(double degrees);

    /// Alpha-blends the source over this image, clipped on all sides; false when nothing overlaps.
    bool composeOver(const MagickImage& source, int x, int y);
    /// Both of one size.
    void multiplyAlphaByMask(const MagickImage& mask);
    /// Here 255 is transparent.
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

    /// The name's ending chooses the format; an old file is replaced only by a whole new one.
    void write(const wxString& path);
    std::vector<uint8_t> writeBlob(const std::string& format);
    /// True colour without alpha.
    std::vector<uint8_t> writeJpeg(int quality);

private:
    /// Cameras that are set to Adobe RGB tell so in the EXIF data alone.
    void takeProfileFromExif();
    /// Answers the picture without its pixels.
    Magick::Image waitForRoom(const std::function<void(Magick::Image&)>& ping);

    std::shared_ptr<const DecodingRoom> m_room;  // while it is as large as it was read
};

}  // namespace Ov

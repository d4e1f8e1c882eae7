// Colour profiles of photos: what the screen and the printer need.
#include <wx/log.h>

#include "engine/image/colourprofilestore.h"
#include "engine/image/colourtransform.h"
#include "engine/image/image.h"
#include "engine/image/magickimage.h"
#include "engine/image/magickpixels.h"
#include "engine/settings/appsettings.h"

namespace Ov {
namespace {

using Store = ColourProfileStore;

enum class Colours { rgb, grey, cmyk, other };

// Whatever is neither RGB, grey nor CMYK counts as other, which findTransform() treats like RGB.
Colours coloursOf(const Magick::Image& image) {
    switch (image.colorSpace()) {
        case Magick::RGBColorspace:
        case Magick::sRGBColorspace:
            return Colours::rgb;
        case Magick::GRAYColorspace:
            return Colours::grey;
        case Magick::CMYKColorspace:
            return Colours::cmyk;
        default:
            return Colours::other;
    }
}

// Finds the way from one profile to the other for this kind of pixels; null when there is none.
// Grey is tried with a grey source first and as RGB after that, while CMYK has no second try.
std::shared_ptr<const ColourTransform> findTransform(Colours colours, const std::vector<uint8_t>& source,
                                                     const std::vector<uint8_t>& destination, bool black) {
    using From = ColourTransform::Source;
    if (colours == Colours::cmyk) return ColourTransform::get(source, destination, From::cmyk, black);
    if (colours == Colours::grey) {
        if (auto transform = ColourTransform::get(source, destination, From::grey, black)) return transform;
    }
    return ColourTransform::get(source, destination, From::rgb,
                                black);  // many grey photos are tagged as sRGB
}

// Needs a second picture, because the inks must all be read while the image is still CMYK, and the
// colours can be written only once it is labelled sRGB.
void convertCmyk(Magick::Image& image, const ColourTransform& transform) {
    const size_t columns = image.columns();
    Ov::Image result(int(columns), int(image.rows()));
    std::vector<uint8_t> inks(columns * 4);
    for (int y = 0; y < result.height(); ++y) {
        readInks(image, y, inks.data());
        // The rows start out transparent, and four inks bring no alpha along, so it is set to 255
        // here.
        std::fill_n(result.row(y), columns, 0xff000000);
        transform.convert(reinterpret_cast<const uint32_t*>(inks.data()), result.row(y), columns);
    }
    relabelColourSpace(image, Magick::sRGBColorspace);
    for (int y = 0; y < result.height(); ++y) writeRow(image, y, result.row(y));
}

}  // namespace

// Returns a copy, which stays valid when the image changes or gets another profile; empty when it
// has none.
std::vector<uint8_t> MagickImage::getIccProfile() const {
    const MagickCore::StringInfo* profile = MagickCore::GetImageProfile(constImage(), "icc");
    if (!profile) return {};
    const uint8_t* bytes = MagickCore::GetStringInfoDatum(profile);
    return std::vector<uint8_t>(bytes, bytes + MagickCore::GetStringInfoLength(profile));
}

// Does one of two things. A picture without a profile is just tagged, its pixels untouched; one
// that has a profile is converted from that to the new one and then tagged. An empty profile, or
// the one it has already, changes nothing.
void MagickImage::iccProfile(const ColourProfile& profile) {
    const std::vector<uint8_t> current = getIccProfile();
    if (profile.profileData.empty() || current == profile.profileData) return;
    if (current.empty()) {
        relabelProfile(*this, profile.profileData);
        return;
    }
    const Colours colours = coloursOf(*this);
    const bool black = constImage()->black_point_compensation != MagickCore::MagickFalse;
    const auto transform = findTransform(colours, current, profile.profileData, black);
    // The picture keeps its pixels and its old profile, which still belong together.
    if (!transform) {
        wxLogMessage("MagickImage::iccProfile (blob): couldn't ICC convert, error: %s",
                     "the profiles don't fit the picture");
        return;
    }
    if (colours == Colours::cmyk) {
        // Inks can't be converted in place as the others are, since the colour space changes too.
        convertCmyk(*this, *transform);
    } else {
        changePixels(*this,
                     [&](uint32_t* pixels, size_t count, int) { transform->convert(pixels, pixels, count); });
    }
    // Reached only when the pixels have been converted, so that tag and pixels agree.
    relabelProfile(*this, profile.profileData);
}

// Cameras set to Adobe RGB often store no profile, but mark the file with the interoperability
// index R03. Such a picture is tagged here, its pixels unchanged, so that later conversions start
// from the right colours.
void MagickImage::takeProfileFromExif() {
    if (coloursOf(*this) != Colours::rgb || hasIccProfile()) return;
    if (getAttribute("EXIF:InteroperabilityIndex") != "R03") return;
    const bool isConverted =
        getAttribute("EXIF:ColorSpace") == "1";  // to sRGB, by a program that left the rest
    if (isConverted) return;
    if (const auto profile = Store::instance().getSharedProfile(Store::adobeRGB)) iccProfile(*profile);
}

// Goes through an Ov::Image, which has red, green and blue for each pixel. What that can't hold,
// such as profiles and attributes, isn't carried over.
void MagickImage::expandGreyToRgb() {
    *this = MagickImage(Ov::Image(*this));
}

// Makes sure that the picture has a profile, as far as one can be had, and then converts it if the
// target is sRGB or Adobe RGB; for other targets it stays as tagged. The answer tells the steps in
// words.
wxString MagickImage::convertColourSpace(const ColourProfile* target) {
    Store& store = Store::instance();
    wxString report;
    if (getAttribute("EXIF:ColorSpace") == "1") report += ", EXIF:ColorSpace=sRGB";
    if (hasIccProfile()) {
        report += ", has ICC profile";
    } else {
        report += ", no ICC profile";
        // There is no profile yet, so iccProfile() attaches this one without converting.
        const auto tag = [&](int index) {
            const auto profile = store.getSharedProfile(index);
            if (profile) iccProfile(*profile);
            return profile != nullptr;
        };
        switch (coloursOf(*this)) {
            case Colours::cmyk:
                report += ", CMYK";
                report += tag(Store::cmykPress) ? ", tagging with USWebCoatedSWOP"
                                                : ", no USWebCoatedSWOP profile available";
                break;
            case Colours::rgb:
                report += ", RGB";
                report += tag(Store::sRGB) ? ", tagging with sRGB" : ", no sRGB profile available";
                break;
            case Colours::grey:
                // The sRGB profile describes three channels, so the picture must have them before
                // it is tagged.
                expandGreyToRgb();
                tag(Store::sRGB);
                break;
            case Colours::other:
                break;
        }
    }
    // Read after the tagging above, so a picture that has just been tagged sRGB isn't converted to
    // sRGB again.
    const ColourProfile own(getIccProfile());
    if (!target) {
        report += ", doesn't have the required colour profile the exporter needs";
    } else if (target->loaded && target->isSRGB) {
        report += own.isSRGB ? ", no conversion necessary (sRGB already)" : ", convert to sRGB";
        // The report names what is attempted: if the profiles don't fit, iccProfile() logs it and
        // leaves the picture alone.
        if (!own.isSRGB) iccProfile(*target);
    } else if (target->loaded && target->isAdobeRGB) {
        report += own.isAdobeRGB ? ", no conversion necessary (aRGB already)" : ", convert to aRGB";
        if (!own.isAdobeRGB) iccProfile(*target);
    }
    // Every piece begins with a comma and a space, and at least one about the ICC profile is
    // there.
    return report.Mid(2);  // without the first comma
}

// Converts to the monitor's profile when colour correction is on and that profile is to be had.
// Otherwise RGB keeps its values, and CMYK still goes to sRGB.
void MagickImage::convertForDisplay() {
    Store& store = Store::instance();
    std::shared_ptr<const ColourProfile> monitor;
    if (AppSettings::getInstance().getEnableColourCorrection())
        monitor = store.getSharedProfile(Store::monitor);

    // Kept from before expandGreyToRgb(), so that a picture that was grey is still known as such
    // when its tag is chosen.
    const Colours colours = coloursOf(*this);
    if (!hasIccProfile()) {
        std::shared_ptr<const ColourProfile> tag;
        if (colours == Colours::grey) expandGreyToRgb();
        if (colours == Colours::cmyk) tag = store.getSharedProfile(Store::cmykPress);
        // Untagged RGB needs a tag only as the start of a conversion to the monitor.
        if (colours == Colours::grey || (colours == Colours::rgb && monitor))
            tag = store.getSharedProfile(Store::sRGB);
        if (tag) iccProfile(*tag);
    }
    // Inks can't be shown as they are, so sRGB takes the monitor's place.
    if (!monitor && colours == Colours::cmyk) monitor = store.getSharedProfile(Store::sRGB);
    if (monitor) iccProfile(*monitor);
}

}  // namespace Ov

/*
 * Reads what an ICC profile says of itself and takes single colours from one profile to another.
 * The constructor opens the bytes just long enough to copy out the texts; convertColour works from
 * the kept bytes, for which ColourTransform::get finds or makes a transform.
 */
#include "engine/image/colourprofile.h"

#include <lcms2.h>

#include "engine/image/colourtransform.h"
#include "engine/image/pixeleffects.h"

namespace Ov {
namespace {

wxString readProfileInfo(cmsHPROFILE profile, cmsInfoType type) {
    wchar_t text[1024] = {};
    cmsGetProfileInfo(profile, type, "\0\0", "\0\0", text, sizeof text);
    text[std::size(text) - 1] = 0;
    return text;
}

}  // namespace

ColourProfile::ColourProfile(std::vector<uint8_t> data) : profileData(std::move(data)) {
    cmsHPROFILE profile = cmsOpenProfileFromMem(profileData.data(), cmsUInt32Number(profileData.size()));
    // Bytes that are no profile leave the texts empty and loaded false; the object exists all the
    // same.
    if (!profile) return;
    description = readProfileInfo(profile, cmsInfoDescription);
    manufacturer = readProfileInfo(profile, cmsInfoManufacturer);
    model = readProfileInfo(profile, cmsInfoModel);
    rightsNotice = readProfileInfo(profile, cmsInfoCopyright);
    cmsCloseProfile(profile);
    // Told by the exact description, so an sRGB profile that words it otherwise doesn't count as
    // one.
    isSRGB = description == "IEC 61966-2.1 Default RGB colour space - sRGB";
    isAdobeRGB = description == "Adobe RGB (1998)";
    loaded = true;
}

OvColour ColourProfile::convertColour(const OvColour& colour, const ColourProfile& destination) const {
    if (destination.isNull()) return colour;
    const auto transform = ColourTransform::get(profileData, destination.profileData);
    if (!transform) return colour;
    uint32_t pixel = makePixel(colour.r, colour.g, colour.b, 255);
    transform->convert(&pixel, &pixel, 1);
    return OvColour(uint8_t(redOf(pixel)), uint8_t(greenOf(pixel)), uint8_t(blueOf(pixel)));
}

}  // namespace Ov

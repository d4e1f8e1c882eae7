/*
 * Turns the partner's words for the two export colour profiles into numbers; an unknown word gives
 * 2 for the first, 1 for the dominant one.
 */
#include "engine/settings/partnerkeys.h"

namespace Ov {

int32_t PartnerKeys::getExporterColourProfile() const {
    const wxString profile = brandingValue("exporterColourProfile", "AdobeRGB");
    return profile == "sRGB" ? 0 : profile == "AdobeRGB" ? 1 : 2;
}

int32_t PartnerKeys::getExporterDominantColourProfile() const {
    return brandingValue("exporterDominantColourProfile", "AdobeRGBdominant") == "sRGBdominant" ? 0 : 1;
}

}  // namespace Ov

/*
 * Converts colours between project and monitor through the shared profile store, and judges from
 * limits in the settings whether a colour is too vivid for print.
 */
#include "app/dialogs/colour/colourpickerbase.h"

#include <algorithm>

#include "engine/image/colourprofilestore.h"
#include "engine/settings/appsettings.h"
#include "engine/settings/translate.h"

namespace Ov {

wxColour ColourPickerBase::convert(const wxColour& colour) {
    return ColourProfileStore::instance().convertColourToMonitor(OvColour(colour),
                                                                 ColourProfileStore::exportAdobeRGB);
}

wxColour ColourPickerBase::convertBack(const wxColour& colour) {
    return ColourProfileStore::instance().convertColourFromMonitor(OvColour(colour));
}

// Expects a project colour. One channel must be below the lower limit and another above the upper:
// with limits of 50 and 200, (250, 65, 0) warns, while (250, 65, 60) does not.
bool ColourPickerBase::isColourOutOfPrintRange(const wxColour& colour) {
    const AppSettings& settings = AppSettings::getInstance();
    const auto [lowest, highest] = std::minmax({colour.Red(), colour.Green(), colour.Blue()});
    return lowest < settings.getSaturationLowerLimit() && highest > settings.getSaturationUpperLimit();
}

wxString ColourPickerBase::getPrintWarning() {
    return translate("Selected colour may not print as bright as on screen");
}

}  // namespace Ov

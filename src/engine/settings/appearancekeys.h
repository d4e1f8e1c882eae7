/*
 * Supplies the look of a skin as values: colours, text styles, font faces, an opacity and a
 * rectangle. An accessor passes a key and a built-in default to a branding lookup and returns what
 * comes back, so the object itself keeps no state. Colours take their way through one private
 * helper that makes the default from three numbers. The default face goes a step further: it may
 * be exchanged by a substitution function, which is set through a static method and so holds for
 * all instances.
 */
#pragma once

#include "engine/settings/brandingvalue.h"

namespace Ov {

/// Colours, text styles and fonts of the partner's skin: each accessor names its branding key and default.
class AppearanceKeys {
public:
    // The default equals that of the logo bar's background, but the keys are separate: a skin that
    // sets one leaves the other at 21, 85, 151.
    OvColour getBorderColour() const { return colour("borderColour", 21, 85, 151); }
    OvColour getDisabledTextColour() const { return colour("disabledTextColour", 155, 155, 155); }
    // The same grey, 224, is the default of the layout, left, library, right and sort panels.
    // Nothing ties them together at run time, so a new common default has to be entered in each of
    // these accessors.
    OvColour getFinishPanelBackgroundColour() const {
        return colour("finishPanelBackgroundColour", 224, 224, 224);
    }
    OvColour getLayoutPanelBackgroundColour() const {
        return colour("layoutPanelBackgroundColour", 224, 224, 224);
    }
    OvColour getLeftPanelBackgroundColour() const {
        return colour("leftPanelBackgroundColour", 224, 224, 224);
    }
    OvColour getLibraryBackgroundColour() const { return colour("libraryBackgroundColour", 224, 224, 224); }
    // A light blue by default, to stand out from the grey 224 of getLibraryBackgroundColour. A
    // skin that changes one of the two should keep them distinguishable.
    OvColour getLibraryBackgroundSelectedColour() const {
        return colour("libraryBackgroundSelectedColour", 154, 176, 228);
    }
    OvColour getLibraryThumbBackgroundColour() const {
        return colour("libraryThumbBackgroundColour", 255, 255, 255);
    }
    OvColour getLogoBarBackgroundColour() const { return colour("logoBarBackgroundColour", 21, 85, 151); }
    OvColour getMiddlePanelBarBackgroundColour() const {
        return colour("middlePanelBarBackgroundColour", 200, 200, 200);
    }
    OvColour getPageThumbPanelBackgroundColour() const {
        return colour("pageThumbPanelBackgroundColour", 240, 240, 240);
    }
    OvColour getRightPanelBackgroundColour() const {
        return colour("rightPanelBackgroundColour", 224, 224, 224);
    }
    // At 208 the default is a little darker than the 224 of the right panel, so that section
    // titles show up against it.
    OvColour getRightPanelSectionTitleBackgroundColour() const {
        return colour("rightPanelSectionTitleBackgroundColour", 208, 208, 208);
    }
    OvColour getSaveButtonColour() const { return colour("saveButtonColour", 128, 128, 128); }
    OvColour getSortPanelBackgroundColour() const {
        return colour("sortPanelBackgroundColour", 224, 224, 224);
    }
    OvColour getStartPanelBackgroundColour() const {
        return colour("startPanelBackgroundColour", 255, 255, 255);
    }
    // By default a light yellow, on which the black default of getWarningMessageTextStyle can be
    // read.
    OvColour getWarningMessageBackgroundColour() const {
        return colour("warningMessageBackgroundColour", 255, 244, 93);
    }
    OvColour getStartTabTopGradientBackgroundColour() const {
        return colour("startTabTopGradientBackgroundColour", 255, 255, 255);
    }
    OvColour getRulerBackgroundColour() const { return colour("rulerBackgroundColour", 240, 240, 240); }
    OvColour getPreviewWindowBackgroundColour() const {
        return colour("previewWindowBackgroundColour", 0, 0, 0);
    }
    // The default is nearly black, 32 against the 0 of the preview window's background, so the
    // line is barely visible unless a skin sets another colour.
    OvColour getPreviewWindowDividingLineColour() const {
        return colour("previewWindowDividingLineColour", 32, 32, 32);
    }
    OvColour getSplashScreenTextColour() const { return colour("splashScreenTextColour", 0, 0, 0); }
    OvColour getBarcodeColour() const { return colour("barcodeColour", 0, 0, 0); }

    // face, size, flags (1 italic, 2 bold, 4 underline), red, green, blue
    TextStyleDef getFinishPanelButtonsTextStyle() const {
        // Read by the order given above, this default is Tahoma at size 12 with no flags, in
        // white: 0xff is 255 for red, green and blue.
        return brandingTextStyle("finishPanelButtonsTextStyle", "Tahoma, 12, 0, 0xff, 0xff, 0xff");
    }
    // The default is pure red, since red is 0xff and the other two are 0.
    TextStyleDef getFinishPanelInfoTextStyle() const {
        return brandingTextStyle("finishPanelInfoTextStyle", "ArialMT, 8, 0, 0xff, 0x00, 0x00");
    }
    // This default is the same as that of getFinishPanelTitleTextStyle, with flags 0, so the two
    // styles look different only once a skin sets at least one of the keys.
    TextStyleDef getFinishPanelTitleTextBoldStyle() const {
        return brandingTextStyle("finishPanelTitleTextBoldStyle", "Tahoma, 8, 0, 0x00, 0x00, 0x00");
    }
    TextStyleDef getFinishPanelTitleTextStyle() const {
        return brandingTextStyle("finishPanelTitleTextStyle", "Tahoma, 8, 0, 0x00, 0x00, 0x00");
    }
    // The flags are bits that can be added up. The 2 here means bold alone; 3 would be bold and
    // italic, 6 bold and underlined.
    TextStyleDef getInspirationPanelButtonTextStyle() const {
        return brandingTextStyle("inspirationPanelButtonTextStyle", "ArialMT, 10, 2, 0xFF, 0xFF, 0xFF");
    }
    TextStyleDef getInspirationPanelTextStyle() const {
        return brandingTextStyle("inspirationPanelTextStyle", "Tahoma, 8, 0, 0x00, 0x00, 0x00");
    }
    TextStyleDef getLeftPanelInfoTextStyle() const {
        return brandingTextStyle("leftPanelInfoTextStyle", "ArialMT, 10, 2, 0x44, 0x44, 0x44");
    }
    TextStyleDef getLeftPanelTextStyle() const {
        return brandingTextStyle("leftPanelTextStyle", "Tahoma, 7, 0, 0x00, 0x00, 0x00");
    }
    TextStyleDef getLibraryPanelTextStyle() const {
        return brandingTextStyle("libraryPanelTextStyle", "Tahoma, 8, 0, 0x66, 0x66, 0x66");
    }
    TextStyleDef getLogoBarTextStyle() const {
        return brandingTextStyle("logoBarTextStyle", "ArialMT, 10, 2, 0x00, 0x00, 0x00");
    }
    // Three keys serve the logo bar's text, with one face, size and weight as their defaults. They
    // differ in colour alone: black for the plain style, grey 128 here and white for the "On"
    // style.
    TextStyleDef getLogoBarTextStyleOff() const {
        return brandingTextStyle("logoBarTextStyleOff", "ArialMT, 10, 2, 0x80, 0x80, 0x80");
    }
    TextStyleDef getLogoBarTextStyleOn() const {
        return brandingTextStyle("logoBarTextStyleOn", "ArialMT, 10, 2, 0xff, 0xff, 0xff");
    }
    TextStyleDef getMiddlePanelBarTextStyle() const {
        return brandingTextStyle("middlePanelBarTextStyle", "Tahoma, 7, 0, 0x00, 0x00, 0x00");
    }
    // 0x15, 0x55, 0x97 is 21, 85, 151 in decimal, the same blue as the default border. There is no
    // underline flag in the default; a skin that wants one adds 4.
    TextStyleDef getNormalHyperLinkTextStyle() const {
        return brandingTextStyle("normalHyperLinkTextStyle", "Tahoma, 8, 0, 0x15, 0x55, 0x97");
    }
    TextStyleDef getPanelTitleTextStyle() const {
        return brandingTextStyle("panelTitleTextStyle", "Tahoma, 8, 0, 0x00, 0x00, 0x00");
    }
    TextStyleDef getRightPanelTextStyle() const {
        return brandingTextStyle("rightPanelTextStyle", "Tahoma, 7, 0, 0x00, 0x00, 0x00");
    }
    TextStyleDef getStartPanelButtonTextStyle() const {
        return brandingTextStyle("startPanelButtonTextStyle", "ArialMT, 10, 2, 0x44, 0x44, 0x44");
    }
    TextStyleDef getUpdaterPanelButtonTextStyle() const {
        return brandingTextStyle("updaterPanelButtonTextStyle", "ArialMT, 10, 2, 0xFF, 0xFF, 0xFF");
    }
    TextStyleDef getUpdaterPanelTextStyle() const {
        return brandingTextStyle("updaterPanelTextStyle", "Tahoma, 8, 0, 0x00, 0x00, 0x00");
    }
    TextStyleDef getUploaderPanelButtonTextStyle() const {
        return brandingTextStyle("uploaderPanelButtonTextStyle", "ArialMT, 10, 2, 0x44, 0x44, 0x44");
    }
    TextStyleDef getUploaderPanelTextStyle() const {
        return brandingTextStyle("uploaderPanelTextStyle", "Tahoma, 8, 0, 0x00, 0x00, 0x00");
    }
    TextStyleDef getWarningMessageTextStyle() const {
        return brandingTextStyle("warningMessageTextStyle", "Tahoma, 7, 0, 0x00, 0x00, 0x00");
    }
    // The size is a fraction, so whatever reads these texts must not take the second field for a
    // whole number. The barcode's style below relies on this too, with 8.25.
    TextStyleDef getExporterTextStyle() const {
        return brandingTextStyle("exporterTextStyle", "ArialMT, 7.5, 0, 0x00, 0x00, 0x00");
    }
    TextStyleDef getBarcodeCorrespondingTextStyle() const {
        return brandingTextStyle("barcodeCorrespondingTextStyle", "ArialMT, 8.25, 0, 0x00, 0x00, 0x00");
    }

    // The default's type matters: it is a double here, a rectangle below and a text for the faces,
    // and the accessor returns a value of that same kind.
    double getDisabledButtonOpacity() const { return brandingValue("disabledButtonOpacity", 0.5); }
    OvRect getSplashScreenStatusLocation() const {
        return brandingValue("splashScreenStatusLocation", OvRect(10, 100, 200, 20));
    }
    /// The face for texts whose own is missing; on a Chinese system its substitute, when there is one.
    wxString getDefaultTextStyleFont() const;
    /// The table of substitutes stands on a higher floor and fills this in; it answers nothing for an unknown
    /// face.
    using FontSubstitution = wxString (*)(const wxString& face);
    // A plain function pointer is taken, so a lambda passed here can't capture anything. Null is
    // allowed and turns substitution off, which is also the state before the first call.
    static void setFontSubstitution(FontSubstitution substitution);
    // Unlike getDefaultTextStyleFont, this one returns the branding's face as it is and never asks
    // for a substitute.
    wxString getDefaultKoreanFont() const { return brandingValue("defaultKoreanFont", "Gulim"); }

private:
    // Being bytes, the parts range from 0 to 255. They only form the default; the key decides
    // whether the branding has another colour.
    static OvColour colour(const char* key, uint8_t red, uint8_t green, uint8_t blue) {
        return brandingValue(key, OvColour(red, green, blue));
    }
};

}  // namespace Ov

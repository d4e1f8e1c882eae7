/*
 * Answers how the partner has set up the program by looking up one branding key per question and
 * returning a typed value. The accessors keep no state of their own: each call asks brandingValue
 * again, so calls may come in any order and this class has no cache to empty. A key is the
 * accessor's name without "get" and with a small first letter. The quoted key is what must match
 * the branding: changing it makes a partner's existing setting go unread. Values are returned
 * without a range check, and only the two colour profiles are translated from words into numbers.
 */
#pragma once

#include "engine/settings/brandingvalue.h"

namespace Ov {

/// How the partner has set up the program: each accessor names its branding key and the key's default.
class PartnerKeys {
public:
    // behaviour and editing
    bool getCreatorMode() const { return brandingValue("creatorMode", false); }
    /// Seconds; 0 switches automatic saving off.
    int32_t getAutoSaveInterval() const { return brandingValue("autoSaveInterval", 60); }
    // Besides the key, the default is all that brandingValue is given, so it also tells which type
    // to read. Keep a default in the type of its setting: a fraction here, not a whole number.
    double getAutoLayoutCroppingThreshold() const {
        return brandingValue("autoLayoutCroppingThreshold", 0.15);
    }
    // This key and the longer one below are independent. Setting this one to false leaves the
    // other at its own value, which is true by default.
    bool getCropOverlapInLayout() const { return brandingValue("cropOverlapInLayout", true); }
    bool getCropOverlapWidthForFillFitPageAndSetAsBkg() const {
        return brandingValue("cropOverlapWidthForFillFitPageAndSetAsBkg", true);
    }
    OvColour getInitialKeylineFrameColour() const {
        return brandingValue("initialKeylineFrameColour", OvColour(0, 0, 0));
    }
    double getInitialKeylineFrameThickness() const {
        return brandingValue("initialKeylineFrameThickness", 0.5);
    }
    // With the three defaults a frame that starts at 0.5 and grows by 0.25 reaches the maximum of
    // 10.0 after 38 steps. A partner can set each of the three alone, so a change to one default
    // shifts this relation for the others.
    double getKeylineFrameThicknessStep() const { return brandingValue("keylineFrameThicknessStep", 0.25); }
    double getMaxKeylineFrameThickness() const { return brandingValue("maxKeylineFrameThickness", 10.0); }
    // The word is passed on as it stands in the branding, so callers must expect units other than
    // the default.
    wxString getRulerUnit() const { return brandingValue("rulerUnit", "mm"); }
    double getMarginBetweenPageNumberAndSafeAreaBorder() const {
        return brandingValue("marginBetweenPageNumberAndSafeAreaBorder", 2.5);
    }
    // The limits are two separate keys and aren't compared here. If a partner sets only this one,
    // to 80 for example, the range becomes 80 to 200.
    int32_t getSaturationLowerLimit() const { return brandingValue("saturationLowerLimit", 50); }
    int32_t getSaturationUpperLimit() const { return brandingValue("saturationUpperLimit", 200); }
    bool getCanEnableCanvasColourCorrection() const {
        return brandingValue("canEnableCanvasColourCorrection", false);
    }
    bool getEnableProxySettings() const { return brandingValue("enableProxySettings", false); }
    bool getShowLibraryPanelWarning() const { return brandingValue("showLibraryPanelWarning", true); }
    bool getShowPackageLoadingInfoOnSplash() const {
        return brandingValue("showPackageLoadingInfoOnSplash", false);
    }
    int32_t getWindowTitleFormat() const { return brandingValue("windowTitleFormat", 0); }
    int32_t getAccEnableMinimumColours() const { return brandingValue("accEnableMinimumColours", 3375); }

    // the main window and the partner's logos
    bool getEnableBookPreview() const { return brandingValue("enableBookPreview", true); }
    bool getEnableTemplateSave() const { return brandingValue("enableTemplateSave", true); }
    bool getEnableInspirationPanel() const { return brandingValue("enableInspirationPanel", false); }
    bool getEnableCustomBranding() const { return brandingValue("enableCustomBranding", false); }
    // The keys that begin with "disable" are negative: true takes something away, so the default
    // of false leaves the automatic check on. This key doesn't affect the menu key below, which is
    // read separately.
    bool getDisableAutomaticUpdateCheck() const {
        return brandingValue("disableAutomaticUpdateCheck", false);
    }
    bool getDisableCheckForUpdatesMenu() const { return brandingValue("disableCheckForUpdatesMenu", false); }
    bool getDisableGetBookPriceMenu() const { return brandingValue("disableGetBookPriceMenu", false); }
    // The only one of the four "disable" keys here that defaults to true: a partner who wants the
    // uploader must set it to false explicitly.
    bool getDisableUploader() const { return brandingValue("disableUploader", true); }
    // The logo's link and the menu item's link have a key each, so a partner can keep one without
    // the other.
    bool getLinkLogoToWebsite() const { return brandingValue("linkLogoToWebsite", true); }
    bool getLinkToWebsiteMenuItem() const { return brandingValue("linkToWebsiteMenuItem", true); }
    bool getUserInfoEnabled() const { return brandingValue("userInfoEnabled", true); }
    bool getHasCustomLogo() const { return brandingValue("hasCustomLogo", false); }
    bool getIsEditableLogo() const { return brandingValue("isEditableLogo", false); }
    bool getReplaceLogos() const { return brandingValue("replaceLogos", false); }
    bool getIsPro() const { return brandingValue("isPro", false); }

    // export
    bool getExportBarcodes() const { return brandingValue("exportBarcodes", true); }
    bool getExportCMYKSwatchProperly() const { return brandingValue("exportCMYKSwatchProperly", false); }
    int32_t getExportThumbnailSize() const { return brandingValue("exportThumbnailSize", 100); }
    bool getExportUnicode() const { return brandingValue("exportUnicode", true); }
    /// 0 sRGB, 1 Adobe RGB, 2 by the photos.
    int32_t getExporterColourProfile() const;
    /// 0 sRGB, 1 Adobe RGB.
    int32_t getExporterDominantColourProfile() const;
    bool getForcePdfGreyscaleToColour() const { return brandingValue("forcePdfGreyscaleToColour", true); }
    bool getLogoOnLastPage() const { return brandingValue("logoOnLastPage", false); }
    int32_t getMinimumSpineTextSizeToExport() const {
        return brandingValue("minimumSpineTextSizeToExport", 6);
    }
    bool getShowBarcodeOnGiftCard() const { return brandingValue("showBarcodeOnGiftCard", true); }
    // A whole number, like the spine text size above: callers can't receive a gap of half a unit.
    int32_t getSpineTextTopBottomGap() const { return brandingValue("spineTextTopBottomGap", 1); }
    // The default addresses further down contain this code as fixed text. Setting another short
    // code therefore doesn't change them; each address has to be set by its own key.
    wxString getPartnerShortCode() const { return brandingValue("partnerShortCode", "ORV"); }

    // online services
    int32_t getHttpResponseTimeout() const { return brandingValue("httpResponseTimeout", 90); }
    int32_t getPasswordLength() const { return brandingValue("passwordLength", 8); }
    bool getValidateUserForUpload() const { return brandingValue("validateUserForUpload", true); }
    bool getUpdaterHideEmail() const { return brandingValue("updaterHideEmail", true); }
    wxString getUploaderStartURL() const {
        return brandingValue("uploaderStartURL", "https://login.orvela.example");
    }
    wxString getPostUploadURL() const {
        return brandingValue("postUploadURL", "https://www.orvela.example/");
    }
    wxString getRegisterUserURL() const {
        return brandingValue("registerUserURL", "https://www.orvela.example/software/register/");
    }
    wxString getForgotPasswordURL() const {
        return brandingValue("forgotPasswordURL", "https://www.orvela.example/software/password/");
    }
    wxString getHelpFileURL() const {
        return brandingValue("helpFileURL", "https://www.orvela.example/software/help/ORV/");
    }
    // Has the same default as the general help address but a key of its own. A partner who moves
    // the help pages must set both, or this one still leads to the default page.
    wxString getHowToSendFileToPrintURL() const {
        return brandingValue("howToSendFileToPrintURL", "https://www.orvela.example/software/help/ORV/");
    }
    wxString getHelpMacPackagePermissionsURL() const {
        return brandingValue("helpMacPackagePermissionsURL",
                             "https://www.orvela.example/software/help/mac-packages/");
    }
    wxString getInspirationStartURL() const {
        return brandingValue("inspirationStartURL", "https://www.orvela.example/software/inspiration/orv/");
    }
    // The updater's start, its download and the version check share a default server, but each
    // holds a complete address. Moving to another server takes all three keys, because none is
    // built from another.
    wxString getUpdaterStartURL() const {
        return brandingValue("updaterStartURL", "https://updates.orvela.example/software/updater");
    }
    wxString getUpdaterDownloadURL() const {
        return brandingValue("updaterDownloadURL", "https://updates.orvela.example/software/downloadrequest");
    }
    wxString getVersionCheckURL() const {
        return brandingValue("versionCheckURL", "https://updates.orvela.example/software/version");
    }
};

}  // namespace Ov

#pragma once

#include <wx/string.h>

#include <cstdint>

/// Parameters of the automatic colour correction.
class AutoCorrectSettings {
public:
    /// The defaults, then "name=value" pairs separated by commas; whatever isn't understood is skipped.
    void parse(const wxString& text);
    /// 1 for "1" and whatever begins with "t" or "T".
    static int32_t parseFlag(const wxString& text);

    int32_t bAbnormalTintRemoval = 0;
    int32_t eTint = 1;
    float fTintScale = 1.0f;
    int32_t iBlackEnhancement = 12;
    int32_t bUseColorVibrancy = 1;
    int32_t iTrueColorVibrancy = 5;
    int32_t pStrength = 80;
    int32_t bContrast = 1;
    int32_t eContrast = 1;
    int32_t iContrast = 95;
    int32_t eBias = 2;
    float fBiasScale = 0.5f;
    int32_t bSharpen = 1;
    float fImageRatio = 1.0f;
    int32_t bUseAutomaticStrengthSelection = 1;
    int32_t eAggressiveness = 1;
    int32_t iMaxStrength = 100;
    int32_t bSkinTone = 1;
    float fSkinToneScale = 0.9f;
    int32_t bLightDiffusion = 0;
    int32_t bDCF = 0;
    int32_t eDCFMode = 0;
};

/*
 * Turns a text such as "bSharpen=1,fTintScale=0.5" into the fields of a settings object. The text
 * is split at commas, and a table leads from the name before the equals sign to a member pointer
 * together with the way its value is read. A visitor then picks the conversion by the kind of
 * table entry and writes the field. Parsing starts from the defaults, so fields that the text
 * doesn't name don't keep values from an earlier call.
 */
#include "engine/settings/autocorrectsettings.h"

#include <functional>
#include <map>
#include <variant>

#include "engine/core/textlists.h"
#include "engine/core/texts.h"

namespace {

using Settings = AutoCorrectSettings;

// Flags and whole numbers are both int32_t members. The wrapper gives flags a type of their own,
// without which the variant couldn't tell the two apart.
struct Flag {
    int32_t Settings::*field;
};

/// A choice among words; another word gives the last value, or changes nothing when that is negative.
struct Choice {
    int32_t Settings::*field;
    // Words are matched whole and with their case.
    std::map<wxString, int32_t> words;
    int32_t otherwise;
};

using Field = std::variant<Flag, Choice, int32_t Settings::*, float Settings::*>;

// "bDCF" has never been read from the text.
const std::map<wxString, Field>& fields() {
    // Built on the first call and shared afterwards. A new setting needs an entry here, or parse
    // will skip its name without a word.
    static const std::map<wxString, Field> table{
        {"bAbnormalTintRemoval", Flag{&Settings::bAbnormalTintRemoval}},
        {"eTint",
         Choice{
             &Settings::eTint,
             {{"TINTCORRECT_AGGRESSIVE", 0}, {"TINTCORRECT_CONSERVATIVE", 2}, {"TINTCORRECT_STRONGEST", 3}},
             1}},
        {"fTintScale", &Settings::fTintScale},
        {"iBlackEnhancement", &Settings::iBlackEnhancement},
        {"bUseColorVibrancy", Flag{&Settings::bUseColorVibrancy}},
        {"iTrueColorVibrancy", &Settings::iTrueColorVibrancy},
        {"pStrength", &Settings::pStrength},
        {"bContrast", Flag{&Settings::bContrast}},
        {"eContrast", Choice{&Settings::eContrast, {{"HIGH_CONTRAST", 0}, {"HIGH_DEFINITION", 1}}, 0}},
        {"iContrast", &Settings::iContrast},
        {"eBias",
         Choice{
             &Settings::eBias,
             {{"BIAS_ASIAN_PREFERENCE", 1}, {"BIAS_AVERAGE_PREFERENCE", 2}, {"BIAS_BRIGHTER_PREFERENCE", 3}},
             0}},
        {"fBiasScale", &Settings::fBiasScale},
        {"bSharpen", Flag{&Settings::bSharpen}},
        {"fImageRatio", &Settings::fImageRatio},
        {"bUseAutomaticStrengthSelection", Flag{&Settings::bUseAutomaticStrengthSelection}},
        {"eAggressiveness", Choice{&Settings::eAggressiveness,
                                   {{"AGGRESSIVENESS_A", 0},
                                    {"AGGRESSIVENESS_CONSERVATIVE", 0},
                                    {"AGGRESSIVENESS_B", 1},
                                    {"AGGRESSIVENESS_MODERATE", 1},
                                    {"AGGRESSIVENESS_C", 2},
                                    {"AGGRESSIVENESS_AGGRESSIVE", 2}},
                                   -1}},
        {"iMaxStrength", &Settings::iMaxStrength},
        {"bSkinTone", Flag{&Settings::bSkinTone}},
        {"fSkinToneScale", &Settings::fSkinToneScale},
        {"bLightDiffusion", Flag{&Settings::bLightDiffusion}},
        {"eDCFMode", Choice{&Settings::eDCFMode, {{"DCF_STANDARD", 0}, {"DCF_VIVID", 1}}, -1}},
    };
    return table;
}

/// A number that can't be read leaves the field as it is.
struct Assign {
    // Both references are borrowed, so an Assign must not outlive the call to std::visit that it
    // is made for.
    Settings& settings;
    const wxString& value;

    // A flag is always written: a text that parseFlag doesn't take for true sets it to 0.
    void operator()(const Flag& flag) const { settings.*flag.field = Settings::parseFlag(value); }
    void operator()(const Choice& choice) const {
        const auto word = choice.words.find(value);
        if (word != choice.words.end()) {
            // For "eTint", "TINTCORRECT_STRONGEST" stores 3 and an unlisted word stores 1. For
            // "eDCFMode" an unlisted word stores nothing, since its last value is -1.
            settings.*choice.field = word->second;
        } else if (choice.otherwise >= 0) {
            settings.*choice.field = choice.otherwise;
        }
    }
    void operator()(int32_t Settings::*field) const { Ov::stringToInt(value, settings.*field); }
    void operator()(float Settings::*field) const {
        // The number is read into a local first, because the field is a float and the conversion
        // fills a double.
        double number = 0;
        if (Ov::stringToDouble(value, number)) settings.*field = float(number);
    }
};

}  // namespace

void AutoCorrectSettings::parse(const wxString& text) {
    *this = AutoCorrectSettings();
    // Entries are applied from left to right, so the later of two with the same name wins.
    for (const wxString& entry : Ov::splitText(text, ",")) {
        const auto field = fields().find(entry.BeforeFirst('='));
        // BeforeFirst returns the whole entry when there is no equals sign, so a bare "bSharpen"
        // would be found in the table. The second test keeps it from being read as a flag with an
        // empty value.
        if (field == fields().end() || !entry.Contains("=")) continue;
        std::visit(Assign{*this, entry.AfterFirst('=')}, field->second);
    }
}

int32_t AutoCorrectSettings::parseFlag(const wxString& text) {
    // Just the first letter counts for words, so "true", "T" and "tb" all give 1. The digit must
    // stand alone: "10" gives 0, as does an empty text.
    return text == "1" || text.StartsWith("t") || text.StartsWith("T");
}

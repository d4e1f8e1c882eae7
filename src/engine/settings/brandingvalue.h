// How accessors read their branding key: the type of the default picks the form of the value.
#pragma once

#include "engine/settings/asciikey.h"
#include "engine/settings/brandingconfig.h"
#include "engine/values/textstyledef.h"

namespace Ov {

inline bool brandingValue(const wxString& key, bool fallback) {
    return BrandingConfig::getInstance().getBool(key, fallback);
}
inline int32_t brandingValue(const wxString& key, int32_t fallback) {
    return BrandingConfig::getInstance().getInt(key, fallback);
}
inline double brandingValue(const wxString& key, double fallback) {
    return BrandingConfig::getInstance().getDouble(key, fallback);
}
inline wxString brandingValue(const wxString& key, const char* fallback) {
    return BrandingConfig::getInstance().getString(key, fallback);
}
inline OvColour brandingValue(const wxString& key, const OvColour& fallback) {
    return BrandingConfig::getInstance().getColour(key, fallback);
}
inline OvRect brandingValue(const wxString& key, const OvRect& fallback) {
    return BrandingConfig::getInstance().getParsedValue(key, fallback);
}
inline std::vector<double> brandingValue(const wxString& key, const std::vector<double>& fallback) {
    return BrandingConfig::getInstance().getDoubleList(key, fallback);
}
inline std::vector<int32_t> brandingValue(const wxString& key, const std::vector<int32_t>& fallback) {
    return BrandingConfig::getInstance().getIntList(key, fallback);
}
inline std::vector<wxString> brandingValue(const wxString& key, const std::vector<wxString>& fallback) {
    return BrandingConfig::getInstance().getStringList(key, fallback);
}
inline std::set<wxString> brandingValue(const wxString& key, const std::set<wxString>& fallback) {
    return BrandingConfig::getInstance().getStringSet(key, fallback);
}

template <typename Value>
auto brandingValue(const char* key, const Value& fallback) {
    return brandingValue(asciiKey(key), fallback);
}

/// The same for a product's own key.
template <typename Value>
auto productValue(const wxString& documentType, const char* key, const Value& fallback) {
    return brandingValue(documentType + wxS('.') + asciiKey(key), fallback);
}

/// "face, size, flags, red, green, blue".
inline TextStyleDef brandingTextStyle(const wxString& key, const char* fallback) {
    TextStyleDef style;
    style.parseFontSetting(brandingValue(key, fallback));
    return style;
}

}  // namespace Ov

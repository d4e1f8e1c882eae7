#include "engine/settings/uservarswx.h"

#include "engine/core/texts.h"
#include "engine/settings/brandingconfig.h"
#include "engine/settings/programenvironment.h"

namespace Ov {

UserVarsWx& UserVarsWx::getInstance() {
    // Read once: a switch of the software code leaves the user's preferences as they are.
    static UserVarsWx instance(ProgramEnvironment::getInstance().getUserDataDir() + "/preferences.conf",
                               KeyValueFile(BrandingConfig::getInstance().readTable("defaults.dat")));
    return instance;
}

std::optional<wxString> UserVarsWx::findDefault(const wxString& key) const {
    const auto found = m_defaults.find(key);
    if (found == m_defaults.end()) return {};
    return found->second;
}

std::optional<bool> UserVarsWx::getBool(const wxString& key) const {
    if (const auto value = m_store.getBool(key)) return value;
    const auto text = findDefault(key);
    if (!text) return {};
    return *text == "true" || *text == "TRUE" || *text == "t" || *text == "T";
}

std::optional<double> UserVarsWx::getDouble(const wxString& key) const {
    if (const auto value = m_store.getDouble(key)) return value;
    const auto text = findDefault(key);
    double value = 0;
    if (!text || !stringToDouble(*text, value)) return {};
    return value;
}

std::optional<int64_t> UserVarsWx::getInt(const wxString& key) const {
    if (const auto value = m_store.getInt(key)) return value;
    const auto text = findDefault(key);
    wxLongLong_t value = 0;
    if (!text || !text->ToLongLong(&value)) return {};
    return value;
}

std::optional<wxString> UserVarsWx::getString(const wxString& key) const {
    if (const auto value = m_store.getString(key)) return value;
    return findDefault(key);
}

}  // namespace Ov

#include "engine/settings/userpreferences.h"

#include <wx/regex.h>

#include "engine/core/textlists.h"
#include "engine/core/texts.h"
#include "engine/platform/threads.h"
#include "engine/settings/appsettings.h"
#include "engine/settings/asciikey.h"
#include "engine/settings/onetimedialogentries.h"
#include "engine/settings/programenvironment.h"
#include "engine/settings/uservarswx.h"

namespace Ov {

namespace {

/// The stored value, or the default when it isn't one of two.
int32_t oneOf(int32_t stored, int32_t first, int32_t second, int32_t fallback) {
    return stored == first || stored == second ? stored : fallback;
}

}  // namespace

bool UserPreferences::get(const Preference<bool>& preference) {
    return UserVarsWx::getInstance().getBool(asciiKey(preference.key)).value_or(preference.fallback);
}

int32_t UserPreferences::get(const Preference<int32_t>& preference) {
    const auto value = UserVarsWx::getInstance().getInt(asciiKey(preference.key));
    return value && *value == int32_t(*value) ? int32_t(*value) : preference.fallback;
}

int64_t UserPreferences::get(const Preference<int64_t>& preference) {
    const int64_t bytes =
        UserVarsWx::getInstance().getInt(asciiKey(preference.key)).value_or(preference.fallback);
    // Sizes above 2 GB were once stored in 32 bits.
    return bytes < 0 ? int64_t(uint32_t(bytes)) : bytes;
}

wxString UserPreferences::get(const Preference<wxString>& preference) {
    return UserVarsWx::getInstance().getString(asciiKey(preference.key)).value_or(preference.fallback);
}

void UserPreferences::set(const Preference<bool>& preference, bool value) {
    UserVarsWx::getInstance().setBool(asciiKey(preference.key), value);
}

void UserPreferences::set(const Preference<int32_t>& preference, int32_t value) {
    UserVarsWx::getInstance().setInt(asciiKey(preference.key), value);
}

void UserPreferences::set(const Preference<int64_t>& preference, int64_t value) {
    UserVarsWx::getInstance().setInt(asciiKey(preference.key), value);
}

void UserPreferences::set(const Preference<wxString>& preference, const wxString& value) {
    UserVarsWx::getInstance().setString(asciiKey(preference.key), value);
}

bool UserPreferences::getBool(const wxString& key, bool fallback) const {
    return UserVarsWx::getInstance().getBool(key).value_or(fallback);
}

void UserPreferences::setBool(const wxString& key, bool value) {
    UserVarsWx::getInstance().setBool(key, value);
}

wxString UserPreferences::getString(const wxString& key, const wxString& fallback) const {
    return UserVarsWx::getInstance().getString(key).value_or(fallback);
}

void UserPreferences::setString(const wxString& key, const wxString& value) {
    UserVarsWx::getInstance().setString(key, value);
}

FrameType UserPreferences::getDefaultFrame() const {
    if (!UserVarsWx::getInstance().hasEntry(defaultFrame.key)) return {};
    // "1 width/red/green/blue/alpha", "2 path" or "0 dummy"
    wxString data;
    const wxString style = get(defaultFrame).BeforeFirst(' ', &data);
    if (style == "2" && !data.empty()) return FrameType(data);
    if (style != "1" || data.empty()) return {};

    const std::vector<wxString> parts = splitText(data, "/");
    double width = 0;
    int32_t channels[4] = {};
    bool complete = parts.size() == 5 && stringToDouble(parts[0], width) && width >= 0;
    for (size_t i = 0; complete && i < 4; ++i) {
        complete = stringToInt(parts[i + 1], channels[i]) && channels[i] >= 0 && channels[i] <= 255;
    }
    if (!complete)
        return FrameType(OvColour(0, 0, 0), AppSettings::getInstance().getKeylineFrameThicknessStep());
    return FrameType(OvColour(channels[0], channels[1], channels[2], channels[3]), width);
}

void UserPreferences::setDefaultFrame(const FrameType& frame) {
    wxString text = "0 dummy";
    if (frame.style == FrameType::keyline) {
        const OvColour& colour = frame.colour;
        text = "1 " + doubleToString(frame.width, 6);
        for (const int channel : {colour.r, colour.g, colour.b, colour.a}) text << "/" << channel;
    } else if (frame.style == FrameType::image) {
        text = "2 " + frame.path;
    }
    set(defaultFrame, text);
}

// The answers to a question that is asked again after a reset of the silenced dialogs.

void UserPreferences::setAlwaysFillPageNotSetAsBackground(bool on) {
    set(alwaysFillPageNotSetAsBackground, on);
    addOneTimeDialogEntry(alwaysFillPageNotSetAsBackground.key);
}

void UserPreferences::setFillPageOrSetAsBackgroundChoiceFixed(bool on) {
    set(fillPageOrSetAsBackgroundChoiceFixed, on);
    addOneTimeDialogEntry(fillPageOrSetAsBackgroundChoiceFixed.key);
}

wxPoint UserPreferences::getTextEditDialogPosition() const {
    const wxRegEx form("([0-9]+),([0-9]+)");
    const wxString text = get(textEditDialogPosition);
    wxPoint position;
    if (!form.Matches(text) || !stringToInt(form.GetMatch(text, 1), position.x) ||
        !stringToInt(form.GetMatch(text, 2), position.y)) {
        return {100, 100};
    }
    return position;
}

void UserPreferences::setTextEditDialogPosition(const wxPoint& position) {
    set(textEditDialogPosition, wxString::Format("%d,%d", position.x, position.y));
}

int32_t UserPreferences::getLastTimeViewedLayoutsPanel() const {
    return oneOf(get(lastTimeViewedLayoutsPanel), 10005, 10006, 10005);
}

AutoCorrectSettings UserPreferences::getPerfectlyClearParams() const {
    AutoCorrectSettings settings;
    settings.parse(get(perfectlyClearParams));
    return settings;
}

void UserPreferences::setRecentFolderList(const wxString& folders) {
    set(recentFolderList, folders);
    UserVarsWx::getInstance().flush();
}

int32_t UserPreferences::getStartTabSortType() const {
    const int32_t stored = get(startTabSortType);
    const int32_t type = oneOf(stored, 251, 252, 252);
    if (type != stored) set(startTabSortType, type);
    return type;
}

wxString UserPreferences::getTemplateDir() const {
    constexpr int32_t inProgramFolder = 997;
    if (get(templateDir) == inProgramFolder)
        return ProgramEnvironment::getInstance().getDataDir() + "/Templates";
    return AppSettings::getInstance().getUserTemplatesDir();
}

int32_t UserPreferences::getExporterNrThreads() const {
    const int32_t stored = get(exporterNrThreads);
    if (stored > 0) return stored;
    const int64_t processors = countProcessors();
    return stored == 0 ? int32_t(processors) : int32_t(std::max<int64_t>(1, processors / -int64_t(stored)));
}

uint32_t UserPreferences::getExportResolution() const {
    return uint32_t(std::max(0, get(exportResolution)) / 1.85);
}

bool UserPreferences::getUserInfo(UserInfo& details) const {
    const auto text = UserVarsWx::getInstance().getString(userInfo.key);
    UserInfo stored;
    if (!text || !stored.fromStoredText(*text)) return false;
    details = stored;
    return true;
}

void UserPreferences::setUserInfo(const UserInfo& details) {
    set(userInfo, details.toStoredText());
}

ProxySettings UserPreferences::getProxySettings(int kind) const {
    ProxySettings settings;
    settings.load(kind == 0 ? "/Proxy/HttpSettings" : "/Proxy/FtpSettings");
    return settings;
}

void UserPreferences::clearUploaderState() {
    UserVarsWx::getInstance().deleteGroup("/QBFUploader");
}

bool UserPreferences::readDateTime(wxDateTime& time, const Preference<wxString>& key) {
    const wxString text = get(key);
    wxDateTime stored;
    wxString::const_iterator end;
    if (text.empty() || !stored.ParseFormat(text, "%Y-%m-%d %H:%M:%S", &end)) return false;
    time = stored;
    return true;
}

void UserPreferences::writeDateTime(const wxDateTime& time, const Preference<wxString>& key) {
    set(key, time.Format("%Y-%m-%d %H:%M:%S"));
}

}  // namespace Ov

/*
 * Joins preferences, branding and files into one settings object that lives until the program
 * ends. A switch of the software code changes the branding first and then calls the registered
 * listeners, stage by stage. Font lists are read from their files on first use and kept until
 * destroyInstance drops them. One mutex guards these lists and the listeners, while another keeps
 * switches apart.
 */
#include "engine/settings/appsettings.h"

#include <wx/filefn.h>

#include "engine/core/textlists.h"
#include "engine/settings/partnertextvariables.h"
#include "engine/settings/programenvironment.h"
#include "engine/settings/translate.h"
#include "engine/values/ovrect.h"

namespace Ov {

namespace {

/// Below the user's documents, in a folder that bears the software's name.
wxString userPath(const char* path) {
    return ProgramEnvironment::getInstance().getDocumentsDir() + translate(path);
}

}  // namespace

AppSettings::AppSettings() {
    // Lower floors ask through these, so the program's first use of the settings connects them.
    PartnerTextVariables::getInstance();
    // The lambda fetches the instance when it is called, not here. It must not run before this
    // constructor has returned, because entering the initialization of the static again is
    // undefined behaviour.
    OvRect::setRotationThresholdSource([] { return int(getInstance().getRotationThreshold()); });
}

AppSettings& AppSettings::getInstance() {
    static AppSettings instance;
    return instance;
}

void AppSettings::destroyInstance() {
    // The object itself stays, so references to it and the registered listeners remain valid; just
    // the two font lists are emptied.
    AppSettings& settings = getInstance();
    const std::lock_guard lock(settings.m_mutex);
    settings.m_fontSkipList.reset();
    settings.m_fontRewrites.reset();
}

wxString AppSettings::getSoftwareCode() const {
    return BrandingConfig::getInstance().getSoftwareCode();
}

// m_switchMutex is held until the last listener has returned and can't be locked twice by one
// thread, so a listener must not call this method itself.
void AppSettings::setSoftwareCode(const wxString& code) {
    // Two switches at once would leave the branding with one code and the listeners with the other.
    const std::lock_guard switching(m_switchMutex);
    if (!BrandingConfig::getInstance().switchSoftwareCode(code)) {
        wxLogError("There is no branding archive for the software code \"%s\"", code);
        return;
    }
    std::multimap<SwitchStage, SwitchListener> listeners;
    {
        const std::lock_guard lock(m_mutex);
        // Listeners run from a copy, with m_mutex released, so they may read the font lists or
        // register others. One that is added during a switch is first called at the next.
        listeners = m_listeners;
    }
    std::exception_ptr failure;
    // The multimap is sorted by stage and keeps the order of registration within a stage, so
    // content comes before products.
    for (const auto& [stage, listener] : listeners) {
        try {
            listener(code);
        } catch (...) {
            if (!failure) failure = std::current_exception();
        }
    }
    if (failure) std::rethrow_exception(failure);
}

void AppSettings::onSoftwareCodeSwitch(SwitchStage stage, SwitchListener listener) {
    const std::lock_guard lock(m_mutex);
    m_listeners.emplace(stage, std::move(listener));
}

wxString AppSettings::getSoftwareSwitchingCodes(const wxString& projectCode) const {
    const wxString current = getSoftwareCode();
    for (const wxString& entry : splitText(brandingValue("softwareSwitchingCodes", ""), "|")) {
        const std::vector<wxString> codes = splitText(withoutBlanksAtCommas(entry), ",");
        // With "A,B,C|A,D,E", current code A and project code D, the answer is E. The first match
        // wins, and entries with fewer than three codes are passed over.
        if (codes.size() >= 3 && codes[0] == current && codes[1] == projectCode) return codes[2];
    }
    return current;
}

wxString AppSettings::getUserDocumentsDir() const {
    return userPath("/$partnerSoftware");
}
wxString AppSettings::getUserTemplatesDir() const {
    return userPath("/$partnerSoftware/Templates");
}
wxString AppSettings::getOneTimeDialogEntriesPath() const {
    return userPath("/$partnerSoftware/OneTimeDialogEntries.idx");
}
wxString AppSettings::getPkgInstallIndexPath() const {
    return userPath("/$partnerSoftware/PkgInstall.idx");
}
wxString AppSettings::getPkgInstallLogPath() const {
    return userPath("/$partnerSoftware/PkgInstall.log");
}

wxString AppSettings::getPackagesDir() const {
    const wxString folder = ProgramEnvironment::getInstance().getDataDir() + "/Packages";
    // The code is appended without a separator: code "XY" looks for "PackagesXY" beside
    // "Packages", not for a folder inside it.
    const wxString own = folder + getSoftwareCode();
    return wxDirExists(own) ? own : folder;
}

std::set<wxString> AppSettings::getFontSkipList() const {
    const std::lock_guard lock(m_mutex);
    // An empty optional means not read yet, an empty set means read and nothing found. So a
    // missing file is looked for once, not on each call.
    if (!m_fontSkipList) {
        m_fontSkipList.emplace();
        const wxString path = ProgramEnvironment::getInstance().getUserDataDir() + "/FontSkipListPC.txt";
        if (wxFileExists(path)) readLineSet(*m_fontSkipList, path);
    }
    return *m_fontSkipList;
}

FontRewriteRules AppSettings::getFontRewrites() const {
    const std::lock_guard lock(m_mutex);
    if (!m_fontRewrites) {
        wxString text;
        const bool found = BrandingConfig::getInstance().readTextFile("font-rewrites-pc.dat", text);
        // A file that is missing or empty gives the built-in rules. The caller gets a copy and
        // needs no lock to use it.
        m_fontRewrites =
            found && !text.empty() ? FontRewriteRules::parse(text) : FontRewriteRules::defaults();
    }
    return *m_fontRewrites;
}

}  // namespace Ov

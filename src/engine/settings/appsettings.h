#pragma once

#include <wx/gdicmn.h>
#include <wx/string.h>

#include <functional>
#include <map>
#include <mutex>
#include <optional>
#include <set>

#include "engine/settings/appearancekeys.h"
#include "engine/settings/fontrewriterules.h"
#include "engine/settings/partnerkeys.h"
#include "engine/settings/productkeys.h"
#include "engine/settings/userpreferences.h"

namespace Ov {

/// The one place where the program reads and writes its configuration: the user's preferences, what the
/// partner has fixed, and what follows from both. Ask each time a value is needed, on any thread; an accessor
/// never fails.
class AppSettings : public UserPreferences, public PartnerKeys, public AppearanceKeys, public ProductKeys {
public:
    static AppSettings& getInstance();
    /// Forgets what was read from files, so that it is read again.
    static void destroyInstance();

    // the software code chooses among several partners' branding archives
    wxString getSoftwareCode() const;
    /// Switches the branding, then tells the listeners. When one of them throws, the others are still told
    /// and the first exception goes on to the caller.
    void setSoftwareCode(const wxString& code);
    /// The code to switch to for a project of the given code; the current one when none is set.
    wxString getSoftwareSwitchingCodes(const wxString& projectCode) const;
    /// A regular expression over the codes of projects that may be opened.
    wxString getValidQBKSoftwareCodes() const { return brandingValue("validQBKSoftwareCodes", ""); }

    /// Installed content is told first, then whatever is made of it.
    enum class SwitchStage { content, products };
    using SwitchListener = std::function<void(const wxString& code)>;
    /// For whoever keeps something that depends on the software code. Listeners stay until the program ends
    /// and are called without any lock of the settings.
    void onSoftwareCodeSwitch(SwitchStage stage, SwitchListener listener);

    // folders and files
    wxString getUserDocumentsDir() const;
    wxString getUserTemplatesDir() const;
    wxString getOneTimeDialogEntriesPath() const;
    wxString getPkgInstallIndexPath() const;
    wxString getPkgInstallLogPath() const;
    /// The software code's own packages when it has some, else everybody's.
    wxString getPackagesDir() const;
    wxString getStartTabDummyImagePath() const { return "pkg://StartTabGraphics/dummy.jpg"; }

    /// Faces that the user doesn't want to see.
    std::set<wxString> getFontSkipList() const;
    FontRewriteRules getFontRewrites() const;

    wxSize getTextEditDialogSize() const { return {600, 400}; }
    int getMaxPhotosPerPage() const { return 24; }
    int getAutoLayoutPreviewCount() const { return 20; }

private:
    AppSettings();

    std::mutex m_switchMutex;
    mutable std::mutex m_mutex;  // guards the next three
    std::multimap<SwitchStage, SwitchListener> m_listeners;
    mutable std::optional<std::set<wxString>> m_fontSkipList;
    mutable std::optional<FontRewriteRules> m_fontRewrites;
};

}  // namespace Ov

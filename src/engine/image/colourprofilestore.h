#pragma once

#include <atomic>
#include <map>
#include <memory>
#include <mutex>

#include "engine/image/colourprofile.h"

namespace Ov {

/// The colour profiles of the program, each loaded once and kept until it ends. Any thread may ask; what is
/// missing is told to the user once, by a notice that nobody waits for.
class ColourProfileStore {
public:
    enum Index { sRGB = 0, cmykPress = 1, monitor = 2, adobeRGB = 3, none = 4 };
    /// What an export asks for.
    enum ExportKind { exportSRGB = 0, exportAdobeRGB = 1 };

    static ColourProfileStore& instance();

    /// The profile stays valid while the program runs.
    bool getProfile(int index, const ColourProfile*& profile);
    std::shared_ptr<const ColourProfile> getSharedProfile(int index) { return find(index).profile; }
    bool hasProfile(int index) { return getSharedProfile(index) != nullptr; }
    bool getProfileForExport(int exportKind, const ColourProfile*& profile);
    wxString getMonitorProfilePath() const;
    /// Tells apart the pictures that were converted for different screens. Empty without monitor correction.
    wxString getDisplayKey();

    /// How a colour of the document is drawn. While monitor correction is off, as in sRGB.
    OvColour convertColourToMonitor(const OvColour& colour, int exportKind);
    /// The way back, to Adobe RGB.
    OvColour convertColourFromMonitor(const OvColour& colour);

private:
    struct Known {
        std::shared_ptr<const ColourProfile> profile;
        wxString hash;
    };

    ColourProfileStore() = default;
    Known find(int index);
    std::shared_ptr<const ColourProfile> getDisplayProfile();
    std::shared_ptr<const ColourProfile> load(int index);

    std::mutex m_mutex;  // never held while a file is read or a notice is given
    std::map<std::pair<int, wxString>, Known> m_profiles;  // the user's screens have their paths, too
    std::atomic_flag m_loadErrorShown;
    std::atomic_flag m_monitorMessageShown;
};

}  // namespace Ov

/*
 * Finds colour profiles by index, loads them on first demand, and converts document colours for
 * the screen and back. Requests for a profile go through find, which looks in the map under the
 * mutex, calls load without it and then puts the result in. Entries are not taken out again, which
 * keeps the plain pointers from getProfile valid. The monitor's profile is a file that the screen
 * names, the others come from the branding archive; where colours are converted, sRGB stands in
 * for a monitor profile that can't be had.
 */
#include "engine/image/colourprofilestore.h"

#include <wx/ffile.h>
#include <wx/filename.h>
#include <wx/log.h>

#include "engine/core/md5.h"
#include "engine/core/messagetext.h"
#include "engine/core/texts.h"
#include "engine/platform/guithread.h"
#include "engine/platform/screenfigures.h"
#include "engine/settings/appsettings.h"
#include "engine/settings/brandingconfig.h"
#include "engine/settings/translate.h"

namespace Ov {
namespace {

struct Source {
    const char* name;  // quoted to the user
    const char* file;  // of the branding archive
};
// In the order of ColourProfileStore::Index, since load uses the index as the position here. The
// monitor has no archive file: its path comes from the screen.
constexpr Source sources[] = {{"sRGB", "sRGB.dat"},
                              {"USWebCoatedSWOP", "USWebCoatedSWOP.dat"},
                              {"Monitor", nullptr},
                              {"AdobeRGB", "AdobeRGB1998.dat"}};

// False for a missing, empty or oversized file, and for one that yields fewer bytes than its
// length; in that last case the vector has been resized already.
bool readFile(const wxString& path, std::vector<uint8_t>& bytes) {
    wxFFile file;
    if (!wxFileName::FileExists(path) || !file.Open(path, "rb")) return false;
    const wxFileOffset length = file.Length();
    constexpr wxFileOffset largest = 64 << 20;  // profiles of printers reach a few megabytes
    if (length <= 0 || length > largest) return false;
    bytes.resize(size_t(length));
    return file.Read(bytes.data(), bytes.size()) == bytes.size();
}

void tellOnce(std::atomic_flag& told, const wxString& text, int width, const wxString& caption) {
    // test_and_set gives the former value, so of several threads that fail at once just one goes
    // on.
    if (told.test_and_set()) return;
    const wxString wrapped = wrapMessageText(text, width);
    wxLogMessage("%s", wrapped);
    postNotice(wrapped, translate(caption), NoticeKind::error);
}

}  // namespace

ColourProfileStore& ColourProfileStore::instance() {
    static ColourProfileStore store;
    return store;
}

ColourProfileStore::Known ColourProfileStore::find(int index) {
    // The path is part of the monitor's key: another screen profile gets an entry of its own, and
    // pointers to the former one stay good.
    const std::pair key(index, index == monitor ? getMonitorProfilePath() : wxString());
    {
        const std::lock_guard lock(m_mutex);
        const auto found = m_profiles.find(key);
        if (found != m_profiles.end()) return found->second;
    }
    // Two threads may both read a profile; the first one stays.
    std::shared_ptr<const ColourProfile> profile = load(index);
    // A failure isn't kept, so the next call tries again; tellOnce keeps that from repeating the
    // notice.
    if (!profile) return {};
    const wxString hash = toHex(md5(profile->profileData.data(), profile->profileData.size()));
    const std::lock_guard lock(m_mutex);
    // emplace leaves an entry that another thread put in meanwhile, and that one is returned. The
    // hash had to be taken before, while the profile was not yet moved from.
    return m_profiles.emplace(key, Known{std::move(profile), hash}).first->second;
}

std::shared_ptr<const ColourProfile> ColourProfileStore::load(int index) {
    if (index == none) return std::make_shared<NullColourProfile>();
    // The monitor counts as known, too. An index out of range quotes an empty name instead of
    // reading past the table.
    const bool known = index >= 0 && index < int(std::size(sources));
    std::vector<uint8_t> bytes;
    if (index == monitor) {
        const wxString path = getMonitorProfilePath();
        wxLogMessage("getProfile (monitorProfile) = %s", path);
        if (path.empty()) {
            tellOnce(
                m_monitorMessageShown,
                translate(
                    "You have enabled monitor colour correction, but don't have a monitor profile set up.\n\n"
                    "You need to either:\n\n"
                    "1. Create or choose a monitor profile, and apply it in Display Settings\n"
                    "2. Turn off monitor colour profiling in Preferences"),
                345, "Missing Monitor Colour Profile");
            return nullptr;
        }
        // A monitor profile that can't be read goes on to the general message, which then quotes
        // 'Monitor'.
        if (readFile(path, bytes)) return std::make_shared<ColourProfile>(std::move(bytes));
    } else if (known && BrandingConfig::getInstance().readBlob(sources[index].file, bytes)) {
        return std::make_shared<ColourProfile>(std::move(bytes));
    }
    tellOnce(
        m_loadErrorShown,
        translate("Can't load colour profile. Please contact tech support for assistance, and quote '%s'",
                  wxString(known ? sources[index].name : "")),
        264, "Colour profiles");
    return nullptr;
}

bool ColourProfileStore::getProfile(int index, const ColourProfile*& profile) {
    const auto found = getSharedProfile(index);
    if (!found) return false;
    profile = found.get();  // the store keeps it
    return true;
}

bool ColourProfileStore::getProfileForExport(int exportKind, const ColourProfile*& profile) {
    if (exportKind == exportSRGB) return getProfile(sRGB, profile);
    return exportKind == exportAdobeRGB && getProfile(adobeRGB, profile);
}

wxString ColourProfileStore::getMonitorProfilePath() const {
    return ScreenFigures::findProfilePath();
}

wxString ColourProfileStore::getDisplayKey() {
    const bool isCorrected = AppSettings::getInstance().getEnableColourCorrection();
    // The hash is of the bytes, so equal profiles at different paths give the same key. It is
    // empty, too, when the profile can't be loaded.
    return isCorrected && !getMonitorProfilePath().empty() ? find(monitor).hash : wxString();
}

OvColour ColourProfileStore::convertColourToMonitor(const OvColour& colour, int exportKind) {
    const bool isCorrected = AppSettings::getInstance().getEnableColourCorrection();
    // White paper and black letters stay so. To learn that from the profiles would take longer than to draw
    // them.
    if (!isCorrected && (colour == OvColour(255, 255, 255) || colour == OvColour(0, 0, 0)))
        return OvColour(colour.r, colour.g, colour.b);
    const auto source = getSharedProfile(exportKind == exportAdobeRGB ? adobeRGB : sRGB);
    if (!source) return colour;
    const auto destination = getDisplayProfile();
    // The same pointer means the same profile, as for an sRGB colour while correction is off:
    // there is nothing to convert.
    if (!destination || destination == source) return OvColour(colour.r, colour.g, colour.b);
    return source->convertColour(colour, *destination);
}

OvColour ColourProfileStore::convertColourFromMonitor(const OvColour& colour) {
    const auto source = getDisplayProfile(), destination = getSharedProfile(adobeRGB);
    return source && destination ? source->convertColour(colour, *destination) : colour;
}

std::shared_ptr<const ColourProfile> ColourProfileStore::getDisplayProfile() {
    const bool isCorrected = AppSettings::getInstance().getEnableColourCorrection();
    const auto own = isCorrected ? getSharedProfile(monitor) : nullptr;
    // A monitor profile that is missing or unreadable falls back to sRGB, so callers still get
    // colours to draw.
    return own ? own : getSharedProfile(sRGB);
}

}  // namespace Ov

/*
 * Compares project files, by a hash of their bytes or by their decoded text, and copies one aside
 * under a name that is still free.
 */
#include "app/controller/projectversions.h"

#include <wx/datetime.h>
#include <wx/filefn.h>
#include <wx/filename.h>
#include <wx/log.h>

#include <functional>
#include <string_view>

#include "engine/core/exceptiontext.h"
#include "engine/core/files.h"
#include "engine/persist/enc_istream.h"
#include "engine/platform/wholefile.h"
#include "engine/settings/fixedkeys.h"
#include "engine/settings/translate.h"

namespace Ov {

namespace {

class ProjectText : public persist::enc_istream {
public:
    explicit ProjectText(const wxString& path) {
        const std::vector<uint8_t> key = getFixedKey(FixedKey::Project);
        // The key has to be set before the file is opened, as the text is decoded with it.
        setKey(key.data(), int(key.size()));
        openFile(path);
    }
    bool operator==(const ProjectText& other) const { return m_text == other.m_text; }
};

}  // namespace

std::optional<size_t> fingerprintOf(const wxString& path) {
    const auto bytes = readFileBytes(path);
    if (!bytes) return std::nullopt;
    // std::hash promises equal values only within one run of the program, so a fingerprint is for
    // comparing, not for storing.
    return std::hash<std::string_view>()({reinterpret_cast<const char*>(bytes->data()), bytes->size()});
}

bool holdSameProject(const wxString& path, const wxString& otherPath) {
    try {
        return ProjectText(path) == ProjectText(otherPath);
    } catch (const std::exception& error) {
        wxLogMessage("%s, %s: %s", path, otherPath, textOf(error));
        return false;
    }
}

wxString keepVersion(const wxString& path) {
    wxFileName file(path);
    const wxString time = file.GetModificationTime().Format("%Y-%m-%d %H%M%S");
    const wxString name = translate("%s (changed %s)", file.GetName(), time);
    file.SetName(name);
    // The number is added to the plain name each time, so a taken name is followed by "name 2" and
    // then "name 3", not by "name 2 3".
    for (int i = 2; file.FileExists(); i++) file.SetName(name + wxString::Format(" %d", i));
    if (copyFile(path, file.GetFullPath())) return file.GetFullPath();
    // A copy that failed halfway mustn't be left looking like a good version.
    wxRemoveFile(file.GetFullPath());
    return {};
}

}  // namespace Ov

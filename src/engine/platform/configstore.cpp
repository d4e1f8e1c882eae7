/*
 * Keeps the preferences twice: m_values answers what is read, and m_file holds the same entries in
 * the form that goes to disk. The constructor fills both from the file. Setters and deletions
 * change the map first, then m_file, and then write the whole text. The typed getters and setters
 * only convert and pass on to getString and setString. Those take m_mutex, while read, getText and
 * write rely on their caller to hold it.
 */
#include "engine/platform/configstore.h"

#include <glib.h>
#include <wx/fileconf.h>
#include <wx/filename.h>
#include <wx/log.h>
#include <wx/mstream.h>

#include <charconv>
#include <fstream>
#include <iterator>
#include <sstream>

#include "engine/platform/wholefile.h"

namespace Ov {

namespace {

/// The groups and entries below the current path, by their full keys.
void collectEntries(wxFileConfig& file, std::unordered_map<wxString, wxString>& values) {
    wxString name;
    long position;
    // Within "/Canvas" the entry "DiskCacheSize" gets the key "/Canvas/DiskCacheSize", the form
    // that callers use.
    const wxString folder = file.GetPath() + "/";
    for (bool found = file.GetFirstEntry(name, position); found; found = file.GetNextEntry(name, position)) {
        values[folder + name] = file.Read(name, wxString());
    }
    // The names are gathered before any group is entered, since the search for the next group
    // depends on the current path, which the recursion changes.
    std::vector<wxString> groups;
    for (bool found = file.GetFirstGroup(name, position); found; found = file.GetNextGroup(name, position)) {
        groups.push_back(folder + name);
    }
    for (const wxString& group : groups) {
        // The slash at the end makes the path lead into the group and not just to its parent. The
        // former path returns at the end of each round.
        const wxConfigPathChanger inside(&file, group + "/");
        collectEntries(file, values);
    }
}

// A file that is missing or can't be opened gives an empty text, which is valid, so the store
// starts empty without an error.
std::string readAll(const wxString& path) {
    std::ifstream file(path.fn_str(), std::ios::binary);
    return {std::istreambuf_iterator<char>(file), {}};
}

/// For the user alone, since customers' details are in there.
bool writeWhole(const wxString& path, const std::string& text) {
    return writeWholeFile(path, text.data(), text.size(), FileUse::personal);
}

/// Without the lines that are no text, for which the toolkit would give up all others. What stands below the
/// name of a group belongs to that name.
std::string keepReadable(const std::string& text) {
    std::string kept, line;
    // True at first, so that entries above the first group count. After an unreadable "[" line
    // even readable lines are dropped until the next one that begins with "[", or they would land
    // in the group before.
    bool isGroupReadable = true;
    for (std::istringstream lines(text); std::getline(lines, line);) {
        const bool isReadable = g_utf8_validate(line.data(), gssize(line.size()), nullptr);
        if (line.starts_with('[')) isGroupReadable = isReadable;
        if (isReadable && isGroupReadable) kept += line + "\n";
    }
    return kept;
}

}  // namespace

ConfigStore::ConfigStore(const wxString& path) : m_path(path) {
    wxFileName(path).Mkdir(0700, wxPATH_MKDIR_FULL);
    const std::string text = readAll(path);
    if (g_utf8_validate(text.data(), gssize(text.size()), nullptr)) {
        read(text);
    } else {
        wxLogError("%s is damaged", path);
        // The copy is made before anything else, since the next change writes only what
        // keepReadable has left over the damaged file.
        writeWhole(path + ".damaged", text);
        read(keepReadable(text));
    }
    collectEntries(*m_file, m_values);
}

void ConfigStore::read(const std::string& text) {
    wxMemoryInputStream stream(text.data(), text.size());
    m_file = std::make_unique<wxFileConfig>(stream, wxConvUTF8);
    // Otherwise a value with something like "$HOME" in it would come back changed when it is read.
    m_file->SetExpandEnvVars(false);
}

std::string ConfigStore::getText() const {
    wxMemoryOutputStream stream;
    m_file->Save(stream, wxConvUTF8);
    std::string text(stream.GetSize(), '\0');
    stream.CopyTo(text.data(), text.size());
    return text;
}

bool ConfigStore::write() const {
    return writeWhole(m_path, getText());
}

ConfigStore::~ConfigStore() = default;

std::optional<wxString> ConfigStore::getString(const wxString& key) const {
    const std::lock_guard lock(m_mutex);
    const auto entry = m_values.find(key);
    return entry == m_values.end() ? std::nullopt : std::optional(entry->second);
}

std::optional<int64_t> ConfigStore::getInt(const wxString& key) const {
    // No lock here: getString takes it, and a std::mutex must not be locked twice by one thread.
    // Text after the number, as in "12 px", makes the conversion fail and gives nothing.
    const std::optional<wxString> text = getString(key);
    wxLongLong_t value;
    return text && text->ToLongLong(&value) ? std::optional<int64_t>(value) : std::nullopt;
}

std::optional<bool> ConfigStore::getBool(const wxString& key) const {
    const std::optional<int64_t> value = getInt(key);
    // Truth values are stored as 1 and 0. Other numbers count as true, but a word such as "true"
    // is no number and gives nothing.
    return value ? std::optional(*value != 0) : std::nullopt;
}

std::optional<double> ConfigStore::getDouble(const wxString& key) const {
    const std::optional<wxString> text = getString(key);
    double value;
    // The C form has a decimal point in every locale, which fits what setDouble writes.
    return text && text->ToCDouble(&value) ? std::optional(value) : std::nullopt;
}

bool ConfigStore::setString(const wxString& key, const wxString& value) {
    const std::lock_guard lock(m_mutex);
    m_values[key] = value;
    const bool hasName = !key.empty() && !key.EndsWith("/");  // the file can't hold others
    // Each write puts down all of m_file, so a change that failed to reach the disk goes there
    // with the next one that succeeds.
    return hasName && m_file->Write(key, value) && write();
}

bool ConfigStore::setInt(const wxString& key, int64_t value) {
    return setString(key, wxString() << value);
}

bool ConfigStore::setBool(const wxString& key, bool value) {
    return setInt(key, value);
}

bool ConfigStore::setDouble(const wxString& key, double value) {
    char text[32];
    // The shortest text that reads back as the same number, such as "0.1". The longest has 24
    // characters, so 32 are enough.
    const auto end = std::to_chars(text, text + sizeof text, value).ptr;
    return setString(key, wxString::FromAscii(text, end - text));
}

bool ConfigStore::hasEntry(const wxString& key) const {
    const std::lock_guard lock(m_mutex);
    return m_values.contains(key);
}

bool ConfigStore::deleteEntry(const wxString& key) {
    const std::lock_guard lock(m_mutex);
    if (m_values.erase(key) == 0) return false;
    const bool isDeleted = m_file->DeleteEntry(key);
    // The toolkit may still point to the line that it has freed, and would add the next entry behind it.
    read(getText());
    return isDeleted && write();
}

bool ConfigStore::deleteGroup(const wxString& group) {
    const std::lock_guard lock(m_mutex);
    // The slash keeps neighbours out: deleting "/Canvas" takes "/Canvas/DiskCacheSize" but not an
    // entry below "/CanvasTools".
    std::erase_if(m_values, [&](const auto& entry) { return entry.first.StartsWith(group + "/"); });
    return m_file->DeleteGroup(group) && write();
}

bool ConfigStore::flush() {
    const std::lock_guard lock(m_mutex);
    // Writes even if nothing has changed, so it can repeat a write that failed.
    return write();
}

}  // namespace Ov

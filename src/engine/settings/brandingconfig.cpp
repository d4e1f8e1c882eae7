#include "engine/settings/brandingconfig.h"

#include <wx/dir.h>
#include <wx/tokenzr.h>

#include "engine/core/textlists.h"
#include "engine/core/texts.h"
#include "engine/settings/programenvironment.h"

namespace Ov {

namespace {

// Each reads one form of value; nothing when it is malformed.

bool isTrue(const wxString& text) {
    return text == wxS("true");
}

/// The number at the start of the text, after blanks; what follows it doesn't matter.
std::optional<int32_t> leadingInt(const wxString& text) {
    const std::string digits = text.utf8_string();
    char* end = nullptr;
    errno = 0;
    const long value = std::strtol(digits.c_str(), &end, 10);
    if (end == digits.c_str() || errno == ERANGE || value != int32_t(value)) return {};
    return int32_t(value);
}

int hexDigit(wxUniChar character) {
    if (character >= '0' && character <= '9') return character.GetValue() - '0';
    if (character >= 'a' && character <= 'f') return character.GetValue() - 'a' + 10;
    if (character >= 'A' && character <= 'F') return character.GetValue() - 'A' + 10;
    return -1;
}

/// The first six hexadecimal digits in a row, wherever they stand.
std::optional<OvColour> firstColour(const wxString& text) {
    uint32_t value = 0;
    int count = 0;
    for (const wxUniChar character : text) {
        const int digit = hexDigit(character);
        count = digit < 0 ? 0 : count + 1;
        value = value << 4 | uint32_t(digit & 15);
        if (count == 6) return OvColour(uint8_t(value >> 16), uint8_t(value >> 8), uint8_t(value));
    }
    return {};
}

std::optional<double> wholeNumber(const wxString& text) {
    double number = 0;
    if (!stringToDouble(text, number)) return {};
    return number;
}

std::optional<OvRect> rectangle(const wxString& text) {
    OvRect rect;
    if (!rect.fromText(text)) return {};
    return rect;
}

/// "image name|x,y,w,h"
std::optional<MaskSpec> mask(const wxString& text) {
    const std::vector<wxString> parts = splitText(text, "|");
    if (parts.size() != 2) return {};
    std::vector<int32_t> numbers;
    for (const wxString& part : splitText(parts[1], ",")) {
        const auto number = leadingInt(part);
        if (!number) return {};
        numbers.push_back(*number);
    }
    if (numbers.size() != 4) return {};
    return MaskSpec(OvRect(numbers[0], numbers[1], numbers[2], numbers[3]), parts[0]);
}

}  // namespace

BrandingConfig& BrandingConfig::getInstance() {
    static BrandingConfig config(ProgramEnvironment::getInstance().getDataDir());
    return config;
}

BrandingConfig::BrandingConfig(const wxString& folder) : m_folder(folder) {
    const auto open = [&](const wxString& name) {
        return std::make_shared<const ResFile>(folder + "/" + name);
    };
    m_customArchive = open("res0.zip");
    m_overrideArchive = open("res00.zip");
    const Archive base = open("res.zip");
    m_defaultCode = m_overrideArchive->getSoftwareCode();
    if (m_defaultCode.empty()) m_defaultCode = base->getSoftwareCode();
    m_archives[m_defaultCode] = base;

    // By name, so that the same one of two archives with one code wins on every machine.
    wxArrayString paths;
    if (wxDirExists(folder)) wxDir::GetAllFiles(folder, &paths, "*.zip", wxDIR_FILES);
    paths.Sort();
    for (const wxString& path : paths) {
        const wxString name = path.AfterLast('/');
        if (!name.Contains("res-")) continue;
        const Archive archive = open(name);
        if (!archive->getSoftwareCode().empty()) m_archives[archive->getSoftwareCode()] = archive;
    }
    install(m_defaultCode);
}

void BrandingConfig::install(const wxString& code) {
    m_config = m_archives.at(code)->getConfig();
    if (code == m_defaultCode) {
        m_config.merge(m_overrideArchive->getConfig());
        m_config.merge(m_customArchive->getConfig());
    }
    m_currentCode = code;
    ++m_revision;
}

bool BrandingConfig::switchSoftwareCode(const wxString& code) {
    const std::lock_guard lock(m_mutex);
    if (!m_archives.count(code)) return false;
    if (code != m_currentCode) install(code);
    return true;
}

wxString BrandingConfig::getSoftwareCode() const {
    const std::lock_guard lock(m_mutex);
    return m_currentCode;
}

std::vector<wxString> BrandingConfig::getSoftwareCodes() const {
    std::vector<wxString> codes;
    for (const auto& [code, archive] : m_archives) codes.push_back(code);
    return codes;
}

void BrandingConfig::reloadCustomArchive() {
    const auto archive = std::make_shared<const ResFile>(m_folder + "/res0.zip");
    const std::lock_guard lock(m_mutex);
    m_customArchive = archive;
    m_config.merge(archive->getConfig());
    ++m_revision;
}

template <typename Reader>
auto BrandingConfig::read(const wxString& key, Reader reader) const -> decltype(reader(key)) {
    const std::lock_guard lock(m_mutex);
    const auto found = m_config.find(key);
    if (found == m_config.end()) return {};
    return reader(found->second);
}

wxString BrandingConfig::getString(const wxString& key, const wxString& fallback) const {
    return read(key, [](const wxString& value) { return std::optional(value); }).value_or(fallback);
}

bool BrandingConfig::getBool(const wxString& key, bool fallback) const {
    return findBool(key).value_or(fallback);
}

std::optional<bool> BrandingConfig::findBool(const wxString& key) const {
    return read(key, [](const wxString& value) { return std::optional(isTrue(value)); });
}

bool BrandingConfig::getArchiveBool(const wxString& softwareCode, const wxString& key, bool fallback) const {
    const auto archive = m_archives.find(softwareCode);
    if (archive == m_archives.end()) return fallback;
    const KeyValueFile& config = archive->second->getConfig();
    const auto found = config.find(key);
    return found == config.end() ? fallback : isTrue(found->second);
}

int32_t BrandingConfig::getInt(const wxString& key, int32_t fallback) const {
    return read(key, leadingInt).value_or(fallback);
}

double BrandingConfig::getDouble(const wxString& key, double fallback) const {
    return read(key, wholeNumber).value_or(fallback);
}

OvColour BrandingConfig::getColour(const wxString& key, const OvColour& fallback) const {
    return read(key, firstColour).value_or(fallback);
}

OvRect BrandingConfig::getParsedValue(const wxString& key, const OvRect& fallback) const {
    return read(key, rectangle).value_or(fallback);
}

std::vector<double> BrandingConfig::getDoubleList(const wxString& key,
                                                  const std::vector<double>& fallback) const {
    return read(key, [](const wxString& value) { return std::optional(parseDoubleList(value, ",")); })
        .value_or(fallback);
}

std::vector<int32_t> BrandingConfig::getIntList(const wxString& key,
                                                const std::vector<int32_t>& fallback) const {
    return read(key, [](const wxString& value) { return std::optional(parseIntList(value, ",")); })
        .value_or(fallback);
}

std::vector<wxString> BrandingConfig::getStringList(const wxString& key,
                                                    const std::vector<wxString>& fallback) const {
    return read(key,
                [](const wxString& value) {
                    return std::optional(splitText(withoutBlanksAtCommas(value), ","));
                })
        .value_or(fallback);
}

std::set<wxString> BrandingConfig::getStringSet(const wxString& key,
                                                const std::set<wxString>& fallback) const {
    return read(key,
                [](const wxString& value) {
                    return std::optional(splitTextToSet(withoutBlanksAtCommas(value), ","));
                })
        .value_or(fallback);
}

MaskSpec BrandingConfig::getMaskSpec(const wxString& key, const MaskSpec& fallback) const {
    return read(key, mask).value_or(fallback);
}

std::vector<BrandingConfig::Archive> BrandingConfig::searchOrder() const {
    const std::lock_guard lock(m_mutex);
    const Archive& current = m_archives.at(m_currentCode);
    if (m_currentCode != m_defaultCode) return {current};
    return {m_customArchive, m_overrideArchive, current};
}

bool BrandingConfig::findFile(const wxString& name,
                              const std::function<bool(const std::vector<uint8_t>& bytes)>& accept) const {
    for (const Archive& archive : searchOrder()) {
        std::vector<uint8_t> bytes;
        if (archive->loadBlob(name, bytes) && accept(bytes)) return true;
    }
    return false;
}

bool BrandingConfig::readBlob(const wxString& name, std::vector<uint8_t>& bytes) const {
    for (const Archive& archive : searchOrder()) {
        if (archive->loadBlob(name, bytes)) return true;
    }
    return false;
}

bool BrandingConfig::readVariant(const wxString& name, const wxString& variantName,
                                 std::vector<uint8_t>& bytes) const {
    for (const Archive& archive : searchOrder()) {
        if (archive->hasEntry(name)) return archive->loadBlob(variantName, bytes);
    }
    return false;
}

bool BrandingConfig::readTextFile(const wxString& name, wxString& text) const {
    for (const Archive& archive : searchOrder()) {
        if (archive->readText(name, text)) return true;
    }
    return false;
}

wxString BrandingConfig::readTable(const wxString& name) const {
    wxString table;
    for (const Archive& archive : searchOrder()) {
        if (wxString lines; archive->readText(name, lines)) table = lines + "\n" + table;
    }
    return table;
}

wxDateTime BrandingConfig::getFileTime(const wxString& name) const {
    const std::lock_guard lock(m_mutex);
    for (const Archive& archive : {m_customArchive, m_overrideArchive, m_archives.at(m_currentCode)}) {
        if (archive->hasEntry(name)) return archive->getModificationTime();
    }
    return wxInvalidDateTime;
}

bool BrandingConfig::hasOverrideFile(const wxString& name) const {
    return m_overrideArchive->hasEntry(name);
}

}  // namespace Ov

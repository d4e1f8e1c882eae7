/*
 * Looks up the partner's wording for a text and then fills in the variables it contains, such as
 * $partnerSoftware. The two tables are read on the first request and kept until destroyInstance
 * marks them as stale. One mutex guards them, and since it can't be locked twice by one thread,
 * nothing that load calls may itself ask for a translation. Creating the instance also installs it
 * as the engine's translator.
 */
#include "engine/settings/partnertextvariables.h"

#include <wx/tokenzr.h>

#include "engine/core/translation.h"
#include "engine/settings/brandingconfig.h"
#include "engine/settings/placeholders.h"

namespace Ov {

namespace {

/// A line for each text: what the program calls it, a tab, what users read.
std::map<wxString, wxString> readTexts(const wxString& content) {
    // Runs after the line has been split, so that a tab written as \t stays inside its field
    // instead of ending it.
    const auto unescape = [](wxString text) {
        text.Replace("\\t", "\t");
        text.Replace("\\n", "\n");
        return text;
    };
    std::map<wxString, wxString> texts;
    wxStringTokenizer lines(content, "\r\n", wxTOKEN_STRTOK);
    while (lines.HasMoreTokens()) {
        wxStringTokenizer fields(lines.GetNextToken(), "\t", wxTOKEN_STRTOK);
        if (!fields.HasMoreTokens()) continue;
        const wxString key = unescape(fields.GetNextToken());
        // A repeated key keeps its last text. Empty fields are skipped, so a key that stands alone
        // gets an empty text.
        texts[key] = unescape(fields.GetNextToken());
    }
    return texts;
}

}  // namespace

PartnerTextVariables& PartnerTextVariables::getInstance() {
    static PartnerTextVariables instance;
    return instance;
}

PartnerTextVariables::PartnerTextVariables() {
    setTranslator([](const wxString& text, bool isFormat) {
        return isFormat ? getInstance().lookUpFormat(text) : translate(text);
    });
}

// The object itself stays, and so does the translator. The next load clears the variables, so
// those given to setVariables must be set again.
void PartnerTextVariables::destroyInstance() {
    PartnerTextVariables& table = getInstance();
    const std::lock_guard lock(table.m_mutex);
    table.m_loaded = false;
}

void PartnerTextVariables::load() {
    if (m_loaded) return;
    m_loaded = true;
    m_variables.clear();
    m_variables["$partnerSoftware"] = "Orvela";
    m_variables["$partnerCompanyShort"] = "Orvela";
    m_variables["$partnerCompanyFull"] = "Orvela Photo Products";
    m_variables["$partnerBaseURL"] = "www.orvela.example";
    m_variables["$partnerBugsEmail"] = "support@orvela.example";

    const BrandingConfig& branding = BrandingConfig::getInstance();
    m_texts = readTexts(branding.readTable("tx.dat"));
    m_variables.load(branding.readTable("strings.dat"));
}

wxString PartnerTextVariables::lookUp(const wxString& text) {
    const std::lock_guard lock(m_mutex);
    load();
    const auto found = m_texts.find(text);
    wxString result = found == m_texts.end() ? text : found->second;
    m_variables.expand(result);
    return result;
}

wxString PartnerTextVariables::lookUpFormat(const wxString& text) {
    wxString translation = text;
    KeyValueFile variables;
    {
        const std::lock_guard lock(m_mutex);
        load();
        if (const auto found = m_texts.find(text); found != m_texts.end()) translation = found->second;
        // Works on a copy, so the shared values keep their single percent signs and the lock is
        // released before the warning is logged.
        variables = m_variables;
    }
    // A value may hold a percent sign, which is no placeholder.
    for (auto& [name, value] : variables) value.Replace("%", "%%");
    // A value of "50%" has become "50%%" by now, which Format prints as "50%" without reading an
    // argument.
    variables.expand(translation);
    if (haveSamePlaceholders(text, translation)) return translation;
    wxLogWarning("The text for \"%s\" has other placeholders and is left aside", text);
    wxString original = text;
    variables.expand(original);
    return original;
}

KeyValueFile PartnerTextVariables::getVariables() {
    const std::lock_guard lock(m_mutex);
    load();
    return m_variables;
}

void PartnerTextVariables::setVariables(const KeyValueFile& variables) {
    const std::lock_guard lock(m_mutex);
    load();
    m_variables.merge(variables);
}

}  // namespace Ov

#pragma once

#include <wx/string.h>

#include <map>
#include <mutex>

#include "engine/core/keyvaluefile.h"

namespace Ov {

/// The texts the program shows, as the partner words them: "tx.dat" replaces whole texts, "strings.dat" gives
/// the values of variables such as $partnerSoftware. Every operation may be called on any thread.
class PartnerTextVariables {
public:
    static PartnerTextVariables& getInstance();
    /// Forgets both files, so that they are read again, after a switch of the software code.
    static void destroyInstance();

    /// Every text shown to the user passes through here, by the functions in translate.h.
    static wxString translate(const wxString& text) { return getInstance().lookUp(text); }

    /// Translates a text with printf placeholders and fills them in. A translation whose placeholders differ
    /// from the original's is not used: it would read arguments that aren't there.
    template <typename... Arguments>
    static wxString format(const wxString& text, const Arguments&... arguments) {
        return wxString::Format(getInstance().lookUpFormat(text), arguments...);
    }

    /// By name, which begins with "$".
    KeyValueFile getVariables();
    /// Adds these variables or replaces their values: the names of the current product.
    void setVariables(const KeyValueFile& variables);

private:
    PartnerTextVariables();
    wxString lookUp(const wxString& text);
    wxString lookUpFormat(const wxString& text);
    void load();  // with the lock held

    std::mutex m_mutex;
    bool m_loaded = false;
    std::map<wxString, wxString> m_texts;
    KeyValueFile m_variables;
};

}  // namespace Ov

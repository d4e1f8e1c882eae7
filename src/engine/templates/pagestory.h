#pragma once

#include <wx/string.h>

#include <functional>

class OvPage;

namespace Ov::Template {

/// Why a page looks as it does: the steps of its layout tell what they did, and the log shows it in one line.
class PageStory {
public:
    void tell(const wxString& what) { m_text << (m_text.empty() ? "" : "; ") << what; }
    /// Takes the step, and tells its name if photos have moved or something has come or gone.
    void step(const char* name, OvPage& page, const std::function<void()>& take);

    const wxString& getText() const { return m_text; }

private:
    wxString m_text;
};

}  // namespace Ov::Template

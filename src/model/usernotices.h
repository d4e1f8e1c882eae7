#pragma once

#include <wx/string.h>

namespace Ov {

/// How the model asks and tells the user something. The app derives from it and registers itself; without it,
/// as in tools and tests, a question counts as Yes and a notice is only logged. Texts come translated.
class UserNotices {
public:
    enum class Kind { information, warning, error };

    virtual ~UserNotices();
    /// Yes or No, with a warning sign. Window thread only.
    virtual bool ask(const wxString& text, const wxString& caption);
    /// Any thread may call it; the notice appears on the window thread.
    virtual void tell(const wxString& text, const wxString& caption, Kind kind);

    /// Null takes it away again.
    static void set(UserNotices* notices);
    static UserNotices& get();
};

}  // namespace Ov

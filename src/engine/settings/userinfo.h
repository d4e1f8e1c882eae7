#pragma once

#include <wx/string.h>

namespace Ov {

/// The customer's details, asked for before an export or upload and remembered between runs.
class UserInfo {
public:
    /// "FirstName = …" and so on, a line for each, as print files carry it.
    wxString toText() const;

    /// The form that is remembered. Reading answers false for a line that is no key and value; a value that
    /// fails its check becomes empty.
    wxString toStoredText() const;
    bool fromStoredText(const wxString& text);

    /// Takes over another record's values. Answers 0, or the first field that fails its check: 1 first name,
    /// 2 last name, 3 e-mail, 4 phone; the fields before it are taken over. Without `all`, a field may be
    /// empty, and so becomes empty here.
    int assignChecked(bool all, const UserInfo& other);

    // Each stores the value without surrounding blanks when it passes.
    static bool checkName(const wxString& value, wxString& target);
    static bool checkEmail(const wxString& value, wxString& target);
    static bool checkPhone(const wxString& value, wxString& target);

    wxString firstName;
    wxString lastName;
    wxString email;
    wxString phoneNumber;
};

}  // namespace Ov

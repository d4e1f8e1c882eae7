#include "engine/settings/userinfo.h"

#include <wx/regex.h>
#include <wx/tokenzr.h>

namespace Ov {

namespace {

using Check = bool (*)(const wxString& value, wxString& target);

struct Field {
    const char* key;
    const char* label;
    wxString UserInfo::*value;
    Check check;
};

const Field fields[] = {
    {"firstName", "FirstName", &UserInfo::firstName, &UserInfo::checkName},
    {"lastName", "LastName", &UserInfo::lastName, &UserInfo::checkName},
    {"email", "Email", &UserInfo::email, &UserInfo::checkEmail},
    {"phoneNumber", "PhoneNumber", &UserInfo::phoneNumber, &UserInfo::checkPhone},
};

}  // namespace

wxString UserInfo::toText() const {
    wxString text;
    for (const Field& field : fields) text << field.label << " = " << this->*field.value << "\n";
    return text;
}

wxString UserInfo::toStoredText() const {
    wxString text;
    for (const Field& field : fields) {
        // A tab or a line break would end the value.
        wxString value = this->*field.value;
        for (const char* end : {"\t", "\r", "\n"}) value.Replace(end, " ");
        text << field.key << "\t" << value << "\n";
    }
    return text;
}

bool UserInfo::fromStoredText(const wxString& text) {
    *this = UserInfo();
    wxStringTokenizer lines(text, "\r\n", wxTOKEN_STRTOK);
    while (lines.HasMoreTokens()) {
        const wxString line = lines.GetNextToken();
        const wxArrayString parts = wxStringTokenize(line, "\t", wxTOKEN_STRTOK);
        if (parts.size() != 2 && !(parts.size() == 1 && line.EndsWith("\t"))) return false;
        for (const Field& field : fields) {
            if (parts[0] != field.key) continue;
            (this->*field.value).clear();
            if (parts.size() == 2) field.check(parts[1], this->*field.value);
        }
    }
    return true;
}

int UserInfo::assignChecked(bool all, const UserInfo& other) {
    int code = 0;
    for (const Field& field : fields) {
        ++code;
        wxString& mine = this->*field.value;
        const wxString& theirs = other.*field.value;
        if (!all && theirs.Strip(wxString::both).empty()) {
            mine.clear();
        } else if (!field.check(theirs, mine)) {
            return code;
        }
    }
    return 0;
}

bool UserInfo::checkName(const wxString& value, wxString& target) {
    const wxString text = value.Strip(wxString::both);
    if (text.empty()) return false;
    target = text;
    return true;
}

bool UserInfo::checkEmail(const wxString& value, wxString& target) {
    const wxString text = value.Strip(wxString::both);
    // Beyond ASCII any letter may stand in an address, and is passed on as it is.
    const wxRegEx form(R"(^[a-zA-Z0-9.!#$%&'*+/=?^_`{|}~\u00a1-\uffff-]+@)"
                       R"(([a-zA-Z0-9\u00a1-\uffff-]+\.)+[a-zA-Z0-9\u00a1-\uffff-]{2,}$)");
    if (!form.Matches(text)) return false;
    target = text;
    return true;
}

bool UserInfo::checkPhone(const wxString& value, wxString& target) {
    const wxString text = value.Strip(wxString::both);
    const wxRegEx unexpected("[^[:digit:]().+[:space:]-]");
    if (text.empty() || unexpected.Matches(text)) return false;
    target = text;
    return true;
}

}  // namespace Ov

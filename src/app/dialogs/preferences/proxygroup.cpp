/*
 * Shows the settings of one proxy, checks them and writes them back. The constructor copies the
 * record into the controls and greys out those that do not matter at the moment. The owner calls
 * validate first and store after it; until then the record keeps its old values. What differs
 * between the two kinds of proxy comes from one table.
 */
#include "app/dialogs/preferences/proxygroup.h"

#include <wx/checkbox.h>
#include <wx/statbox.h>
#include <wx/stattext.h>
#include <wx/textctrl.h>

#include "app/dialogs/messageboxes.h"
#include "engine/core/texts.h"
#include "engine/settings/appsettings.h"
#include "engine/settings/translate.h"

namespace Ov {

namespace {

// Indexed by Kind, so the rows must keep the order of that enum. Each kind takes five ids in a row
// from firstId: host 1003, port 1004, login 1005, user 1006 and password 1007 for HTTP, then 1008
// to 1012 for FTP. They fill the gap between monitorColours and undoSteps in the preferences
// dialog.
constexpr struct {
    const char* scheme;
    const char* title;
    const char* enable;
    int firstId;
} kinds[] = {
    {"http", "HTTP Proxy", "Enable manual HTTP proxy support", 1003},
    {"ftp", "FTP Proxy", "Enable manual FTP proxy support", 1008},
};

/// 0 for a text that is no port.
int32_t toPort(const wxString& text) {
    int32_t port = 0;
    // Works on a copy, since Trim changes its string. "8080 " gives 8080; "0", "65536" and "abc"
    // give 0.
    return stringToInt(wxString(text).Trim(), port) && port >= 1 && port <= 65535 ? port : 0;
}

}  // namespace

ProxyGroup::ProxyGroup(wxWindow* parent, Kind kind)
    : wxPanel(parent), m_kind(kind), m_record(AppSettings::getInstance().getProxySettings(kind)) {
    auto* sizer = new wxStaticBoxSizer(wxVERTICAL, this, translate(kinds[kind].title));
    wxWindow* box = sizer->GetStaticBox();
    int id = kinds[kind].firstId;
    const auto addCheckBox = [&](int boxId, const char* label, bool on) {
        auto* check = new wxCheckBox(box, boxId, translate(label));
        check->SetValue(on);
        sizer->Add(check, wxSizerFlags().Border(wxLEFT | wxTOP, 6));
        return check;
    };
    const auto addField = [&](wxSizer* row, const char* label, const wxString& value, int width,
                              long style = 0) {
        row->Add(new wxStaticText(box, wxID_ANY, translate(label)), wxSizerFlags().CentreVertical());
        // Ids are handed out in the order of the calls, so moving a field changes its id.
        auto* field = new wxTextCtrl(box, id++, value, wxDefaultPosition, wxSize(width, -1), style);
        row->Add(field, wxSizerFlags().Border(wxLEFT, 5));
        return field;
    };
    const auto addGrid = [&](int columns) {
        auto* grid = new wxFlexGridSizer(columns, 4, 0);
        sizer->Add(grid, wxSizerFlags().Border(wxALL, 6));
        return grid;
    };

    m_enabled = addCheckBox(wxID_ANY, kinds[kind].enable, m_record.enabled);
    // Four columns put two pairs of label and field side by side; the login grid below has two,
    // which puts each pair on its own row.
    wxSizer* address = addGrid(4);
    m_host = addField(address, "Hostname:", m_record.host, 170);
    m_port = addField(address, "  Port:", wxString() << m_record.port, 40);
    m_port->SetMinSize(m_port->GetSizeFromText("000000"));
    m_login = addCheckBox(id++, "Requires login", m_record.login);
    wxSizer* login = addGrid(2);
    m_user = addField(login, "Username:", m_record.user, 200);
    m_password = addField(login, "Password:", m_record.password, 200, wxTE_PASSWORD);
    SetSizer(sizer);

    const auto enableFields = [this] {
        // The list names its type because it mixes text fields with a checkbox.
        for (wxWindow* field : std::initializer_list<wxWindow*>{m_host, m_port, m_login})
            field->Enable(m_enabled->GetValue());
        for (wxWindow* field : {m_user, m_password})
            field->Enable(m_enabled->GetValue() && m_login->GetValue());
    };
    // Filling the boxes sent no events, so the first state is set by hand.
    enableFields();
    Bind(wxEVT_CHECKBOX, [enableFields](wxCommandEvent&) { enableFields(); });
}

bool ProxyGroup::validate() {
    // A proxy that is switched off passes with any port, and store then records 0 for one that
    // cannot be used.
    if (!m_enabled->GetValue() || toPort(m_port->GetValue())) return true;
    tell(translate("The port must be between 1 and 65535"), kinds[m_kind].title, wxICON_ERROR, this);
    m_port->SetFocus();
    return false;
}

void ProxyGroup::store() {
    m_record.set(m_enabled->GetValue(), kinds[m_kind].scheme, m_host->GetValue(), toPort(m_port->GetValue()),
                 m_login->GetValue(), m_user->GetValue(), m_password->GetValue());
}

}  // namespace Ov

#pragma once

#include <wx/panel.h>

#include "engine/settings/proxysettings.h"

class wxCheckBox;
class wxTextCtrl;

namespace Ov {

/// The fields of one proxy in the preferences.
class ProxyGroup : public wxPanel {
public:
    enum Kind { http = 0, ftp = 1 };

    ProxyGroup(wxWindow* parent, Kind kind);

    /// False, and the user knows why, when the proxy is switched on without a port that can be.
    bool validate();
    void store();

private:
    const Kind m_kind;
    ProxySettings m_record;
    wxCheckBox* m_enabled;
    wxTextCtrl* m_host;
    wxTextCtrl* m_port;
    wxCheckBox* m_login;
    wxTextCtrl* m_user;
    wxTextCtrl* m_password;
};

}  // namespace Ov

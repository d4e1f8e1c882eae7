#pragma once

#include <wx/string.h>

#include <cstdint>

namespace Ov {

/// The user's proxy for web requests or for uploads. A record comes from AppSettings::getProxySettings and
/// saves itself under the key it came from; it is stored enciphered, because it can hold a password.
class ProxySettings {
public:
    void load(const wxString& key);
    void set(bool enabled, const wxString& scheme, const wxString& host, int32_t port, bool login,
             const wxString& user, const wxString& password);

    /// "scheme://user:password@host:port" for the transfers; empty when no proxy is used.
    wxString getProxyText() const;

    bool enabled = false;
    wxString scheme;
    wxString host;
    int32_t port = 0;
    bool login = false;
    wxString user;
    wxString password;

private:
    wxString toText() const;
    void fromText(const wxString& text);

    wxString m_key;
};

}  // namespace Ov

#include "engine/settings/proxysettings.h"

#include "engine/core/encipheredtext.h"
#include "engine/core/texts.h"
#include "engine/settings/appsettings.h"
#include "engine/settings/fixedkeys.h"

namespace Ov {

namespace {

wxString escaped(wxString text) {
    text.Replace("%", "%25");
    text.Replace(":", "%3a");
    text.Replace("@", "%40");
    for (const char sign : {'/', '#', '?', ' ', '[', ']'})
        text.Replace(wxString(sign), wxString::Format("%%%02x", sign));
    return text;
}

const char* flagText(bool flag) {
    return flag ? "true" : "false";
}

}  // namespace

void ProxySettings::load(const wxString& key) {
    const std::vector<uint8_t> userKey = getUserKey();
    const wxString stored = AppSettings::getInstance().getString(key, "");
    fromText(blowfishDecipher(stored, int(userKey.size()), userKey.data()));
    m_key = key;
}

void ProxySettings::set(bool enabled, const wxString& scheme, const wxString& host, int32_t port, bool login,
                        const wxString& user, const wxString& password) {
    this->enabled = enabled;
    this->scheme = scheme;
    this->host = host.Strip(wxString::both);
    if (this->host.StartsWith("http://")) {
        stripPrefix(this->host, "http://");
    } else {
        stripPrefix(this->host, "ftp://");
    }
    this->port = port;
    this->login = login;
    this->user = user.Strip(wxString::both);
    this->password = password.Strip(wxString::both);

    const std::vector<uint8_t> userKey = getUserKey();
    AppSettings::getInstance().setString(m_key,
                                         blowfishEncipher(toText(), int(userKey.size()), userKey.data()));
}

wxString ProxySettings::getProxyText() const {
    if (!enabled) return "";
    // The file of an upload goes through a tunnel, which is asked for in the language of the web.
    wxString text = (scheme == "ftp" ? "http" : scheme) + "://";
    if (login) text << escaped(user) << ":" << escaped(password) << "@";
    return text << host << ":" << port;
}

wxString ProxySettings::toText() const {
    wxString text = scheme;
    text << "|" << flagText(enabled) << "|" << host << "|" << port << "|" << flagText(login) << "|" << user
         << "|" << password;
    return text;
}

void ProxySettings::fromText(const wxString& text) {
    *this = ProxySettings();
    // The password is all that follows the sixth bar, so it may hold bars itself.
    wxString parts[6];
    wxString rest = text;
    for (wxString& part : parts) {
        if (!rest.Contains("|")) return;  // damaged, or enciphered with another key
        part = rest.BeforeFirst('|');
        rest = rest.AfterFirst('|');
    }
    scheme = parts[0];
    enabled = parts[1] == "true";
    host = parts[2];
    stringToInt(parts[3], port);
    login = parts[4] == "true";
    user = parts[5];
    password = rest;
}

}  // namespace Ov

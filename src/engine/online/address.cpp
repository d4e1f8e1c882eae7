// Taking addresses apart and putting them together, so that no value changes where they lead.
#include "engine/online/address.h"

#include <wx/uri.h>

#include <cctype>
#include <cstring>

#include "engine/platform/utf8.h"

namespace Ov {

namespace {

bool isUnreserved(unsigned char sign) {
    // Values from 128 on are excluded first, as isalnum depends on the locale there. Zero needs
    // its own test, because strchr would find the end of the list.
    return sign < 128 && (std::isalnum(sign) || (sign && std::strchr("-._~", sign)));
}

// Needs two hex digits after the sign: "%41" is an escape, "%4" at the end of the text isn't.
bool isEscapeAt(const std::string& text, size_t at) {
    return text[at] == '%' && at + 2 < text.size() && std::isxdigit(uint8_t(text[at + 1])) &&
           std::isxdigit(uint8_t(text[at + 2]));
}

// Works on UTF-8 bytes, so "é" becomes "%C3%A9". With `keepEscapes` "%20" stays, but a lone "%"
// becomes "%25"; without it "%20" becomes "%2520".
wxString escape(const wxString& text, const char* kept, bool keepEscapes) {
    const std::string bytes = toUtf8(text);
    wxString escaped;
    for (size_t i = 0; i < bytes.size(); ++i) {
        const unsigned char sign = bytes[i];
        const bool stays =
            isUnreserved(sign) || (sign && std::strchr(kept, sign)) || (keepEscapes && isEscapeAt(bytes, i));
        escaped += stays ? wxString(char(sign)) : wxString::Format("%%%02X", sign);
    }
    return escaped;
}

wxString beforeAnyOf(const wxString& text, const char* signs) {
    return text.substr(0, text.find_first_of(signs));
}

}  // namespace

wxString getHostOf(const wxString& address) {
    const size_t scheme = address.find("://");
    if (scheme == wxString::npos) return {};
    // Path and query are cut off before the search for "@", since they may hold one too. What
    // precedes the last "@" is the login.
    wxString host = beforeAnyOf(address.substr(scheme + 3), "/?#").AfterLast('@');
    // An IPv6 host stands in brackets and has colons of its own, so it can't be cut at the first
    // one.
    host = host.StartsWith("[") ? host.Mid(1).BeforeFirst(']') : host.BeforeFirst(':');
    if (host.EndsWith(".")) host.RemoveLast();
    return host.Lower();
}

bool isWebAddress(const wxString& address) {
    return address.Left(5).Lower() == "http:" || isSecureAddress(address);
}

bool isSecureAddress(const wxString& address) {
    return address.Left(6).Lower() == "https:";
}

wxString normaliseAddress(const wxString& address) {
    return escape(address, ":/?#[]@!$&'()*+,;=", true);
}

wxString escapeAddressPart(const wxString& part, const char* kept) {
    return escape(part, kept, false);
}

// Escapes "&", "=", "+" and "#", which would otherwise end or change the value: "a&b" becomes
// "a%26b".
wxString escapeQueryValue(const wxString& value) {
    return escape(value, "@", false);
}

wxString getFileNameOf(const wxString& address) {
    // The query goes first, because a slash within it would be taken for the last one of the path.
    return wxURI::Unescape(beforeAnyOf(address, "?#").AfterLast('/'));
}

wxString resolveAddress(const wxString& link, const wxString& page) {
    wxURI address(link);
    // A link with a scheme is complete and goes back unchanged, not rebuilt by wxURI.
    if (address.HasScheme()) return link;
    address.Resolve(wxURI(page));
    return address.BuildURI();
}

}  // namespace Ov

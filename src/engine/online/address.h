#pragma once

#include <wx/string.h>

namespace Ov {

/// In small letters; empty when the text is no address.
wxString getHostOf(const wxString& address);
/// Begins with "http:" or "https:".
bool isWebAddress(const wxString& address);
/// Begins with "https:".
bool isSecureAddress(const wxString& address);
/// Escapes what no address may hold, as UTF-8. Escapes that are there stay.
wxString normaliseAddress(const wxString& address);
/// For a user, a password or a name that a server gave: it arrives as it is, whatever it holds, but for the
/// signs in `kept`, which go on structuring the address.
wxString escapeAddressPart(const wxString& part, const char* kept = "");
/// For a value in a query: whatever it holds, it arrives as it is.
wxString escapeQueryValue(const wxString& value);
/// The last part of the path, unescaped, without query or fragment.
wxString getFileNameOf(const wxString& address);
/// The address that a link on the page means.
wxString resolveAddress(const wxString& link, const wxString& page);

}  // namespace Ov

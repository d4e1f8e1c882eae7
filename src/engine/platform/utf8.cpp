/*
 * Converts texts to UTF-8, joins split accents and settles the process locale.
 */
#include "engine/platform/utf8.h"

#include <glib.h>
#include <langinfo.h>

#include <clocale>
#include <cstdlib>
#include <cstring>
#include <cwctype>
#include <memory>

namespace Ov {

std::string toUtf8(const wxString& text) {
    return wxString(text).utf8_string();
}

wxString composeAccents(const wxString& text) {
    if (text.IsAscii()) return text;
    // glib answers null for invalid UTF-8; the text then comes back unchanged.
    const std::unique_ptr<char, decltype(&g_free)> composed(
        g_utf8_normalize(toUtf8(text).c_str(), -1, G_NORMALIZE_DEFAULT_COMPOSE), g_free);
    return composed ? wxString::FromUTF8(composed.get()) : text;
}

void requireUtf8Locale() {
    setlocale(LC_ALL, "");
    const bool isUtf8 = std::strcmp(nl_langinfo(CODESET), "UTF-8") == 0;
    // A Turkish UTF-8 locale fails the second test and is replaced too. Without "C.UTF-8" the
    // environment stays untouched.
    if ((isUtf8 && std::towupper(L'i') == L'I') || !setlocale(LC_ALL, "C.UTF-8")) return;
    setenv("LC_ALL", "C.UTF-8", 1);  // the toolkit sets the locale once more
}

}  // namespace Ov

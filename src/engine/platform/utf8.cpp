#include "engine/platform/utf8.h"

#include <langinfo.h>

#include <clocale>
#include <cstdlib>
#include <cstring>
#include <cwctype>

namespace Ov {

std::string toUtf8(const wxString& text) {
    return wxString(text).utf8_string();
}

void requireUtf8Locale() {
    setlocale(LC_ALL, "");
    const bool isUtf8 = std::strcmp(nl_langinfo(CODESET), "UTF-8") == 0;
    if ((isUtf8 && std::towupper(L'i') == L'I') || !setlocale(LC_ALL, "C.UTF-8")) return;
    setenv("LC_ALL", "C.UTF-8", 1);  // the toolkit sets the locale once more
}

}  // namespace Ov

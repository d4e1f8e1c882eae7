/*
 * Converts a wxString to a std::string of UTF-8 bytes.
 */
#include "platform/utf8.h"

std::string Ov::toUtf8(const wxString& text) {
    return wxString(text).utf8_string();
}

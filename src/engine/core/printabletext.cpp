#include "engine/core/printabletext.h"

#include <utility>

wxString Ov::toPrintableText(const wxString& text) {
    std::wstring clean;
    clean.reserve(text.length());
    size_t blanks = 0;  // directly before the present character: a line's end takes them away
    for (const wchar_t character : text.ToStdWstring()) {
        const size_t blanksBefore = std::exchange(blanks, 0);
        switch (character) {
            case L'\t':
                clean.append(4, L' ');
                blanks = blanksBefore + 4;
                break;
            case L' ':
                clean += L' ';
                blanks = blanksBefore + 1;
                break;
            case L'\n':
                clean.resize(clean.size() - blanksBefore);
                clean += L'\n';
                break;
            case 0x2014:
            case 0x2015:
                clean += L'-';
                break;
            case 0x2018:
            case 0x2019:
            case 0x201B:
                clean += L'\'';
                break;
            case 0x201C:
            case 0x201D:
                clean += L'"';
                break;
            default:
                if (character == L'\r' || (character >= 0x20 && character < 0xFF)) clean += character;
        }
    }
    return clean;
}

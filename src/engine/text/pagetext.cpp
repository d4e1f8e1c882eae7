#include "engine/text/pagetext.h"

#include <wx/tokenzr.h>

#include <algorithm>
#include <utility>

#include "engine/settings/appsettings.h"
#include "engine/values/textstyledef.h"

namespace Ov {

std::vector<WrappedLine> wrapPageText(const wxString& text, const TextStyleDef& style, double widthMm) {
    return TextWrapper::wrapInMillimetres(cleanForLayout(text), widthMm, style.toOvFont());
}

double findFittingSize(const wxString& text, TextStyleDef style, double width, double height) {
    constexpr double smallest = 5, step = 0.5;
    const wxArrayString words = wxStringTokenize(text);
    const auto isBroken = [&](const wxString& word) { return wrapPageText(word, style, width).size() > 1; };
    const auto fits = [&] {
        return totalLineHeight(wrapPageText(text, style, width)) <= height &&
               std::ranges::none_of(words, isBroken);
    };
    // Between these two numbers of steps the size is sought by halving.
    const double largest = style.size;
    int fitting = std::max(0, static_cast<int>((largest - smallest) / step)), tooLarge = -1;
    while (fitting - tooLarge > 1) {
        const int steps = tooLarge + (fitting - tooLarge) / 2;
        style.size = largest - steps * step;
        (fits() ? fitting : tooLarge) = steps;
    }
    return largest - fitting * step;
}

// ---- Cleaning

wxString cleanTypedText(wxString text, bool isSpineText) {
    static constexpr std::pair<const wchar_t*, const char*> plainSigns[] = {
        {L"\t", "    "},  {L"\u00A0", " "},  {L"\u201C", "\""},  {L"\u201D", "\""}, {L"\u2018", "'"},
        {L"\u2019", "'"}, {L"\u2028", "\r"}, {L"\u2026", "..."}, {L"\u2013", "-"},
    };
    for (const auto& [sign, plain] : plainSigns) text.Replace(sign, plain);
    if (text.EndsWith("\n")) text.RemoveLast();
    if (isSpineText) text.Replace("\n", "");

    std::wstring clean;
    for (const wchar_t letter : text.ToStdWstring()) {
        if (letter == '\n') clean.erase(clean.find_last_not_of(' ') + 1);
        clean += letter;
    }
    std::erase_if(clean, [](wchar_t letter) { return letter < ' ' && letter != '\n' && letter != '\r'; });
    return clean;
}

wxString cleanStoredText(const wxString& text) {
    return AppSettings::getInstance().getExportUnicode() ? text : toPrintableText(text);
}

wxString cleanForLayout(const wxString& text, bool isSpineText) {
    std::wstring clean;
    const std::wstring given = (text.EndsWith("\n") ? text.Left(text.length() - 1) : text).ToStdWstring();
    for (const wchar_t character : given) {
        while (character == '\n' && clean.ends_with(' ')) clean.pop_back();
        if (character == '\t') clean.append(4, ' ');
        if (character >= ' ' || character == '\n' || character == '\r') clean += character;
    }
    wxString printed = cleanStoredText(clean);
    for (const char* lineEnd : {"\r", "\n"}) {
        if (isSpineText) printed.Replace(lineEnd, " ");
    }
    return printed;
}

wxString toPrintableText(const wxString& text) {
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

}  // namespace Ov

/*
 * Turns a text into the wrapped lines of its box and seeks the largest size, in half points below
 * the style's own, at which they fit. The search wraps through wrapPageText, so each size is
 * judged by the same cleaned text and line breaks that a caller gets for it. The cleaners share
 * the table of plain signs, which cleanForLayout reaches only through cleanStoredText.
 */
#include "engine/text/pagetext.h"

#include <wx/tokenzr.h>

#include <algorithm>
#include <span>
#include <utility>

#include "engine/settings/appsettings.h"
#include "engine/values/textstyledef.h"

namespace Ov {

std::vector<WrappedLine> wrapPageText(const wxString& text, const TextStyleDef& style, double widthMm) {
    return TextWrapper::wrapInMillimetres(cleanForLayout(text), widthMm, style.toOvFont());
}

double findFittingSize(const wxString& text, TextStyleDef style, double width, double height, double smallest,
                       bool breaksWords) {
    constexpr double step = 0.5;
    const wxArrayString words = wxStringTokenize(text);
    // A word that wraps to several lines on its own is wider than the box at the present size.
    const auto isBroken = [&](const wxString& word) { return wrapPageText(word, style, width).size() > 1; };
    const auto fits = [&] {
        return totalLineHeight(wrapPageText(text, style, width)) <= height &&
               (breaksWords || std::ranges::none_of(words, isBroken));
    };
    // Between these two numbers of steps the size is sought by halving.
    const double largest = style.size;
    // Both count half points taken off. tooLarge starts at -1 so that the full size can be tried
    // too, while fitting is taken on trust: the last step is returned even if the text doesn't fit
    // there. From 12 down to 5 points there are 14 steps, and the first try is -1 + 15 / 2 = 6,
    // which is 9 points. A style already below the smallest size gets 0 steps and keeps its size.
    int fitting = std::max(0, static_cast<int>((largest - smallest) / step)), tooLarge = -1;
    while (fitting - tooLarge > 1) {
        const int steps = tooLarge + (fitting - tooLarge) / 2;
        style.size = largest - steps * step;
        (fits() ? fitting : tooLarge) = steps;
    }
    return largest - fitting * step;
}

// ---- Cleaning

namespace {

using PlainSign = std::pair<wchar_t, const wchar_t*>;

/// What is typed in place of typographic signs. German quotes begin below the line: „so“.
constexpr PlainSign plainSigns[] = {
    {L'\t', L"    "},   {L'\u201C', L"\""}, {L'\u201D', L"\""},  {L'\u201E', L"\""},
    {L'\u201F', L"\""}, {L'\u2018', L"'"},  {L'\u2019', L"'"},   {L'\u201A', L"'"},
    {L'\u201B', L"'"},  {L'\u2013', L"-"},  {L'\u2026', L"..."},
};
/// Those that stay where all signs can be printed.
constexpr PlainSign plainWhereLacking[] = {
    {L'\u2014', L"-"}, {L'\u2015', L"-"}, {L'\u2039', L"'"}, {L'\u203A', L"'"}};

/// Null for signs that stay as they are.
const wchar_t* findPlain(std::span<const PlainSign> table, wchar_t sign) {
    const auto found = std::ranges::find(table, sign, &PlainSign::first);
    return found == table.end() ? nullptr : found->second;
}

void dropBlanksAtEnd(std::wstring& text) {
    // In a text of blanks alone nothing is found, and npos + 1 wraps round to 0, so all of it
    // goes.
    text.erase(text.find_last_not_of(L' ') + 1);
}

}  // namespace

wxString cleanTypedText(wxString text, bool isSpineText) {
    if (text.EndsWith("\n")) text.RemoveLast();
    std::wstring clean;
    for (const wchar_t sign : text.ToStdWstring()) {
        // Must come before the line feed is added. Tabs are blanks in the output by now and go as
        // well.
        if (sign == L'\n' && !isSpineText) dropBlanksAtEnd(clean);
        if (const wchar_t* plain = findPlain(plainSigns, sign)) {
            clean += plain;
        } else if (sign == L'\u00A0') {
            clean += L' ';
        } else if (sign == L'\u2028') {
            clean += L'\r';
        } else if (sign >= L' ' || sign == L'\r' || (sign == L'\n' && !isSpineText)) {
            clean += sign;
        }
    }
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
        // The tab itself is then dropped by the next condition, as it is below the blank.
        if (character == '\t') clean.append(4, ' ');
        if (character >= ' ' || character == '\n' || character == '\r') clean += character;
    }
    wxString printed = cleanStoredText(clean);
    // Line ends turn into blanks only after the loop has used them for trimming: "a  \nb" becomes
    // "a\nb" and then "a b".
    for (const char* lineEnd : {"\r", "\n"}) {
        if (isSpineText) printed.Replace(lineEnd, " ");
    }
    return printed;
}

wxString toPrintableText(const wxString& text) {
    constexpr wchar_t firstThatFontsLack = 0xFF;
    std::wstring clean;
    clean.reserve(text.length());
    size_t blanks = 0;  // directly before the present sign: a line's end takes them away
    for (const wchar_t sign : text.ToStdWstring()) {
        const size_t before = clean.size();
        if (sign == L'\n') clean.resize(clean.size() - blanks);
        const wchar_t* plain = findPlain(plainSigns, sign);
        if (!plain) plain = findPlain(plainWhereLacking, sign);
        if (plain) {
            clean += plain;
        } else if (sign == L'\r' || sign == L'\n' || (sign >= L' ' && sign < firstThatFontsLack)) {
            clean += sign;
        }
        // Adds what this sign contributed, as a tab brings four blanks at once: after "a \t" the
        // count is 1 + 4, and a line feed takes off all 5. Anything that doesn't end in a blank
        // starts the count again.
        blanks = clean.ends_with(L' ') && clean.size() > before ? blanks + clean.size() - before : 0;
    }
    return clean;
}

}  // namespace Ov

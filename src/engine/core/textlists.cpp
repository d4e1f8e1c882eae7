#include "engine/core/textlists.h"

#include <wx/filename.h>
#include <wx/log.h>
#include <wx/textfile.h>
#include <wx/tokenzr.h>

#include "engine/core/texts.h"

namespace Ov {

std::vector<wxString> splitText(const wxString& text, const wxString& delimiters) {
    std::vector<wxString> pieces;
    wxStringTokenizer tokenizer(text, delimiters);
    while (tokenizer.HasMoreTokens()) pieces.push_back(tokenizer.GetNextToken());
    return pieces;
}

std::set<wxString> splitTextToSet(const wxString& text, const wxString& delimiters) {
    const std::vector<wxString> pieces = splitText(text, delimiters);
    return {pieces.begin(), pieces.end()};
}

wxString withoutBlanksAtCommas(const wxString& text) {
    wxArrayString pieces = wxSplit(text, ',', '\0');
    for (wxString& piece : pieces) piece = piece.Strip(wxString::both);
    return wxJoin(pieces, ',', '\0');
}

std::vector<int32_t> parseIntList(const wxString& text, const wxString& delimiters) {
    std::vector<int32_t> numbers;
    for (const wxString& piece : splitText(text, delimiters)) {
        if (int32_t number; stringToInt(piece, number)) numbers.push_back(number);
    }
    return numbers;
}

std::vector<double> parseDoubleList(const wxString& text, const wxString& delimiters) {
    std::vector<double> numbers;
    for (const wxString& piece : splitText(text, delimiters)) {
        if (double number; stringToDouble(piece, number)) numbers.push_back(number);
    }
    return numbers;
}

void readLineSet(std::set<wxString>& lines, const wxString& path) {
    const wxLogNull quiet;
    wxTextFile file;
    if (!wxFileName::FileExists(path) || !file.Open(path)) return;
    for (size_t i = 0; i < file.GetLineCount(); ++i) lines.insert(file[i]);
}

}  // namespace Ov

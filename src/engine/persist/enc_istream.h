#pragma once

#include <wx/string.h>

#include <cstdint>
#include <string>
#include <vector>

class wxInputStream;

namespace persist {

/// Reads the text of an archive as a whole, in the form that enc_ostream writes or in one of three older
/// ones. Failures throw OvException; a file of another kind throws a TextException for the user.
class enc_istream {
public:
    void setKey(const void* key, int keyLength);
    void openFile(const wxString& fileName);
    /// Reads to the end of the stream, which need not be able to seek.
    void readFrom(wxInputStream& stream);

    bool atEnd() const { return m_position >= m_text.size(); }
    char16_t nextChar() {
        if (atEnd()) failAtEnd();
        return m_text[m_position++];
    }
    void unget() { --m_position; }

    /// Writes the text as it was stored, but in the clear.
    void dumpText(const wxString& fileName) const;

protected:
    std::u16string m_text;
    size_t m_position = 0;

private:
    [[noreturn]] static void failAtEnd();

    std::vector<uint8_t> m_key;
};

}  // namespace persist

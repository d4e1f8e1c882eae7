/*
 * Writes and checks a block of "key = value" lines that carries an HMAC-SHA1 of itself in its
 * first line. Writing and reading compute the signature with the same function over everything
 * below that line, so a changed blank or line break makes the check fail too. Values are handed
 * out only after the signature has matched.
 */
#include "engine/export/signedmeta.h"

#include <wx/tokenzr.h>

#include "engine/core/digest.h"
#include "engine/core/ziparchive.h"
#include "engine/platform/utf8.h"
#include "engine/settings/fixedkeys.h"

namespace Ov::Export {
namespace {

wxString signatureOf(const wxString& lines) {
    const std::string bytes = toUtf8(lines);
    const std::vector<uint8_t> key = getFixedKey(FixedKey::MetadataSignature);
    return HmacSha1(bytes.data(), bytes.size(), key.data(), key.size());
}

wxArrayString splitLines(const wxString& text) {
    return wxStringTokenize(text, "\t\n\r", wxTOKEN_STRTOK);
}

wxString valueOf(const wxString& line) {
    return line.AfterFirst('=').Strip(wxString::both);
}

}  // namespace

wxString signMetaText(const wxString& lines) {
    return "v = " + signatureOf(lines) + "\n" + lines;
}

std::optional<MetaValues> readSignedMeta(const wxString& masterFilePath) {
    const wxLogNull quiet;
    const auto bytes = ZipArchive(masterFilePath).readEntry("meta.txt");
    // An archive or entry that can't be read ends here, without a message in the log.
    if (!bytes || bytes->empty()) return {};
    const wxString text = wxString::FromUTF8(reinterpret_cast<const char*>(bytes->data()), bytes->size());
    const wxArrayString all = splitLines(text);
    const wxString lines = text.AfterFirst('\n');
    // Text that isn't valid UTF-8 becomes an empty string and has no lines, so this must be tested
    // before all[0] is used.
    if (all.empty() || valueOf(all[0]) != signatureOf(lines)) return {};

    MetaValues values;
    // A line without "=" becomes a key with an empty value; "a = b=c" gives "b=c" for "a".
    for (const wxString& line : splitLines(lines))
        values[line.BeforeFirst('=').Strip(wxString::both)] = valueOf(line);
    return values;
}

}  // namespace Ov::Export

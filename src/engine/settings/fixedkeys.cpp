#include "engine/settings/fixedkeys.h"

#include <wx/filename.h>

#include "engine/core/texts.h"
#include "engine/platform/cipher.h"
#include "engine/platform/secretfile.h"
#include "engine/settings/brandingconfig.h"
#include "engine/settings/programenvironment.h"

namespace Ov {

namespace {

struct KeyRow {
    FixedKey key;
    const char* brandingKey;
    const char* digits;
};

const KeyRow keys[] = {
    {FixedKey::Project, "key.project", "7e3fa85c0b49d2e6f17a3c58e90b4d21"},
    {FixedKey::Template, "key.template", "5b1e94c7a03f68d2e17c49b6f0832d"},
    {FixedKey::PackageSignature, "key.packageSignature", "3d92e6b8074fa15cc8e31b7f6a20d459"},
    {FixedKey::PackageCipher, "key.packageCipher", "c41f7a9e2b60d835914ce7f20a5db386"},
    {FixedKey::ImageCacheIndex, "key.imageCacheIndex", "4703a0422f2999c4308a16d661a8e792"},
    {FixedKey::ThumbCacheIndex, "key.thumbCacheIndex", "bd6c827733107598c957945798c890ed"},
    {FixedKey::PrintFilePart, "key.printFilePart", "17e6314cac35de9dcd8c8c23cba24e04"},
    {FixedKey::PrintTempFile, "key.printTempFile", "9f01ac42223df9c700ff773715ff5f04"},
    {FixedKey::MetadataSignature, "key.metadataSignature",
     "3435d90aa9a25d208b783c8ab6cc948a6f6a1785859b13aa194f4f64bdca70b7"},
    // Texts are digested under it, so its bytes are letters and digits.
    {FixedKey::EmailDigest, "key.emailDigest", "4c6b3776513278547a39526d42"},
};

}  // namespace

std::vector<uint8_t> getFixedKey(FixedKey key) {
    for (const KeyRow& row : keys) {
        if (row.key != key) continue;
        const wxString builtIn = row.digits;
        wxString digits = BrandingConfig::getInstance().getString(row.brandingKey, builtIn);
        const bool usable = digits.length() == builtIn.length() &&
                            digits.find_first_not_of("0123456789abcdefABCDEF") == wxString::npos;
        if (!usable) {
            wxLogError("The branding key \"%s\" needs %zu hexadecimal digits", row.brandingKey,
                       builtIn.length());
            digits = builtIn;
        }
        return hexToBytes(digits, 0, digits.length() / 2);
    }
    return {};
}

std::vector<uint8_t> getUserKey() {
    static const std::vector<uint8_t> key = [] {
        constexpr size_t size = 16;
        const wxString folder = ProgramEnvironment::getInstance().getUserDataDir();
        wxFileName::Mkdir(folder, wxS_DIR_DEFAULT, wxPATH_MKDIR_FULL);
        std::vector<uint8_t> bytes = readOrMakeSecretFile(folder + "/user.key", size);
        if (!bytes.empty()) return bytes;
        wxLogError(
            "No file for the user's key can be made in \"%s\": proxy settings last until the program ends",
            folder);
        while (bytes.size() < size) {
            for (const uint8_t byte : Cipher::randomBlock()) bytes.push_back(byte);
        }
        return bytes;
    }();
    return key;
}

}  // namespace Ov

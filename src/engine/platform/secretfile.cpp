#include "engine/platform/secretfile.h"

#include <openssl/rand.h>
#include <unistd.h>

#include <cstdio>
#include <string>

#include "engine/platform/wholefile.h"

namespace Ov {

namespace {

std::vector<uint8_t> readSecret(const std::string& path, size_t size) {
    std::vector<uint8_t> bytes(size + 1);  // one more, to notice a file that is too long
    FILE* const file = std::fopen(path.c_str(), "rb");
    if (!file) return {};
    const size_t read = std::fread(bytes.data(), 1, bytes.size(), file);
    std::fclose(file);
    bytes.resize(read == size ? size : 0);
    return bytes;
}

}  // namespace

std::vector<uint8_t> readOrMakeSecretFile(const wxString& path, size_t size) {
    const std::string name(path.fn_str());
    if (std::vector<uint8_t> bytes = readSecret(name, size); !bytes.empty()) return bytes;

    std::vector<uint8_t> bytes(size);
    if (RAND_bytes(bytes.data(), int(size)) != 1) return {};
    // Written aside and given its name when it is whole; a link, unlike a rename, leaves another's file
    // alone.
    const std::string temporary = writeBeside(path, bytes.data(), size, FileUse::personal);
    if (temporary.empty()) return {};
    if (link(temporary.c_str(), name.c_str()) != 0) {
        bytes = readSecret(name, size);
        if (bytes.empty()) {  // damaged: what was enciphered with it is lost anyway
            rename(temporary.c_str(), name.c_str());
            return readSecret(name, size);
        }
    }
    unlink(temporary.c_str());
    return bytes;
}

}  // namespace Ov

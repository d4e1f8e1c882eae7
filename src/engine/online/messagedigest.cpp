/*
 * Computes a SHA-1 digest with OpenSSL, block by block, so that memory use doesn't grow with the
 * file. Files added in turn run into one digest, until hex() closes it.
 */
#include "engine/online/messagedigest.h"

#include <openssl/evp.h>
#include <wx/file.h>

#include <stdexcept>

#include "engine/core/texts.h"

namespace Ov {

MessageDigest::MessageDigest(int kind) : m_context(EVP_MD_CTX_new(), EVP_MD_CTX_free) {
    if (kind != sha1 || !m_context || !EVP_DigestInit_ex(m_context.get(), EVP_sha1(), nullptr))
        throw std::runtime_error("unknown message digest type");
}

bool MessageDigest::addFile(const wxString& path, const std::function<bool()>& isStopped) {
    wxFile file(path);
    std::vector<uint8_t> block(256 * 1024);
    while (file.IsOpened() && !(isStopped && isStopped())) {
        const ssize_t count = file.Read(block.data(), block.size());
        // Zero is the end of the file, less an error.
        if (count <= 0) return count == 0;
        EVP_DigestUpdate(m_context.get(), block.data(), size_t(count));
    }
    return false;
}

wxString MessageDigest::hex() {
    // Kept, because the context can be finished only once.
    if (m_hex.empty()) {
        uint8_t digest[EVP_MAX_MD_SIZE];
        unsigned length = 0;
        EVP_DigestFinal_ex(m_context.get(), digest, &length);
        m_hex = toHex({digest, length});
    }
    return m_hex;
}

}  // namespace Ov

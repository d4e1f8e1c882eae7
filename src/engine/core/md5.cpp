#include "engine/core/md5.h"

#include <openssl/evp.h>

#include <new>

namespace Ov {

std::array<uint8_t, 16> md5(const void* data, size_t length) {
    std::array<uint8_t, 16> digest;
    if (!EVP_Digest(data, length, digest.data(), nullptr, EVP_md5(), nullptr)) throw std::bad_alloc();
    return digest;
}

}  // namespace Ov

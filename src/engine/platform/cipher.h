#pragma once

#include <array>
#include <cstddef>
#include <cstdint>
#include <memory>
#include <span>
#include <vector>

struct bf_key_st;

namespace Ov {

/// Blowfish under one key, for the files and texts that have always used it. A Cipher never changes once it
/// is made, so any thread may use it.
class Cipher {
public:
    static constexpr size_t blockSize = 8;
    using Block = std::array<uint8_t, blockSize>;

    /// Throws std::invalid_argument for an empty key.
    Cipher(const void* key, size_t keyLength);

    /// One block by itself (ECB).
    Block encipherBlock(const Block& block) const;
    Block decipherBlock(const Block& block) const;

    /// A whole message: CBC, completed to full blocks as PKCS #7 says.
    std::vector<uint8_t> encipher(const Block& vector, std::span<const uint8_t> plain) const;

    struct Message {
        std::vector<uint8_t> bytes;
        bool complete;  ///< false: key or bytes are wrong, or the end is missing; the last block is left out
    };
    Message decipher(const Block& vector, std::vector<uint8_t> bytes) const;

    struct Extent {
        size_t size;
        bool complete;
    };
    /// The same for large ones: the message takes the place of the bytes.
    Extent decipherInPlace(const Block& vector, std::span<uint8_t> bytes) const;

    /// Bytes that nobody can foretell.
    static Block randomBlock();

private:
    friend class CbcEncipher;
    std::shared_ptr<const bf_key_st> m_schedule;
};

/// Enciphers a message piece by piece, in place.
class CbcEncipher {
public:
    CbcEncipher(const Cipher& cipher, const Cipher::Block& vector) : m_cipher(cipher), m_vector(vector) {}

    /// The size must be a multiple of the block size.
    void update(uint8_t* bytes, size_t size);
    /// The last block: what is left of the message, fewer bytes than a block, and its completion.
    Cipher::Block finish(std::span<const uint8_t> rest);

private:
    Cipher m_cipher;
    Cipher::Block m_vector;
};

}  // namespace Ov

// The library counts Blowfish as legacy, and its newer interface may come without it. These calls always
// work.
#define OPENSSL_SUPPRESS_DEPRECATED
#include "engine/platform/cipher.h"

#include <openssl/blowfish.h>
#include <openssl/rand.h>

#include <algorithm>
#include <stdexcept>

namespace Ov {

namespace {

// The library's lengths are signed and, for one call, best kept small.
constexpr size_t longestRun = size_t(1) << 30;

// The call leaves the last enciphered block in the vector, so several runs give the same bytes as
// one. That needs runs of whole blocks, and longestRun is a multiple of 8.
void runCbc(uint8_t* bytes, size_t size, const BF_KEY& schedule, Cipher::Block& vector, int direction) {
    while (size > 0) {
        const size_t run = std::min(size, longestRun);
        BF_cbc_encrypt(bytes, bytes, long(run), &schedule, vector.data(), direction);
        bytes += run;
        size -= run;
    }
}

}  // namespace

Cipher::Cipher(const void* key, size_t keyLength) {
    if (!key || keyLength == 0) throw std::invalid_argument("a cipher needs a key");
    auto schedule = std::make_shared<BF_KEY>();
    // The limit keeps the length within an int. It costs nothing, since Blowfish takes no more
    // than 72 bytes of a key.
    BF_set_key(schedule.get(), int(std::min<size_t>(keyLength, 1024)), static_cast<const uint8_t*>(key));
    m_schedule = std::move(schedule);
}

Cipher::Block Cipher::encipherBlock(const Block& block) const {
    Block result;
    BF_ecb_encrypt(block.data(), result.data(), m_schedule.get(), BF_ENCRYPT);
    return result;
}

Cipher::Block Cipher::decipherBlock(const Block& block) const {
    Block result;
    BF_ecb_encrypt(block.data(), result.data(), m_schedule.get(), BF_DECRYPT);
    return result;
}

std::vector<uint8_t> Cipher::encipher(const Block& vector, std::span<const uint8_t> plain) const {
    // 13 bytes give whole 8 and a result of 16, whose last block holds 5 bytes and three 3s. 16
    // bytes give 24, because a full message gets a block of eight 8s.
    const size_t whole = plain.size() / blockSize * blockSize;
    std::vector<uint8_t> result(whole + blockSize);
    std::copy_n(plain.begin(), whole, result.begin());
    CbcEncipher stream(*this, vector);
    stream.update(result.data(), whole);
    std::ranges::copy(stream.finish(plain.subspan(whole)), result.begin() + whole);
    return result;
}

Cipher::Message Cipher::decipher(const Block& vector, std::vector<uint8_t> bytes) const {
    const Extent message = decipherInPlace(vector, bytes);
    bytes.resize(message.size);
    return {std::move(bytes), message.complete};
}

Cipher::Extent Cipher::decipherInPlace(const Block& vector, std::span<uint8_t> bytes) const {
    const size_t whole = bytes.size() / blockSize * blockSize;
    Block chained = vector;
    runCbc(bytes.data(), whole, *m_schedule, chained, BF_DECRYPT);
    // A size that isn't a multiple of 8 means the end is missing, so the odd bytes are dropped and
    // no completion is looked for. The test for 0 also keeps back() from an empty span.
    if (whole != bytes.size() || whole == 0) return {whole, false};
    const size_t filling = bytes.back();
    const bool complete =
        filling >= 1 && filling <= blockSize &&
        std::ranges::all_of(bytes.last(filling), [&](uint8_t byte) { return byte == filling; });
    // 16 bytes that end in 3, 3, 3 leave 13. If the completion is wrong, 8 are left.
    return {whole - (complete ? filling : blockSize), complete};
}

Cipher::Block Cipher::randomBlock() {
    Block block;
    if (RAND_bytes(block.data(), int(block.size())) != 1) throw std::runtime_error("no random numbers");
    return block;
}

void CbcEncipher::update(uint8_t* bytes, size_t size) {
    // m_vector carries the chain from one piece to the next, so pieces must come in the order of
    // the message.
    runCbc(bytes, size, *m_cipher.m_schedule, m_vector, BF_ENCRYPT);
}

Cipher::Block CbcEncipher::finish(std::span<const uint8_t> rest) {
    Cipher::Block last;
    // With 5 bytes left, all eight are set to 3 and the first five then overwritten. The rest must
    // be shorter than a block, or no completion would remain.
    last.fill(uint8_t(last.size() - rest.size()));
    std::ranges::copy(rest, last.begin());
    update(last.data(), last.size());
    return last;
}

}  // namespace Ov

/*
 * Checks the block cipher and its chained mode, first against fixed results and then by round
 * trips. The fixed results matter because a mistake made alike in both directions would still
 * bring each message back. The remaining tests cover the completion that ends each message,
 * enciphering in pieces, and how decipher reports input that is cut or made with another key.
 */
#include "engine/platform/cipher.h"

#include <gtest/gtest.h>

#include <numeric>
#include <string_view>

using Ov::Cipher;

namespace {

std::vector<uint8_t> bytesOf(std::string_view text) {
    return {text.begin(), text.end()};
}

}  // namespace

TEST(Cipher, EnciphersAsPublished) {
    const uint8_t zeros[8] = {};
    EXPECT_EQ(Cipher(zeros, 8).encipherBlock({}),
              (Cipher::Block{0x4E, 0xF9, 0x97, 0x45, 0x61, 0x98, 0xDD, 0x78}));

    const uint8_t key[] = {0x01, 0x23, 0x45, 0x67, 0x89, 0xAB, 0xCD, 0xEF,
                           0xF0, 0xE1, 0xD2, 0xC3, 0xB4, 0xA5, 0x96, 0x87};
    const Cipher::Block vector{0xFE, 0xDC, 0xBA, 0x98, 0x76, 0x54, 0x32, 0x10};
    auto result = Cipher(key, sizeof(key)).encipher(vector, bytesOf("7654321 Now is the time "));
    ASSERT_EQ(result.size(), 32u);
    // The 24 bytes of text fill three blocks, so the fourth holds only completion and is left out
    // of the comparison.
    result.resize(24);
    EXPECT_EQ(result,
              (std::vector<uint8_t>{0x6B, 0x77, 0xB4, 0xD6, 0x30, 0x06, 0xDE, 0xE6, 0x05, 0xB1, 0x56, 0xE2,
                                    0x74, 0x03, 0x97, 0x93, 0x58, 0xDE, 0xB9, 0xE7, 0x15, 0x46, 0x16, 0xD9}));
}

TEST(Cipher, MessagesOfAnyLengthComeBack) {
    for (const size_t keyLength : {15, 16}) {
        const Cipher cipher("0123456789abcdef", keyLength);
        // Runs from the empty message to just past two blocks. Lengths 7, 8 and 17 give 8, 16 and
        // 24 bytes, as a full block gains another.
        for (size_t length = 0; length <= 17; ++length) {
            std::vector<uint8_t> plain(length);
            std::iota(plain.begin(), plain.end(), uint8_t(1));
            const Cipher::Block vector = Cipher::randomBlock();
            const auto enciphered = cipher.encipher(vector, plain);
            EXPECT_EQ(enciphered.size(), length / 8 * 8 + 8);
            const auto message = cipher.decipher(vector, enciphered);
            EXPECT_TRUE(message.complete);
            EXPECT_EQ(message.bytes, plain);
        }
    }
}

TEST(Cipher, PiecesMakeTheSameMessage) {
    const Cipher cipher("0123456789abcdef", 16);
    const Cipher::Block vector = Cipher::randomBlock();
    const auto plain = bytesOf("three pieces, the last one short");
    std::vector<uint8_t> pieces = plain;
    Ov::CbcEncipher stream(cipher, vector);
    // update enciphers whole blocks in place, while finish leaves its input alone and returns the
    // final block.
    stream.update(pieces.data(), 8);
    stream.update(pieces.data() + 8, 16);
    // Takes 32 - 24 - 1 = 7 bytes, so the last piece doesn't fill its block.
    const auto last = stream.finish({plain.data() + 24, plain.size() - 24 - 1});
    pieces.resize(24);
    pieces.insert(pieces.end(), last.begin(), last.end());
    EXPECT_EQ(pieces, cipher.encipher(vector, {plain.data(), plain.size() - 1}));
}

TEST(Cipher, TellsWhenAMessageIsCutOrTheKeyIsWrong) {
    const Cipher cipher("0123456789abcdef", 16);
    const auto plain = bytesOf("twelve bytes");
    auto bytes = cipher.encipher({}, plain);
    EXPECT_FALSE(Cipher("0123456789abcdeX", 16).decipher({}, bytes).complete);
    bytes.pop_back();
    const auto cut = cipher.decipher({}, bytes);
    EXPECT_FALSE(cut.complete);
    // Of the 15 bytes left only the first 8 make a block, so half of the text comes back.
    EXPECT_EQ(cut.bytes, bytesOf("twelve b"));
    // Even an empty message is enciphered to one block, so no bytes at all can't be a complete
    // one.
    EXPECT_FALSE(cipher.decipher({}, {}).complete);
    EXPECT_THROW(Cipher("", 0), std::invalid_argument);
}

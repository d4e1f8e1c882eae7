#pragma once

#include <cstdint>
#include <vector>

namespace Ov {

/// Keys that the program shares with its earlier versions, the print lab and the server. They keep files from
/// being changed by accident rather than secrets: whoever has the program has them.
enum class FixedKey {
    Project,
    Template,
    PackageSignature,
    PackageCipher,
    ImageCacheIndex,
    ThumbCacheIndex,
    PrintFilePart,
    PrintTempFile,
    MetadataSignature,
    EmailDigest,
};

/// The built-in key, or the partner's own of the same length. Any thread.
std::vector<uint8_t> getFixedKey(FixedKey key);

/// The key of the user's own secrets, such as proxy passwords: 16 bytes in a file that only the user may
/// read, made at its first use. Any thread.
std::vector<uint8_t> getUserKey();

}  // namespace Ov

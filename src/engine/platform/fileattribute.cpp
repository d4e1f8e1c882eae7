/*
 * Stores a 64-bit number in an extended attribute, in the machine's own byte order; an attribute
 * that is absent or of another size reads as none.
 */
#include "engine/platform/fileattribute.h"

#include <sys/xattr.h>

#include "engine/platform/utf8.h"

namespace Ov {

void writeFileAttribute(const wxString& path, const char* name, uint64_t number) {
    setxattr(toUtf8(path).c_str(), name, &number, sizeof(number), 0);
}

std::optional<uint64_t> readFileAttribute(const wxString& path, const char* name) {
    uint64_t number;
    if (getxattr(toUtf8(path).c_str(), name, &number, sizeof(number)) != sizeof(number)) return std::nullopt;
    return number;
}

}  // namespace Ov

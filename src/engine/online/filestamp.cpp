/*
 * Reads size and modification time by path or from an open file; when the system call fails, the
 * default stamp with size -1 sets it apart from an empty file.
 */
#include "engine/online/filestamp.h"

#include <sys/stat.h>

#include "engine/platform/utf8.h"

namespace Ov {

namespace {

FileStamp stampOf(const struct stat& status) {
    return {status.st_size, status.st_mtim.tv_sec, status.st_mtim.tv_nsec};
}

}  // namespace

FileStamp FileStamp::of(const wxString& path) {
    struct stat status;
    return stat(toUtf8(path).c_str(), &status) == 0 ? stampOf(status) : FileStamp();
}

FileStamp FileStamp::ofOpenFile(int descriptor) {
    struct stat status;
    return fstat(descriptor, &status) == 0 ? stampOf(status) : FileStamp();
}

}  // namespace Ov

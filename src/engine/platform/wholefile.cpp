/*
 * Puts new contents into a file of its own beside the target, then renames it over the target, so
 * a reader finds either the old file or the whole new one. Failures pass up through errno, which
 * the clean-up steps save and restore. Copies go straight to their new name and are flushed
 * afterwards, first the file, then its folder.
 */
#include "engine/platform/wholefile.h"

#include <fcntl.h>
#include <sys/stat.h>
#include <unistd.h>
#include <wx/log.h>

#include <atomic>
#include <cerrno>
#include <cstdio>
#include <filesystem>
#include <utility>

#include "engine/platform/utf8.h"

namespace Ov {

namespace {

/// Under a name that no other thread or program has. The system itself applies the file mask.
int createBeside(const std::string& path, mode_t mode, std::string& name) {
    static std::atomic<unsigned> count;
    int file;
    do {
        name = path + "-" + std::to_string(getpid()) + "-" + std::to_string(++count);
        // O_EXCL refuses a name that exists, such as one left by an earlier process with the same
        // number; the loop then tries the next count.
        file = open(name.c_str(), O_WRONLY | O_CREAT | O_EXCL | O_CLOEXEC, mode);
    } while (file < 0 && errno == EEXIST);
    return file;
}

bool writeAll(int file, const char* bytes, size_t size) {
    while (size > 0) {
        const ssize_t written = write(file, bytes, size);
        if (written < 0 && errno != EINTR) return false;
        // An interrupted call or one that wrote nothing is repeated; a partial write goes on
        // behind the bytes already taken.
        if (written <= 0) continue;
        bytes += written;
        size -= size_t(written);
    }
    return true;
}

/// Some file systems have nothing to write out, and say so.
bool reachesDisk(int file) {
    return fsync(file) == 0 || errno == EINVAL;
}

/// One that its user may not read has lost its rights by mistake.
void keepRights(int file, const std::string& former) {
    struct stat found;
    // Overrides the file mask: with a mask of 022 a new file starts as 0644, but takes on 0640 if
    // the old one had that.
    if (stat(former.c_str(), &found) == 0 && found.st_mode & S_IRUSR) fchmod(file, found.st_mode & 07777);
}

/// A disk that refuses it has done what it can.
void flush(const std::filesystem::path& path) {
    const int file = open(path.c_str(), O_RDONLY | O_CLOEXEC);
    if (file < 0) return;
    fsync(file);
    close(file);
}

void removeKeepingError(const std::string& path) {
    const int error = errno;
    unlink(path.c_str());
    errno = error;
}

}  // namespace

std::string writeBeside(const wxString& path, const void* bytes, size_t size, FileUse use) {
    const bool isPersonal = use == FileUse::personal;
    const std::string place = toUtf8(path);
    std::string name;
    const int file = createBeside(place, isPersonal ? 0600 : 0666, name);
    if (file < 0) return {};
    if (!isPersonal) keepRights(file, place);
    const bool isWritten =
        writeAll(file, static_cast<const char*>(bytes), size) && (!isPersonal || reachesDisk(file));
    // Closing may overwrite the error of a failed write, so that one is kept. If only the closing
    // fails, its own error stands.
    const int error = errno;
    if (close(file) == 0 && isWritten) return name;
    if (!isWritten) errno = error;
    removeKeepingError(name);
    return {};
}

bool writeWholeFile(const wxString& path, const void* bytes, size_t size, FileUse use) {
    const std::string written = writeBeside(path, bytes, size, use);
    if (written.empty()) return false;
    if (std::rename(written.c_str(), toUtf8(path).c_str()) == 0) return true;
    removeKeepingError(written);
    return false;
}

bool moveFile(const wxString& from, const wxString& to) {
    return std::rename(toUtf8(from).c_str(), toUtf8(to).c_str()) == 0;
}

bool copyFile(const wxString& from, const wxString& to) {
    std::error_code error;
    if (std::filesystem::copy_file(toUtf8(from), toUtf8(to), error)) {
        flush(toUtf8(to));
        flushFolderOf(to);
        return true;
    }
    wxLogError("%s: %s", to, error.message());
    return false;
}

void flushFolderOf(const wxString& path) {
    // "/a/b.txt" becomes "/a/." and a bare "b.txt" becomes ".", so a name without a folder flushes
    // the current one.
    flush(std::filesystem::path(toUtf8(path)).replace_filename("."));
}

}  // namespace Ov

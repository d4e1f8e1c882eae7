// A network folder that has dropped out: whoever asks it for anything waits until it is back. Only one file
// of a program may include this, since it stands before the C library's functions of the same names.
#pragma once

#include <dirent.h>
#include <dlfcn.h>
#include <fcntl.h>
#include <sys/stat.h>

#include <condition_variable>
#include <cstdarg>
#include <cstring>
#include <mutex>
#include <string>

// Holds the one folder that hangs, shared by all threads. The functions below pass each path to
// ask, which blocks while the folder matches, and then call the real function. A new object
// replaces the folder, and its end lets everyone go on.
class HangingDisk {
public:
    explicit HangingDisk(std::string folder) {
        const std::lock_guard lock(s_mutex);
        s_folder = std::move(folder);
    }
    ~HangingDisk() { comeBack(); }

    static void comeBack() {
        const std::lock_guard lock(s_mutex);
        s_folder.clear();
        s_isBack.notify_all();
    }
    static void ask(const char* path) {
        if (!path) return;
        std::unique_lock lock(s_mutex);
        const auto hangs = [&] {
            // An empty folder is ruled out first, since comparing no characters would match every
            // path. Only characters count: with /mnt/a, a path /mnt/ab hangs too.
            return !s_folder.empty() && std::strncmp(path, s_folder.c_str(), s_folder.size()) == 0;
        };
        if (!hangs()) return;
        ++s_waiting;
        // The wait gives up the lock, so that others can ask and comeBack can clear the folder.
        s_isBack.wait(lock, [&] { return !hangs(); });
        --s_waiting;
    }
    /// The threads that hang.
    static int countWaiting() {
        const std::lock_guard lock(s_mutex);
        return s_waiting;
    }
    template <class Function>
    static Function* next(const char* name) {
        // Finds the C library's function behind ours; calling it by its name would end in ours
        // again.
        return reinterpret_cast<Function*>(dlsym(RTLD_NEXT, name));
    }

private:
    inline static std::mutex s_mutex;
    inline static std::condition_variable s_isBack;
    inline static std::string s_folder;
    inline static int s_waiting = 0;
};

extern "C" {

int stat(const char* path, struct stat* file) noexcept {
    static auto* const real = HangingDisk::next<int(const char*, struct stat*)>("stat");
    HangingDisk::ask(path);
    return real(path, file);
}

int access(const char* path, int mode) noexcept {
    static auto* const real = HangingDisk::next<int(const char*, int)>("access");
    HangingDisk::ask(path);
    return real(path, mode);
}

DIR* opendir(const char* path) {
    static auto* const real = HangingDisk::next<DIR*(const char*)>("opendir");
    HangingDisk::ask(path);
    return real(path);
}

int open(const char* path, int flags, ...) {
    static auto* const real = HangingDisk::next<int(const char*, int, ...)>("open");
    va_list arguments;
    va_start(arguments, flags);
    // Without O_CREAT the caller need not pass a mode, and reading an argument that isn't there is
    // undefined.
    const int mode = flags & O_CREAT ? va_arg(arguments, int) : 0;
    va_end(arguments);
    HangingDisk::ask(path);
    return real(path, flags, mode);
}

FILE* fopen(const char* path, const char* mode) {
    static auto* const real = HangingDisk::next<FILE*(const char*, const char*)>("fopen");
    HangingDisk::ask(path);
    return real(path, mode);
}
}

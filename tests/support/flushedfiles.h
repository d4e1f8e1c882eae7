// What the disk has been asked to write out, as who pulls out a stick finds it. Only one file of a program
// may include this, since it stands before the C library's function of the same name.
#pragma once

#include <sys/syscall.h>
#include <unistd.h>

#include <filesystem>
#include <map>
#include <mutex>
#include <set>
#include <string>

/// Of a folder the names that it had then.
class FlushedFiles {
public:
    static std::set<std::string> namesIn(const std::filesystem::path& folder) {
        const std::lock_guard lock(s_mutex);
        return s_names[std::filesystem::canonical(folder)];
    }
    static bool contains(const std::filesystem::path& file) {
        const std::lock_guard lock(s_mutex);
        return s_names.contains(file);
    }
    static void add(int file) {
        const auto path = std::filesystem::read_symlink("/proc/self/fd/" + std::to_string(file));
        std::set<std::string> names;
        if (std::filesystem::is_directory(path)) {
            for (const auto& entry : std::filesystem::directory_iterator(path))
                names.insert(entry.path().filename());
        }
        const std::lock_guard lock(s_mutex);
        s_names[path] = names;
    }

private:
    inline static std::mutex s_mutex;
    inline static std::map<std::filesystem::path, std::set<std::string>> s_names;
};

extern "C" int fsync(int file) {
    FlushedFiles::add(file);
    return int(syscall(SYS_fsync, file));
}

/*
 * Answers questions about the system from the kernel's own text files, system calls and the
 * toolkit. Each function asks anew and keeps nothing, and where a source fails it falls back to a
 * plain value such as 0, -1 or the folder it was given.
 */
#include "engine/platform/systeminfo.h"

#include <sys/resource.h>
#include <sys/stat.h>
#include <sys/utsname.h>
#include <unistd.h>
#include <wx/filename.h>
#include <wx/stdpaths.h>
#include <wx/utils.h>

#include <cstdio>
#include <filesystem>
#include <fstream>
#include <map>
#include <string>

namespace Ov {

namespace {

/// The amounts of /proc/meminfo in bytes, by name.
std::map<std::string, uint64_t> readMemoryInfo() {
    std::map<std::string, uint64_t> amounts;
    std::ifstream file("/proc/meminfo");
    std::string name;
    uint64_t kilobytes;
    // The name keeps its colon, as in "MemTotal:", and the lookups must spell it so. What follows
    // the number is skipped up to the end of the line.
    while (file >> name >> kilobytes) {
        amounts[name] = kilobytes * 1024;
        file.ignore(100, '\n');
    }
    return amounts;
}

uint64_t usedAddressSpace() {
    uint64_t pages = 0;
    std::ifstream("/proc/self/statm") >> pages;
    return pages * uint64_t(sysconf(_SC_PAGESIZE));
}

}  // namespace

wxString getOsVersionText() {
    // The toolkit would start two programs to find out.
    utsname system{};
    uname(&system);
    int major = 0;
    int minor = 0;
    // "6.1.0-13-amd64" gives 6 and 1; what can't be read stays 0.
    std::sscanf(system.release, "%d.%d", &major, &minor);
    return wxString::Format("linux-%d.%d", major, minor);
}

MemoryStatus getMemoryStatus() {
    auto amounts = readMemoryInfo();
    MemoryStatus status;
    // A name that the file lacks gives 0, because the map adds it with that value.
    status.physicalTotal = amounts["MemTotal:"];
    status.physicalFree = amounts["MemAvailable:"];
    status.pagingTotal = status.physicalTotal + amounts["SwapTotal:"];
    status.pagingFree = status.physicalFree + amounts["SwapFree:"];

    rlimit limit{};
    const bool limited = getrlimit(RLIMIT_AS, &limit) == 0 && limit.rlim_cur != RLIM_INFINITY;
    constexpr uint64_t wholeAddressSpace = sizeof(void*) == 8 ? uint64_t(1) << 47 : uint64_t(3) << 30;
    status.addressSpaceTotal = limited ? limit.rlim_cur : wholeAddressSpace;
    // The smaller of the two is taken off, as the unsigned result would wrap around if more were
    // in use than the limit allows.
    status.addressSpaceFree =
        status.addressSpaceTotal - std::min(status.addressSpaceTotal, usedAddressSpace());
    return status;
}

wxString findDocumentsDir() {
    return wxStandardPaths::Get().GetUserDir(wxStandardPaths::Dir_Documents);
}

wxString findPicturesDir() {
    return wxStandardPaths::Get().GetUserDir(wxStandardPaths::Dir_Pictures);
}

double getFileSize(const wxString& path) {
    if (!wxFileName::IsFileReadable(path)) return 0;
    const wxULongLong size = wxFileName::GetSize(path);
    return size == wxInvalidSize ? 0 : size.ToDouble();
}

int64_t getFreeSpace(const wxString& folder) {
    wxLongLong free = -1;
    wxGetDiskSpace(folder, nullptr, &free);
    return free.GetValue();
}

// Climbs from the folder as long as the parent is on the same device. With a file system mounted
// at /home, /home/ann/photos ends at /home, since / has another device number. Links are resolved
// first, so that each parent is the real one; if that fails, the folder comes back as given.
wxString findMountPoint(const wxString& folder) {
    std::error_code failure;
    std::filesystem::path path = std::filesystem::canonical(wxString(folder).utf8_string(), failure);
    struct stat own, above;
    if (failure || stat(path.c_str(), &own) != 0) return folder;
    while (path.has_relative_path() && stat(path.parent_path().c_str(), &above) == 0 &&
           above.st_dev == own.st_dev) {
        path = path.parent_path();
    }
    return wxString::FromUTF8(path.string());
}

}  // namespace Ov

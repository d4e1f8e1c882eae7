#include "engine/platform/shell.h"

#include <fcntl.h>
#include <gio/gio.h>
#include <semaphore.h>
#include <unistd.h>
#include <wx/file.h>
#include <wx/filename.h>
#include <wx/log.h>

#include <ctime>
#include <memory>
#include <string>

namespace Ov {

namespace {

/// What the system itself can start: a binary or a script that says what runs it.
bool isProgram(const wxString& path) {
    if (!wxFileName::IsFileExecutable(path)) return false;
    char start[4] = {};
    wxFile file(path);
    if (!file.IsOpened() || file.Read(start, sizeof start) < 2) return false;
    return std::string_view(start, 4) ==
               "\x7f"
               "ELF" ||
           std::string_view(start, 2) == "#!";
}

/// Starts it with an argument list, never through a command line, and doesn't wait for it.
bool startProgram(const wxString& program, const std::vector<wxString>& arguments) {
    std::vector<std::string> texts{program.utf8_string()};
    for (const wxString& argument : arguments) texts.push_back(argument.utf8_string());
    std::vector<char*> pointers;
    for (std::string& text : texts) pointers.push_back(text.data());
    pointers.push_back(nullptr);

    GError* error = nullptr;
    if (g_spawn_async(nullptr, pointers.data(), nullptr, G_SPAWN_DEFAULT, nullptr, nullptr, nullptr,
                      &error)) {
        return true;
    }
    wxLogMessage("Can't start %s: %s", program, wxString::FromUTF8(error->message));
    g_error_free(error);
    return false;
}

/// Companions are known by their bare file name, whatever folders and quotation marks come with it.
std::string semaphoreName(wxString program) {
    program.Replace("\"", "");
    return "/" + program.AfterLast('\\').AfterLast('/').utf8_string();
}

}  // namespace

ShellResult shellOpen(const wxString& fileOrAddress) {
    const bool isLocal = wxFileName::Exists(fileOrAddress);
    if (isLocal && isProgram(fileOrAddress)) {
        return startProgram(fileOrAddress, {}) ? ShellResult::opened : ShellResult::failed;
    }
    const std::unique_ptr<GFile, decltype(&g_object_unref)> file(
        g_file_new_for_commandline_arg(fileOrAddress.utf8_string().c_str()), g_object_unref);
    const std::unique_ptr<char, decltype(&g_free)> address(g_file_get_uri(file.get()), g_free);
    GError* error = nullptr;
    if (g_app_info_launch_default_for_uri(address.get(), nullptr, &error)) return ShellResult::opened;

    const bool isUnknown = g_error_matches(error, G_IO_ERROR, G_IO_ERROR_NOT_SUPPORTED);
    wxLogMessage("Can't open %s: %s", fileOrAddress, wxString::FromUTF8(error->message));
    g_error_free(error);
    return isUnknown ? ShellResult::noApplication : ShellResult::failed;
}

bool shellOpenWithArgument(const wxString& program, const std::vector<wxString>& arguments) {
    const std::string name = semaphoreName(program);
    sem_unlink(name.c_str());  // one that a crash has left may hold an old signal
    sem_t* const takenOver = sem_open(name.c_str(), O_CREAT | O_EXCL, 0600, 0);
    if (takenOver == SEM_FAILED) return false;

    wxString path = program;
    path.Replace("\"", "");
    bool success = startProgram(path, arguments);
    if (success) {
        timespec end{};
        clock_gettime(CLOCK_REALTIME, &end);
        end.tv_sec += 30;
        int result;
        do {
            result = sem_timedwait(takenOver, &end);
        } while (result != 0 && errno == EINTR);
        success = result == 0;
    }
    sem_close(takenOver);
    sem_unlink(name.c_str());
    return success;
}

void reportTakenOver(const wxString& program) {
    sem_t* const takenOver = sem_open(semaphoreName(program).c_str(), 0);
    if (takenOver == SEM_FAILED) return;
    sem_post(takenOver);
    sem_close(takenOver);
}

bool launchBrowser(const wxString& addressOrPath) {
    if (shellOpen(addressOrPath) == ShellResult::opened) return true;
    // A small desktop may know no program for addresses, and yet have a browser.
    const wxString usual = "/usr/bin/x-www-browser";
    return addressOrPath.StartsWith("http") && wxFileName::Exists(usual) &&
           startProgram(usual, {addressOrPath});
}

}  // namespace Ov

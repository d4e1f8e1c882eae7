// When a signal comes the heap may be damaged and any lock may be held. So all that writing a report needs is
// made at the start, and the handler calls only the system and the compiler's own reader of stacks, which
// maps its memory itself.
#include "engine/platform/crashreporter.h"

#include <backtrace.h>
#include <fcntl.h>
#include <signal.h>
#include <sys/mman.h>
#include <sys/prctl.h>
#include <sys/stat.h>
#include <unistd.h>

#include <atomic>
#include <charconv>
#include <cstring>
#include <ctime>
#include <string_view>

namespace Ov::CrashReporter {

namespace {

constexpr int fatalSignals[] = {SIGSEGV, SIGBUS, SIGILL, SIGFPE, SIGABRT, SIGTRAP};
constexpr size_t spareStackSize = 512 * 1024;
constexpr int mostFrames = 100;
constexpr unsigned mostSeconds = 20;

struct State {
    Setup setup;
    std::string reportName;  // sorts by age
    backtrace_state* stacks;
};
std::atomic<const State*> state = nullptr;  // never freed: a crash may come while the program ends

class SpareStack {
public:
    SpareStack()
        : m_memory(
              mmap(nullptr, spareStackSize, PROT_READ | PROT_WRITE, MAP_PRIVATE | MAP_ANONYMOUS, -1, 0)) {
        const stack_t stack{.ss_sp = m_memory, .ss_flags = 0, .ss_size = spareStackSize};
        if (m_memory != MAP_FAILED) sigaltstack(&stack, &m_former);
    }
    ~SpareStack() {
        if (m_memory != MAP_FAILED && sigaltstack(&m_former, nullptr) == 0) munmap(m_memory, spareStackSize);
    }

private:
    void* const m_memory;
    stack_t m_former{};
};

/// A file of the report, written without a buffer.
class Output {
public:
    Output(int folder, const char* name)
        : m_file(openat(folder, name, O_WRONLY | O_CREAT | O_TRUNC | O_CLOEXEC, 0600)) {}
    ~Output() { close(m_file); }

    Output& operator<<(std::string_view text) {
        [[maybe_unused]] const ssize_t written = write(m_file, text.data(), text.size());
        return *this;
    }
    Output& number(uintmax_t value, int base = 10) {
        char digits[24];
        return *this << std::string_view(digits, std::to_chars(digits, std::end(digits), value, base).ptr);
    }

private:
    const int m_file;
};

void copyInto(int folder, const char* name, const char* path) {
    const int source = open(path, O_RDONLY | O_CLOEXEC);
    if (source < 0) return;
    Output copy(folder, name);
    char block[4096];
    for (ssize_t count; (count = read(source, block, sizeof block)) > 0;)
        copy << std::string_view(block, size_t(count));
    close(source);
}

/// Makes the folder with all but the cause, and answers it open.
int beginReport(const State& ready, char mark) {
    char name[64] = {};
    name[ready.reportName.copy(name, sizeof name - 2)] = mark;
    const int database = open(ready.setup.folder.c_str(), O_RDONLY | O_DIRECTORY | O_CLOEXEC);
    mkdirat(database, name, 0700);
    const int folder = openat(database, name, O_RDONLY | O_DIRECTORY | O_CLOEXEC);
    close(database);
    Output annotations(folder, annotationsFile);
    for (const auto& [key, value] : ready.setup.annotations) annotations << key << "=" << value << "\n";
    for (const auto& [copy, path] : ready.setup.attachments) copyInto(folder, copy.c_str(), path.c_str());
    return folder;
}

void ignoreError(void*, const char*, int) {}

struct StackWriter {
    static int writeFrame(void* data, uintptr_t address, const char* file, int line, const char* function) {
        StackWriter& self = *static_cast<StackWriter*>(data);
        (self.output << "0x").number(address, 16) << " ";
        if (function) {
            self.output << function;
        } else {
            backtrace_syminfo(self.stacks, address, writeSymbol, ignoreError, data);
        }
        if (file) (self.output << " " << file << ":").number(uintmax_t(line));
        self.output << "\n";
        return ++self.frames >= mostFrames;
    }
    /// Libraries have no lines, but the names of their functions.
    static void writeSymbol(void* data, uintptr_t, const char* name, uintptr_t, uintptr_t) {
        static_cast<StackWriter*>(data)->output << (name ? name : "?");
    }

    Output& output;
    backtrace_state* stacks;
    int frames = 0;
};

void onFatalSignal(int number, siginfo_t* details, void*) {
    // Of threads that fail together the first writes, and ends the others with the process.
    static std::atomic<pid_t> writer = 0;
    pid_t nobody = 0;
    if (writer.compare_exchange_strong(nobody, gettid())) {
        alarm(mostSeconds);  // a report that hangs must not keep a dead window on the screen
        const State& ready = *state;
        Output cause(beginReport(ready, 'c'), causeFile);
        char thread[17] = {};
        prctl(PR_GET_NAME, thread);
        (cause << "signal ").number(uintmax_t(number)) << " SIG" << sigabbrev_np(number);
        const bool isFromProcessor = details->si_code > 0;
        if (isFromProcessor) (cause << " at 0x").number(uintptr_t(details->si_addr), 16);
        cause << " in thread " << thread << "\n";
        StackWriter stack{cause, ready.stacks};
        backtrace_full(ready.stacks, 1, StackWriter::writeFrame, ignoreError, &stack);
    } else if (nobody != gettid()) {
        sleep(mostSeconds);
    }
    signal(number, SIG_DFL);
    raise(number);
}

}  // namespace

bool start(const Setup& setup) {
    backtrace_state* stacks = backtrace_create_state(nullptr, 1, ignoreError, nullptr);
    if (!stacks) return false;
    state =
        new State{setup, std::to_string(std::time(nullptr)) + "-" + std::to_string(getpid()) + "-", stacks};
    prepareThread();
    struct sigaction action = {};
    action.sa_sigaction = onFatalSignal;
    action.sa_flags = SA_SIGINFO | SA_ONSTACK;
    bool isSet = true;
    for (const int number : fatalSignals) isSet &= sigaction(number, &action, nullptr) == 0;
    return isSet;
}

void prepareThread() {
    if (state) thread_local const SpareStack stack;
}

void reportSurvivedError(const std::string& text) {
    static std::atomic<bool> isReported = false;
    if (!state || isReported.exchange(true)) return;
    const int folder = beginReport(*state, 'e');
    Output(folder, causeFile) << "exception " << text << "\n";
    close(folder);
}

}  // namespace Ov::CrashReporter

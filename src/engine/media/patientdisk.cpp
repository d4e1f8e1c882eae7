#include "engine/media/patientdisk.h"

#include <sys/stat.h>

#include <condition_variable>
#include <deque>
#include <functional>
#include <map>
#include <memory>
#include <mutex>
#include <set>
#include <string>

#include "engine/platform/threads.h"
#include "engine/platform/utf8.h"
#include "engine/work/parallel.h"

namespace Ov::Media {

namespace {

using std::chrono::steady_clock;
using Folders = std::set<std::string>;

/// Threads that may get stuck. One that is free takes the next question; else there is another.
class Askers {
public:
    static Askers& instance() {
        static auto* const askers = new Askers;  // they outlive the program's end
        return *askers;
    }
    void run(std::function<void()> question) {
        const std::lock_guard lock(m_mutex);
        m_questions.push_back(std::move(question));
        if (m_idle < m_questions.size()) startThread("Disk", normalPriority, [this] { work(); }).detach();
        m_hasQuestion.notify_one();
    }

    // Folders that hang: how many questions wait for each.
    void setSilent(const Folders& folders) {
        const std::lock_guard lock(m_mutex);
        for (const std::string& folder : folders) ++m_silent[folder];
    }
    void setBack(const Folders& folders) {
        const std::lock_guard lock(m_mutex);
        for (const std::string& folder : folders) {
            if (--m_silent[folder] == 0) m_silent.erase(folder);
        }
    }
    bool isSilent(const std::string& folder) {
        const std::lock_guard lock(m_mutex);
        return m_silent.contains(folder);
    }

private:
    [[noreturn]] void work() {
        for (std::unique_lock lock(m_mutex);;) {
            ++m_idle;
            m_hasQuestion.wait(lock, [this] { return !m_questions.empty(); });
            --m_idle;
            const auto question = std::move(m_questions.front());
            m_questions.pop_front();
            lock.unlock();
            question();
            lock.lock();
        }
    }

    std::mutex m_mutex;
    std::condition_variable m_hasQuestion;
    std::deque<std::function<void()>> m_questions;
    size_t m_idle = 0;
    std::map<std::string, int> m_silent;
};

std::string folderOf(const std::string& path) {
    return path.substr(0, path.rfind('/') + 1);
}

DiskAnswer lookAt(const std::string& path) {
    struct stat file;
    if (stat(path.c_str(), &file) != 0) return {};
    const DiskAnswer::Kind kind = S_ISREG(file.st_mode)   ? DiskAnswer::file
                                  : S_ISDIR(file.st_mode) ? DiskAnswer::folder
                                                          : DiskAnswer::other;
    return {kind, int64_t(file.st_mtim.tv_sec) * 1'000'000'000 + file.st_mtim.tv_nsec, file.st_size};
}

class Question {
public:
    using Answers = std::vector<std::optional<DiskAnswer>>;

    explicit Question(std::vector<std::string> paths)
        : m_paths(std::move(paths)), m_answers(m_paths.size()) {}

    void ask() {
        // Threads pay only where the disk lets one wait: a fast one has answered for all before they have
        // begun.
        constexpr auto aMoment = std::chrono::milliseconds(5);
        constexpr auto fastAnswer = std::chrono::microseconds(20);
        const auto end = steady_clock::now() + aMoment;
        size_t asked = 0;
        while (asked < m_paths.size() && steady_clock::now() < end + asked * fastAnswer) ask(asked++);
        forEachWaiting(m_paths.size() - asked, [&](size_t i) { ask(asked + i); });

        const std::lock_guard lock(m_mutex);
        m_isOver = true;
        m_hasEnded.notify_all();
        Askers::instance().setBack(m_silent);
    }

    /// As long as answers come.
    Answers wait(std::chrono::milliseconds patience) {
        std::unique_lock lock(m_mutex);
        for (size_t before = 0; !m_hasEnded.wait_for(lock, patience, [this] { return m_isOver; });) {
            if (std::exchange(before, m_answered) != m_answered) continue;
            if (patience < diskPatience) break;  // others may wait longer
            for (size_t i = 0; i < m_paths.size(); ++i) {
                if (!m_answers[i]) m_silent.insert(folderOf(m_paths[i]));
            }
            Askers::instance().setSilent(m_silent);
            break;
        }
        return m_answers;
    }

private:
    void ask(size_t index) {
        const DiskAnswer answer = lookAt(m_paths[index]);
        const std::lock_guard lock(m_mutex);
        m_answers[index] = answer;
        ++m_answered;
    }

    const std::vector<std::string> m_paths;
    std::mutex m_mutex;  // guards the rest
    std::condition_variable m_hasEnded;
    Answers m_answers;
    size_t m_answered = 0;
    bool m_isOver = false;
    Folders m_silent;
};

Question::Answers ask(std::vector<std::string> paths, std::chrono::milliseconds patience) {
    const auto question = std::make_shared<Question>(std::move(paths));
    Askers::instance().run([question] { question->ask(); });
    return question->wait(patience);
}

}  // namespace

std::vector<std::optional<DiskAnswer>> askDisk(const std::vector<wxString>& paths) {
    std::vector<std::optional<DiskAnswer>> answers(paths.size());
    std::vector<std::string> asked;
    std::vector<size_t> places;
    for (size_t i = 0; i < paths.size(); ++i) {
        std::string path = toUtf8(paths[i]);
        if (Askers::instance().isSilent(folderOf(path))) continue;
        asked.push_back(std::move(path));
        places.push_back(i);
    }
    if (asked.empty()) return answers;
    const auto found = ask(std::move(asked), diskPatience);
    for (size_t i = 0; i < places.size(); ++i) answers[places[i]] = found[i];
    return answers;
}

std::optional<bool> isFolderThere(const wxString& folder, std::chrono::milliseconds patience) {
    const std::string path = toUtf8(folder) + "/.";  // so that the folder itself is the one that may hang
    if (Askers::instance().isSilent(folderOf(path))) return {};
    const auto answer = ask({path}, patience).front();
    return answer ? std::optional(answer->kind == DiskAnswer::folder) : std::nullopt;
}

}  // namespace Ov::Media

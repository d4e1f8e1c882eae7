/*
 * Runs stat on threads that are allowed to hang, while the caller waits with a time limit. ask
 * leaves out paths in folders known to hang and makes one Question of the rest; its threads come
 * from Askers, which also remembers the hanging folders for later calls. A Question is shared
 * between the caller and its threads, so it lives on when the caller gives up, and a late answer
 * still marks the folder as back. Locks are taken in one order: the Question's first, then that of
 * Askers.
 */
#include "engine/media/patientdisk.h"

#include <sys/stat.h>

#include <algorithm>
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

namespace Ov::Media {

namespace {

using std::chrono::steady_clock;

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
        // Questions still in the queue count too: with one idle thread the first needs no new one
        // (1 < 1 is false), but a second that comes before that thread wakes does (1 < 2).
        if (m_idle < m_questions.size()) startThread("Disk", normalPriority, [this] { work(); }).detach();
        m_hasQuestion.notify_one();
    }

    // Folders that hang: how many questions wait for each.
    void setSilent(const std::string& folder) {
        const std::lock_guard lock(m_mutex);
        // Several questions may wait for one folder, so it is a count. The folder is back when
        // each of them has had an answer from it.
        ++m_silent[folder];
    }
    void setBack(const std::string& folder) {
        const std::lock_guard lock(m_mutex);
        if (--m_silent[folder] == 0) m_silent.erase(folder);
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
            // The question may hang, and run and isSilent need this lock meanwhile.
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
    // "/a/b/c.jpg" gives "/a/b/". Without a slash, rfind gives npos, which plus 1 is 0, so the
    // name is empty.
    return path.substr(0, path.rfind('/') + 1);
}

size_t countSameStart(const std::string& a, const std::string& b) {
    // "/mnt/nas/" and "/mnt/usb/" give 5, for "/mnt/".
    return size_t(std::ranges::mismatch(a, b).in1 - a.begin());
}

DiskAnswer lookAt(const std::string& path) {
    struct stat file;
    // A failed stat is an answer too, of the kind "nothing". It differs from no answer at all,
    // which means that the folder hangs.
    if (stat(path.c_str(), &file) != 0) return {};
    const DiskAnswer::Kind kind = S_ISREG(file.st_mode)   ? DiskAnswer::file
                                  : S_ISDIR(file.st_mode) ? DiskAnswer::folder
                                                          : DiskAnswer::other;
    return {kind, int64_t(file.st_mtim.tv_sec) * 1'000'000'000 + file.st_mtim.tv_nsec, file.st_size};
}

/// Asks for each folder by itself, so that one that hangs holds up no other: until it has answered once, only
/// one thread is in there.
class Question : public std::enable_shared_from_this<Question> {
public:
    using Answers = std::vector<std::optional<DiskAnswer>>;

    explicit Question(std::vector<std::string> paths) : m_paths(std::move(paths)), m_answers(m_paths.size()) {
        std::map<std::string, size_t> places;
        // Going backwards puts the earliest path of each folder at the end of its list, where ask
        // takes it with pop_back. m_folders doesn't grow after this, so pointers into it stay
        // valid while the lock is released.
        for (size_t path = m_paths.size(); path-- > 0;) {  // the last ones are taken first
            const auto [place, isNew] = places.try_emplace(folderOf(m_paths[path]), m_folders.size());
            if (isNew) {
                m_open.push_back(m_folders.size());
                m_folders.push_back({place->first});
            }
            m_folders[place->second].left.push_back(path);
            ++m_folders[place->second].unanswered;
        }
    }

    /// As long as answers come.
    Answers wait(std::chrono::milliseconds patience) {
        const auto begin = steady_clock::now();
        auto lastAnswer = begin;
        startAsker();
        std::unique_lock lock(m_mutex);
        // Wakes every 5 ms until all is answered. Patience counts from the last answer seen and
        // not from the start, so a long list on a slow disk isn't cut off.
        for (size_t before = 0; !m_hasEnded.wait_for(lock, aMoment, [this] { return isOver(); });) {
            const auto now = steady_clock::now();
            if (std::exchange(before, m_answered) != m_answered) lastAnswer = now;
            if (now - lastAnswer >= patience) {
                // A short wait, such as the 200 ms of mayFolderBeThere, proves no hang and must
                // not shut the folder to others.
                if (patience >= diskPatience) noteSilence();  // others may wait longer
                break;
            }
            // Threads pay only where the disk lets one wait: a fast one has answered for all before they have
            // begun.
            constexpr auto fastAnswer = std::chrono::microseconds(20);
            // After 1000 answers the limit is 5 + 20 = 25 ms; a disk that is slower than that gets
            // more threads.
            if (now - begin > aMoment + m_answered * fastAnswer) addAskers();
        }
        // A copy, made under the lock, since threads that are still stuck may write to m_answers
        // later.
        return m_answers;
    }

private:
    struct Folder {
        std::string name;
        std::vector<size_t> left{};  // its paths that nobody has asked for yet
        size_t unanswered = 0;
        int askers = 0;
        bool hasAnswered = false;
        bool isSilent = false;

        // How many more threads the folder can use: one while it is untried, none while the first
        // is in there, and as many as it has paths left once it has answered.
        size_t countFreePaths() const {
            return hasAnswered ? left.size() : askers > 0 ? 0 : std::min<size_t>(1, left.size());
        }
    };
    static constexpr auto aMoment = std::chrono::milliseconds(5);
    static constexpr size_t mostAskers = 32;

    void startAsker() {
        // The captured pointer keeps the question alive until its last thread is done, and
        // requires that a shared_ptr owns it.
        Askers::instance().run([question = shared_from_this()] { question->ask(); });
    }

    void ask() {
        std::unique_lock lock(m_mutex);
        while (Folder* const folder = chooseFolder()) {
            ++folder->askers;
            while (!folder->left.empty()) {
                const size_t path = folder->left.back();
                folder->left.pop_back();
                // Only the stat runs without the lock. m_paths is const, so reading it needs none.
                lock.unlock();
                const DiskAnswer answer = lookAt(m_paths[path]);
                lock.lock();
                m_answers[path] = answer;
                noteAnswerOf(*folder);
            }
            --folder->askers;
        }
        --m_askers;
    }

    // These are called under the lock.

    bool isOver() const { return m_answered == m_paths.size(); }

    void addAskers() {
        size_t paths = 0;
        for (const size_t folder : m_open) paths += m_folders[folder].countFreePaths();
        // Threads that were started but have no folder yet count in m_askers, so the limit holds
        // for them too.
        for (; paths > 0 && m_askers < mostAskers; --paths, ++m_askers) startAsker();
    }

    /// Hundreds may lie on the disk that hangs, and soon all threads would be stuck there. Only names tell
    /// without asking what lies on one disk: they begin alike. So the folder comes first whose name is the
    /// least like those where others wait.
    Folder* chooseFolder() {
        while (!m_open.empty() && m_folders[m_open.back()].left.empty()) m_open.pop_back();
        if (m_open.empty()) return nullptr;
        // With no other thread at work there is nothing to compare with.
        if (m_askers == 1) return &m_folders[m_open.back()];

        std::vector<const std::string*> waitedFor;
        for (const Folder& folder : m_folders) {
            if (folder.askers > 0) waitedFor.push_back(&folder.name);
        }
        Folder* best = nullptr;
        size_t least = 0;
        for (const size_t index : m_open) {
            Folder& folder = m_folders[index];
            if (folder.countFreePaths() == 0) continue;
            // The closest likeness to a folder being waited for decides. While a thread is in
            // "/mnt/nas/a/", "/mnt/nas/b/" scores 9 and "/home/u/" scores 1, so the latter is
            // chosen.
            size_t likeness = 0;
            for (const std::string* other : waitedFor)
                likeness = std::max(likeness, countSameStart(folder.name, *other));
            if (!best || likeness < least) {
                best = &folder;
                least = likeness;
            }
        }
        // Null also when the paths left are in untried folders that already have their one thread.
        // This thread then ends, and addAskers can start others once such a folder answers.
        return best;
    }

    void noteAnswerOf(Folder& folder) {
        folder.hasAnswered = true;
        --folder.unanswered;
        // exchange clears the mark, so that each setSilent is matched by one setBack, however many
        // answers follow.
        if (std::exchange(folder.isSilent, false)) Askers::instance().setBack(folder.name);
        ++m_answered;
        if (isOver()) m_hasEnded.notify_all();
    }

    void noteSilence() {
        for (Folder& folder : m_folders) {
            // A folder that answered for some of its paths counts as well; its next answer takes
            // the mark away.
            folder.isSilent = folder.unanswered > 0;
            if (folder.isSilent) Askers::instance().setSilent(folder.name);
        }
    }

    const std::vector<std::string> m_paths;
    std::mutex m_mutex;  // guards the rest
    std::condition_variable m_hasEnded;
    Answers m_answers;
    size_t m_answered = 0;
    size_t m_askers = 1;  // one begins with the question
    std::vector<Folder> m_folders;
    std::vector<size_t> m_open;  // those that may have paths left
};

Question::Answers ask(std::vector<std::string> paths, std::chrono::milliseconds patience) {
    Question::Answers answers(paths.size());
    std::vector<std::string> asked;
    std::vector<size_t> places;
    for (size_t i = 0; i < paths.size(); ++i) {
        // Such a path keeps its empty answer and costs no time. "places" remembers where the
        // others belong.
        if (Askers::instance().isSilent(folderOf(paths[i]))) continue;
        asked.push_back(std::move(paths[i]));
        places.push_back(i);
    }
    if (asked.empty()) return answers;
    const auto found = std::make_shared<Question>(std::move(asked))->wait(patience);
    for (size_t i = 0; i < places.size(); ++i) answers[places[i]] = found[i];
    return answers;
}

/// The folder itself is the one that may hang.
std::string insideOf(const wxString& folder) {
    // "/mnt/nas/." makes folderOf give "/mnt/nas/", the same name as for the files in it. The bare
    // path would give "/mnt/", and a hang would then count against its neighbours.
    return toUtf8(folder) + "/.";
}

}  // namespace

std::vector<std::optional<DiskAnswer>> askDisk(const std::vector<wxString>& paths) {
    std::vector<std::string> asked;
    for (const wxString& path : paths) asked.push_back(toUtf8(path));
    return ask(std::move(asked), diskPatience);
}

std::set<wxString> findFolders(const std::set<wxString>& folders) {
    std::vector<std::string> asked;
    for (const wxString& folder : folders) asked.push_back(insideOf(folder));
    const auto answers = ask(std::move(asked), diskPatience);
    std::set<wxString> found;
    // The set is walked in the same order as above, so the answers keep step with it.
    for (auto answer = answers.begin(); const wxString& folder : folders) {
        if (*answer && (*answer)->kind == DiskAnswer::folder) found.insert(folder);
        ++answer;
    }
    return found;
}

std::optional<bool> isFolderThere(const wxString& folder, std::chrono::milliseconds patience) {
    const auto answer = ask({insideOf(folder)}, patience).front();
    return answer ? std::optional(answer->kind == DiskAnswer::folder) : std::nullopt;
}

bool mayFolderBeThere(const wxString& folder) {
    constexpr std::chrono::milliseconds unnoticed(200);
    // No answer counts as true, also for a folder already known to hang.
    return !folder.empty() && isFolderThere(folder, unnoticed).value_or(true);
}

}  // namespace Ov::Media

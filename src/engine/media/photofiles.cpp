#include "engine/media/photofiles.h"

#include <sys/stat.h>

#include <chrono>
#include <mutex>
#include <shared_mutex>
#include <utility>

#include "engine/platform/guithread.h"
#include "engine/platform/utf8.h"
#include "engine/work/parallel.h"

namespace Ov::Media {

namespace {

thread_local const KnownPhotoFiles* known = nullptr;

/// What the window thread knows.
struct Shared {
    std::shared_mutex mutex;
    const KnownPhotoFiles* known = nullptr;
};

Shared& shared() {
    static auto* const shared = new Shared;  // a worker may still ask while the program ends
    return *shared;
}

}  // namespace

PhotoFile findPhotoFile(const wxString& path) {
    if (const auto file = KnownPhotoFiles::find(path)) return *file;
    struct stat file;
    if (stat(toUtf8(path).c_str(), &file) != 0 || !S_ISREG(file.st_mode)) return {};
    return {true, int64_t(file.st_mtim.tv_sec) * 1'000'000'000 + file.st_mtim.tv_nsec, file.st_size};
}

PhotoFiles findPhotoFiles(const std::vector<wxString>& paths) {
    PhotoFiles files;
    std::vector<std::pair<const wxString, PhotoFile>*> unknown;
    for (const wxString& path : paths) {
        const auto [place, isNew] = files.try_emplace(path);
        if (!isNew) continue;
        if (const auto file = KnownPhotoFiles::find(path)) {
            place->second = *file;
        } else {
            unknown.push_back(&*place);
        }
    }
    const auto ask = [&](size_t i) { unknown[i]->second = findPhotoFile(unknown[i]->first); };
    // Threads pay only where the disk lets one wait: a fast one has answered for all before they have begun.
    constexpr auto aMoment = std::chrono::milliseconds(5);
    constexpr auto fastAnswer = std::chrono::microseconds(20);
    const auto end = std::chrono::steady_clock::now() + aMoment;
    size_t asked = 0;
    while (asked < unknown.size() && std::chrono::steady_clock::now() < end + asked * fastAnswer)
        ask(asked++);
    forEachWaiting(unknown.size() - asked, [&](size_t i) { ask(asked + i); });
    return files;
}

KnownPhotoFiles::KnownPhotoFiles(PhotoFiles files, PhotoLists lists)
    : m_files(std::move(files)), m_lists(std::move(lists)), m_outer(known) {
    stand(this);
}

KnownPhotoFiles::~KnownPhotoFiles() {
    stand(m_outer);
}

void KnownPhotoFiles::stand(const KnownPhotoFiles* scope) {
    known = scope;
    if (!isGuiThread()) return;
    const std::lock_guard lock(shared().mutex);
    shared().known = scope;
}

std::optional<PhotoFile> KnownPhotoFiles::find(const wxString& path) {
    return findIn(&KnownPhotoFiles::m_files, path);
}

std::optional<std::vector<wxString>> KnownPhotoFiles::findList(const wxString& folder) {
    return findIn(&KnownPhotoFiles::m_lists, folder);
}

template <class Value>
std::optional<Value> KnownPhotoFiles::findIn(Member<Value> member, const wxString& path) {
    if (const Value* value = findFrom(known, member, path)) return *value;
    if (isGuiThread()) return {};
    const std::shared_lock lock(shared().mutex);
    const Value* value = findFrom(shared().known, member, path);
    return value ? std::optional(*value) : std::nullopt;
}

template <class Value>
const Value* KnownPhotoFiles::findFrom(const KnownPhotoFiles* scope, Member<Value> member,
                                       const wxString& path) {
    for (; scope; scope = scope->m_outer) {
        if (const auto found = (scope->*member).find(path); found != (scope->*member).end())
            return &found->second;
    }
    return nullptr;
}

}  // namespace Ov::Media

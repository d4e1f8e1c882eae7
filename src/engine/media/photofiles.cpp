/*
 * Answers whether photo files are there, and with what time and size, from memory where it can and
 * from the disk otherwise. Each KnownPhotoFiles links to the one that stood before it on its
 * thread, and a search walks that chain from the innermost outward. Other threads then try the
 * window thread's chain under a shared lock. Scopes have to end on the thread that made them, in
 * reverse order.
 */
#include "engine/media/photofiles.h"

#include <mutex>
#include <shared_mutex>
#include <utility>

#include "engine/media/patientdisk.h"
#include "engine/platform/guithread.h"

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
    return findPhotoFiles({path}).at(path);
}

PhotoFiles findPhotoFiles(const std::vector<wxString>& paths) {
    PhotoFiles files;
    std::vector<wxString> unknown;
    for (const wxString& path : paths) {
        // A path given twice is asked once. The new entry says "not there" until an answer
        // replaces it, so the result has an entry for each path given.
        const auto [place, isNew] = files.try_emplace(path);
        if (!isNew) continue;
        if (const auto file = KnownPhotoFiles::find(path)) {
            place->second = *file;
        } else {
            unknown.push_back(path);
        }
    }
    if (unknown.empty()) return files;
    const auto answers = askDisk(unknown);
    for (size_t i = 0; i < unknown.size(); ++i) {
        const DiskAnswer answer = answers[i].value_or(DiskAnswer());
        if (answer.kind == DiskAnswer::file) files[unknown[i]] = {true, answer.time, answer.size};
    }
    return files;
}

KnownPhotoFiles::KnownPhotoFiles(PhotoFiles files, PhotoLists lists)
    : m_files(std::move(files)), m_lists(std::move(lists)), m_outer(known) {
    stand(this);
}

KnownPhotoFiles::~KnownPhotoFiles() {
    // Runs before the members are destroyed: on the window thread the exclusive lock in stand
    // waits for workers that still read them.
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
    // The window thread's own chain is the shared one and has just been searched.
    if (isGuiThread()) return {};
    const std::shared_lock lock(shared().mutex);
    const Value* value = findFrom(shared().known, member, path);
    // Copied while the lock is held, because the pointer leads into a map that goes away with its
    // scope.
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

/*
 * Keeps one list of listeners for the whole program and calls them in the order they registered,
 * on the thread that reports the change.
 */
#include "engine/model/picturechanges.h"

#include <mutex>
#include <vector>

namespace Ov {

namespace {

std::mutex listenersMutex;
std::vector<std::function<void(const wxString&)>> listeners;

}  // namespace

void onPictureChanged(std::function<void(const wxString&)> listener) {
    std::lock_guard lock(listenersMutex);
    listeners.push_back(std::move(listener));
}

void pictureChanged(const wxString& reference) {
    // Listeners run on a copy, without the lock, so one may register another without a deadlock.
    auto told = [] {
        std::lock_guard lock(listenersMutex);
        return listeners;
    }();
    for (const auto& listener : told) listener(reference);
}

}  // namespace Ov

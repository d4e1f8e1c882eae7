#include "engine/image/decodingroom.h"

#include <unistd.h>

#include <algorithm>
#include <condition_variable>
#include <mutex>
#include <set>

namespace Ov {
namespace {

/// An eighth of the machine's memory, but no more than two gigabytes.
size_t mostPixels() {
    constexpr size_t bytesPerPixel = 8;
    const size_t memory = size_t(sysconf(_SC_PHYS_PAGES)) * size_t(sysconf(_SC_PAGE_SIZE));
    return std::min(memory / 8, size_t(2) << 30) / bytesPerPixel;
}

struct Gate {
    const size_t most = mostPixels();
    std::mutex mutex;
    std::condition_variable hasRoom;
    size_t taken[2] = {};  // by others, and by urgent readings
    int urgentGiants = 0;  // urgent readings of too large pictures that wait
    std::multiset<std::thread::id> holders;
};

Gate& gate() {
    static auto* const gate = new Gate;  // never destroyed: a worker may still read while the program ends
    return *gate;
}

thread_local int urgentReadings = 0;

}  // namespace

UrgentReading::UrgentReading() {
    ++urgentReadings;
}

UrgentReading::~UrgentReading() {
    --urgentReadings;
}

DecodingRoom::DecodingRoom(size_t pixels) : m_pixels(pixels), m_isUrgent(urgentReadings > 0) {
    Gate& all = gate();
    std::unique_lock lock(all.mutex);
    const bool isGiant = pixels > all.most;
    const bool isUrgentGiant = isGiant && m_isUrgent;
    all.urgentGiants += isUrgentGiant;
    all.hasRoom.wait(lock, [&] {
        if (all.holders.contains(m_holder)) return true;
        const size_t taken = all.taken[m_isUrgent];
        if (!isGiant) return taken + pixels <= all.most;
        const bool isAlone = taken == 0 && all.taken[!m_isUrgent] <= all.most;
        return isAlone && (m_isUrgent || all.urgentGiants == 0);
    });
    all.urgentGiants -= isUrgentGiant;
    all.taken[m_isUrgent] += pixels;
    all.holders.insert(m_holder);
}

DecodingRoom::~DecodingRoom() {
    Gate& all = gate();
    {
        const std::lock_guard lock(all.mutex);
        all.taken[m_isUrgent] -= m_pixels;
        all.holders.erase(all.holders.find(m_holder));
    }
    all.hasRoom.notify_all();
}

}  // namespace Ov

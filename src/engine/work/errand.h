#pragma once

#include <wx/event.h>

#include <atomic>
#include <functional>
#include <thread>

namespace Ov {

/// One piece of work that waits for the network or a disk, on a thread of its own. Belongs to the window
/// thread.
class Errand : public wxEvtHandler {
public:
    /// Must return soon after the flag is set.
    using Work = std::function<void(const std::atomic<bool>& stop)>;

    /// `done` follows the work on the window thread, unless the errand is destroyed before.
    explicit Errand(Work work, std::function<void()> done = {});
    /// Stops the work and waits for it.
    ~Errand() override;

    void stop() { m_stop = true; }
    bool hasEnded() const { return m_hasEnded; }

private:
    std::atomic<bool> m_stop = false;
    std::atomic<bool> m_hasEnded = false;
    std::jthread m_thread;
};

}  // namespace Ov

#pragma once

#include <condition_variable>
#include <deque>
#include <functional>
#include <map>
#include <mutex>
#include <optional>
#include <thread>
#include <vector>

#include "engine/library/thumb.h"

namespace Ov {

struct ThumbRequest {
    wxString location;
    /// The user's turn is forgotten when the cache knows the photo with another time: whoever has changed
    /// the file may have turned it, too.
    bool resetRotation = false;
};

/// Makes the thumbnails of a grid on all processors: first those that are looked at, whose pixels it hands
/// over, then the rest of the folder for the disk cache alone. One thread owns it and takes its news.
class ThumbThread {
public:
    /// `wake` is called on a worker when there is news, and not again until that has been taken.
    explicit ThumbThread(std::function<void()> wake) : m_wake(std::move(wake)) {}
    /// Waits for the photos that are being read.
    ~ThumbThread();

    /// Work on them begins with the next `hurry`.
    void addRequests(const std::vector<ThumbRequest>& requests);
    /// Their pixels are wanted now, in this order and in place of those wanted before. Only they
    /// are made for the screen's scale: for a whole folder that would take too long, and fill the cache.
    void hurry(const std::vector<wxString>& locations, int scale);
    void rescan(const wxString& folder);
    /// Drops all requests and news; of what is under way nothing more is heard.
    void clear();
    /// Requests that haven't been answered.
    int getPendingCount() const;

    struct News {
        std::map<wxString, Image> thumbnails;
        std::vector<wxString> failed;
        std::vector<wxString> gone;  // perhaps with their disk, and only for a while
        std::vector<wxString> unturned;
        wxString started;  // the name of the last photo that had to be read
        std::optional<std::vector<Thumb>> folder;
    };
    News takeNews();

private:
    struct Job {
        ThumbRequest request;
        bool isWanted = false;  // its pixels
        bool isCounted = false;
        bool isRescan = false;  // the location is a folder
        int generation = 0;
        int scale = 1;
    };

    void work();
    void waitForDisk(const Job& job);
    void run(const Job& job);
    /// Adds to the news, unless the job is out of date.
    void report(const Job& job, const std::function<void(News&)>& add);
    // with the lock held
    std::optional<Job> takeJob();
    void wakeWorkers();

    const std::function<void()> m_wake;
    mutable std::mutex m_mutex;  // never held while a photo is read or `wake` runs
    std::condition_variable m_hasWork;
    std::deque<wxString> m_wanted;
    int m_wantedScale = 1;
    std::vector<wxString> m_beingRead;    // of the wanted ones
    std::deque<wxString> m_order;         // may name requests that were hurried and are gone
    std::map<wxString, bool> m_requests;  // location: resetRotation
    std::optional<wxString> m_folderToScan;
    int m_pendingCount = 0;
    int m_generation = 0;
    News m_news;
    bool m_isAwake = false;
    bool m_isEnding = false;
    std::vector<std::jthread> m_workers;
};

}  // namespace Ov

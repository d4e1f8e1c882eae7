#pragma once

#include <wx/bitmap.h>
#include <wx/datetime.h>
#include <wx/event.h>

#include <list>

#include "engine/image/image.h"
#include "engine/work/workqueue.h"

class OvPicture;

namespace Ov {
class WorkItemEvent;
}

namespace Ov::Sort {

/// The small pictures and the dates of the rows in sight. Workers read them; those not drawn for longest are
/// forgotten. Window thread only.
class Thumbnails : public wxEvtHandler {
public:
    static constexpr int side = 50;
    static constexpr size_t capacity = 300;

    /// Both invalid while they are on their way, or when the photo can't be read.
    struct Shown {
        wxBitmap bitmap;
        wxDateTime date;
    };

    explicit Thumbnails(std::function<void()> onArrival);
    ~Thumbnails() override;

    /// Has those read that are missing, and gives up those that were wanted before and haven't come.
    void request(const std::vector<const OvPicture*>& pictures);
    /// Turned, corrected and tinted as on the page. It never waits.
    Shown get(const OvPicture& picture);
    /// The screen's pixels to one of the window's.
    void setScale(int scale);
    /// After photo files have changed.
    void clear();

private:
    class Reading;
    struct Entry {
        wxString location;
        Image plain = {};  // as the file has it, not turned upright
        Image corrected = {};
        wxDateTime date = {};
        std::map<wxString, wxBitmap> looks = {};  // as many as its tiles have shown it in
    };

    std::list<Entry>::iterator find(const OvPicture& picture);
    void onRead(WorkItemEvent& event);

    const std::function<void()> m_onArrival;
    int m_scale = 1;
    std::list<Entry> m_entries;  // the one drawn last comes first
    std::set<wxString> m_requested;
    std::optional<WorkQueue> m_queue;  // from the first request on
};

}  // namespace Ov::Sort

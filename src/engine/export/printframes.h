#pragma once

#include <future>
#include <list>
#include <memory>
#include <mutex>

#include "engine/image/image.h"
#include "engine/image/imagemask.h"
#include "engine/media/framestretch.h"

namespace Ov {
class ColourProfile;
}

namespace Ov::Export {

/// An image frame at its full size, in the colours of the export.
struct PrintFrame {
    Image picture;                    ///< empty when the frame is a mask alone
    std::unique_ptr<ImageMask> mask;  ///< of the photo; none shows all of it
    OvRect window;                    ///< where the photo lies in the picture
    FrameMiddle middle;
    bool under = false;
};

/// The frames that an export used last, as many as a limit of memory holds. Any thread.
class PrintFrames {
public:
    /// None when the path names no frame.
    std::shared_ptr<const PrintFrame> get(const wxString& path, const ColourProfile& exportProfile);

private:
    /// Whoever asks for a frame that another worker is loading waits for that one alone.
    struct Entry {
        wxString path;
        std::shared_future<std::shared_ptr<const PrintFrame>> frame;
        size_t bytes = 0;  // known once it is loaded
    };
    void keepWithinLimit(const wxString& loadedPath, size_t bytes);

    std::mutex m_mutex;         // never held while a frame is loaded
    std::list<Entry> m_frames;  // the last used first
};

}  // namespace Ov::Export

#pragma once

#include <cstddef>
#include <thread>

namespace Ov {

/// Room in memory for one picture of the image library, which takes 400 MB for a photo of 50 megapixels.
/// Every processor may want one at once, so who finds too little left waits until others are done. Of
/// pictures that are each too large for the machine one at a time gets its room. A thread that holds some
/// already always does. Any thread.
class DecodingRoom {
public:
    explicit DecodingRoom(size_t pixels);
    ~DecodingRoom();
    DecodingRoom(const DecodingRoom&) = delete;
    DecodingRoom& operator=(const DecodingRoom&) = delete;

private:
    const size_t m_pixels;
    const bool m_isUrgent;
    const std::thread::id m_holder = std::this_thread::get_id();
};

/// While it stands, its thread reads what the user is looking at, and doesn't queue behind thumbnails: there
/// is as much room again for such pictures. One that is too large for the machine comes before other such.
class UrgentReading {
public:
    UrgentReading();
    ~UrgentReading();
    UrgentReading(const UrgentReading&) = delete;
    UrgentReading& operator=(const UrgentReading&) = delete;
};

}  // namespace Ov

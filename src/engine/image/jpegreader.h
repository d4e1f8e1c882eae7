#pragma once

#include <wx/string.h>

#include <cstdint>
#include <functional>
#include <memory>

#include "engine/image/resample.h"

namespace Ov {

/// Decodes an RGB JPEG row by row from the top, so that it never lies in memory as a whole. A cut file gives
/// what could be read of it; other failures throw std::runtime_error. One thread at a time.
class JpegReader {
public:
    /// Throws for any other kind of file too. The function may answer false to make the reading fail.
    JpegReader(const wxString& path, std::function<bool()> goOn);
    ~JpegReader();

    /// Lets the decoder leave out what it can without falling below that size, which saves much of its time.
    void shrinkTowards(double width, double height);
    PixelArea size() const;

    /// Only these columns are wanted; to be said before the first row.
    void start(int left, int width);
    /// The pixels from the left one on, valid until the next call. No row above the last one can be had.
    const uint32_t* row(int y);

private:
    struct State;
    const std::unique_ptr<State> m_state;
};

}  // namespace Ov

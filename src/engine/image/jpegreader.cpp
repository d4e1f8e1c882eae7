/*
 * Decodes a JPEG file through libjpeg, one row at a time into a single buffer. The constructor
 * opens the file and reads the header, shrinkTowards() may then choose a smaller scale, size()
 * tells the outcome, start() begins the decoding for some columns, and row() moves forward from
 * there. Library calls that can fail run inside guard(), which turns the library's jump into an
 * exception. Everything they share lies in State.
 */
#include "engine/image/jpegreader.h"

#include "engine/image/jpegerrors.h"
#include "engine/platform/utf8.h"

namespace Ov {

struct JpegReader::State {
    // Runs too when the reader's constructor throws, since m_state is complete by then. The struct
    // starts zeroed, and destroying one that was never created does nothing.
    ~State() {
        jpeg_destroy_decompress(&library);
        if (file) std::fclose(file);
    }

    FILE* file = nullptr;
    JpegErrors errors;
    jpeg_progress_mgr progress{};
    jpeg_decompress_struct library{};
    std::function<bool()> goOn;
    std::vector<uint32_t> row;
    int extraColumns = 0;  // decoded left of the wanted ones
};

JpegReader::JpegReader(const wxString& path, std::function<bool()> goOn)
    : m_state(std::make_unique<State>()) {
    State& state = *m_state;
    state.goOn = std::move(goOn);
    state.file = std::fopen(toUtf8(path).c_str(), "rbe");
    if (!state.file) throw std::runtime_error("the file can't be opened");
    state.progress.progress_monitor = [](j_common_ptr library) {
        // Leaves the same way as an error of the library, so a stopped reading ends in guard()'s
        // exception.
        if (!static_cast<State*>(library->client_data)->goOn()) JpegErrors::leave(library);
    };
    jpeg_decompress_struct& library = state.library;
    library.err = &state.errors;
    state.errors.guard([&] {
        jpeg_create_decompress(&library);
        library.client_data = &state;
        // Creating the struct clears this field, so it has to be set afterwards.
        library.progress = &state.progress;
        library.mem->max_memory_to_use = 1 << 30;  // a progressive file says how much it wants
        jpeg_stdio_src(&library, state.file);
        jpeg_read_header(&library, TRUE);
    });
    if (library.jpeg_color_space != JCS_YCbCr && library.jpeg_color_space != JCS_RGB)
        throw std::runtime_error("no RGB file");
    library.out_color_space = JCS_EXT_BGRA;
    state.errors.guard([&] { jpeg_calc_output_dimensions(&library); });
}

JpegReader::~JpegReader() = default;

void JpegReader::shrinkTowards(double width, double height) {
    jpeg_decompress_struct& library = m_state->library;
    // Only for halves, quarters and eighths does the library have fast code.
    unsigned divisor = 8;
    // Starts with the strongest reduction and backs off until both sides are large enough. 4000 by
    // 3000 for 900 by 700: an eighth gives 500 columns, a quarter gives 1000 by 750, so the
    // divisor is 4. A wish beyond the picture's size ends at 1.
    while (divisor > 1 && (library.image_width / divisor < width || library.image_height / divisor < height))
        divisor /= 2;
    library.scale_num = 1;
    library.scale_denom = divisor;
    m_state->errors.guard([&] { jpeg_calc_output_dimensions(&library); });
}

PixelArea JpegReader::size() const {
    const jpeg_decompress_struct& library = m_state->library;
    const auto scaled = [&](unsigned side) {
        // Rounds up as the library does: 1001 columns at a divisor of 8 give 126.
        return int((side + library.scale_denom - 1) / library.scale_denom);
    };
    return {scaled(library.image_width), scaled(library.image_height)};
}

void JpegReader::start(int left, int width) {
    // The outermost columns of a part lack their neighbours' colours.
    constexpr int spare = 2;
    JDIMENSION first = std::max(0, left - spare);
    JDIMENSION count = std::min(size().width, left + width + spare) - first;
    m_state->errors.guard([&] {
        jpeg_start_decompress(&m_state->library);
        // Possible only between the start and the first row. The library moves first left to the
        // edge of a block and widens count to match, so both are used only afterwards. Columns 100
        // to 149 ask for 98 and 54; with blocks of 16 they become 96 and 56, and extraColumns is
        // 4.
        jpeg_crop_scanline(&m_state->library, &first, &count);
    });
    m_state->row.resize(count);
    m_state->extraColumns = left - int(first);
}

const uint32_t* JpegReader::row(int y) {
    jpeg_decompress_struct& library = m_state->library;
    JSAMPROW pixels = reinterpret_cast<JSAMPROW>(m_state->row.data());
    m_state->errors.guard([&] {
        // Skipping pays only over many rows; the last ones are read, since colours reach into their
        // neighbours.
        constexpr int near = 32;
        // From row 100 to row 200 it skips 68 rows and decodes the last 33.
        if (const int ahead = y - int(library.output_scanline); ahead > 2 * near)
            jpeg_skip_scanlines(&library, JDIMENSION(ahead - near));
        // output_scanline counts the rows already read, so the loop ends once row y lies in the
        // buffer. Asking for the same row again reads nothing and gives the same pixels. At the
        // end of the picture no row comes and the loop stops.
        while (int(library.output_scanline) <= y && jpeg_read_scanlines(&library, &pixels, 1) == 1) {
        }
    });
    return m_state->row.data() + m_state->extraColumns;
}

}  // namespace Ov

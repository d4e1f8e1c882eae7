/*
 * Encodes pixels of four bytes as a JPEG in memory. The public functions merely describe where the
 * rows lie and what their bytes mean; encode() sets up libjpeg, passes the rows on one by one and
 * returns what Output has collected. The library fails by jumping back into guard(), so errors,
 * output and owner are made outside the guarded calls.
 */
#include "engine/image/jpegwriter.h"

#include "engine/image/image.h"
#include "engine/image/jpegerrors.h"

namespace Ov {
namespace {

/// Pixels of four bytes.
struct Rows {
    const uint8_t* first;
    // Bytes from one row to the next; for a part of a picture this is the length of the whole
    // picture's row.
    size_t stride;
    int width;
    int height;
    J_COLOR_SPACE colours;
};

/// Collects what the library writes.
class Output : public jpeg_destination_mgr {
public:
    Output() {
        init_destination = [](j_compress_ptr library) { of(library).grow(library); };
        empty_output_buffer = [](j_compress_ptr library) -> boolean {
            // The library calls this when the piece is full, so all of bytes counts as used.
            of(library).grow(library);
            return TRUE;
        };
        term_destination = [](j_compress_ptr library) {
            // Cuts off what the last piece has left: 131072 bytes with 1000 free become 130072.
            of(library).bytes.resize(of(library).bytes.size() - of(library).free_in_buffer);
        };
    }

    std::vector<uint8_t> bytes;

private:
    static Output& of(j_compress_ptr library) { return *static_cast<Output*>(library->dest); }

    void grow(j_compress_ptr library) {
        constexpr size_t piece = 1 << 16;
        const size_t used = bytes.size();
        try {
            // The exception must not pass through the library's C code. The jump waits until after
            // the handler, which would otherwise be left without its clean-up; an unchanged size
            // tells of the failure.
            bytes.resize(used + piece);
        } catch (const std::bad_alloc&) {
            library->err->msg_code = JERR_OUT_OF_MEMORY;
        }
        if (bytes.size() == used) JpegErrors::leave(reinterpret_cast<j_common_ptr>(library));
        // Growing may have moved the bytes, so the address is taken anew.
        next_output_byte = bytes.data() + used;
        free_in_buffer = piece;
    }
};

std::vector<uint8_t> encode(const Rows& rows, int quality) {
    JpegErrors errors;
    Output output;
    output.bytes.reserve(size_t(rows.width) * rows.height / 2);  // enough for most, and free until it is used
    jpeg_compress_struct library{};
    library.err = &errors;
    // Frees the library's memory on success and on failure alike.
    const std::unique_ptr<jpeg_compress_struct, decltype(&jpeg_destroy_compress)> owner(
        &library, jpeg_destroy_compress);
    errors.guard([&] {
        jpeg_create_compress(&library);
        library.dest = &output;
        library.image_width = JDIMENSION(rows.width);
        library.image_height = JDIMENSION(rows.height);
        library.input_components = 4;
        library.in_color_space = rows.colours;
        // Picks the stored colour space from in_color_space, so it must come after that and before
        // quality and sampling, which it would reset.
        jpeg_set_defaults(&library);
        jpeg_set_quality(&library, quality, TRUE);
        // The default for colour pictures is 2 by 2 pixels to one colour sample; with 1 every
        // pixel keeps its own. For inks it is 1 already.
        if (quality >= 90) library.comp_info[0].h_samp_factor = library.comp_info[0].v_samp_factor = 1;
        // Some readers take the marker as a sign of inverted inks, others don't.
        library.write_Adobe_marker = FALSE;
        jpeg_start_compress(&library, TRUE);
        for (int y = 0; y < rows.height; ++y) {
            JSAMPROW row = const_cast<JSAMPROW>(rows.first + y * rows.stride);
            jpeg_write_scanlines(&library, &row, 1);
        }
        jpeg_finish_compress(&library);
    });
    return std::move(output.bytes);
}

}  // namespace

std::vector<uint8_t> encodeJpeg(const Image& image, int quality) {
    return encodeJpeg(image, wxRect(0, 0, image.width(), image.height()), quality);
}

std::vector<uint8_t> encodeJpeg(const Image& image, const wxRect& part, int quality) {
    // Begins at the part's first pixel but steps by full rows: in a picture 1000 wide the stride
    // is 4000, however narrow the part.
    return encode({reinterpret_cast<const uint8_t*>(image.row(part.y) + part.x), size_t(image.width()) * 4,
                   part.width, part.height, JCS_EXT_BGRX},
                  quality);
}

std::vector<uint8_t> encodeCmykJpeg(const uint8_t* inks, int width, int height, int quality) {
    return encode({inks, size_t(width) * 4, width, height, JCS_CMYK}, quality);
}

}  // namespace Ov

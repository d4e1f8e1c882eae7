#include "engine/platform/keptletters.h"

#include <cairo.h>

#include <csetjmp>
#include <mutex>

namespace Ov {
namespace {

/// Cairo takes no letters away while it draws a new one. So this one is begun and never finished.
void beginLetterForEver() {
    static std::jmp_buf before;
    cairo_font_face_t* face = cairo_user_font_face_create();
    cairo_user_font_face_set_render_glyph_func(
        face, [](cairo_scaled_font_t* font, unsigned long, cairo_t* letter, cairo_text_extents_t*) {
            static const cairo_user_data_key_t unfinished{};
            cairo_scaled_font_set_user_data(font, &unfinished, letter, nullptr);  // or it would count as lost
            std::longjmp(before, true);
            return CAIRO_STATUS_SUCCESS;
        });
    cairo_matrix_t plain;
    cairo_matrix_init_identity(&plain);
    cairo_font_options_t* options = cairo_font_options_create();
    cairo_scaled_font_t* font = cairo_scaled_font_create(face, &plain, &plain, options);
    cairo_font_options_destroy(options);
    const cairo_glyph_t letter{};
    cairo_text_extents_t extents;
    if (!setjmp(before)) cairo_scaled_font_glyph_extents(font, &letter, 1, &extents);
}

}  // namespace

void keepLetters() {
    // With the letters of some 500 fonts at hand, cairo takes some away for each new one. If another thread
    // is just giving up that font, it waits for the store of letters, and whoever has the store waits for the
    // font. A lock around our own texts wouldn't help: the toolkit writes, too.
    const bool lettersWaitForNobody = cairo_version() >= CAIRO_VERSION_ENCODE(1, 18, 0);
    static std::once_flag once;
    if (!lettersWaitForNobody) std::call_once(once, beginLetterForEver);
}

}  // namespace Ov

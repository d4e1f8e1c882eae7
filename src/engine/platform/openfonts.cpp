#include "engine/platform/openfonts.h"

#include <cairo-ft.h>
#include <pango/pangocairo.h>
#include <pango/pangofc-fontmap.h>

#include <mutex>

namespace Ov {
namespace {

const cairo_user_data_key_t keptKey{};

/// Opens the font, and holds it for as long as the program runs: no other thread waits for that. One font
/// after the other, because the library that reads their files can't open two at once.
void keepOpen(FcPattern* font) {
    static std::mutex mutex;
    const std::lock_guard lock(mutex);
    cairo_font_face_t* face = cairo_ft_font_face_create_for_pattern(font);  // the same one for all sizes
    if (!cairo_font_face_get_user_data(face, &keptKey)) {
        cairo_matrix_t plain;
        cairo_matrix_init_identity(&plain);
        cairo_font_options_t* options = cairo_font_options_create();
        cairo_scaled_font_t* held = cairo_scaled_font_create(face, &plain, &plain, options);
        cairo_font_options_destroy(options);
        if (cairo_ft_scaled_font_lock_face(held)) {
            cairo_font_face_set_user_data(face, &keptKey, held, nullptr);
            return;  // neither the face nor the held font is ever given back
        }
        cairo_scaled_font_destroy(held);
    }
    cairo_font_face_destroy(face);
}

/// The usual 1 of this font looks like a Roman one, so that an 11 reads as a 2. It has another.
void takePlainOne(FcPattern* wanted, void*) {
    FcChar8* family = nullptr;
    if (FcPatternGetString(wanted, FC_FAMILY, 0, &family) == FcResultMatch &&
        FcStrCmpIgnoreCase(family, reinterpret_cast<const FcChar8*>("Vollkorn")) == 0)
        FcPatternAddString(wanted, FC_FONT_FEATURES, reinterpret_cast<const FcChar8*>("ss11"));
}

}  // namespace

void keepFontsOpen(PangoFontMap* fonts) {
    // Pango asks for a decoder when it has found a font, before anybody uses it.
    const auto find = [](FcPattern* font, void*) -> PangoFcDecoder* {
        keepOpen(font);
        return nullptr;
    };
    pango_fc_font_map_add_decoder_find_func(PANGO_FC_FONT_MAP(fonts), find, nullptr, nullptr);
    pango_fc_font_map_set_default_substitute(PANGO_FC_FONT_MAP(fonts), takePlainOne, nullptr, nullptr);
}

}  // namespace Ov

/*
 * Draws through a cairo context onto a PDF surface that streams its bytes to the caller's
 * function. An exception from that function can't pass through the C library, so it is stored, and
 * `check` throws it from the next operation that calls it. Pages are opened by `beginPage`, which
 * ends the one before; `finish` ends the last and completes the file.
 */
#include "engine/platform/pdfcanvas.h"

#include <cairo-pdf.h>
#include <wx/datetime.h>

#include <numbers>
#include <stdexcept>

namespace Ov {
namespace {

/// The surface owns the bytes from now on.
void attach(cairo_surface_t* surface, const char* type, std::vector<uint8_t> bytes) {
    using Bytes = std::vector<uint8_t>;
    // `kept` owns the bytes until the surface has accepted them, so a refusal frees them here.
    // Afterwards `release` does it, when the surface lets go of the data.
    auto kept = std::make_unique<Bytes>(std::move(bytes));
    const auto release = [](void* owner) { delete static_cast<Bytes*>(owner); };
    if (cairo_surface_set_mime_data(surface, type, kept->data(), kept->size(), release, kept.get()))
        throw std::bad_alloc();
    kept.release();
}

cairo_line_cap_t capOf(PdfCanvas::Cap cap) {
    switch (cap) {
        case PdfCanvas::Cap::round:
            return CAIRO_LINE_CAP_ROUND;
        case PdfCanvas::Cap::square:
            return CAIRO_LINE_CAP_SQUARE;
        default:
            return CAIRO_LINE_CAP_BUTT;
    }
}

}  // namespace

PdfCanvas::PdfCanvas(Write write, const std::string& title, const std::string& creator)
    : m_write(std::move(write)) {
    const auto pass = [](void* canvas, const unsigned char* bytes, unsigned count) {
        auto& self = *static_cast<PdfCanvas*>(canvas);
        try {
            if (self.m_write && !self.m_writeFailure) self.m_write({bytes, count});
        } catch (...) {
            self.m_writeFailure = std::current_exception();
        }
        // Told of a failure, the library may mark fonts as broken that the whole program shares.
        return CAIRO_STATUS_SUCCESS;
    };
    // The library keeps this canvas's address, so the object must stay where it is. The size of 1
    // by 1 is replaced by `beginPage`.
    m_surface = cairo_pdf_surface_create_for_stream(pass, this, 1, 1);
    cairo_pdf_surface_set_metadata(m_surface, CAIRO_PDF_METADATA_TITLE, title.c_str());
    cairo_pdf_surface_set_metadata(m_surface, CAIRO_PDF_METADATA_CREATOR, creator.c_str());
    const std::string now = wxDateTime::Now().Format("%Y-%m-%dT%H:%M:%SZ", wxDateTime::UTC).utf8_string();
    cairo_pdf_surface_set_metadata(m_surface, CAIRO_PDF_METADATA_CREATE_DATE, now.c_str());
    cairo_pdf_surface_set_metadata(m_surface, CAIRO_PDF_METADATA_MOD_DATE, now.c_str());
    m_context = cairo_create(m_surface);
}

PdfCanvas::~PdfCanvas() {
    // Destroying an unfinished surface completes the file; without a function the callback drops
    // those bytes.
    m_write = nullptr;
    cairo_destroy(m_context);
    cairo_surface_destroy(m_surface);
}

// The stored failure stays, so every later call throws it again. Fills, lines and texts don't
// check; their errors come up at the next page, picture or `finish`.
void PdfCanvas::check() {
    if (m_writeFailure) std::rethrow_exception(m_writeFailure);
    for (const cairo_status_t status : {cairo_status(m_context), cairo_surface_status(m_surface)}) {
        if (status == CAIRO_STATUS_NO_MEMORY) throw std::bad_alloc();
        if (status != CAIRO_STATUS_SUCCESS) throw std::runtime_error(cairo_status_to_string(status));
    }
}

void PdfCanvas::convertLetters(ConvertPixels convert) {
    setLetterColours(m_surface, std::move(convert));
}

void PdfCanvas::beginPage(double width, double height) {
    // Nothing to end at the first call. The old page must end before the new size is set, which
    // would otherwise change that page.
    if (std::exchange(m_isPageOpen, true)) cairo_show_page(m_context);
    cairo_pdf_surface_set_size(m_surface, width, height);
    check();
}

void PdfCanvas::finish() {
    if (std::exchange(m_isPageOpen, false)) cairo_show_page(m_context);
    cairo_surface_finish(m_surface);
    check();
}

void PdfCanvas::use(const Paint& paint) {
    const Surface::Colour& colour = paint.colour;
    cairo_set_source_rgba(m_context, colour.red / 255.0, colour.green / 255.0, colour.blue / 255.0,
                          paint.opacity);
    cairo_set_line_width(m_context, paint.lineWidth);
    cairo_set_line_cap(m_context, capOf(paint.cap));
}

void PdfCanvas::fillRect(const Box& box, const Paint& paint) {
    fillRects({&box, 1}, paint);
}

void PdfCanvas::fillRects(std::span<const Box> boxes, const Paint& paint) {
    use(paint);
    // All boxes form one path, so a translucent colour doesn't get darker where they overlap.
    for (const Box& box : boxes) cairo_rectangle(m_context, box.x, box.y, box.width, box.height);
    cairo_fill(m_context);
}

void PdfCanvas::drawLine(double x1, double y1, double x2, double y2, const Paint& paint) {
    use(paint);
    cairo_move_to(m_context, x1, y1);
    cairo_line_to(m_context, x2, y2);
    cairo_stroke(m_context);
}

void PdfCanvas::drawJpeg(std::vector<uint8_t> jpeg, const std::string& name, const Box& box) {
    // Written this way round it turns away NaN as well. A scale of 0 would leave the context in an
    // error state for good.
    if (!(box.width > 0 && box.height > 0)) return;
    // The file takes the place of these pixels. In its own size they would be copied and searched for
    // nothing.
    constexpr int side = 8;
    const std::unique_ptr<cairo_surface_t, decltype(&cairo_surface_destroy)> placeholder(
        cairo_image_surface_create(CAIRO_FORMAT_RGB24, side, side), cairo_surface_destroy);
    attach(placeholder.get(), CAIRO_MIME_TYPE_JPEG, std::move(jpeg));
    // The library knows pictures by this name, so different files need different names.
    attach(placeholder.get(), CAIRO_MIME_TYPE_UNIQUE_ID, {name.begin(), name.end()});
    cairo_save(m_context);
    cairo_translate(m_context, box.x, box.y);
    // A box 200 wide gives a scale of 25, and the 8 pixels fill it.
    cairo_scale(m_context, box.width / side, box.height / side);
    cairo_set_source_surface(m_context, placeholder.get(), 0, 0);
    cairo_pattern_set_filter(cairo_get_source(m_context),
                             CAIRO_FILTER_NEAREST);  // no "Interpolate" for printers
    cairo_paint(m_context);
    cairo_restore(m_context);
    check();
}

void PdfCanvas::drawText(const wxString& line, const FontSpec& font, double x, double y, const Paint& paint,
                         double degrees) {
    use(paint);
    cairo_save(m_context);
    cairo_translate(m_context, x, y);
    cairo_rotate(m_context, degrees * std::numbers::pi / 180);
    // Layouts are measured in pixels, the page in points.
    cairo_scale(m_context, 1 / TextLayout::pixelsPerPoint, 1 / TextLayout::pixelsPerPoint);
    // Raised by the ascent, the baseline starts at the origin, which is also the point of the
    // rotation.
    TextLayout::draw(m_context, line, font, 0, -TextLayout::measureFont(font).ascent);
    cairo_restore(m_context);
    // `cairo_restore` doesn't bring back the path, and what the letters left would join the next
    // shape.
    cairo_new_path(m_context);
}

}  // namespace Ov

#pragma once

#include <cstdint>

typedef struct _cairo cairo_t;
typedef struct _cairo_surface cairo_surface_t;

namespace Ov {

/// A raster in memory, 32 bits a pixel (blue, green, red and a byte that means nothing), drawn on by its own
/// operations, through its cairo context, or straight into the pixels. Needs no window; one thread at a time.
class Surface {
public:
    struct Colour {
        uint8_t red = 0;
        uint8_t green = 0;
        uint8_t blue = 0;
    };
    enum class Line { none, solid, dotted, dashed };
    struct Pen {
        Colour colour;
        int width = 1;
        Line line = Line::solid;
    };
    struct Brush {
        Colour colour{255, 255, 255};
        bool solid = true;
    };
    /// Black. What is drawn, by its own operations or through its context, is larger by the scale. Throws
    /// std::bad_alloc when the size can't be had.
    Surface(int width, int height, int scale = 1);
    ~Surface();
    Surface(const Surface&) = delete;
    Surface& operator=(const Surface&) = delete;

    int width() const { return m_width; }
    int height() const { return m_height; }
    int stride() const { return m_stride; }  // bytes from one row to the next
    /// Finishes what the context still holds back; after writing, markDirty() before the context draws again.
    uint8_t* bits();
    void markDirty();
    /// For text and whatever else cairo draws; whoever changes its state restores it.
    cairo_t* context() { return m_context; }

    void clearClip();

    /// Without the last point, so that lines can be joined.
    void drawLine(int x1, int y1, int x2, int y2, const Pen& pen);
    /// The outline lies within the rectangle.
    void drawRectangle(int x, int y, int width, int height, const Pen& pen, const Brush& brush);

private:
    void stroke(const Pen& pen);

    int m_width = 0;
    int m_height = 0;
    int m_stride = 0;
    cairo_surface_t* m_surface = nullptr;
    cairo_t* m_context = nullptr;
};

}  // namespace Ov

// Reading the description of a tile, and drawing it.
#include "engine/script/tileinfo.h"

#include <cairo.h>

#include <span>

#include "engine/image/resample.h"
#include "engine/media/store.h"
#include "engine/media/streamitems.h"
#include "engine/text/textwrapper.h"

namespace Ov::Script {

namespace {

constexpr int longestSide = 4096;  // a wrong number must not fill the memory

NodePtr requiredChild(const XmlNode& parent, const char* name) {
    if (NodePtr child = parent.firstChildElement(name)) return child;
    throw Exception("no %s element", name);
}

std::unique_ptr<Image> readGraphic(const wxString& reference) {
    const auto item = Media::Store::instance().getGraphicItem(reference);
    return item ? item->loadImage() : nullptr;
}

const Image* findBackground(TileInfo::Backgrounds& known, const wxString& reference, int scale) {
    // The map owns the picture, so the pointer is good only while its entry stays. A picture that
    // couldn't be loaded leaves an empty entry and is tried again the next time.
    std::unique_ptr<Image>& picture = known[reference];
    if (!picture) {
        picture = loadGraphic(reference, scale);
        if (picture) picture->flattenOnColour(OvColour(255, 255, 255));
    }
    return picture.get();
}

}  // namespace

std::unique_ptr<Image> loadGraphic(const wxString& reference, int scale) {
    if (scale <= 1) return readGraphic(reference);
    const wxString variant =
        wxString::Format("%s@%dx.%s", reference.BeforeLast('.'), scale, reference.AfterLast('.'));
    if (auto sharp = readGraphic(variant)) return sharp;
    auto picture = readGraphic(reference);
    // Enlarged to the size that a sharp variant is expected to have, so callers can divide by the
    // scale either way. Null when neither is there.
    if (picture) *picture = resample(*picture, picture->width() * scale, picture->height() * scale);
    return picture;
}

void brightenTile(Image& tile, const OvColour& ground) {
    constexpr int brightening = 10;
    for (auto& pixel : std::span(tile.pixels(), size_t(tile.width()) * tile.height())) {
        const int red = pixel >> 16 & 0xff, green = pixel >> 8 & 0xff, blue = pixel & 0xff;
        // The largest difference in one channel decides for all three, so a pixel keeps its tint.
        // On a ground of 200, 200, 200 the pixel 203, 200, 200 has a distance of 3 and becomes
        // 206, 203, 203; one that equals the ground stays, and so the tile shows no edge against
        // it.
        const int distance =
            std::max({std::abs(red - ground.r), std::abs(green - ground.g), std::abs(blue - ground.b)});
        // Adds 10 at most, and stops at 255.
        const auto lit = [&](int value) { return std::min(value + std::min(distance, brightening), 0xff); };
        pixel = (pixel & 0xff000000) | lit(red) << 16 | lit(green) << 8 | lit(blue);
    }
}

TileElement TileElement::read(const XmlNode& node) {
    const wxString type = node.getAttribute("type");
    // Checked before the type, so it holds for elements of every type.
    if (node.getAttribute("halign") != "centre") throw Exception("only centre halign supported");
    if (type == "text") return {.type = text, .style = node.getAttribute("style"), .words = node.getText()};
    if (type == "graphic") return {.type = graphic, .path = node.getAttribute("path")};
    return {};
}

TileInfo TileInfo::read(const XmlNode& button) {
    const NodePtr node = requiredChild(button, "tileInfo");
    TileInfo tile;
    const NodePtr size = requiredChild(*node, "size");
    tile.width = size->getIntAttribute("width");
    tile.height = size->getIntAttribute("height");
    // Checked before anything is drawn: the sides are multiplied by the scale to get the image,
    // and the width is a divisor when text is drawn.
    if (std::min(tile.width, tile.height) < 1 || std::max(tile.width, tile.height) > longestSide)
        throw XmlException(size, "improper tile size");
    const NodePtr margins = requiredChild(*node, "margins");
    const auto margin = [&](const char* side) {
        // Margins may be negative. The limit keeps the sums in drawTextElement small: with a width
        // of 4096 and both margins at -4096 the text gets 12288 pixels.
        return std::clamp(margins->getIntAttribute(side), -longestSide, longestSide);
    };
    tile.top = margin("top");
    tile.left = margin("left");
    tile.right = margin("right");
    tile.background = requiredChild(*node, "background")->getAttribute("path");
    tile.tooltip = requiredChild(*node, "tooltip")->getText();
    // The one part that may be missing; the tile then shows its background alone, unless elements
    // are added later.
    if (const NodePtr elements = node->firstChildElement("elements")) {
        for (NodePtr child = elements->firstChild(); child; child = child->nextSibling())
            tile.elements.push_back(TileElement::read(*child));
    }
    return tile;
}

void TileInfo::addGraphicElement(const wxString& path) {
    elements.push_back({.type = TileElement::graphic, .path = path});
}

void TileInfo::addTextElement(const wxString& style, const wxString& text) {
    elements.push_back({.type = TileElement::text, .style = style, .words = text});
}

// Elements are stacked downwards in their order. The position y counts in unscaled pixels, and
// each element moves it on by its own height.
Image TileInfo::draw(const Engine& engine, int scale, Backgrounds& backgrounds) const {
    Image tile(width * scale, height * scale);
    tile.fill(OvColour(255, 255, 255));
    if (const Image* picture = findBackground(backgrounds, background, scale)) {
        // Copied, since blending darkens by a shade, and the gaps must have the very colour of the tab.
        for (int row = 0; row < std::min(tile.height(), picture->height()); ++row)
            std::copy_n(picture->row(row), std::min(tile.width(), picture->width()), tile.row(row));
    }
    int y = top;
    for (const TileElement& element : elements) {
        if (element.type == TileElement::text) {
            drawTextElement(tile, y, element.words, *engine.getTextStyle(element.style));
        } else if (const auto picture =
                       element.type == TileElement::graphic ? loadGraphic(element.path, scale) : nullptr) {
            // Centred on the whole tile, without regard to the left and right margins. In a tile
            // 200 wide at scale 2, a picture of 100 pixels starts at 200 - 50 = 150; with y at 12
            // it begins in row 24.
            tile.drawImage(*picture, tile.width() / 2 - picture->width() / 2, y * scale);
            // Back to unscaled pixels, rounded down: a picture 61 high at scale 2 moves y on by
            // 30.
            y += picture->height() / scale;
        }
    }
    return tile;
}

void TileInfo::drawTextElement(Image& tile, int& y, const wxString& text,
                               const VariableTextStyle& style) const {
    // The tile is opaque, so its pixels are what cairo expects.
    const std::unique_ptr<cairo_surface_t, decltype(&cairo_surface_destroy)> surface(
        cairo_image_surface_create_for_data(reinterpret_cast<uint8_t*>(tile.pixels()), CAIRO_FORMAT_ARGB32,
                                            tile.width(), tile.height(), tile.width() * 4),
        cairo_surface_destroy);
    // Draws straight into the tile's memory, so nothing has to be copied back. Declared after the
    // surface, it is destroyed before it.
    const std::unique_ptr<cairo_t, decltype(&cairo_destroy)> context(cairo_create(surface.get()),
                                                                     cairo_destroy);
    // Exact, since draw made the tile a whole multiple of the width. From here on the context
    // takes unscaled pixels, so lines break alike at every scale.
    const int scale = tile.width() / width;
    cairo_scale(context.get(), scale, scale);
    const OvColour colour = style.getColour();
    cairo_set_source_rgb(context.get(), colour.r / 255.0, colour.g / 255.0, colour.b / 255.0);

    const int available = width - right - left;
    const int centre = left + available / 2;
    for (const WrappedLine& line : TextWrapper::wrapInPixels(text, available, style.getFont())) {
        TextLayout::draw(context.get(), line.text, style.getFont(), centre - line.widthPx / 2, y);
        y += line.heightPx;
    }
}

}  // namespace Ov::Script

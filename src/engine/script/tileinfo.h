#pragma once

#include <map>

#include "engine/image/image.h"
#include "engine/script/scriptengine.h"

namespace Ov::Script {

/// A picture or a text in the centred column of a tile.
struct TileElement {
    enum Type { graphic = 0, text = 1, unknown };

    static TileElement read(const XmlNode& node);

    Type type = unknown;
    wxString path{};   ///< of a graphic
    wxString style{};  ///< the name of a text's style
    wxString words{};
};

/// What a tile button shows, as its script describes it. Lengths are pixels.
struct TileInfo {
    /// By their references, all of one scale. The tiles of a page mostly share one, which is read once.
    using Backgrounds = std::map<wxString, std::unique_ptr<Image>>;

    /// From the child "tileInfo" of a button's element.
    static TileInfo read(const XmlNode& button);

    void addGraphicElement(const wxString& path);
    void addTextElement(const wxString& style, const wxString& text);
    /// The engine knows the text styles. A graphic that isn't there is left out. The picture has `scale`
    /// pixels for each of the tile's, both ways.
    Image draw(const Engine& engine, int scale, Backgrounds& backgrounds) const;

    int width = 0;
    int height = 0;
    int top = 0;
    int left = 0;
    int right = 0;
    wxString background;
    wxString tooltip;
    std::vector<TileElement> elements;

private:
    void drawTextElement(Image& tile, int& y, const wxString& text, const VariableTextStyle& style) const;
};

/// A picture of a package; null when there is none or it can't be read. At double scale "NAME@2x.png" stands
/// in for "NAME.png"; a picture without one is enlarged.
std::unique_ptr<Image> loadGraphic(const wxString& reference, int scale = 1);

/// Lights a tile up. What has the colour of the ground around it keeps that, and shadows fade into it.
void brightenTile(Image& tile, const OvColour& ground);

}  // namespace Ov::Script

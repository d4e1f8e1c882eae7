#include "engine/templates/pageink.h"

#include <algorithm>
#include <cmath>

#include "engine/dibrenderer/caches/picturecache.h"
#include "engine/dibrenderer/pagethumbrenderer.h"
#include "engine/image/image.h"
#include "engine/image/screencolour.h"
#include "engine/media/store.h"
#include "engine/model/doctypes/base.h"
#include "engine/model/document/currentdocument.h"
#include "engine/model/document/ovdoc.h"
#include "engine/model/objects/ovpageobject.h"
#include "engine/model/objects/textink.h"
#include "engine/model/objects/textroom.h"
#include "engine/templates/doc.h"
#include "engine/templates/quickbook.h"
#include "engine/text/builtinstyles.h"
#include "engine/text/readableground.h"
#include "engine/text/textstylecustom.h"
#include "engine/values/rects.h"

namespace Ov {

namespace {

constexpr double zoom = 0.5;  // pixels for a millimetre

/// An empty text is waiting for its words, a photo without a caption for none.
bool hasWords(const OvPageObject& object) {
    return object.isText() || (object.isPicture() && object.canHaveText() && !object.getText().empty());
}

OvRect findRoomOfWords(const OvPageObject& words) {
    const OvRect box = words.getBoundingRect();
    return words.getText().empty() || words.getRotation() != 0 ? box : words.getTextAnchor(box);
}

/// What the uppermost picture below them is.
bool standOnPhoto(const OvPageObject& words, const OvPage& page) {
    const Point middle = centreOf(findRoomOfWords(words));
    for (int i = page.getObjectCount(); i-- > 0;) {
        const OvPageObject& object = *page.getObject(i);
        if (&object != &words && object.isPicture() && !object.isPlaceholder() &&
            object.containsPoint(middle.x, middle.y))
            return !object.isEmbellishment();
    }
    return false;
}

/// The papers and the cards of a page. A paper is one colour, so that all words on it look alike.
class Ground {
public:
    Ground(const OvPage& page, const OvDoc& document, int index);

    /// What one sees there on average.
    OvColour findColour(const OvRect& part) const;

private:
    const OvRect m_area;
    Image m_picture;
};

Ground::Ground(const OvPage& page, const OvDoc& document, int index)
    : m_area(document.getFullPageRectRelative(index)),
      m_picture(int(std::ceil(m_area.w * zoom)), int(std::ceil(m_area.h * zoom))) {
    thread_local PageThumbRenderer renderer(1, 1, PictureCache::instance().makeSource());
    renderer.resize(m_picture.width(), m_picture.height());
    renderer.beginPass();
    const OvColour bare = toScreenColour(document.getPageColour(index));
    renderer.getBuffer().clear(bare);
    renderer.setPageIndex(document, index);
    renderer.setOriginX(-m_area.x - renderer.pageOrigin().x);
    renderer.setOriginY(-m_area.y - renderer.pageOrigin().y);
    DrawOptions options;
    options.zoom = zoom;
    options.pageIndex = index;
    options.document = &document;
    for (const OvPageObject& object : page.objects()) {
        if (!object.isEmbellishment() && !object.isCalendarObject()) continue;
        object.drawBackgroundLayer(renderer, options);
        if (!object.isBackground()) continue;
        renderer.getBuffer().copyToImage(m_picture);
        renderer.fillPolygon(object.getOutline(), findColour(object.getRect()), 1, zoom, nullptr, {});
    }
    renderer.endPass();
    if (renderer.lacksPhotos()) renderer.getBuffer().clear(bare);
    renderer.getBuffer().copyToImage(m_picture);
}

OvColour Ground::findColour(const OvRect& part) const {
    const int width = m_picture.width(), height = m_picture.height();
    const int left = std::clamp(int((part.x - m_area.x) * zoom), 0, width - 1);
    const int top = std::clamp(int((part.y - m_area.y) * zoom), 0, height - 1);
    const int right = std::clamp(int((part.x + part.w - m_area.x) * zoom), left + 1, width);
    const int bottom = std::clamp(int((part.y + part.h - m_area.y) * zoom), top + 1, height);
    int red = 0, green = 0, blue = 0;
    for (int y = top; y < bottom; ++y) {
        for (int x = left; x < right; ++x) {
            const uint32_t pixel = m_picture.row(y)[x];
            red += pixel >> 16 & 255;
            green += pixel >> 8 & 255;
            blue += pixel & 255;
        }
    }
    const int count = (right - left) * (bottom - top);
    return {uint8_t(red / count), uint8_t(green / count), uint8_t(blue / count)};
}

/// In a style that the book names: its colour is still the one that the program has given it.
bool isAsDesigned(const TextStyleDef& style, const OvDoc& document) {
    if (style.isColourPicked) return false;
    const auto lent = Media::Store::instance().getQuickBookItem(document.quickbookFullPath);
    const auto quickBook = lent ? QuickBook::of(*lent) : nullptr;
    const TextStyleDef* const designed = quickBook ? quickBook->getStyleSheet().find(style.styleID) : nullptr;
    if (designed && designed->colour == style.colour) return true;
    const auto isSame = [&](const BuiltInStyle& usual) {
        return style.styleID == usual.id && style.colour == usual.colour;
    };
    return std::ranges::any_of(commonStyles(), isSame) ||
           std::ranges::any_of(builtInStyles(document.getDocType().getOwnTextStyles()), isSame);
}

/// A colour that the user has chosen stays. Older projects don't say who chose that of a text with a style of
/// its own: only what a template still keeps free for words is surely not the user's.
bool mayInk(const OvPageObject& text, const OvDoc& document) {
    if (hasChosenInk(text)) return true;
    const bool isCustom = text.getTextStyle().isCustom();
    if (isCustom && hasUsersInk(text)) return false;
    if ((!isCustom || isKeptInRoom(text)) && isAsDesigned(text.getTextStyle().getStyle(), document))
        return true;
    const TagEntry* ofTemplate = text.getTagTable().find(Template::Doc::decorationTag);
    return isCustom && (text.isPlaceholder() || (ofTemplate && ofTemplate->value == text.getText()));
}

/// The design's own colour; else that in which the book writes elsewhere; else a shade that can be read.
OvColour findInk(const OvColour& own, const OvColour& ground, const OvDoc& document, int index) {
    const TextStyleDef* usual = document.getStyleSheet().find(index > 0 ? "para" : "spine");
    const bool suitsUsual = usual && contrastBetween(own, ground) < leastContrast &&
                            contrastBetween(usual->colour, ground) >= leastContrast;
    return suitsUsual ? usual->colour : readableOn(ground, own);
}

}  // namespace

void inkWords(OvPage& page, const OvDoc& document, int index) {
    if (std::ranges::none_of(page.objects(), hasWords)) return;
    const Ground ground(page, document, index);
    for (OvPageObject& object : page.objects()) {
        if (!hasWords(object) || !mayInk(object, document)) continue;
        const OvColour own = object.getTextStyle().getStyle().colour;
        // The spine's strip covers all that lies there.
        const bool isOnSpine = object.isProductStamp();
        const OvColour below = isOnSpine ? toScreenColour(document.getPageColour(index))
                                         : ground.findColour(findRoomOfWords(object));
        const bool keepsColour = !isOnSpine && standOnPhoto(object, page);
        const OvColour found = keepsColour ? own : findInk(own, below, document, index);
        // With a style of its own the text tells in this way that the colour isn't the user's.
        if (found != inkedStyleOf(object).colour || object.getTextStyle().isCustom())
            chooseInk(object, found);
    }
}

void inkWords(OvDoc& document) {
    const WorkingDocument working(document);
    for (int page = 0; page <= document.getNrPages(); ++page)
        inkWords(document.getPage(page), document, page);
}

void setFont(OvPageObject& text, TextStyleDef font, const OvDoc& document) {
    const OvColour shown = inkedStyleOf(text).colour;
    const bool keepsInk = !font.isColourPicked && mayInk(text, document);
    if (!font.isColourPicked) font.colour = text.getTextStyle().getStyle().colour;
    font.isColourPicked = !keepsInk;
    text.setTextStyle(std::make_shared<TextStyleCustom>(font));
    if (keepsInk) chooseInk(text, shown);
}

}  // namespace Ov

#include "engine/templates/pageink.h"

#include <algorithm>
#include <cmath>
#include <map>

#include "engine/dibrenderer/caches/picturecache.h"
#include "engine/dibrenderer/pagethumbrenderer.h"
#include "engine/image/image.h"
#include "engine/image/screencolour.h"
#include "engine/media/store.h"
#include "engine/model/doctypes/base.h"
#include "engine/model/document/captionroom.h"
#include "engine/model/document/currentdocument.h"
#include "engine/model/document/ovdoc.h"
#include "engine/model/objects/ovpageobject.h"
#include "engine/model/objects/textink.h"
#include "engine/model/objects/textroom.h"
#include "engine/model/page/decoration.h"
#include "engine/persist/textarchive.h"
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
    return object.isText() || hasCaption(object);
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

    OvColour findBelow(const OvPageObject& words) const {
        if (m_isPlain) return m_colour;
        return findMean(m_hasCards ? findRoomOfWords(words) : words.getBoundingRect());
    }
    OvColour findPaper() const { return m_isPlain ? m_colour : findMean(m_area); }

private:
    void draw(const OvPage& page, const OvDoc& document, int index);
    void layPaper(const OvPageObject& paper, DibRenderer& renderer, const DrawOptions& options);
    OvColour findMean(const OvRect& part) const;

    const OvRect m_area;
    const OvColour m_colour;  // of the bare page
    const bool m_isPlain;
    const bool m_hasCards;  // only then it counts where in their box the words stand
    Image m_picture;
};

bool isGround(const OvPageObject& object) {
    return object.isEmbellishment() || object.isCalendarObject();
}

Ground::Ground(const OvPage& page, const OvDoc& document, int index)
    : m_area(document.getFullPageRectRelative(index)),
      m_colour(toScreenColour(document.getPageColour(index))),
      m_isPlain(std::ranges::none_of(page.objects(), isGround)),
      m_hasCards(std::ranges::any_of(page.objects(), [](const OvPageObject& object) {
          return isGround(object) && !object.isBackground();
      })) {
    if (!m_isPlain) draw(page, document, index);
}

void Ground::draw(const OvPage& page, const OvDoc& document, int index) {
    m_picture = Image(int(std::ceil(m_area.w * zoom)), int(std::ceil(m_area.h * zoom)));
    thread_local PageThumbRenderer renderer(1, 1, PictureCache::instance().makeSource());
    renderer.resize(m_picture.width(), m_picture.height());
    renderer.beginPass();
    renderer.getBuffer().clear(m_colour);
    renderer.setPageIndex(document, index);
    renderer.setOriginX(-m_area.x - renderer.pageOrigin().x);
    renderer.setOriginY(-m_area.y - renderer.pageOrigin().y);
    DrawOptions options;
    options.zoom = zoom;
    options.pageIndex = index;
    options.document = &document;
    for (const OvPageObject& object : page.objects()) {
        if (!isGround(object)) continue;
        if (object.isBackground())
            layPaper(object, renderer, options);
        else
            object.drawBackgroundLayer(renderer, options);
    }
    renderer.endPass();
    if (renderer.lacksPhotos()) renderer.getBuffer().clear(m_colour);
    renderer.getBuffer().copyToImage(m_picture);
}

/// A book has few papers, and every edit asks for them.
void Ground::layPaper(const OvPageObject& paper, DibRenderer& renderer, const DrawOptions& options) {
    thread_local std::map<std::u16string, OvColour> known;
    persist::TextArchive look;
    look.writeObject("paper", paper);
    look.write("below", m_colour.toHex());
    auto found = known.find(std::u16string(look.getText()));
    if (found == known.end()) {
        paper.drawBackgroundLayer(renderer, options);
        if (renderer.lacksPhotos()) return;
        renderer.getBuffer().copyToImage(m_picture);
        found = known.emplace(look.getText(), findMean(paper.getRect())).first;
    }
    renderer.fillPolygon(paper.getOutline(), found->second, 1, zoom, nullptr, {});
}

OvColour Ground::findMean(const OvRect& part) const {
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
    const TagEntry* ofTemplate = text.getTagTable().find(decorationTag);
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
        if (!hasWords(object)) continue;
        const OvColour own = object.getTextStyle().getStyle().colour;
        const bool isOnSpine = object.isProductStamp();  // whose strip covers all that lies there
        const OvColour below =
            isOnSpine ? toScreenColour(document.getPageColour(index)) : ground.findBelow(object);
        OvColour found = findInk(own, below, document, index);
        if (found != own && !isOnSpine && standOnPhoto(object, page)) found = own;
        // With a style of its own the text tells in this way that the colour isn't the user's.
        const bool isTold = found != own || hasChosenInk(object) || object.getTextStyle().isCustom();
        if (isTold && mayInk(object, document)) chooseInk(object, found);
    }
}

OvColour findPaperColour(const OvPage& page, const OvDoc& document, int index) {
    OvPage bare;
    if (page.hasBackground()) bare.addObject(*page.getObject(0));
    return Ground(bare, document, index).findPaper();
}

void inkWords(OvDoc& document) {
    const WorkingDocument working(document);
    for (int page = 0; page <= document.getNrPages(); ++page)
        inkWords(document.getPage(page), document, page);
}

void setFont(OvPageObject& text, TextStyleDef font, const OvDoc& document) {
    const OvColour shown = getDrawnText(text).style.colour;
    const bool keepsInk = !font.isColourPicked && mayInk(text, document);
    const TextStyleDef& former = text.getTextStyle().getStyle();
    if (!font.isColourPicked) font.colour = former.colour;
    // The dialog shows whole points, and letters that have followed their page may lie between them.
    if (!isKeptInRoom(text) && font.size == int(former.size)) font.size = former.size;
    font.isColourPicked = !keepsInk;
    text.setTextStyle(std::make_shared<TextStyleCustom>(font));
    if (keepsInk) chooseInk(text, shown);
}

}  // namespace Ov

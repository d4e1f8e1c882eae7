#include "engine/templates/pageink.h"

#include <algorithm>
#include <cmath>
#include <set>

#include "engine/dibrenderer/caches/picturecache.h"
#include "engine/dibrenderer/pagethumbrenderer.h"
#include "engine/image/image.h"
#include "engine/image/screencolour.h"
#include "engine/media/store.h"
#include "engine/model/doctypes/base.h"
#include "engine/model/document/currentdocument.h"
#include "engine/model/document/ovdoc.h"
#include "engine/model/objects/ovpicture.h"
#include "engine/model/objects/textink.h"
#include "engine/model/page/photoplace.h"
#include "engine/templates/doc.h"
#include "engine/templates/quickbook.h"
#include "engine/text/builtinstyles.h"
#include "engine/text/readableground.h"
#include "engine/text/textstylecustom.h"
#include "engine/values/rects.h"

namespace Ov {

namespace {

constexpr double touching = 0.5;  // millimetres
constexpr int side = 100;         // of the picture of a ground, in pixels

wxString shownWordsOf(const OvPageObject& object) {
    return object.getText().empty() ? object.getDefaultText() : object.getText();
}

/// An empty text is waiting for its words, a photo without a caption for none.
bool hasWords(const OvPageObject& object) {
    return object.isText() || (object.isPicture() && object.canHaveText() && !object.getText().empty());
}

OvRect findRoomOfWords(const OvPageObject& words) {
    const OvRect box = words.getBoundingRect();
    return words.getText().empty() || words.getRotation() != 0 ? box : words.getTextAnchor(box);
}

OvColour meanOf(const Image& image, int width, int height) {
    double red = 0, green = 0, blue = 0;
    const double count = double(width) * height;
    for (int y = 0; y < height; ++y) {
        for (int x = 0; x < width; ++x) {
            const uint32_t pixel = image.row(y)[x];
            red += pixel >> 16 & 255;
            green += pixel >> 8 & 255;
            blue += pixel & 255;
        }
    }
    const auto mean = [count](double sum) { return uint8_t(std::lround(sum / count)); };
    return {mean(red), mean(green), mean(blue)};
}

/// In a style that the book names: its colour is still the one that the program has given it.
bool isAsDesigned(const TextStyleDef& style, const OvDoc& document) {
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
    if (!text.getTextStyle().isCustom()) return isAsDesigned(text.getTextStyle().getStyle(), document);
    if (hasUsersInk(text)) return false;
    const TagEntry* ofTemplate = text.getTagTable().find(Template::Doc::decorationTag);
    return text.isPlaceholder() || (ofTemplate && ofTemplate->value == text.getText());
}

/// The design's own colour; else that in which the book writes elsewhere; else a shade that can be read.
OvColour findInk(const OvColour& own, const OvColour& ground, const OvDoc& document, int index) {
    const TextStyleDef* usual = document.getStyleSheet().find(index > 0 ? "para" : "spine");
    const bool suitsUsual = usual && contrastBetween(own, ground) < leastContrast &&
                            contrastBetween(usual->colour, ground) >= leastContrast;
    return suitsUsual ? usual->colour : readableOn(ground, own);
}

void ink(OvPageObject& text, const OvPage& page, const OvDoc& document, int index) {
    if (!hasWords(text) || !mayInk(text, document)) return;
    const OvColour own = text.getTextStyle().getStyle().colour;
    const OvColour found = findInk(own, findGroundBelow(text, page, document, index), document, index);
    // With a style of its own the text tells in this way that the colour isn't the user's.
    if (found != inkedStyleOf(text).colour || text.getTextStyle().isCustom()) chooseInk(text, found);
}

/// What makes up the paper of a page, with the cards that lie on it.
std::vector<wxString> describePaper(const OvPage& page) {
    std::vector<wxString> papers;
    for (const OvPageObject& object : page.objects()) {
        const bool isPaper = object.isBackground() || object.isEmbellishment();
        const auto* picture = isPaper ? dynamic_cast<const OvPicture*>(&object) : nullptr;
        if (!picture) continue;
        papers.push_back(picture->getImageReference().location + picture->imageEffects.getCacheKey());
    }
    return papers;
}

wxString describeWords(const OvPageObject& text) {
    return inkedStyleOf(text).colour.toHex() + shownWordsOf(text);
}

}  // namespace

OvColour findGroundBelow(const OvPageObject& words, const OvPage& page, const OvDoc& document, int index) {
    const OvColour paper = toScreenColour(document.getPageColour(index));
    if (words.isProductStamp()) return paper;  // the spine's strip covers all that lies there
    const OvRect room = findRoomOfWords(words);
    std::vector<const OvPageObject*> below;
    for (const OvPageObject& object : page.objects()) {
        if (object.isText() || (isPhotoOrPlace(object) && object.isPlaceholder())) continue;
        if (object.isCalendarObject() || overlaps(grown(object.getRotatedBounds(), -touching), room))
            below.push_back(&object);
    }
    if (below.empty()) return paper;

    thread_local PageThumbRenderer renderer(side, side, PictureCache::instance().makeSource());
    renderer.beginPass();
    renderer.getBuffer().clear(paper);
    renderer.setPageIndex(document, index);
    renderer.setOriginX(-room.x - renderer.pageOrigin().x);
    renderer.setOriginY(-room.y - renderer.pageOrigin().y);
    DrawOptions options;
    options.zoom = side / std::max({room.w, room.h, 1.0});
    options.pageIndex = index;
    options.document = &document;
    for (const OvPageObject* object : below) object->drawBackgroundLayer(renderer, options);
    renderer.endPass();
    if (renderer.lacksPhotos()) return paper;
    Image seen(side, side);
    renderer.getBuffer().copyToImage(seen);
    const auto pixels = [&](double length) { return std::clamp(int(length * options.zoom), 1, side); };
    return meanOf(seen, pixels(room.w), pixels(room.h));
}

void inkWords(OvPage& page, const OvDoc& document, int index) {
    for (OvPageObject& object : page.objects()) ink(object, page, document, index);
}

void inkNewWords(OvPage& page, const OvPage& before, const OvDoc& document, int index) {
    if (describePaper(page) != describePaper(before)) return inkWords(page, document, index);
    std::set<wxString> known;
    for (const OvPageObject& object : before.objects()) {
        if (hasWords(object) && !shownWordsOf(object).empty()) known.insert(describeWords(object));
    }
    for (OvPageObject& object : page.objects()) {
        if (hasWords(object) && !known.contains(describeWords(object))) ink(object, page, document, index);
    }
}

void setFont(OvPageObject& text, const TextStyleDef& font, const OvDoc& document) {
    const OvColour shown = inkedStyleOf(text).colour;
    const bool keepsInk = font.colour == shown && mayInk(text, document);
    TextStyleDef style = font;
    if (keepsInk) style.colour = text.getTextStyle().getStyle().colour;
    text.setTextStyle(std::make_shared<TextStyleCustom>(style));
    if (keepsInk) chooseInk(text, shown);
}

void inkWords(OvDoc& document) {
    const WorkingDocument working(document);
    for (int page = 0; page <= document.getNrPages(); ++page)
        inkWords(document.getPage(page), document, page);
}

}  // namespace Ov

// The page objects of a design.
#include "makepage.h"

#include "arrange.h"
#include "engine/core/textexception.h"
#include "engine/core/textlists.h"
#include "engine/core/texts.h"
#include "engine/media/store.h"
#include "engine/model/document/ovdoc.h"
#include "engine/model/objects/ovpicture.h"
#include "engine/model/objects/ovtext.h"
#include "engine/model/objects/pictureplaceholder.h"
#include "engine/model/page/decoration.h"
#include "engine/templates/doc.h"
#include "engine/templates/itempictures.h"
#include "engine/text/textstylecustom.h"
#include "engine/text/textstyleid.h"
#include "textkinds.h"

using namespace Ov;

namespace {

constexpr double leastMat = 0.45;  // of the page's height: a lone panorama would look lost on it

std::unique_ptr<OvPicture> pictureOf(const wxString& reference, const OvDoc& project) {
    const auto item = Media::Store::instance().getItemByText(reference);
    // An unknown reference and an item that yields no picture end in the same exception, so
    // callers use the result without a check.
    auto picture = item ? Media::makePicture(*item, project.getDocType()) : nullptr;
    if (!picture) throw Ov::TextException(reference + " is not installed");
    return picture;
}

FrameType frameOf(const Options& options) {
    // A frame wins over a keyline. An empty one, as in frame="", counts as none and lets the
    // keyline through.
    if (const wxString frame = optionOf(options, "frame"); !frame.empty()) {
        if (!Media::Store::instance().getFrameItem("pkg://" + frame))
            throw Ov::TextException("the frame " + frame + " is not installed");
        return FrameType("pkg://" + frame);
    }
    const wxString keyline = optionOf(options, "keyline");
    if (keyline.empty()) return {};
    // The width stands before the comma and the colour after it. Without a comma the colour is
    // empty, and colourOf throws.
    return {colourOf(keyline.AfterFirst(',')), numberOf(keyline.BeforeFirst(','))};
}

OvText makeText(const TextKind& kind, const OvRect& rect, const Options& options, bool isOnCover) {
    const TextStyleDef style("custom", "Custom", kind.face, kind.size, 0, kind.alignment, false,
                             kind.italic ? TextStyleDef::italicFlag : 0,
                             colourOf(optionOf(options, "ink", usualInk)));
    constexpr double nearerToRule = 3.5;  // which stands above, where a second line doesn't meet it
    OvText text;
    text.setRect({rect.x, rect.y - (isOnCover ? nearerToRule : 0), rect.w, rect.h});
    // A kind with a styleId leaves the style above unused, and with it the ink; only a custom
    // style carries that.
    if (kind.styleId) {
        text.setTextStyle(std::make_shared<TextStyleId>(kind.styleId));
    } else {
        text.setTextStyle(std::make_shared<TextStyleCustom>(style));
    }
    text.setTextAlignment(kind.alignment);
    text.setDefaultText(kind.prompt);
    // Only kinds that bring words of their own heed "says". They become decoration, while the
    // others start empty as placeholders that show the prompt.
    text.setText(*kind.words ? optionOf(options, "says", wxString::FromUTF8(kind.words)) : wxString());
    if (*kind.words) {
        text.setTag(decorationTag, text.getText());
    } else {
        text.setPlaceholder(true);
    }
    return text;
}

/// "NAME,ACROSS,DOWN,WIDTH,DEGREES": its middle lies so many percent across and down the photos.
std::unique_ptr<OvPicture> makeDecoration(const wxString& description, const OvRect& photos,
                                          const OvDoc& project) {
    const auto fields = splitText(description, ",");
    if (fields.size() != 5) throw Ov::TextException("\"put\" takes a name and four numbers");
    auto picture = pictureOf("pkg://Embellishments/" + fields[0] + ".png", project);
    const double width = numberOf(fields[3]);
    // Read before resizeTo changes the rectangle: the height follows from the picture's own
    // proportions.
    const double height = width * picture->getRect().h / picture->getRect().w;
    // The percentages give the middle, hence the halves. With photos at x = 20 and 200 wide, 50
    // percent across and a width of 30 give 20 + 100 - 15 = 105 as the left edge. Values below 0
    // or above 100 put it outside the photos.
    picture->resizeTo({photos.x + photos.w * numberOf(fields[1]) / 100 - width / 2,
                       photos.y + photos.h * numberOf(fields[2]) / 100 - height / 2, width, height});
    picture->setFineRotation(numberOf(fields[4]));
    picture->setTag(decorationTag, "1");
    return picture;
}

/// A short line in the colour of the texts, or nearly.
std::unique_ptr<OvPicture> makeRule(const OvRect& room, const Options& options, const OvDoc& project) {
    const OvColour ink = colourOf(optionOf(options, "ink", usualInk));
    // The three channels together are compared with a middle grey. The usual ink, 2b2b2b, adds up
    // to 3 × 43 = 129, which is less than 384, so it gets the dark line.
    const bool isLight = ink.r + ink.g + ink.b > 3 * 128;
    const wxString name = isLight ? "line-light" : "line-dark";
    auto line = pictureOf("pkg://Embellishments/" + name + ".png", project);
    constexpr double width = 40;
    const double height = width * line->getRect().h / line->getRect().w;
    line->resizeTo({room.x + (room.w - width) / 2, room.y + (room.h - height) / 2, width, height});
    line->setTag(decorationTag, "1");
    return line;
}

/// Cut to its room, and below all photos and texts.
void layUnder(OvPage& page, const wxString& name, const OvRect& room, double degrees, const OvDoc& project) {
    const auto paper = pictureOf("pkg://Embellishments/" + name + ".png", project);
    paper->fillRectTrimmed(room, true);
    paper->setFineRotation(degrees);
    paper->setTag(decorationTag, "1");
    // Each call goes below what earlier calls have laid, but above a background. Whoever calls
    // this more than once therefore starts with the uppermost.
    page.insertObject(page.hasBackground() ? 1 : 0, *paper);
}

OvRect united(const OvRect& a, const OvRect& b) {
    const double x = std::min(a.x, b.x);
    const double y = std::min(a.y, b.y);
    return {x, y, std::max(a.x + a.w, b.x + b.w) - x, std::max(a.y + a.h, b.y + b.h) - y};
}

}  // namespace

OvColour colourOf(const wxString& text) {
    // Six digits without a leading "#", which would begin a comment in a ".layouts" file anyway.
    if (text.length() != 6) throw Ov::TextException("\"" + text + "\" is no colour");
    const auto bytes = hexToBytes(text, 0, 3);
    return {bytes[0], bytes[1], bytes[2]};
}

OvPage makePage(const Design& design, const OvDoc& project, int index) {
    const auto area = PageArea::of(project, index);
    OvPage page;
    if (const wxString name = optionOf(design.options, "background"); !name.empty()) {
        const auto background = pictureOf("pkg://Backgrounds/" + name + ".jpg", project);
        background->fitToRect(area.bleed);
        page.addObject(*background);
    }

    // Stays empty until the first photo place, so that no rectangle at 0, 0 stretches the union.
    std::optional<OvRect> photos;
    std::optional<OvRect> panel;
    std::vector<OvRect> lines;
    for (const auto& [name, rect] : arrange(design, area)) {
        if (name == "panel") {
            // Held back, like the lines, until the other objects are sorted. If arrange gives
            // several panels, the last one counts.
            panel = rect;
            continue;
        }
        if (name == "rule") {
            page.addObject(*makeRule(rect, design.options, project));
            continue;
        }
        if (const TextKind* kind = findTextKind(name)) {
            page.addObject(makeText(*kind, rect, design.options, index == 0));
            // The 2.5 is the lineAbove of arrange.cpp, by which divideColumns moves such texts
            // down. The two have to change together, or the lines no longer begin where the photos
            // beside them do.
            if (kind->hasLine) lines.emplace_back(rect.x, rect.y - 2.5, rect.w, 0.5);
            continue;
        }
        PageObjects::PicturePlaceHolder place(rect);
        place.setFrameType(frameOf(design.options));
        place.resizeTo(rect);
        page.addObject(place);
        // For the first place value_or unites the rectangle with itself. The result is what the
        // decorations and the mat are measured by.
        photos = united(photos.value_or(rect), rect);
    }
    // The code below dereferences photos and relies on this check.
    if (!photos) throw Ov::TextException("without a photo place no filter would show it");

    // Goes through all entries instead of asking optionOf, which would give only the last "put".
    // Those set for all lines come first.
    for (const auto& [name, value] : design.options) {
        if (name == "put") page.addObject(*makeDecoration(value, *photos, project));
    }
    // Must come before layUnder, which inserts by index: sorting afterwards could undo that order.
    page.sortByItemKind();
    // From here on each thing lands below the one before: lines, then the panel, then the mat,
    // which ends directly above the background.
    for (const OvRect& line : lines) layUnder(page, "line-copper", line, 0, project);
    if (panel) layUnder(page, optionOf(design.options, "panel").BeforeFirst(','), *panel, 0, project);
    if (const wxString mat = optionOf(design.options, "mat"); !mat.empty()) {
        const auto fields = splitText(mat, ",");
        if (fields.size() != 3) throw Ov::TextException("\"mat\" takes a name and two numbers");
        const double edge = numberOf(fields[1]);
        // Photos 60 high with an edge of 10 need 80, but on a page 210 high the mat gets at least
        // 0.45 × 210 = 94.5. It then starts (60 - 94.5) / 2 = -17.25 from their top, so they stay
        // in its middle.
        const double height = std::max(photos->h + 2 * edge, leastMat * area.page.h);
        layUnder(page, fields[0],
                 {photos->x - edge, photos->y + (photos->h - height) / 2, photos->w + 2 * edge, height},
                 numberOf(fields[2]), project);
    }
    return page;
}

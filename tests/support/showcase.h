// A page with everything that pictures and texts can look like, for looking at.
#pragma once

#include "engine/media/store.h"
#include "engine/model/doctypes/base.h"
#include "engine/model/document/currentdocument.h"
#include "engine/model/document/ovdoc.h"
#include "engine/model/objects/ovpicture.h"
#include "engine/model/objects/ovtext.h"
#include "engine/model/objects/pictureplaceholder.h"
#include "engine/text/textstylecustom.h"

namespace Ov::samples {

/// Twelve photos in rows: framed with a line and with frames of the installed packages, turned, cropped,
/// translucent and with effects.
inline void placeShowcase(OvPage& page, const std::vector<wxString>& photos) {
    // Cells count from 0, row by row. Cell 6 is in column 2 of row 1, so its box begins at 2 * 69
    // + 4 = 142 and 52 + 4 = 56, and is 59 wide and 38 high. What is left of the cell keeps
    // neighbours apart.
    constexpr int columns = 4;
    constexpr double cellWidth = 69, cellHeight = 52;
    // Index 0 is the line; the frames of the packages follow, as many as the store has.
    std::vector<FrameType> frames{FrameType(OvColour(40, 60, 120), 1)};
    for (const auto& item : Media::Store::instance().getFrameItems())
        frames.emplace_back(item->reference().location);

    const auto place = [&](int cell, auto change) {
        // Photos repeat when there are fewer than cells: of five, cell 7 shows the one at index 2.
        // There must be at least one, as a remainder by 0 is undefined.
        OvPicture picture(photos[size_t(cell) % photos.size()], 10.0, false);
        const OvRect box(cell % columns * cellWidth + 4, cell / columns * cellHeight + 4, cellWidth - 10,
                         cellHeight - 14);
        picture.fillRect(box);
        picture.fillRectTrimmed(box, true);
        change(picture);
        page.addObject(picture);
    };
    // Without frames from packages, indices 1 and 2 both fall back to the line; with a single one,
    // index 2 gives that one again.
    const auto frame = [&](size_t index) { return frames[std::min(index, frames.size() - 1)]; };
    place(0, [](OvPicture& picture) { picture.setText("Plain"); });
    place(1, [&](OvPicture& picture) {
        picture.applyFrameType(frames[0], false);
        picture.setText("Keyline");
    });
    place(2, [&](OvPicture& picture) { picture.applyFrameType(frame(1), false); });
    place(3, [&](OvPicture& picture) { picture.applyFrameType(frame(2), false); });
    place(4, [&](OvPicture& picture) {
        picture.applyFrameType(frames[0], false);
        picture.setFineRotation(10);
        picture.setText("Turned by 10 degrees");
    });
    place(5, [&](OvPicture& picture) {
        picture.applyFrameType(frame(1), false);
        picture.setFineRotation(-15);
    });
    place(6, [&](OvPicture& picture) {
        picture.applyFrameType(frame(2), false);
        picture.setQuarterRotation(90);
    });
    place(7, [](OvPicture& picture) { picture.imageEffects.opacity = 100; });
    place(8, [](OvPicture& picture) { picture.imageEffects.greyIndex = 2; });
    place(9, [](OvPicture& picture) { picture.imageEffects.hue = 90; });
    place(10, [](OvPicture& picture) { picture.setAutoColourCorrection(true); });

    // The last cell, 11, gets a place without a photo, at 211 and 108 by the same sums as in
    // place().
    PageObjects::PicturePlaceHolder slot(
        {3 * cellWidth + 4, 2 * cellHeight + 4, cellWidth - 10, cellHeight - 14});
    slot.setFrameType(frames[0]);
    page.addObject(slot);
}

/// Texts in each alignment, size and weight; the long one breaks into lines.
inline void placeTexts(OvPage& page, double width) {
    // Each text moves the next one down by 2.2 times its size: those of size 8 begin at 5, 22.6
    // and 40.2, the first of size 12 at 57.8 and the first of size 24 at 137.
    double top = 5;
    for (const double size : {8.0, 12.0, 24.0}) {
        for (const TextAlignment alignment :
             {TextAlignment::left, TextAlignment::centre, TextAlignment::right}) {
            OvText text;
            text.setRect({5, top, width - 10, 10});
            text.setText(
                wxString::FromUTF8("In the morning we climbed the hill behind the village, from where one "
                                   "sees the sea, and ate what the baker had given us: bread, olives and two "
                                   "\u201cpast\u00e9is\u201d.\nThen it rained."));
            text.setTextAlignment(alignment);
            // Size 8 is regular Arial, 12 is bold Arial and 24 is regular Times New Roman.
            text.setTextStyle(std::make_shared<TextStyleCustom>(TextStyleDef(
                "", "", size > 12 ? "Times New Roman" : "Arial", size, size == 12 ? "Bold" : "Regular",
                size > 12, false, OvColour(30, 30, 90), 0, alignment, true)));
            page.addObject(text);
            top += size * 2.2;
        }
    }
}

/// A book of these two pages, with a photo around its spine.
inline std::unique_ptr<OvDoc> makeShowcase(const std::vector<wxString>& photos) {
    auto project = DocType::Base::docType("Photobook", PageFormat(), PhotoSortOrder::none)->createDocument();
    const WorkingDocument working(*project);
    project->setTitle("Showcase");
    project->coverColour = OvColour(200, 220, 180);
    OvPicture cover(photos.front(), 10, false);
    // Reaches from 200 left of the page's origin to 100 right of it, so that it lies on both sides
    // of the spine.
    cover.fillRectTrimmed({-200, 30, 300, 120}, true);
    project->getPage(0).insertObjectAtBottom(cover);
    while (project->getNrPages() < 2) project->appendEmptyPage();
    placeShowcase(project->getPage(1), photos);
    placeTexts(project->getPage(2), project->getMarginRect(2, 0).w);
    return project;
}

}  // namespace Ov::samples

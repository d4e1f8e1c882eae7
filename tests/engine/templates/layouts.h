/*
 * Builds the pages, templates, stickers and texts that tests need from a few numbers. The makers
 * return new objects by value, so a test may change them freely, while the lookup by name hands
 * back a reference into the page it searched.
 */
#pragma once

#include "engine/editing/editedbook.h"
#include "engine/model/objects/pictureplaceholder.h"
#include "engine/templates/doc.h"

/// A template of an A4 landscape book with these places.
inline Ov::Template::Doc makeTemplate(const std::vector<OvRect>& places) {
    const auto book = makeBook(1);
    Ov::Template::Doc doc;
    doc.docTypeName = "Photobook";
    doc.area = Ov::PageArea::of(*book, 1);
    for (const OvRect& place : places) doc.page.addObject(Ov::PageObjects::PicturePlaceHolder(place));
    return doc;
}

/// Photos "a", "b" and so on of these proportions, the first one on top.
inline OvPage makePhotoPage(const std::vector<double>& proportions) {
    OvPage page;
    // Each photo is 60 high, so a proportion of 1.5 makes it 90 wide.
    for (size_t i = 0; i < proportions.size(); ++i)
        page.insertObjectAtBottom(makePhoto(wxString(char('a' + i)), {0, 0, 60 * proportions[i], 60}));
    return page;
}

/// A sticker.
inline OvPicture makeBubble(const OvRect& rect) {
    OvPicture bubble("pkg://Embellishments/bubble.png", rect, false);
    bubble.setRect(rect);
    bubble.setEmbellishment(true);
    return bubble;
}

inline OvText makeColoured(OvText text, const OvColour& colour) {
    TextStyleDef style = text.getTextStyle().getStyle();
    style.colour = colour;
    text.setTextStyle(std::make_shared<Ov::TextStyleCustom>(style));
    return text;
}

// The page must outlive the result. Of several objects with this name the first in page order is
// returned, and without any it throws std::out_of_range.
inline const OvPageObject& named(const OvPage& page, const wxString& name) {
    for (const OvPageObject& object : page.objects()) {
        if (nameOf(object) == name) return object;
    }
    throw std::out_of_range(name.ToStdString());
}

// Sort lists written as text: "ab|1c|_" is a page with the photos a and b, one with a text and a photo, and
// an empty one. "#" is a diary's week, "?" a placeholder, "+" a sticker, "=" a paper from a content package
// as the background, and photos in capital letters are backgrounds. In descriptions "*" ends a page that is
// marked.
#pragma once

#include "engine/autolayout/sortdoc.h"
#include "engine/model/calendar/weekperpage.h"
#include "engine/model/objects/ovtext.h"
#include "engine/model/objects/pictureplaceholder.h"
#include "engine/model/testbook.h"

inline std::unique_ptr<OvPageObject> objectFor(char sign) {
    if (sign == '#') return std::make_unique<Ov::PageObjects::Diary::WeekPerPage>();
    if (sign == '?') return std::make_unique<Ov::PageObjects::PicturePlaceHolder>(OvRect(5, 5, 60, 40));
    if (std::isdigit(sign)) return makeText(sign).clone();
    if (sign == '=' || std::isupper(sign)) {
        const wxString name = wxString(sign).Lower();
        OvPicture background(sign == '=' ? "pkg://Papers/=.jpg" : "file:///photos/" + name + ".jpg",
                             {30, 40, 90, 60}, false);
        background.setBackground(true);
        return background.clone();
    }
    if (sign == '+') {
        OvPicture sticker("pkg://Stickers/+.jpg", {30, 40, 20, 20}, false);
        sticker.setEmbellishment(true);
        return sticker.clone();
    }
    return makePhoto(sign, {30, 40, 90, 60}).clone();
}

/// Those with the signs in `locked` can't be moved.
inline SortDoc listOf(const std::string& text, const std::string& locked = "") {
    SortDoc::PageItemList items;
    SortDoc::Positions breaks;
    for (char sign : text) {
        const Ov::Sort::Place place{int(breaks.size()) + 1, 100 - int(items.size()), int(items.size())};
        if (sign == '|') {
            breaks.insert(int(items.size()));
        } else {
            const auto object = sign == '_' ? nullptr : objectFor(sign);
            if (object) object->lockMove = locked.find(sign) != std::string::npos;
            items.push_back(object ? *SortDoc::PageItem::create(*object, place) : SortDoc::PageItem());
        }
    }
    return {items, breaks};
}

inline SortDoc::PageItemList newItems(const std::string& text) {
    OvPage page;
    for (char sign : text) page.addObject(*objectFor(sign));
    return Ov::Sort::makeInsertedItems(page);
}

inline std::string describe(const SortDoc& list) {
    using Kind = SortDoc::PageItem::Kind;
    wxString text;
    for (const SortDoc::Range& page : list.getPageRanges()) {
        bool marked = false;
        for (int i = page.start; i < page.end; ++i) {
            const SortDoc::PageItem& item = list.getItem(i);
            marked |= item.changed;
            const wxString sign = item.isEmptyPage()                    ? wxString("_")
                                  : item.getKind() == Kind::diaryWeek   ? wxString("#")
                                  : item.getKind() == Kind::placeholder ? wxString("?")
                                                                        : nameOf(*item.getPageObject());
            text += item.isBackground() ? sign.Upper() : sign;
        }
        if (marked) text += '*';
        if (list.isBreak(page.end)) text += '|';
    }
    return text.ToStdString();
}

// The books of the random users, full of small photos, and what can be seen of these.
#pragma once

#include <algorithm>
#include <set>

#include "engine/model/document/currentdocument.h"
#include "engine/model/document/gutter.h"
#include "engine/model/document/onpage.h"
#include "engine/model/document/shownpages.h"
#include "engine/model/objects/exactclass.h"
#include "engine/model/objects/spanned.h"
#include "engine/values/rects.h"
#include "support/sampleprojects.h"

namespace Ov {

/// Small files of all the proportions that photos come in.
class Album {
public:
    Album() : m_folder(wxFileName::CreateTempFileName("")) {
        wxRemoveFile(m_folder);
        wxMkdir(m_folder);
        constexpr std::pair<int, int> sizes[] = {{96, 64},  {64, 96}, {80, 60},
                                                 {180, 60}, {60, 60}, {60, 130}};
        for (const auto& [width, height] : sizes)
            m_kinds.push_back(photos::makeJpeg({.width = width, .height = height}));
    }
    ~Album() { wxFileName::Rmdir(m_folder, wxPATH_RMDIR_RECURSIVE); }

    static constexpr int panorama = 3;
    OvPicture makePhoto(int kind, const OvRect& rect = {0, 0, 60, 40}) {
        OvPicture photo(addFile(kind), rect.w, false);
        photo.setCanBePlaceholder(true);
        photo.fitInside(rect);
        return photo;
    }
    int countKinds() const { return int(m_kinds.size()); }
    wxString getFolder() const { return m_folder; }

private:
    wxString addFile(int kind) {
        const wxString path = wxString::Format("%s/%04d.jpg", m_folder, ++m_count);
        photos::save(path, m_kinds[size_t(kind)]);
        return "file://" + path;
    }

    const wxString m_folder;
    std::vector<std::vector<uint8_t>> m_kinds;
    int m_count = 0;
};

inline bool isPhoto(const OvPageObject& object) {
    return isExactly<OvPicture>(object) && object.isUserPhoto();
}
inline bool isLocked(const OvPageObject& object) {
    return object.lockMove;
}
/// Backgrounds, too.
inline bool isOfUser(const OvPageObject& object) {
    const auto* picture = asExactly<const OvPicture>(object);
    return picture && picture->getImageReference().isFile();
}

/// By their names. One over two pages counts once.
inline std::multiset<wxString> photosIn(const OvDoc& book) {
    std::multiset<wxString> names;
    for (const OvPage& page : book.getPages()) {
        for (const OvPageObject& object : page.objects()) {
            if (isOfUser(object) && object.getSpan().direction != SpanRecord::left)
                names.insert(nameOf(object));
        }
    }
    return names;
}

inline bool isOnPage(const OvDoc& document, int page, const Point& point) {
    if (isCoverHalf(document, page) && isInside(getVisibleArea(document, -1), point)) return true;
    return isInside(getVisibleArea(document, page), point);
}
/// Empty places, too: a photo may come there at any time.
inline bool covers(const OvPageObject& object, const Point& point) {
    const bool isPlace =
        object.isPlaceholder() && !object.isText() && !isCalendarSlot(object.getObjectType());
    return (isOfUser(object) || isPlace) && !object.isEmbellishment() &&
           isInside(object.getRect(), object.toLocalPoint(point));
}
/// The part of the photo that lies on the page, with no other one above it unless they don't count.
inline double seenPart(const OvDoc& document, int page, int index, bool othersCount = true) {
    const OvPage& objects = document.getPage(page);
    const OvPageObject& photo = *objects.getObject(index);
    const OvRect rect = photo.getRect();
    const int steps = photo.isBackground() ? 50 : 12;  // often no more than a margin is left of one
    int seen = 0;
    for (int i = 0; i < steps * steps; ++i) {
        const Point local{rect.x + (i % steps + 0.5) / steps * rect.w,
                          rect.y + (i / steps + 0.5) / steps * rect.h};
        const Point point = rotatePoint(local, photo.getRotation(), centreOf(rect));
        bool isSeen = isOnPage(document, page, point);
        for (int above = index + 1; othersCount && above < objects.getObjectCount(); ++above)
            isSeen = isSeen && !covers(*objects.getObject(above), point);
        seen += isSeen;
    }
    return double(seen) / (steps * steps);
}
/// What fills the page as its background may be covered, but not wholly, unless the user has put it under a
/// photo over both pages: no layout moves that away. A photo hangs over the edge as far as the user has laid
/// the place that it takes; what others leave of it counts on the page.
inline std::set<wxString> findHidden(const OvDoc& document, int page) {
    std::set<wxString> hidden;
    for (int i = 0; i < document.getPage(page).getObjectCount(); ++i) {
        const OvPageObject& object = *document.getPage(page).getObject(i);
        if (!isOfUser(object) || object.isEmbellishment()) continue;
        if (object.isBackground() && document.getPage(page).hasSpannedObject()) continue;
        double seen = seenPart(document, page, i);
        if (isSpanned(object))
            seen +=
                seenPart(document, object.getSpan().getNeighbourPage(page), object.getSpan().pointsToIndex);
        const double leastSeen = object.isBackground() ? 0.01 : isSpanned(object) ? 0.05 : 0.2;
        const double onPage = isSpanned(object) ? 1 : seenPart(document, page, i, false);
        if (onPage < leastSeen || seen < leastSeen * onPage) hidden.insert(nameOf(object));
    }
    return hidden;
}

/// Photos are shared out over the pages, with a panorama over every third spread.
inline std::shared_ptr<OvDoc> makeFilledBook(const wxString& typeName, int orientation, Album& album) {
    std::shared_ptr<OvDoc> book =
        samples::makeProduct(typeName, PageFormat(orientation, 2))->createDocument();
    const WorkingDocument working(*book);
    while (book->getDocType().canAddPages() && book->getNrPages() < 12) book->appendEmptyPage();
    if (book->getDocType().isCoverWrapAround()) {
        book->getPage(0).addObject(album.makePhoto(0, {20, 30, 100, 70}));
        book->getPage(0).addObject(album.makePhoto(Album::panorama, {-100, 90, 200, 70}));
    }
    for (int page = std::min(1, book->getNrPages()); page <= book->getNrPages(); ++page) {
        const bool hasPanorama =
            book->getDocType().canSpanPages() && page % 6 == 2 && facingPage(*book, page) > page;
        if (hasPanorama) {
            book->getPage(page).insertObjectAtBottom(album.makePhoto(Album::panorama));
            book->spanObject(page, 0, true, false);
            book->getPage(page).placeSpannedPair(0, page, page % 4 == 0);
        }
        for (int i = page % 4; i > 0; --i)
            book->getPage(page).addObject(
                album.makePhoto((page + i) % 3, {10.0 + 40 * i, 10.0 + 30 * i, 60, 40}));
    }
    return book;
}

}  // namespace Ov

// Styles for whole books, and filling a new book in one.
#include "engine/templates/quickbook.h"

#include <map>
#include <numeric>
#include <set>
#include <span>

#include "engine/model/doctypes/base.h"
#include "engine/model/doctypes/filledpages.h"
#include "engine/model/doctypes/photofolderlist.h"
#include "engine/model/doctypes/photoplaces.h"
#include "engine/model/document/captionalignment.h"
#include "engine/model/document/captionroom.h"
#include "engine/model/document/currentdocument.h"
#include "engine/model/document/ovdoc.h"
#include "engine/model/document/pagenumber.h"
#include "engine/model/document/shownpages.h"
#include "engine/model/objects/objectroom.h"
#include "engine/model/objects/ovpicture.h"
#include "engine/model/objects/ovtext.h"
#include "engine/model/objects/textink.h"
#include "engine/model/page/photoplace.h"
#include "engine/model/progress.h"
#include "engine/settings/translate.h"
#include "engine/templates/pageink.h"
#include "engine/templates/photochoice.h"
#include "engine/text/builtinstyles.h"
#include "engine/text/textstyleid.h"
#include "engine/work/parallel.h"

using namespace Ov;
using Template::Doc;

namespace {

using Files = std::span<const wxString>;

int placesOf(const Doc& doc) {
    return doc.page.countPhotoSlots(true);
}

Template::Docs innerPagesOf(const Media::StreamQuickBookItem& item, const OvDoc& project) {
    Template::Docs docs;
    for (int page = 1; page <= project.getNrPages(); ++page) {
        Doc doc = Template::templateOfPage(item, project, page);
        if (project.isLeftPage(page)) doc.mirror();
        docs.push_back(std::make_shared<const Doc>(std::move(doc)));
    }
    return docs;
}

/// The layout, in the area, with these photos in its places. Sample pictures stay what they are.
OvPage filled(Doc layout, Files files, const PageArea& area, const PageFormat& format) {
    OvPage photos;
    for (const wxString& file : files) {
        const OvPicture photo("file://" + file, format);
        if (photo.isSizeKnown()) photos.insertObjectAtBottom(photo);
    }
    for (OvPageObject& object : layout.page.objects()) {
        if (auto* sample = dynamic_cast<OvPicture*>(&object)) {
            sample->setCanBePlaceholder(false);
            sample->setPlaceholder(false);
        }
    }
    OvPage page = layout.applyToPage(photos, area);
    page.setNeedsLayout(false);
    return page;
}

/// The place takes the proportions of its photo, and the words below it the rest: they stay as near to the
/// photo, or in the middle of what one at the edges leaves.
void suitCoverTo(const OvPicture::PixelSize& photo, Doc& layout, OvPageObject& place) {
    const OvRect room = roomOf(place);
    const OvRect part = Template::partFor(photo, room, room.y < layout.area.page.y);
    giveRoom(place, part);
    for (OvPageObject& object : layout.page.objects()) {
        const OvRect rect = object.getRect();
        if (!object.isBackground() && rect.y >= room.y + room.h)
            object.setRect({rect.x, rect.y - (room.h - part.h) / 2, rect.w, rect.h});
    }
}

/// The photo for the cover's place. Of equals it is the last that the book shows, so that the first page
/// doesn't repeat it.
Files choosePhotoForCover(Doc& layout, const PhotoFolderList& photos, size_t shown) {
    const auto objects = layout.page.objects();
    const auto place = std::ranges::find_if(
        objects, [](const OvPageObject& object) { return isPhotoOrPlace(object) && object.isPlaceholder(); });
    if (shown == 0 || place == objects.end()) return {};
    std::vector<OvPicture::PixelSize> sizes;
    for (size_t i = shown; i-- > 0;)
        sizes.push_back({double(photos.widths[i]), photos.widths[i] / photos.proportions[i]});
    const size_t best = Template::choosePhotoFor(roomOf(*place), sizes);
    suitCoverTo(sizes[best], layout, *place);
    return Files(photos.files).subspan(sizes.size() - 1 - best, 1);
}

/// The style's cover beneath what the maker prints on the document's. Behind the window of a ready-made one
/// it would be cut anywhere.
OvPage styledCover(const OvDoc& style, const OvDoc& document, const PhotoFolderList& photos, size_t shown) {
    if (findPageWindow(document, 0)) return document.getPage(0);
    const DocType::Base& product = document.getDocType();
    OvPage cover;
    const int first = std::max(product.getFirstPageNumber(), style.getDocType().getFirstPageNumber());
    for (int half = 0; half >= first && product.hasCover(); --half) {
        Doc layout;
        layout.area = PageArea::of(style, half);
        const OvPage source = style.getPageCopy(half);
        for (const OvPageObject& object : source.objects()) {
            if (!object.isProductStamp()) layout.page.addObject(object);
        }
        const Files photo = half == 0 ? choosePhotoForCover(layout, photos, shown) : Files();
        OvPage own = filled(layout, photo, PageArea::of(document, half), product.getPageFormat());
        for (OvPageObject& object : own.objects()) {
            if (object.isPicture()) object.clearText();  // its file's name
            alignComingWords(object, document.getSafeRect(half));
        }
        cover.addObjectsOf(own);
    }
    cover.addObjectsOf(document.getPage(0));
    cover.sortByItemKind();
    return cover;
}

/// How many places each page gets: those of the layouts in turn. With fewer photos than places the fullest
/// pages get sparser, so that none stays empty as long as there are photos.
std::vector<int> planPlaces(const Template::Docs& layouts, int pages, int photos) {
    std::set<int> onOffer;
    for (const auto& layout : layouts) onOffer.insert(placesOf(*layout));
    onOffer.erase(0);
    std::vector<int> places;
    for (int i = 0; i < pages; ++i) places.push_back(placesOf(*layouts[i % layouts.size()]));
    int surplus = std::accumulate(places.begin(), places.end(), 0) - photos;
    while (photos > 0 && surplus > 0) {
        int* fullest = nullptr;
        int fewer = 0;
        for (int& count : places) {
            const auto next = onOffer.lower_bound(count);
            if (next == onOffer.begin() || (fullest && count <= *fullest)) continue;
            if (count - *std::prev(next) > surplus) continue;
            fullest = &count;
            fewer = *std::prev(next);
        }
        if (!fullest) break;
        surplus -= *fullest - fewer;
        *fullest = fewer;
    }
    return places;
}

/// For each page a layout with so many places; those with the same number take turns.
Template::Docs chooseLayouts(const Template::Docs& layouts, const std::vector<int>& places) {
    std::map<int, Template::Docs> byPlaces;
    for (const auto& layout : layouts) byPlaces[placesOf(*layout)].push_back(layout);
    std::map<int, size_t> used;
    Template::Docs chosen;
    for (const int count : places) {
        const Template::Docs& alike = byPlaces[count];
        chosen.push_back(alike[used[count]++ % alike.size()]);
    }
    return chosen;
}

/// Each layout with the photos that its places take, in their order.
void appendFilledPages(PageList& pages, const Template::Docs& layouts, Files files, OvDoc& document) {
    const int first = static_cast<int>(pages.getPageCount());
    std::vector<Files> shares;
    for (const auto& layout : layouts) {
        shares.push_back(files.first(std::min<size_t>(files.size(), placesOf(*layout))));
        files = files.subspan(shares.back().size());
        pages.push_back(OvPage());
    }
    runWithProgress(translate("Adding photos"), [&](Progress& progress) {
        progress.setRange(static_cast<int>(shares.size()));
        forEachParallel(shares.size(), [&](size_t i) {
            const WorkingDocument working(document);
            const int index = first + static_cast<int>(i);
            Doc layout = *layouts[i];
            if (document.isLeftPage(index)) layout.mirror();
            const PageArea area = PageArea::of(document, index);
            pages.at(index) = filled(layout, shares[i], area, document.getDocType().getPageFormat());
            bringCaptionsInside(pages.at(index), area.safe);
            progress.step();
        });
    });
}

/// They are no words of a page, but stand on the paper of the style, too.
void inkPageNumbers(OvDoc& document, const OvPageObject& paper) {
    OvPage page;
    page.replaceBackground(paper, 1);
    OvText number;
    number.setRect(document.getSafeRect(1));
    number.setTextStyle(std::make_shared<TextStyleId>("pageNumber"));
    const int index = page.addObject(number);
    inkWords(page, document, 1);
    PageObjects::PageNumber numbering = document.getDocType().getPageNumbering();
    numbering.textStyle.colour = getDrawnText(*page.getObject(index)).style.colour;
    document.getDocType().setPageNumbering(numbering);
}

/// A product that writes in letters of its own takes only their colours. Who made the style picked them, not
/// the user.
StyleSheet stylesFor(const DocType::Base& product, StyleSheet styles) {
    for (const auto& [id, style] : styles.styles()) styles.getStyle(id).isColourPicked = false;
    const StyleSheet usual(product);
    for (const BuiltInStyle& own : builtInStyles(product.getOwnTextStyles())) {
        const TextStyleDef* lent = styles.find(own.id);
        TextStyleDef written = *usual.find(own.id);
        if (lent) written.colour = lent->colour;
        styles.getStyle(own.id) = written;
    }
    return styles;
}

}  // namespace

std::shared_ptr<const QuickBook> QuickBook::of(const Media::StreamQuickBookItem& item) {
    return item.madeOnce<QuickBook>([&item] {
        const auto project = Template::readProject(item);
        return project ? std::make_shared<const QuickBook>(item, project) : nullptr;
    });
}

bool QuickBook::isForDocType(const Media::StreamQuickBookItem& item, const DocType::Base& product) {
    return product.getQuickBookTypes().contains(item.docTypeName());
}

QuickBook::QuickBook(const Media::StreamQuickBookItem& item, std::shared_ptr<const OvDoc> project)
    : reference(item.reference().location),
      packageTitle(item.info().packageTitle.empty() ? item.reference().package : item.info().packageTitle),
      enableBestTemplateFit(item.enableBestTemplateFit),
      skipAutoFill(item.skipAutoFill),
      m_docTypeName(item.docTypeName()),
      m_project(std::move(project)),
      m_templates(innerPagesOf(item, *m_project)) {}

int QuickBook::getMaxPhotosPerPage() const {
    int most = 0;
    for (const auto& doc : m_templates) most = std::max(most, placesOf(*doc));
    return most;
}

int QuickBook::getPageCountFor(const DocType::Base& product, int photos) const {
    return photos > 0 ? DocType::limitToPhotos(getPageCount(), photos, product)
                      : std::max(getPageCount(), DocType::getLeastPages(product));
}

int QuickBook::countPagesForPhotos(int photos) const {
    int places = 0;
    for (const auto& doc : m_templates) places += placesOf(*doc);
    if (places == 0) return 0;
    int leading = 0;
    for (int left = photos % places; left > 0; ++leading) left -= placesOf(*m_templates[leading]);
    return photos / places * getPageCount() + leading;
}

std::vector<int> QuickBook::planPages(const DocType::Base& product, int photos) const {
    const int coverPages = DocType::countCoverPages(product);
    const int needed = std::max(countPagesForPhotos(photos) + coverPages, getPageCountFor(product, photos));
    const int most = product.getMaxPageCount();
    const int count = DocType::roundUpToSheets(most < 0 ? needed : std::min(needed, most), product);
    return planPlaces(m_templates, count - coverPages, photos);
}

bool QuickBook::lendsOnlyItsLook(const DocType::Base& product) const {
    return m_docTypeName != product.getTypeName() && Template::hasOwnTemplates(product);
}

const OvPageObject* QuickBook::getBackground() const {
    const bool hasOne = !m_templates.empty() && m_project->getPage(1).hasBackground();
    return hasOne ? m_project->getPage(1).getObject(0) : nullptr;
}

FrameType QuickBook::getFrameType() const {
    for (const auto& doc : m_templates) {
        if (const FrameType frame = doc->page.getFirstFrameType(); frame.style != FrameType::none)
            return frame;
    }
    return {};
}

const StyleSheet& QuickBook::getStyleSheet() const {
    return m_project->getStyleSheet();
}

bool QuickBook::autoFill(const std::vector<wxString>& folders, const Question& proceed, int room) const {
    const auto document = currentDocument();
    if (!document) return false;
    const DocType::Base& product = document->getDocType();
    const PhotoFolderList photos(folders, product.getPhotoSortOrder());
    const bool fillsPages = !m_templates.empty() && (!leavesPagesToLayout(product) || folders.empty());

    PageList pages = document->getPages();
    const int photoCount = static_cast<int>(photos.files.size());
    if (fillsPages) {
        const std::vector<int> places = planPages(product, photoCount);
        room = std::accumulate(places.begin(), places.end(), 0);
        if (photoCount > room && !proceed(DocType::askToLeaveOut(photoCount - room))) return false;
        pages.clear();
        for (int page = 0; page <= DocType::countCoverPages(product); ++page) pages.push_back(OvPage());
        appendFilledPages(pages, chooseLayouts(m_templates, places), photos.files, *document);
    }
    pages.at(0) = styledCover(*m_project, *document, photos, std::min(room, photoCount));

    document->coverColour = m_project->coverColour;
    document->getStyleSheet() = stylesFor(product, m_project->getStyleSheet());
    static_cast<BookLocks&>(*document) = *m_project;
    document->quickbookFullPath = reference;
    document->setPages(pages, false);
    document->checkSpineAndMargins();
    if (const OvPageObject* paper = getBackground()) inkPageNumbers(*document, *paper);
    document->setModified(true);
    if (fillsPages) photos.reportLeftOut();
    return true;
}

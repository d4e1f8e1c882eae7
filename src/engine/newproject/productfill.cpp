// Filling a new project with the style and the folders that the user chose on the start tab.
#include "engine/autolayout/albumcard.h"
#include "engine/core/messagetext.h"
#include "engine/editing/pagerules.h"
#include "engine/media/photofolder.h"
#include "engine/model/doctypes/base.h"
#include "engine/model/doctypes/photofolderlist.h"
#include "engine/model/doctypes/photoplaces.h"
#include "engine/model/document/currentdocument.h"
#include "engine/model/document/ovdoc.h"
#include "engine/model/document/photolookup.h"
#include "engine/model/objects/ovpicture.h"
#include "engine/newproject/covertitle.h"
#include "engine/newproject/pageestimates.h"
#include "engine/newproject/panoramaspreads.h"
#include "engine/newproject/product.h"
#include "engine/newproject/styles.h"
#include "engine/settings/appsettings.h"
#include "engine/settings/partnertextvariables.h"
#include "engine/templates/pagearea.h"
#include "engine/templates/photochoice.h"
#include "engine/templates/quickbook.h"

namespace Ov::StartTab {

namespace {

using Folders = std::vector<wxString>;
using Texts = PartnerTextVariables;
constexpr int messageWidth = 300;
constexpr OvColour plainCover(233, 228, 218);  // of the spine and the back, beside a photo on the front
constexpr double smallPhoto = 0.8;             // of the room above the title, at the most

enum class Outcome { filled, refused, cancelled };

/// How the photos are shared out over the pages.
struct Sharing {
    bool fillPages;  // one on each page, and all over it
    bool perPage;    // so many on a page; otherwise so many pages
    int pages;       // with so many on a page, the least
    int minimum;
    int maximum;
};

/// A style promises its own number of pages at the least.
Sharing readSharing(const Script::Engine& engine, bool fillPages, const DocType::Base& product,
                    const QuickBook* style) {
    const AppSettings& settings = AppSettings::getInstance();
    const int least = getLeastPages(product);
    if (fillPages) return {true, true, least, 1, 1};
    const bool perPage = settings.getStartTabPicsPerPage();
    const bool lendsOnlyItsLook = style && style->lendsOnlyItsLook(product);
    const int pages = !perPage                                  ? settings.getStartTabNrPages()
                      : style && !lendsOnlyItsLook && least > 0 ? std::max(least, style->getPageCount())
                                                                : least;
    const auto photosPerPage = [&](const char* variable, int preference) {
        return lendsOnlyItsLook ? preference : engine.getInt(variable, preference);
    };
    return {false, perPage, pages, photosPerPage("minNrPicsPerPage", settings.getStartTabMinPicsPerPage()),
            photosPerPage("maxNrPicsPerPage", settings.getStartTabMaxPicsPerPage())};
}

Outcome checkLimits(const OvDoc& document, const Folders& folders, int photos, const Sharing& sharing,
                    Product::Questions& questions) {
    const DocType::Base& product = document.getDocType();
    const auto agreesTo = [&](const wxString& text) {
        return questions.proceed(wrapMessageText(text, messageWidth));
    };
    const auto agreesToLeaveOut = [&](int64_t room) {
        return photos <= room || agreesTo(DocType::askToLeaveOut(int(photos - std::max<int64_t>(room, 0))));
    };
    const int readyPlaces = countReadyPlaces(document, folders);
    if (!product.canAddPages()) return agreesToLeaveOut(readyPlaces) ? Outcome::filled : Outcome::cancelled;

    const int mostPages = product.getMaxPageCount();
    if (mostPages < 0) return Outcome::filled;
    const int perPage = std::max(sharing.maximum, 1);
    const int coverPages = DocType::countCoverPages(product);
    const int64_t capacity =
        sharing.perPage ? int64_t(product.getPhotoPageCapacity() - coverPages) * perPage
                        : int64_t(mostPages - coverPages) * AppSettings::getInstance().getMaxPhotosPerPage();
    if (!agreesToLeaveOut(capacity)) return Outcome::cancelled;
    if (photos <= capacity && product.hasNonPhotoPages() && photos > int64_t(readyPlaces) * perPage) {
        if (!agreesTo(Texts::translate(
                "There are more photos than photo pages in the year.\n\nCancel to edit the selected "
                "folders, or Proceed to add the other photos after the last week.")))
            return Outcome::cancelled;
    }

    if (sharing.perPage || (sharing.pages >= 0 && sharing.pages <= mostPages)) return Outcome::filled;
    const wxString overLimit = Texts::format(
        "The pages can't be added because the maximum number of pages will be exceeded.  The page limit is "
        "%d.",
        mostPages);
    questions.refuse(wrapMessageText(overLimit, messageWidth), Texts::translate("Page Limit Reached"));
    return Outcome::refused;
}

bool maySpan(const DocType::Base& product) {
    return product.canSpanPages() && !product.hasNonPhotoPages();
}

/// As it is seen.
OvPicture::PixelSize pixelsOf(const OvPicture& photo) {
    const auto [width, height] = photo.getPixelSize();
    const OvRect whole = photo.getCropOutline().getBounds();
    return (whole.w > whole.h) == (width > height) ? OvPicture::PixelSize{width, height}
                                                   : OvPicture::PixelSize{height, width};
}

/// Whether the photo keeps its heads and is sharp all over the place.
bool fillsWell(const OvPicture::PixelSize& photo, const OvRect& place) {
    return DocType::sparesHeads(photo.width / photo.height, place.w / place.h) &&
           Template::sharpShareOf(photo, place) == 1;
}

/// The page's photo becomes its background, or a panorama lies over this page and the next: then true.
bool spreadPhoto(OvDoc& document, int index) {
    OvPage& page = document.getPage(index);
    if (page.countPictures(true, true, true) == 0) return false;
    const bool hasRoom =
        maySpan(document.getDocType()) && document.isLeftPage(index) && index < document.getNrPages();
    if (hasRoom && page.getObject(0)->checkProductFit()) {
        document.spanObject(index, 0, true, false);
        page.placeSpannedPair(0, index, true);
        return true;
    }
    const OvRect whole = document.getPageRectRelative(index, true);
    // Whoever chose pages that photos fill wants that, but the upright pages of a diary get wide photos, too.
    const auto* photo = dynamic_cast<const OvPicture*>(page.getObject(0));
    const bool mustFill = !photo || !document.getDocType().hasNonPhotoPages();
    if (mustFill || fillsWell(pixelsOf(*photo), whole)) page.setObjectBackground(whole, 0);
    return false;
}

/// The photo is whole, or nearly: from edge to edge of the room if it has pixels enough and isn't too high,
/// else in the middle of what can be seen of it. Returns whether it reaches the edges.
bool layAcross(OvPicture& photo, const OvRect& room, const OvRect& seen) {
    const OvPicture::PixelSize pixels = pixelsOf(photo);
    OvRect across(room.x, room.y, room.w, room.w * pixels.height / pixels.width);
    if (across.h > room.h && DocType::sparesHeads(across.w / across.h, room.w / room.h)) across.h = room.h;
    const double lowEnough = across.h > room.h ? smallPhoto * room.h / across.h : 1;
    const double share = std::min(Template::sharpShareOf(pixels, across), lowEnough);
    const OvRect& around = share < 1 ? seen : room;
    const double width = share * across.w, height = share * across.h;
    photo.fillRectTrimmed(
        {around.x + (around.w - width) / 2, around.y + (around.h - height) / 2, width, height}, true);
    return share == 1;
}

/// What can't fill the page of a diary lies across it.
void layAcross(const OvDoc& document, int index, OvPage& page) {
    auto* photo = page.getObjectCount() == 1 ? dynamic_cast<OvPicture*>(page.getObject(0)) : nullptr;
    if (!photo || photo->isBackground()) return;
    const Template::PageArea area = Template::PageArea::of(document, index);
    if (!layAcross(*photo, area.bleed, area.safe)) putSmallPhotosOnCard(page, document, index);
}

/// What the cover can show: photos that a calendar has no month for, then those on the pages, the last one
/// first. Those on page 1 only if there are no others.
std::vector<OvPicture> collectPhotos(OvDoc& document, const Folders& folders) {
    std::vector<OvPicture> photos;
    const auto add = [&](const wxString& location) {
        photos.emplace_back(location, document.getDocType().getPageFormat());
        if (!photos.back().isSizeKnown()) photos.pop_back();
    };
    std::vector<wxString> placed;
    size_t others = 0;
    for (int page = document.getNrPages(); page >= 1; --page) {
        if (page == 1) others = placed.size();
        for (const OvPageObject& object : document.getPage(page).objects()) {
            const auto* photo = dynamic_cast<const OvPicture*>(&object);
            if (photo && !photo->isPlaceholder() && !photo->isPackageImage())
                placed.push_back(photo->getImageReference().location);
        }
    }
    if (!document.getDocType().canAddPages()) {
        const std::set<wxString> known(placed.begin(), placed.end());
        for (const wxString& file : PhotoFolderList(folders, PhotoSortOrder::byName).files) {
            if (!known.contains("file://" + file)) add("file://" + file);
        }
    }
    for (size_t i = 0; i < others; ++i) add(placed[i]);
    if (photos.empty()) std::ranges::for_each(placed, add);
    return photos;
}

/// The photo that suits the cover best goes all over it, or is whole above the title if it would lose too
/// much or has few pixels. Among equals it is the last, so that the first page doesn't repeat it.
void putPhotoOnCover(OvDoc& document, int coverPage, const Folders& folders) {
    std::vector<OvPicture> photos = collectPhotos(document, folders);
    if (photos.empty()) return;
    std::vector<OvPicture::PixelSize> sizes;
    for (const OvPicture& photo : photos) sizes.push_back(pixelsOf(photo));
    const OvRect cover = document.getPageRectRelative(coverPage, true);
    const size_t best = Template::choosePhotoFor(cover, sizes);
    OvPicture& photo = photos[best];
    photo.clearText();
    const bool fillsCover = fillsWell(sizes[best], cover);
    if (!fillsCover) {
        const OvRect room(cover.x, cover.y, cover.w, cover.h * titleTop);
        layAcross(photo, room, room);
    }
    document.getPage(coverPage).insertObjectAtBottom(photo);
    if (fillsCover) document.getPage(coverPage).setObjectBackground(cover, 0);
}

/// Says what the layout run is to arrange.
void preparePages(OvDoc& document, bool fillPages) {
    const DocType::Base& product = document.getDocType();
    if (!product.canApplyAceLayouts()) {
        document.clearNeedsLayout();  // its photos stand in their places, and its days must stay
        return;
    }
    // The cover is done, and its logos are no backgrounds.
    for (int page = 1 + DocType::countCoverPages(product); page <= document.getNrPages(); ++page) {
        if (fillPages && spreadPhoto(document, page)) ++page;
        const bool isDone = fillPages && product.hasNonPhotoPages();
        if (isDone) layAcross(document, page, document.getPage(page));
        document.getPage(page).setNeedsLayout(!isDone);
    }
}

void appendPagesUpTo(OvDoc& document, int count) {
    while (document.getNrPages() < count) document.appendEmptyPage();
}

void addPhotos(OvDoc& document, const Folders& folders, const Sharing& sharing) {
    const DocType::Base& product = document.getDocType();
    if (sharing.fillPages) {
        product.autoFill(folders);
    } else {
        product.addPhotosToDocument(folders, sharing.pages, sharing.minimum, sharing.maximum);
    }
    if (sharing.perPage) appendPagesUpTo(document, sharing.pages);
    document.checkSpineAndMargins();
    if (!sharing.fillPages && product.canAddPages() && maySpan(product) &&
        !Template::hasOwnTemplates(product))
        spreadPanoramas(document, sharing.maximum);
    preparePages(document, sharing.fillPages);
}

Outcome fill(OvDoc& document, Script::Engine& engine, bool fillPages, Product::Questions& questions) {
    AppSettings& settings = AppSettings::getInstance();
    const auto style = findChosenStyle(engine);
    if (!style && hasChosenStyle(engine)) {
        questions.refuse(Texts::translate("This style is no longer installed. Go back and choose another."),
                         Texts::translate("Error"));
        return Outcome::refused;
    }
    const Folders folders = engine.getVectorString("photoFolderList", {});
    const int photos = Product::countPhotoFiles(folders);
    if (!folders.empty() && photos == 0) {
        questions.refuse(
            Texts::translate("There are no photos in the chosen folders, or they can't be read.\n\nFolders "
                             "within them aren't searched: add each folder that has photos."),
            Texts::translate("Adding photos"));
        return Outcome::refused;
    }

    // All questions come first, so that a No leaves nothing to take back.
    const DocType::Base& product = document.getDocType();
    const bool bestFit = style && style->leavesPagesToLayout(product);
    const bool addsPhotos = photos > 0 && (!style || bestFit);
    if (addsPhotos && bestFit) settings.setStartTabPicsPerPage(true);
    const Sharing sharing = readSharing(engine, fillPages, product, style.get());
    const bool addsEmptyPages = photos == 0 && !style && !sharing.perPage && getLeastPages(product) > 0;
    if (addsPhotos || addsEmptyPages) {
        const Outcome outcome = checkLimits(document, folders, photos, sharing, questions);
        if (outcome != Outcome::filled) return outcome;
    }

    document.getDocType().setPhotoSortOrder(fillPages ? PhotoSortOrder::byName
                                                      : PhotoSortOrder(settings.getStartTabSortType()));
    const auto proceed = [&](const wxString& text) {
        return questions.proceed(wrapMessageText(text, messageWidth));
    };
    if (style && !style->autoFill(folders, proceed)) return Outcome::refused;
    if (bestFit) engine.getVariables().setString("layoutType", "Template");
    if (addsPhotos) addPhotos(document, folders, sharing);
    if (addsEmptyPages) appendPagesUpTo(document, sharing.pages);
    const bool isCoverBare = !style && product.hasCover() && product.warnsOfWhiteCover();
    if (addsPhotos && isCoverBare) document.coverColour = plainCover;
    if (addsPhotos && (isCoverBare || product.getsPhotoOnCover())) {
        putPhotoOnCover(document, 0, folders);
        const int year = product.getsPhotoOnCover() ? engine.getInt("startYear", 0) : 0;
        const int months = engine.getInt("months", 12);
        putTitleOnCover(document, 0,
                        year > 0 ? yearsOf(year, engine.getInt("startMonth", 1), months) : wxString());
    }
    if (photos > 0 && product.hasCoverAmongPages())
        putPhotoOnCover(document, DocType::frontCoverPage, folders);
    document.startFillMethod = fillPages;
    return Outcome::filled;
}

}  // namespace

bool Product::autoFill(Script::Engine& engine, bool fillPages, Questions& questions) {
    const auto document = currentDocument();
    const OvDoc created(*document);
    const Media::KnownPhotoFiles known(lookUpPhotosIn(engine.getVectorString("photoFolderList", {})));
    try {
        const Outcome outcome = fill(*document, engine, fillPages, questions);
        engine.getVariables().setBool("switchTabIsTurnedOn", outcome == Outcome::filled);
        return outcome != Outcome::cancelled;
    } catch (...) {
        document->assign(created, created.getFilePath());
        throw;
    }
}

int Product::countPhotoFiles(const Folders& folders) {
    size_t count = 0;
    for (const wxString& folder : folders) {
        if (const auto photos = Media::listPhotos(folder)) count += photos->size();
    }
    return int(count);
}

}  // namespace Ov::StartTab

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
#include "engine/model/progress.h"
#include "engine/newproject/cover.h"
#include "engine/newproject/pageestimates.h"
#include "engine/newproject/panoramaspreads.h"
#include "engine/newproject/product.h"
#include "engine/newproject/styles.h"
#include "engine/settings/appsettings.h"
#include "engine/settings/partnertextvariables.h"
#include "engine/templates/pagearea.h"
#include "engine/templates/photochoice.h"
#include "engine/templates/quickbook.h"
#include "engine/values/rects.h"

namespace Ov::StartTab {

namespace {

using Folders = std::vector<wxString>;
using Texts = PartnerTextVariables;
constexpr int messageWidth = 300;
constexpr OvColour plainCover(233, 228, 218);  // of the spine and the back, beside a photo on the front
constexpr double smallPhoto = 0.8;             // of a page's height, at the most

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
    if (mustFill || Template::fillsWell(Template::seenPixelsOf(*photo), whole))
        page.setObjectBackground(whole, 0);
    return false;
}

/// What can't fill the page of a diary is whole, or nearly: from edge to edge if it has pixels enough and
/// isn't too high, else in the middle of what can be seen of the page.
void layAcross(const OvDoc& document, int index, OvPage& page) {
    auto* photo = page.getObjectCount() == 1 ? dynamic_cast<OvPicture*>(page.getObject(0)) : nullptr;
    if (!photo || photo->isBackground()) return;
    const auto [safe, cut, room] = Template::PageArea::of(document, index);
    const OvPicture::PixelSize pixels = Template::seenPixelsOf(*photo);
    OvRect across(room.x, room.y, room.w, room.w * pixels.height / pixels.width);
    if (across.h > room.h && DocType::sparesHeads(across.w / across.h, room.w / room.h)) across.h = room.h;
    const double lowEnough = across.h > room.h ? smallPhoto * room.h / across.h : 1;
    const double share = std::min(Template::sharpShareOf(pixels, across), lowEnough);
    const Point middle = centreOf(share < 1 ? safe : room);
    const double width = share * across.w, height = share * across.h;
    photo->fillRectTrimmed({middle.x - width / 2, middle.y - height / 2, width, height}, true);
    if (share < 1) putSmallPhotosOnCard(page, document, index);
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
        const int year = product.getsPhotoOnCover() ? engine.getInt("startYear", 0) : 0;
        const int months = engine.getInt("months", 12);
        designCover(document, 0, folders,
                    year > 0 ? yearsOf(year, engine.getInt("startMonth", 1), months) : wxString());
    }
    if (photos > 0 && product.hasCoverAmongPages())
        designCover(document, DocType::frontCoverPage, folders, {});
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
    runWithProgress(Texts::translate("Checking photos"), [&](Progress&) {
        for (const wxString& folder : folders) {
            if (const auto photos = Media::listPhotos(folder)) count += photos->size();
        }
    });
    return int(count);
}

}  // namespace Ov::StartTab

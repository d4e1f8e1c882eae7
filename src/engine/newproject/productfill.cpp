// Filling a new project with the style and the folders that the user chose on the start tab.
#include "engine/core/messagetext.h"
#include "engine/media/photofolder.h"
#include "engine/model/doctypes/base.h"
#include "engine/model/doctypes/filledpages.h"
#include "engine/model/doctypes/photoplaces.h"
#include "engine/model/document/currentdocument.h"
#include "engine/model/document/ovdoc.h"
#include "engine/model/document/photolookup.h"
#include "engine/model/document/shownpages.h"
#include "engine/model/progress.h"
#include "engine/newproject/cover.h"
#include "engine/newproject/covertitle.h"
#include "engine/newproject/fullpages.h"
#include "engine/newproject/pageestimates.h"
#include "engine/newproject/panoramaspreads.h"
#include "engine/newproject/product.h"
#include "engine/newproject/styles.h"
#include "engine/settings/appsettings.h"
#include "engine/settings/partnertextvariables.h"
#include "engine/templates/quickbook.h"
#include "engine/templates/store.h"

namespace Ov::StartTab {

namespace {

using Folders = std::vector<wxString>;
using Texts = PartnerTextVariables;
constexpr OvColour plainCover(233, 228, 218);  // of the spine and the back, beside a photo on the front

wxString wrapped(const wxString& text) {
    constexpr int messageWidth = 300;
    return wrapMessageText(text, messageWidth);
}

/// "2027", or "2026–2027" for months of two years.
wxString readYears(const Script::Engine& engine) {
    const int firstYear = engine.getInt("startYear");
    const int lastYear =
        firstYear + (engine.getInt("startMonth", 1) - 1 + engine.getInt("months", 12) - 1) / 12;
    wxString years = wxString::Format("%d", firstYear);
    if (lastYear > firstYear) years += wxString::FromUTF8("–") + wxString::Format("%d", lastYear);
    return years;
}

enum class Outcome { filled, refused, cancelled };

/// How the photos are shared out over the pages.
struct Sharing {
    bool perPage;  // so many on a page; otherwise so many pages
    int pages;     // with so many on a page, the least
    int minimum;
    int maximum;
};

class Filling {
public:
    /// With `fillPages` one photo on each page, and all over it.
    Filling(OvDoc& document, Script::Engine& engine, bool fillPages, Product::Questions& questions)
        : m_document(document),
          m_product(document.getDocType()),
          m_engine(engine),
          m_fillPages(fillPages),
          m_questions(questions),
          m_style(findChosenStyle(engine)),
          m_folders(engine.getVectorString("photoFolderList", {})),
          m_photos(Product::countPhotoFiles(m_folders)) {}

    Outcome run();

private:
    Sharing readSharing() const;
    Outcome checkLimits(const Sharing& sharing);
    void addPhotos(const Sharing& sharing);
    void appendPagesUpTo(int count);
    void markPagesForLayout();
    void designCovers();

    bool proceed(const wxString& text) { return m_questions.proceed(wrapped(text)); }
    Outcome refuse(const wxString& text, const char* title) {
        m_questions.refuse(text, Texts::translate(title));
        return Outcome::refused;
    }

    OvDoc& m_document;
    const DocType::Base& m_product;
    Script::Engine& m_engine;
    const bool m_fillPages;
    Product::Questions& m_questions;
    const std::shared_ptr<const QuickBook> m_style;
    const Folders m_folders;
    const int m_photos;
    int m_room = INT_MAX;  // for photos
};

Outcome Filling::run() {
    if (!m_style && hasChosenStyle(m_engine))
        return refuse(Texts::translate("This style is no longer installed. Go back and choose another."),
                      "Error");
    if (!m_folders.empty() && m_photos == 0)
        return refuse(
            Texts::translate("There are no photos in the chosen folders, or they can't be read.\n\nFolders "
                             "within them aren't searched: add each folder that has photos."),
            "Adding photos");

    // All questions come first, so that a No leaves nothing to take back.
    AppSettings& settings = AppSettings::getInstance();
    const bool isStyleLaidOut = m_style && m_style->leavesPagesToLayout(m_product);
    const bool addsPhotos = m_photos > 0 && (!m_style || isStyleLaidOut);
    if (addsPhotos && isStyleLaidOut) settings.setStartTabPicsPerPage(true);
    const Sharing sharing = readSharing();
    const bool addsEmptyPages =
        m_photos == 0 && !m_style && !sharing.perPage && DocType::getLeastPages(m_product) > 0;
    if (addsPhotos || addsEmptyPages) {
        const Outcome outcome = checkLimits(sharing);
        if (outcome != Outcome::filled) return outcome;
    }

    m_document.getDocType().setPhotoSortOrder(m_fillPages ? PhotoSortOrder::byName
                                                          : PhotoSortOrder(settings.getStartTabSortType()));
    if (m_style && !m_style->autoFill(
                       m_folders, [&](const wxString& text) { return proceed(text); }, m_room))
        return Outcome::refused;
    if (isStyleLaidOut) m_engine.getVariables().setString("layoutType", "Template");
    if (addsPhotos) addPhotos(sharing);
    if (addsEmptyPages) appendPagesUpTo(sharing.pages);
    if (m_photos > 0) designCovers();
    if (m_style && m_product.hasCover()) keepTitleOnCover(m_document, 0);
    m_document.startFillMethod = m_fillPages;
    return Outcome::filled;
}

Sharing Filling::readSharing() const {
    const AppSettings& settings = AppSettings::getInstance();
    const int least = DocType::getLeastPages(m_product);
    if (m_fillPages) return {true, least, 1, 1};
    const bool perPage = settings.getStartTabPicsPerPage();
    const bool lendsOnlyItsLook = m_style && m_style->lendsOnlyItsLook(m_product);
    const int pages = !perPage ? settings.getStartTabNrPages()
                      : m_style && !lendsOnlyItsLook && least > 0
                          ? m_style->getPageCountFor(m_product, m_photos)
                          : least;
    const auto photosPerPage = [&](const char* variable, int preference) {
        return lendsOnlyItsLook ? preference : m_engine.getInt(variable, preference);
    };
    return {perPage, pages, photosPerPage("minNrPicsPerPage", settings.getStartTabMinPicsPerPage()),
            photosPerPage("maxNrPicsPerPage", settings.getStartTabMaxPicsPerPage())};
}

Outcome Filling::checkLimits(const Sharing& sharing) {
    const auto agreesToLeaveOut = [&](int64_t room) {
        m_room = int(std::clamp<int64_t>(room, 0, m_photos));
        return m_photos == m_room ||
               proceed(DocType::askToLeaveOut(m_photos - m_room, !m_product.canAddPages()));
    };
    const int readyPlaces = countReadyPlaces(m_document, m_folders);
    if (!m_product.canAddPages()) return agreesToLeaveOut(readyPlaces) ? Outcome::filled : Outcome::cancelled;

    const int mostPages = m_product.getMaxPageCount();
    if (mostPages < 0) return Outcome::filled;
    const int perPage = std::max(sharing.maximum, 1);
    const int coverPages = DocType::countCoverPages(m_product);
    const int64_t capacity =
        sharing.perPage ? int64_t(m_product.getPhotoPageCapacity() - coverPages) * perPage
                        : int64_t(mostPages - coverPages) * AppSettings::getInstance().getMaxPhotosPerPage();
    if (!agreesToLeaveOut(capacity)) return Outcome::cancelled;
    const bool exceedsYear = m_product.hasNonPhotoPages() && m_photos > int64_t(readyPlaces) * perPage;
    if (m_photos <= capacity && exceedsYear &&
        !proceed(Texts::translate(
            "There are more photos than photo pages in the year.\n\nCancel to edit the selected folders, or "
            "Proceed to add the other photos after the last week.")))
        return Outcome::cancelled;

    if (sharing.perPage || (sharing.pages >= 0 && sharing.pages <= mostPages)) return Outcome::filled;
    return refuse(wrapped(Texts::format("The pages can't be added because the maximum number of pages will "
                                        "be exceeded.  The page limit is %d.",
                                        mostPages)),
                  "Page Limit Reached");
}

void Filling::addPhotos(const Sharing& sharing) {
    if (m_fillPages) {
        m_product.autoFill(m_folders);
    } else {
        m_product.addPhotosToDocument(m_folders, sharing.pages, sharing.minimum, sharing.maximum);
    }
    if (sharing.perPage) appendPagesUpTo(sharing.pages);
    m_document.checkSpineAndMargins();
    if (!m_fillPages && m_product.canAddPages() && mayHavePanoramas(m_product) &&
        !Template::hasOwnTemplates(m_product))
        spreadPanoramas(m_document, sharing.maximum);
    markPagesForLayout();
}

void Filling::appendPagesUpTo(int count) {
    while (m_document.getNrPages() < count) m_document.appendEmptyPage();
}

/// Says what the layout run is to arrange.
void Filling::markPagesForLayout() {
    if (!m_product.canApplyAceLayouts()) {
        m_document.clearNeedsLayout();  // its photos stand in their places, and its days must stay
        return;
    }
    const bool isDone = m_fillPages && m_product.hasNonPhotoPages();
    // The cover is done, and its logos are no backgrounds.
    for (int page = 1 + DocType::countCoverPages(m_product); page <= m_document.getNrPages(); ++page) {
        if (m_fillPages && fillPageWithPhoto(m_document, page)) ++page;
        m_document.getPage(page).setNeedsLayout(!isDone);
    }
}

void Filling::designCovers() {
    if (m_product.hasCoverAmongPages()) designCover(m_document, DocType::frontCoverPage, m_folders, {});
    if (m_style && !findPageWindow(m_document, 0)) return;  // the style has brought one
    const bool isBare = m_product.hasCover() && !m_product.disablesCoverBackgroundButton();
    if (isBare && !m_style) m_document.coverColour = plainCover;
    if (isBare || m_product.getsPhotoOnCover())
        designCover(m_document, 0, m_folders,
                    m_product.getsPhotoOnCover() ? readYears(m_engine) : wxString());
}

}  // namespace

bool Product::autoFill(Script::Engine& engine, bool fillPages, Questions& questions) {
    const auto document = currentDocument();
    const OvDoc created(*document);
    const Media::KnownPhotoFiles known(lookUpPhotosIn(engine.getVectorString("photoFolderList", {})));
    try {
        const Outcome outcome = Filling(*document, engine, fillPages, questions).run();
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

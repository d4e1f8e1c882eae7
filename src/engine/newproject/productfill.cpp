// Filling a new project with the style and the folders that the user chose on the start tab.
#include "engine/core/messagetext.h"
#include "engine/model/doctypes/base.h"
#include "engine/model/doctypes/photoplaces.h"
#include "engine/model/document/currentdocument.h"
#include "engine/model/document/ovdoc.h"
#include "engine/model/document/photolookup.h"
#include "engine/model/document/shownpages.h"
#include "engine/newproject/cover.h"
#include "engine/newproject/covertitle.h"
#include "engine/newproject/fillplan.h"
#include "engine/newproject/fullpages.h"
#include "engine/newproject/panoramaspreads.h"
#include "engine/newproject/product.h"
#include "engine/newproject/styles.h"
#include "engine/settings/appsettings.h"
#include "engine/settings/translate.h"
#include "engine/templates/quickbook.h"
#include "engine/templates/store.h"

namespace Ov::StartTab {

namespace {

using Folders = std::vector<wxString>;
// The `plainCover` colour is set only on a bare cover without a style, so a colour that a style
// brought stays.
constexpr OvColour plainCover(233, 228, 218);  // of the spine and the back, beside a photo on the front

wxString wrapped(const wxString& text) {
    constexpr int messageWidth = 300;
    return wrapMessageText(text, messageWidth);
}

/// "2027", or "2026–2027" for months of two years.
wxString readYears(const Script::Engine& engine) {
    const int firstYear = engine.getInt("startYear");
    // Counts months from January of the first year. A start in September 2026 over 12 months gives
    // 2026 + (8 + 11) / 12 = 2027, so both years are named; a start in January gives 11 / 12 = 0
    // and a single year.
    const int lastYear =
        firstYear + (engine.getInt("startMonth", 1) - 1 + engine.getInt("months", 12) - 1) / 12;
    wxString years = wxString::Format("%d", firstYear);
    if (lastYear > firstYear) years += wxString::FromUTF8("–") + wxString::Format("%d", lastYear);
    return years;
}

// `cancelled` is a No to a question in checkLimits, and it alone makes Product::autoFill return
// false. `refused` covers the other ways to stop, also a style whose own filling returns false.
enum class Outcome { filled, refused, cancelled };

// Serves one run. Style and photos are looked up on construction, so the decisions in run() rest
// on one list. It holds references: the document, the engine and the questions must outlive it.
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
          m_photos(listPhotos(m_folders, fillPages)) {}

    Outcome run();

private:
    Outcome checkLimits(const FillPlan& plan);
    void addPhotos(const FillPlan& plan);
    void appendPagesUpTo(int count);
    void markPagesForLayout();
    void designCovers();

    bool proceed(const wxString& text) { return m_questions.proceed(wrapped(text)); }
    // The text must come translated and, where needed, wrapped; the title is translated here.
    // Returning the outcome lets a caller refuse and leave in one statement.
    Outcome refuse(const wxString& text, const char* title) {
        m_questions.refuse(text, translate(title));
        return Outcome::refused;
    }

    OvDoc& m_document;
    const DocType::Base& m_product;
    Script::Engine& m_engine;
    const bool m_fillPages;
    Product::Questions& m_questions;
    // Null both when no style was chosen and when the chosen one can't be found; hasChosenStyle
    // tells the two apart.
    const std::shared_ptr<const QuickBook> m_style;
    // Must stay declared before `m_photos`, which is initialised from it: members are initialised
    // in the order of their declaration.
    const Folders m_folders;
    const PhotoFolderList m_photos;
};

// Decides first what is to be added, then checks the limits, and only then changes the document:
// sort order, style, photos or empty pages, and the covers last.
Outcome Filling::run() {
    if (!m_style && hasChosenStyle(m_engine))
        return refuse(translate("This style is no longer installed. Go back and choose another."), "Error");
    // Having chosen no folders is fine and leads to a project without photos; folders that yield
    // none are refused.
    const bool hasPhotos = !m_photos.files.empty();
    if (!m_folders.empty() && !hasPhotos)
        return refuse(
            translate("There are no photos in the chosen folders, or they can't be read.\n\nFolders within "
                      "them aren't searched: add each folder that has photos."),
            "Adding photos");

    // All questions come first, so that a No leaves nothing to take back.
    AppSettings& settings = AppSettings::getInstance();
    const bool isStyleLaidOut = m_style && m_style->leavesPagesToLayout(m_product);
    // Photos are added here without a style, or with one that leaves its pages to the layout. Any
    // other style gets the folders only through its own autoFill below.
    const bool addsPhotos = hasPhotos && (!m_style || isStyleLaidOut);
    if (addsPhotos && isStyleLaidOut) settings.setStartTabPicsPerPage(true);
    const FillPlan plan = planFilling(m_document, m_engine, m_photos, m_fillPages);
    // Empty pages are added only if nothing else would bring content: no photos, no style, no
    // sharing by page, and a product with a least number of pages.
    const bool addsEmptyPages =
        !hasPhotos && !m_style && !plan.sharing.perPage && DocType::getLeastPages(m_product) > 0;
    if (addsPhotos || addsEmptyPages) {
        const Outcome outcome = checkLimits(plan);
        if (outcome != Outcome::filled) return outcome;
    }

    m_document.getDocType().setPhotoSortOrder(m_fillPages ? PhotoSortOrder::byName
                                                          : PhotoSortOrder(settings.getStartTabSortType()));
    // A null style skips this step. When the style's filling returns false, nothing after it runs,
    // and neither photos nor covers are added.
    if (m_style && !m_style->autoFill(
                       m_folders, [&](const wxString& text) { return proceed(text); }, plan.shown))
        return Outcome::refused;
    if (isStyleLaidOut) m_engine.getVariables().setString("layoutType", "Template");
    if (addsPhotos) addPhotos(plan);
    if (addsEmptyPages) appendPagesUpTo(plan.pages);
    if (hasPhotos) designCovers();
    if (m_style && m_product.hasCover()) keepTitleOnCover(m_document, 0);
    m_document.startFillMethod = m_fillPages;
    return Outcome::filled;
}

// Asks one question at most: about photos to leave out or, if all are shown, about extra pages
// after the last week. The page limit is checked after a yes, too.
Outcome Filling::checkLimits(const FillPlan& plan) {
    // With 120 photos of which the plan shows 100, the question is about the 20 left over.
    if (plan.shown < plan.photos) {
        if (!proceed(DocType::askToLeaveOut(plan.photos - plan.shown, !m_product.canAddPages())))
            return Outcome::cancelled;
    } else if (m_product.hasNonPhotoPages() && plan.pages > m_document.getNrPages() &&
               !proceed(
                   translate("There are more photos than photo pages in the year.\n\nCancel to edit the "
                             "selected folders, or Proceed to add the other photos after the last week."))) {
        return Outcome::cancelled;
    }
    const int mostPages = m_product.getMaxPageCount();
    const int wished = plan.sharing.pages;
    // A negative limit means none. With a limit of 100, a wish for 100 pages passes, while 101 or
    // a negative number is refused, unless the sharing goes by page.
    const bool isWithinLimit = mostPages < 0 || (wished >= 0 && wished <= mostPages);
    if (plan.sharing.perPage || isWithinLimit) return Outcome::filled;
    return refuse(wrapped(translate("The pages can't be added because the maximum number of pages will be "
                                    "exceeded.  The page limit is %d.",
                                    mostPages)),
                  "Page Limit Reached");
}

// Works in a fixed order: the photos go in, missing pages are appended, and the pages are marked
// last, when their number is settled.
void Filling::addPhotos(const FillPlan& plan) {
    const DocType::Sharing& sharing = plan.sharing;
    if (m_fillPages) {
        m_product.autoFill(m_folders);
    } else {
        m_product.addPhotosToDocument(m_folders, sharing.pages, sharing.minimum, sharing.maximum);
    }
    appendPagesUpTo(plan.pages);
    m_document.checkSpineAndMargins();
    if (!m_fillPages && m_product.canAddPages() && mayHavePanoramas(m_product) &&
        !Template::hasOwnTemplates(m_product))
        spreadPanoramas(m_document, sharing.maximum);
    markPagesForLayout();
}

// Appends only, so it changes nothing when the document already has `count` pages or more.
void Filling::appendPagesUpTo(int count) {
    while (m_document.getNrPages() < count) m_document.appendEmptyPage();
}

/// Says what the layout run is to arrange.
void Filling::markPagesForLayout() {
    if (!m_product.canApplyAceLayouts()) {
        m_document.clearNeedsLayout();  // its photos stand in their places, and its days must stay
        return;
    }
    // With one photo on each page, a product that also has pages without photos gets no layout run
    // for the pages in this loop.
    const bool isDone = m_fillPages && m_product.hasNonPhotoPages();
    // The cover is done, and its logos are no backgrounds.
    for (int page = 1 + DocType::countCoverPages(m_product); page <= m_document.getNrPages(); ++page) {
        // A true result makes the loop step over a page: when it comes for page 4, the mark goes
        // to page 5 and the loop continues with 6.
        if (m_fillPages && fillPageWithPhoto(m_document, page)) ++page;
        m_document.getPage(page).setNeedsLayout(!isDone);
    }
}

// Handles a front cover among the pages first, whatever the style, and then the separate cover,
// which is page 0.
void Filling::designCovers() {
    if (m_product.hasCoverAmongPages()) designCover(m_document, DocType::frontCoverPage, m_folders, {});
    if (m_style && !findPageWindow(m_document, 0)) return;  // the style has brought one
    const bool isBare = m_product.hasCover() && !m_product.disablesCoverBackgroundButton();
    if (isBare && !m_style) m_document.coverColour = plainCover;
    // The years are passed on only for products that get a photo on the cover; a merely bare cover
    // is designed with an empty text.
    if (isBare || m_product.getsPhotoOnCover())
        designCover(m_document, 0, m_folders,
                    m_product.getsPhotoOnCover() ? readYears(m_engine) : wxString());
}

}  // namespace

bool Product::autoFill(Script::Engine& engine, bool fillPages, Questions& questions) {
    const auto document = currentDocument();
    // This copy must be taken before the filling starts, as it is what an exception brings back.
    const OvDoc created(*document);
    // Stays alive until the filling is over or undone, though nothing below names it.
    const Media::KnownPhotoFiles known(lookUpPhotosIn(engine.getVectorString("photoFolderList", {})));
    try {
        const Outcome outcome = Filling(*document, engine, fillPages, questions).run();
        engine.getVariables().setBool("switchTabIsTurnedOn", outcome == Outcome::filled);
        return outcome != Outcome::cancelled;
    } catch (...) {
        // Catches whatever is thrown, so that no half-filled project stays behind, and passes it
        // on to the caller. "switchTabIsTurnedOn" then keeps its earlier value.
        document->assign(created, created.getFilePath());
        throw;
    }
}

}  // namespace Ov::StartTab

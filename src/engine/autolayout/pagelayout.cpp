/*
 * Lays out the pages of a book one by one: photos get their places from a template that suits
 * them, or else from ACE, and a row of corrections follows. layOut either keeps a page and changes
 * its paper alone, or calls arrange and then works on the result in a fixed order.
 * lineUpWithFacing takes two pages of the list and fits them to each other. What holds for the
 * whole run, such as the dress and the pages with chosen sizes, is settled in the constructor.
 * Page numbers start at 1 and the lists at 0, hence the index - 1.
 */
#include "engine/autolayout/pagelayout.h"

#include <numeric>

#include "engine/autolayout/ace.h"
#include "engine/autolayout/albumcard.h"
#include "engine/autolayout/joinedpages.h"
#include "engine/autolayout/placement.h"
#include "engine/model/doctypes/base.h"
#include "engine/model/doctypes/photoplaces.h"
#include "engine/model/document/captionroom.h"
#include "engine/model/document/ovdoc.h"
#include "engine/model/objects/exactclass.h"
#include "engine/model/objects/ovpicture.h"
#include "engine/model/objects/spanned.h"
#include "engine/model/page/decoration.h"
#include "engine/model/page/photoplace.h"
#include "engine/settings/appsettings.h"
#include "engine/templates/facingpages.h"
#include "engine/templates/freewords.h"
#include "engine/templates/quickbook.h"
#include "engine/templates/theme.h"

namespace Ov {

namespace {

using Kind = LayoutOptions::Kind;
using Template::PageStory;

constexpr int layoutsWanted = 50;
// One arrangement is drawn from the first few that ACE has found, not from all that it was asked
// for.
constexpr int pickedAmong = 5;
constexpr int remembered = 6;  // pages that a template should differ from

/// The user has made a photo of the page larger or smaller than usual.
bool hasChosenSizes(const OvPage& page) {
    // An unset size counts as the usual one.
    return std::ranges::any_of(page.objects(), [](const OvPageObject& object) {
        const Priority size = object.getPriority();
        return isExactly<OvPicture>(object) && size != Priority::Medium && size != Priority::Unset;
    });
}

/// What is the user's own, or the product's, and no template may take away.
int countContent(const OvPage& page) {
    // Pictures from a content package are left out, so fitTemplate doesn't refuse a template for
    // dropping them.
    return static_cast<int>(std::ranges::count_if(page.objects(), [](const OvPageObject& object) {
        return object.isCalendarObject() || (object.isPicture() && !object.isPackageImage());
    }));
}

/// Embellishments get the rank among the pictures that they had before. Photos over two pages stay below,
/// with what lies under them.
void restoreStacking(OvPage& page, const OvPage& before) {
    // The indexes still to be placed. Each one moves from here to the order once, or is appended
    // at the end, so reorder gets every object of the page exactly once.
    std::vector<int> left(page.getObjectCount());
    std::iota(left.begin(), left.end(), 0);
    std::vector<int> order;
    std::erase_if(left, [&](int index) {
        const OvPageObject& object = *page.getObject(index);
        // With a photo over two pages at index 3, embellishments at 0 to 2 stay below with it,
        // while one at 4 is matched with the old page.
        const bool staysBelow =
            isSpanned(object) || (object.isEmbellishment() &&
                                  std::ranges::any_of(page.objects() | std::views::drop(index), isSpanned));
        if (staysBelow) order.push_back(index);
        return staysBelow;
    });
    for (const OvPageObject& object : before.objects()) {
        const OvPicture* old = asExactly<OvPicture>(object);
        if (!old || isSpanned(*old)) continue;
        // Other pictures may have changed places, so the first one left will do for them, but an
        // embellishment has to show the same image. If the old page had photo, sticker, photo and
        // the new one has photo, photo, sticker, the order becomes 0, 2, 1.
        const bool anyWillDo = !old->isEmbellishment();
        const auto found = std::ranges::find_if(left, [&](int index) {
            const OvPicture* picture = asExactly<OvPicture>(*page.getObject(index));
            return picture && (anyWillDo || picture->getImageReference() == old->getImageReference());
        });
        if (found == left.end()) continue;
        order.push_back(*found);
        left.erase(found);
    }
    // What has no counterpart on the old page comes on top. That can be a background too, which is
    // why layOut sinks them afterwards.
    order.insert(order.end(), left.begin(), left.end());
    page.reorder(order);
}

/// Why no template of any store has laid out the page.
const char* reasonAgainstTemplates(const OvPage& page) {
    // Where several reasons hold, the first is told. The text goes into the story and decides
    // nothing.
    if (std::ranges::any_of(page.objects(), isSpanned)) return "a photo over both pages";
    if (std::ranges::none_of(page.objects(), isPhotoOrPlace)) return "no photos";
    return std::ranges::any_of(page.objects(), isStaying) ? "locked photos" : "no template suits";
}

/// What moves all photos of a page together would take it along.
bool isAnyLockedInPlace(const OvPage& page) {
    return std::ranges::any_of(
        page.objects(), [](const OvPageObject& object) { return object.lockMove && !object.isBackground(); });
}

/// Its mats and stickers suit the places of the template that has brought them.
OvPage withoutDecoration(OvPage page) {
    // From the top down, since a deletion shifts the indexes above it. The page is a copy, so the
    // caller's keeps its decoration.
    for (int i = page.getObjectCount() - 1; i >= 0; --i) {
        const OvPageObject& object = *page.getObject(i);
        const bool isDecoration = isTemplatesSticker(object) && !object.isBackground() &&
                                  !isSpanned(object) && !outlivesLayouts(object);
        if (isDecoration) page.deleteObject(i);
    }
    return page;
}

// Nothing is selected: the call is there for the backgrounds, not to move a chosen object.
void sinkBackgrounds(OvPage& page) {
    OvPage::Indexes none;
    page.sendSelectionToBack(none);
}

}  // namespace

// styleKeepsOffEdges() runs while the members are still being made and reads m_document, m_options
// and m_installed, so these have to be declared before m_keepsOffEdges, as m_dress has to be.
PageLayout::PageLayout(const OvDoc& document, const PageList& pages, const LayoutOptions& options,
                       LayoutProgress& progress, const RandomSource& random)
    : m_document(document),
      m_options(options),
      m_progress(progress),
      m_random(random),
      m_dress(document, options),
      m_keepsOffEdges(m_dress.getStyle() && styleKeepsOffEdges()) {
    // Noted once from the list as it is now. Later changes to the pages don't count.
    for (const OvPage& page : pages) m_hasChosenSizes.push_back(hasChosenSizes(page));
}

OvPage PageLayout::layOut(const PageList& pages, int index, PageStory& story) const {
    const OvPage& before = pages.at(index - 1);
    const bool isCover = index <= DocType::countCoverPages(m_document.getDocType());
    // Even a cover that is to be kept is laid out again when one of its objects asks for it.
    const bool isDoneCover = isCover && m_options.keepsCover && !before.hasObjectNeedingLayout();
    if (isDoneCover || !m_options.arranges(before)) {
        // Photos keep their places and frames here, since dressLikeStyle isn't called on this way.
        OvPage page = before;
        m_dress.layOnThemePaper(page, index);
        m_dress.layOnPaper(page, index);
        story.tell("as it was, on the paper of the style");
        return page;
    }

    OvPage page = arrange(pages, index, story);
    // The card goes before the corrections; a new one comes only after the steps for joined pages,
    // words and captions.
    takeCardAway(page);
    m_dress.dressLikeProduct(page, index);
    // The parting works on a copy without decoration, so a page that isn't parted keeps its mats
    // and stickers.
    std::optional<OvPage> parted = partJoinedPages(withoutDecoration(page), m_document, index);
    if (parted) {
        story.step("a column for each of the joined pages", page, [&] { page = std::move(*parted); });
    } else if (!isCover) {
        story.step("photos kept off the user's words", page, [&] {
            keepPhotosOffWords(page, findFormerPage(before, m_document, index),
                               m_document.getSafeRect(index));
        });
    }
    story.step("room for captions", page, [&] { bringCaptionsInside(page, m_document.getSafeRect(index)); });
    if (mayGetCard(page))
        story.step("card below small photos", page, [&] { putSmallPhotosOnCard(page, m_document, index); });
    // One locked object is enough to leave the whole page as it is, because the photos are moved
    // together.
    if (!isCover && !isAnyLockedInPlace(page))
        story.step("strips beside the photos made even", page,
                   [&] { evenOutStrips(page, m_document, index); });
    // This has to come before the backgrounds sink, since the new order may have lifted one of
    // them.
    if (m_options.theme) restoreStacking(page, before);
    sinkBackgrounds(page);
    return page;
}

/// By a template that suits the photos, else by ACE.
OvPage PageLayout::arrange(const PageList& pages, int index, PageStory& story) const {
    // Up to three attempts: the chosen store, the installed templates if that was another store,
    // and ACE. A style that lends only its look skips the first.
    const QuickBook* style = m_dress.getStyle();
    std::optional<OvPage> page;
    if (m_options.kind == Kind::templates) {
        if (!(style && style->lendsOnlyItsLook(m_document.getDocType())))
            page = fitTemplate(store(), pages, index, story);
        // A page from the first store returns without dressLikeStyle, since a style's own template
        // has brought paper and frames. Pages from the installed templates and from ACE go on to
        // it.
        if (page) return *page;
        // A style has pages for the usual photos only, not for panoramas and the like.
        if (m_options.store) page = fitTemplate(m_installed, pages, index, story);
        if (!page) story.tell(reasonAgainstTemplates(pages.at(index - 1)));
    }
    if (!page) {
        // The theme's paper goes on a copy before ACE arranges it, so ACE gets a page that has its
        // background already.
        OvPage onPaper = pages.at(index - 1);
        m_dress.layOnThemePaper(onPaper, index);
        page = arrangeByAce(onPaper, index, story);
        if (!page) return onPaper;
    }
    m_dress.dressLikeStyle(*page, index);
    return *page;
}

std::optional<OvPage> PageLayout::fitTemplate(const Template::StoreBase& store, const PageList& pages,
                                              int index, PageStory& story) const {
    const OvPage& page = pages.at(index - 1);
    if (page.countPlaceholders() == 0) return std::nullopt;
    // ACE suits any room that is left beside them.
    if (std::ranges::any_of(page.objects(), isStaying)) return std::nullopt;
    // Only a left page may be mirrored, and under a theme only if that allows it.
    Template::Choice choice{
        .threshold = AppSettings::getInstance().getAutoLayoutCroppingThreshold(),
        .mirror = m_document.isLeftPage(index) && (!m_options.theme || m_options.theme->autoMirrorEvenPages),
        .skipQuickPages = m_options.skipQuickPages,
        // A frame would be cut off there.
        .keepOffEdges = m_keepsOffEdges || page.getFirstFrameType().style != FrameType::none,
        .random = m_random};
    // The nearest page comes first: for page 9 these are 8 down to 3, for page 3 they are 2 and 1.
    // The pointers lead into the list, which must not change before the template is chosen.
    for (int before = index - 1; before > 0 && before >= index - remembered; --before)
        choice.before.push_back(&pages.at(before - 1));
    // A template that would lose a photo or a calendar is refused as a whole, and arrange goes on
    // to its next attempt.
    const auto fitted = Template::chooseBestTemplate(store, page, m_document, index, choice);
    // Templates have no place for a second background, for one.
    if (!fitted || countContent(fitted->page) < countContent(page)) return std::nullopt;
    story.tell(fitted->story.getText());
    return fitted->page;
}

/// Nothing where there is nothing to arrange, or the search was cancelled.
std::optional<OvPage> PageLayout::arrangeByAce(const OvPage& page, int index, PageStory& story) const {
    const bool hasSizes = m_hasChosenSizes.at(index - 1);
    ACE engine(m_document, index, withoutDecoration(page));
    // Sizes that the user chose rule out both chance and free sizes; the priorities are applied
    // either way.
    const AceOptions options{.wanted = layoutsWanted,
                             .useGrid = m_options.kind == Kind::grid,
                             .checkResolution = m_options.resizeLowRes,
                             .randomize = m_options.randomize && !hasSizes,
                             .applyPriorities = true,
                             .searchLast = true,
                             .freeSizes = !hasSizes};
    if (engine.generateLayouts(options, m_progress, m_random)) {
        // With 3 layouts the draw is among 3, with 50 among the first 5. The remainder needs at
        // least one, so success has to mean that a layout exists.
        const int choices = std::min(engine.getLayoutCount(), pickedAmong);
        const int chosen = m_random() % choices;
        if (engine.hasPhotos())
            story.tell(wxString::Format("ACE, arrangement %d of %d%s", chosen + 1, choices,
                                        hasSizes ? " in the sizes that the user chose" : ""));
        return engine.makePage(chosen);
    }
    // With null, arrange returns the page without the style's paper and frames. When the page
    // itself comes back, it gets both.
    story.tell("ACE was cancelled");
    // One with nothing but a photo over two pages is dressed like the others.
    return page.countPictures(true, true, true) == 0 ? std::nullopt : std::optional(page);
}

// Called with the number of the right page; the left one is the page before it.
void PageLayout::lineUpWithFacing(PageList& pages, int index, bool mayChangeFacing,
                                  std::vector<PageStory>& stories) const {
    const int first = DocType::countCoverPages(m_document.getDocType()) + 1;
    // The first page after the covers has no partner among the inner pages. With one cover page
    // the earliest pair is 2 and 3; without covers, page 1 stops here before index - 2 could fall
    // below zero.
    if (index <= first || !m_document.isRightPage(index)) return;
    const bool hasSizes = m_options.kind == Kind::grid || m_options.randomize ||
                          m_hasChosenSizes.at(index - 2) || m_hasChosenSizes.at(index - 1);
    // Pages from templates go on in any case. Of the others, only those in ACE's own sizes do: a
    // grid, chance or a size chosen on either page ends it.
    if (hasSizes && m_options.kind != Kind::templates) return;
    OvPage& left = pages.at(index - 2);
    OvPage& right = pages.at(index - 1);
    const char* const name = "lined up with the facing page";
    // One step lies inside the other, so that the single action which may change both pages is
    // told in both stories.
    stories.at(index - 2).step(name, left, [&] {
        stories.at(index - 1).step(name, right, [&] {
            Template::lineUpFacing(
                {left, PageArea::of(m_document, index - 1), mayChangeFacing && !isAnyLockedInPlace(left)},
                {right, PageArea::of(m_document, index), !isAnyLockedInPlace(right)});
            // Photos may have moved, so captions are seen to again, but not on a left page that
            // the caller wants left alone.
            if (mayChangeFacing) bringCaptionsInside(left, m_document.getSafeRect(index - 1));
            bringCaptionsInside(right, m_document.getSafeRect(index));
        });
    });
}

// The reference may lead into the options, which therefore have to outlive its use.
const Template::StoreBase& PageLayout::store() const {
    if (m_options.store) return *m_options.store;
    if (m_options.theme) return m_options.theme->templateStore;
    return m_installed;
}

/// No photo of the style's own pages reaches the edge of the paper.
bool PageLayout::styleKeepsOffEdges() const {
    const DocType::Base& product = m_document.getDocType();
    const Template::Docs own = store().templatesFor(product.getPageFormat().orientation, product);
    // This holds for an empty list too: a style without templates for this product and orientation
    // keeps photos off the edges as well.
    return std::ranges::none_of(own,
                                [](const auto& doc) { return Template::reachesBleed(doc->page, doc->area); });
}

/// Products with a design, and themes, have papers of their own. Where coarse photos may stay large, none is
/// small for its pixels.
bool PageLayout::mayGetCard(const OvPage& page) const {
    if (m_options.kind == Kind::grid || m_options.theme || isAnyLockedInPlace(page)) return false;
    if (m_options.kind == Kind::ace && !m_options.resizeLowRes) return false;
    // With a style, the card depends on whether its own pages are in use for this product. Without
    // one, a chosen store or any background rules it out.
    const QuickBook* style = m_dress.getStyle();
    return style ? !style->lendsOnlyItsLook(m_document.getDocType())
                 : !m_options.store && !page.hasBackground();
}

}  // namespace Ov

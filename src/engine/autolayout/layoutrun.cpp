// Lays out page after page: by a template where one is wanted and suits, else by ACE.
#include "engine/autolayout/layoutrun.h"

#include <wx/cmdproc.h>

#include <numeric>

#include "engine/autolayout/albumcard.h"
#include "engine/autolayout/placement.h"
#include "engine/core/exceptiontext.h"
#include "engine/model/doctypes/base.h"
#include "engine/model/doctypes/photoplaces.h"
#include "engine/model/document/currentdocument.h"
#include "engine/model/document/ovdoc.h"
#include "engine/model/objects/exactclass.h"
#include "engine/model/objects/ovpicture.h"
#include "engine/model/objects/ovtext.h"
#include "engine/model/objects/spanned.h"
#include "engine/platform/guithread.h"
#include "engine/settings/appsettings.h"
#include "engine/settings/partnertextvariables.h"
#include "engine/templates/captionroom.h"
#include "engine/templates/choosebesttemplate.h"
#include "engine/templates/facingpages.h"
#include "engine/templates/quickbook.h"
#include "engine/templates/theme.h"
#include "engine/text/textstylecustom.h"

namespace Ov {

namespace {

constexpr int layoutsWanted = 50;
constexpr int pickedAmong = 5;
constexpr int remembered = 6;  // pages that a template should differ from

bool wantsLayout(const OvPage& page, const LayoutOptions& options) {
    return !options.none && (options.allPages || page.hasObjectNeedingLayout());
}

/// What is the user's own, or the product's, and no template may take away.
int countContent(const OvPage& page) {
    return static_cast<int>(std::ranges::count_if(page.objects(), [](const OvPageObject& object) {
        return object.isCalendarObject() || (object.isPicture() && !object.isPackageImage());
    }));
}

/// Embellishments and photos over two pages get the rank among the pictures that they had before.
void restoreStacking(OvPage& page, const OvPage& before) {
    std::vector<int> left(page.getObjectCount());
    std::iota(left.begin(), left.end(), 0);
    std::vector<int> order;
    for (const OvPageObject& object : before.objects()) {
        const OvPicture* old = asExactly<OvPicture>(object);
        if (!old) continue;
        const bool anyWillDo = !old->isEmbellishment() && !isSpanned(*old);
        const auto found = std::ranges::find_if(left, [&](int index) {
            const OvPicture* picture = asExactly<OvPicture>(*page.getObject(index));
            return picture && (anyWillDo || picture->getImageReference() == old->getImageReference());
        });
        if (found == left.end()) continue;
        order.push_back(*found);
        left.erase(found);
    }
    order.insert(order.end(), left.begin(), left.end());
    page.reorder(order);
}

void sinkBackgrounds(OvPage& page) {
    OvPage::Indexes none;
    page.sendSelectionToBack(none);
}

/// The page has got another order: the other halves of its photos learn their new places.
void relinkSpans(PageList& pages, int position) {
    const OvPage& page = pages.at(position);
    for (int i = 0; i < page.getObjectCount(); ++i) {
        const SpanRecord& span = page.getObject(i)->getSpan();
        const unsigned facing = span.getNeighbourPage(position);
        if (span.direction == SpanRecord::none || facing >= pages.getPageCount()) continue;
        if (span.pointsToIndex < 0 || span.pointsToIndex >= pages.at(facing).getObjectCount()) continue;
        OvPageObject& half = *pages.at(facing).getObject(span.pointsToIndex);
        if (isSpanned(half)) half.setSpan({half.getSpan().direction, i});
    }
}

class Run {
public:
    Run(const OvDoc& document, const PageList& pages, const LayoutOptions& options, LayoutProgress& progress,
        const RandomSource& random)
        : m_document(document),
          m_options(options),
          m_progress(progress),
          m_random(random),
          m_sizesAreFree(pages.layoutPagesHaveDefaultPriorities()) {
        const auto* quickStore = asExactly<Template::QuickBookStore>(store());
        const auto item = quickStore ? quickStore->getQuickBookItem() : nullptr;
        m_style = item ? QuickBook::of(*item) : nullptr;
        m_keepsOffEdges = m_style && styleKeepsOffEdges();
        const bool inProductsDesign =
            options.kind == LayoutOptions::Kind::templates && !options.store && !options.theme;
        if (inProductsDesign) m_productDesign = findProductDesign();
    }

    /// The list holds the pages as they are so far; those before the index are laid out.
    OvPage layOut(const PageList& pages, int index) const {
        const OvPage& page = pages.at(index - 1);
        const bool isCover = index <= DocType::countCoverPages(m_document.getDocType());
        if (isCover && m_options.keepsCover && !page.hasObjectNeedingLayout()) {
            OvPage cover = page;
            layOnPaper(cover, index);
            return cover;
        }
        const bool byTemplate = m_options.kind == LayoutOptions::Kind::templates;
        std::optional<OvPage> result;
        if (byTemplate && !(m_style && m_style->lendsOnlyItsLook(m_document.getDocType())))
            result = fitTemplate(store(), pages, index);
        // A style has pages for the usual photos only, not for panoramas and the like.
        if (!result && byTemplate && m_options.store) {
            result = fitTemplate(m_installed, pages, index);
            if (result) applyQuickBookStyle(*result, index);
        }
        if (!result) result = layOutByAce(withThemeBackground(page, index), index);
        if (m_productDesign && !result->hasBackground()) {
            result->replaceBackground(*m_productDesign->page.getObject(0), index);
            dressPhotos(*result, m_productDesign->page.getFirstFrameType());
        }
        Template::makeRoomForCaptions(*result, m_document.getSafeRect(index));
        if (mayGetCard(*result)) putSmallPhotosOnCard(*result, m_document, index);
        if (!isCover) evenOutStrips(*result, m_document, index);
        if (m_options.theme) restoreStacking(*result, page);
        sinkBackgrounds(*result);
        return std::move(*result);
    }

    /// What the user has laid out stays as it is.
    void lineUpWithFacing(PageList& pages, int index, bool mayChangeFacing) const {
        using Kind = LayoutOptions::Kind;
        const bool hasSizes = m_options.kind == Kind::grid || m_options.randomize || !m_sizesAreFree;
        if (hasSizes && m_options.kind != Kind::templates) return;
        const int first = DocType::countCoverPages(m_document.getDocType()) + 1;
        if (index <= first || !m_document.isRightPage(index)) return;
        Template::lineUpFacing(
            {pages.at(index - 2), Template::PageArea::of(m_document, index - 1), mayChangeFacing},
            {pages.at(index - 1), Template::PageArea::of(m_document, index)});
    }

private:
    /// Products with a design, and themes, have papers of their own. Where coarse photos may
    /// stay large, none is small for its pixels.
    bool mayGetCard(const OvPage& page) const {
        using Kind = LayoutOptions::Kind;
        if (m_options.kind == Kind::grid || m_options.theme) return false;
        if (m_options.kind == Kind::ace && !m_options.resizeLowRes) return false;
        return m_style ? !m_style->lendsOnlyItsLook(m_document.getDocType())
                       : !m_options.store && !page.hasBackground();
    }

    const Template::StoreBase& store() const {
        if (m_options.store) return *m_options.store;
        if (m_options.theme) return m_options.theme->templateStore;
        return m_installed;
    }

    /// No photo of the style's own pages reaches the edge of the paper.
    bool styleKeepsOffEdges() const {
        const DocType::Base& product = m_document.getDocType();
        const Template::Docs own = store().templatesFor(product.getPageFormat().orientation, product);
        return std::ranges::none_of(
            own, [](const auto& doc) { return Template::reachesBleed(doc->page, doc->area); });
    }

    std::optional<OvPage> fitTemplate(const Template::StoreBase& store, const PageList& pages,
                                      int index) const {
        const OvPage& page = pages.at(index - 1);
        if (page.countPlaceholders() == 0) return std::nullopt;
        Template::Choice choice{.threshold = AppSettings::getInstance().getAutoLayoutCroppingThreshold(),
                                .mirror = m_document.isLeftPage(index) &&
                                          (!m_options.theme || m_options.theme->autoMirrorEvenPages),
                                .skipQuickPages = m_options.skipQuickPages,
                                .keepOffEdges = m_keepsOffEdges};
        for (int before = index - 1; before > 0 && before >= index - remembered; --before)
            choice.before.push_back(&pages.at(before - 1));
        auto fitted = Template::chooseBestTemplate(store, page, m_document, index, choice);
        // Templates have no place for a second background, for one.
        return fitted && countContent(*fitted) >= countContent(page) ? fitted : std::nullopt;
    }

    OvPage withThemeBackground(OvPage page, int index) const {
        if (!m_options.theme || page.hasBackground()) return page;
        const wxString image =
            m_options.theme->getBackgroundFor(m_document.getDocType().getPageFormat().orientation);
        if (image.empty()) return page;
        OvPicture background(image, m_document.getPageRect(index).w, false);
        if (!background.isSizeKnown()) return page;
        background.setBackgroundFromPackage(true);
        background.clearText();
        fitBackgroundToPage(background, m_document, index);
        page.insertObjectAtBottom(background);
        return page;
    }

    OvPage layOutByAce(OvPage page, int index) const {
        ACE engine(m_document, index, page);
        const AceOptions options{.wanted = layoutsWanted,
                                 .useGrid = m_options.kind == LayoutOptions::Kind::grid,
                                 .checkResolution = m_options.resizeLowRes,
                                 .randomize = m_options.randomize,
                                 .applyPriorities = true,
                                 .searchLast = true,
                                 .freeSizes = m_sizesAreFree};
        if (engine.generateLayouts(options, m_progress, m_random)) {
            page = engine.makePage(m_random() % std::min(engine.getLayoutCount(), pickedAmong));
        } else if (page.countPictures(true, true, true) == 0) {
            return page;  // and one with nothing but a photo over two pages is dressed like the others
        }
        applyQuickBookStyle(page, index);
        return page;
    }

    void applyQuickBookStyle(OvPage& page, int index) const {
        if (!m_style) return;
        layOnPaper(page, index);
        dressPhotos(page, m_style->getFrameType());
    }

    /// That of the style, unless a photo fills the page.
    void layOnPaper(OvPage& page, int index) const {
        const auto* own = page.hasBackground() ? dynamic_cast<const OvPicture*>(page.getObject(0)) : nullptr;
        if (!m_style || (own && own->getImageReference().isFile())) return;
        if (const OvPageObject* background = m_style->getBackground())
            page.replaceBackground(*background, index);
        inkTemplateTexts(page);
    }

    /// What will be written there can be read on the style's paper.
    void inkTemplateTexts(OvPage& page) const {
        const TextStyleDef* written = m_document.getStyleSheet().find("para");
        for (OvPageObject& object : page.objects()) {
            if (!written || !isExactly<OvText>(object) || object.getDefaultText().empty()) continue;
            TextStyleDef style = object.getTextStyle().getStyle();
            style.colour = written->colour;
            object.setTextStyle(std::make_shared<TextStyleCustom>(style));
        }
    }

    static void dressPhotos(OvPage& page, const FrameType& frame) {
        if (frame.style != FrameType::none) page.applyFrameTypeToAll(frame);
    }

    /// One of the product's own templates, if all of them have a background: then every page should.
    std::shared_ptr<const Template::Doc> findProductDesign() const {
        const DocType::Base& product = m_document.getDocType();
        Template::Docs own = m_installed.templatesFor(product.getPageFormat().orientation, product);
        std::erase_if(own, [&](const auto& doc) {
            return !doc->useForAuto || doc->docTypeName != product.getTypeName();
        });
        const auto hasBackground = [](const auto& doc) { return doc->page.hasBackground(); };
        return !own.empty() && std::ranges::all_of(own, hasBackground) ? own.front() : nullptr;
    }

    const OvDoc& m_document;
    const LayoutOptions& m_options;
    LayoutProgress& m_progress;
    const RandomSource& m_random;
    const bool m_sizesAreFree;  // the user has chosen none
    const Template::Store m_installed{};
    std::shared_ptr<const QuickBook> m_style;  // may be null
    bool m_keepsOffEdges = false;
    std::shared_ptr<const Template::Doc> m_productDesign;  // may be null
};

bool refuse(const wxString& text, const wxString& caption) {
    postNotice(text, PartnerTextVariables::translate(caption), NoticeKind::error);
    return false;
}

}  // namespace

PageList innerPagesOf(const OvDoc& document) {
    PageList pages;
    for (int page = 1; page <= document.getNrPages(); ++page) pages.push_back(document.getPage(page));
    if (pages.empty()) pages.push_back(OvPage());
    return pages;
}

bool checkPageCount(int count, const OvDoc& document) {
    const int limit = document.getDocType().getMaxPageCount();
    if (limit < 0 || count <= limit) return true;
    return refuse(PartnerTextVariables::format("The pages can't be added because the maximum number of "
                                               "pages will be exceeded.  The page limit is %d.",
                                               limit),
                  "Can't Add Pages");
}

bool checkPageLimits(const PageList& pages, const OvDoc& document) {
    const int count = static_cast<int>(pages.getPageCount());
    if (!checkPageCount(count, document)) return false;
    const int limit = AppSettings::getInstance().getMaxPhotosPerPage();
    for (int page = 1; page <= count; ++page) {
        if (pages.at(page - 1).countPictures(false, true, true) <= limit) continue;
        return refuse(
            PartnerTextVariables::format(
                "There are too many photos on page %d. The maximum number allowed is %d", page, limit),
            "Can't Add Page");
    }
    return true;
}

int countPagesToLayOut(const PageList& pages, const LayoutOptions& options) {
    return static_cast<int>(
        std::ranges::count_if(pages, [&options](const OvPage& page) { return wantsLayout(page, options); }));
}

PageList layOutPages(PageList pages, OvDoc& document, const LayoutOptions& options, LayoutProgress& progress,
                     const RandomSource& random) {
    const WorkingDocument working(document);
    const Run run(document, pages, options, progress, random);
    wxString failure;
    int last = 0;  // of those laid out
    for (int index = 1; index <= static_cast<int>(pages.getPageCount()); ++index) {
        OvPage& page = pages.at(index - 1);
        if (!wantsLayout(page, options)) continue;
        try {
            page = run.layOut(pages, index);
            relinkSpans(pages, index - 1);
            run.lineUpWithFacing(pages, index, last == index - 1);
            last = index;
        } catch (const std::exception& error) {
            const wxString text =
                PartnerTextVariables::format("Page %d could not be laid out.\n\n%s", index, textOf(error));
            wxLogMessage("%s", text);
            if (failure.empty()) failure = text;
        }
        progress.pageDone();
    }
    if (!failure.empty()) {
        postNotice(failure, PartnerTextVariables::translate("Creating Layouts"), NoticeKind::warning);
    }
    return pages;
}

void storeInnerPages(OvDoc& document, PageList pages) {
    // Not refitted: the backgrounds that needed it have been.
    pages.insert(0, document.getPage(0));
    document.setPages(pages, false);
    document.checkSpineAndMargins();
}

void finishLayoutRun(OvDoc& document, PageList pages) {
    document.getCommandProcessor().ClearCommands();
    storeInnerPages(document, std::move(pages));
    document.repairSpans();
    document.clearNeedsLayout();
}

}  // namespace Ov

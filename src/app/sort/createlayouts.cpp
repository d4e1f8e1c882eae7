// Leaving the Sort tab: the list becomes pages, the user or a script says how they are laid out, a worker
// does that, and the canvas shows the result.
#include "app/layout/canvaspanel.h"
#include "app/pagethumb/pagethumbpanel.h"
#include "app/sort/sortpanel.h"
#include "app/sort/sortwizard.h"
#include "app/sort/sortwizardstatus.h"
#include "app/sort/view.h"
#include "app/widgets/bitmaptogglebutton.h"
#include "engine/autolayout/layoutrun.h"
#include "engine/core/messagetext.h"
#include "engine/editing/selecting.h"
#include "engine/model/document/currentdocument.h"
#include "engine/model/document/ovdoc.h"
#include "engine/platform/guithread.h"
#include "engine/settings/translate.h"
#include "engine/templates/theme.h"

namespace Ov {

namespace {

// These are options all the same, unlike std::nullopt, which createLayouts() takes for a cancel.
// So the pages still go into the document.
LayoutOptions noLayouts() {
    LayoutOptions options;
    options.none = true;
    return options;
}

void tellThemeIsMissing(const wxString& theme) {
    const wxString text =
        translate("The theme \"%s\" is not installed. The pages will be laid out without it.", theme);
    postNotice(wrapMessageText(text, 340), translate("Missing theme"), NoticeKind::warning);
}

}  // namespace

bool SortPanel::createLayouts(const ScriptVariables* script) {
    if (!script && !m_hasList) return true;  // a project that is being opened leaves the tab
    // The text that is being typed has to be in the list before the list is asked for edits and
    // converted.
    m_view->commitCaptionEdit();
    if (!script && !m_view->hasBeenEdited()) return true;  // so that what was done before can be undone
    const auto document = windowDocument();
    if (!script && !checkPageCount(countPages(), *document)) {
        document->clearNeedsLayout();
        return false;
    }
    PageList pages = script ? innerPagesOf(*document) : m_view->getList().convertTo(*document);

    // When the limits refuse the pages, chooseOptions() isn't reached, so no wizard opens for
    // them. A refusal and a cancel then leave by the same way below.
    const bool allowed = script || checkPageLimits(pages, *document);
    std::optional<LayoutOptions> options = allowed ? chooseOptions(pages, script) : std::nullopt;
    if (!options) {
        document->clearNeedsLayout();
        return false;
    }
    options->keepsCover = true;  // the list doesn't show it
    if (pages.countPagesNeedingLayout() > 0) document->setModified(true);
    if (const int count = countPagesToLayOut(pages, *options); count > 0) {
        // The work holds these locals by reference, so runWork() must not return before it is
        // done. It gets the copy, not the document itself.
        OvDoc copy(*document);
        SortWizardStatus status(this, count);
        status.runWork([&] { pages = layOutPages(std::move(pages), copy, *options, status); });
    }

    // The selection belongs to the pages that are about to be replaced. passSelectionToCanvas()
    // makes a new one from the list.
    m_canvasPanel.getSpread().clearSelection();
    if (!script) m_view->getList().storeCover(*document);
    finishLayoutRun(*document, std::move(pages));
    m_canvasPanel.getPageThumbs()->rebuildThumbnails();
    return true;
}

// The first case that fits decides, so a script is never asked anything, and the wizard comes
// last.
std::optional<LayoutOptions> SortPanel::chooseOptions(const PageList& pages, const ScriptVariables* script) {
    if (pages.countPagesNeedingLayout() == 0) return noLayouts();
    if (script) return LayoutOptions::fromScript(*script);
    if (!m_wizardButton->getValue()) return noLayouts();

    if (const wxString theme = windowDocument()->getThemeId(); !theme.empty()) {
        Theme::DirList& themes = Theme::DirList::instance();
        if (themes.hasTheme(theme)) return LayoutOptions::forTheme(themes.getTheme(theme));
        // The exchange stores the theme and returns the one before. For the missing themes A, A,
        // B, A the notice comes the first, third and fourth time; the wizard opens each time.
        if (std::exchange(m_missingTheme, theme) != theme) tellThemeIsMissing(theme);
    }
    return SortWizard(this, wxID_ANY).run(pages.layoutPagesHaveDefaultPriorities());
}

void SortPanel::passSelectionToCanvas() {
    const PageSelection objects = m_view->getList().findObjects(m_view->getSelection(), *windowDocument());
    if (objects.firstPage() < 1) return;
    EditedSpread& spread = m_canvasPanel.getSpread();
    // The spread turns to the page before it gets the selection, and the partners are looked for
    // once that selection is set.
    spread.goToPage(objects.firstPage());
    spread.setSelection(objects);
    selectSpanPartners(spread);
    m_canvasPanel.refreshCanvases();
}

}  // namespace Ov

/*
 * Lays out a list of inner pages and puts it back behind the document's cover. The list is worked
 * on apart from the document: `innerPagesOf` fills it, `layOutPages` returns it changed, and
 * `finishLayoutRun` stores it. In the list a page stands at its number less one, until
 * `storeInnerPages` puts the cover in front. A page that fails doesn't stop the run.
 */
#include "engine/autolayout/layoutrun.h"

#include <wx/cmdproc.h>

#include <algorithm>

#include "engine/autolayout/ownpages.h"
#include "engine/autolayout/pagelayout.h"
#include "engine/core/exceptiontext.h"
#include "engine/model/doctypes/base.h"
#include "engine/model/document/currentdocument.h"
#include "engine/model/document/ovdoc.h"
#include "engine/platform/guithread.h"
#include "engine/settings/appsettings.h"
#include "engine/settings/translate.h"
#include "engine/templates/pageink.h"
#include "engine/values/randomsource.h"

namespace Ov {

namespace {

/// The answer to "Why does page 7 look like this?"
void logStories(const std::vector<Template::PageStory>& stories, const OvDoc& document, unsigned seed) {
    wxLogMessage("Pages of %s laid out, with the seed %u:", document.getDocType().getTypeName(), seed);
    for (size_t i = 0; i < stories.size(); ++i) {
        if (!stories[i].getText().empty()) wxLogMessage("Page %zu: %s", i + 1, stories[i].getText());
    }
}

// Its answer is always false, so that a check can tell the user and refuse in one statement.
bool refuse(const wxString& text, const wxString& caption) {
    postNotice(text, translate(caption), NoticeKind::error);
    return false;
}

}  // namespace

PageList innerPagesOf(const OvDoc& document) {
    PageList pages;
    for (int page = 1; page <= document.getNrPages(); ++page) pages.push_back(document.getPage(page));
    // A document with nothing but its cover gives one blank page, so the list is never empty.
    if (pages.empty()) pages.push_back(OvPage());
    return pages;
}

bool checkPageCount(int count, const OvDoc& document) {
    const int limit = document.getDocType().getMaxPageCount();
    // A negative limit means none. A count equal to the limit still passes.
    if (limit < 0 || count <= limit) return true;
    return refuse(translate("The pages can't be added because the maximum number of pages will be exceeded.  "
                            "The page limit is %d.",
                            limit),
                  "Can't Add Pages");
}

bool checkPageLimits(const PageList& pages, const OvDoc& document) {
    const int count = static_cast<int>(pages.getPageCount());
    if (!checkPageCount(count, document)) return false;
    const int limit = AppSettings::getInstance().getMaxPhotosPerPage();
    for (int page = 1; page <= count; ++page) {
        if (pages.at(page - 1).countPictures(false, true, false) <= limit) continue;
        return refuse(
            translate("There are too many photos on page %d. The maximum number allowed is %d", page, limit),
            "Can't Add Page");
    }
    return true;
}

int countPagesToLayOut(const PageList& pages, const LayoutOptions& options) {
    return static_cast<int>(
        std::ranges::count_if(pages, [&options](const OvPage& page) { return options.concerns(page); }));
}

PageList layOutPages(PageList pages, OvDoc& document, const LayoutOptions& options, LayoutProgress& progress,
                     unsigned seed) {
    const WorkingDocument working(document);
    // This may insert pages, so it has to come before `stories` gets its size of one entry for
    // each page.
    partFromPanoramas(pages, document, options);
    const RandomSource random = randomFrom(seed);
    const PageLayout layout(document, pages, options, progress, random);
    std::vector<Template::PageStory> stories(pages.getPageCount());
    wxString failure;
    int last = 0;  // of those laid out
    for (int index = 1; index <= static_cast<int>(pages.getPageCount()); ++index) {
        OvPage& page = pages.at(index - 1);
        if (!options.concerns(page)) continue;
        // Asked before the layout replaces the page, since the answer depends on the objects that
        // stand there now.
        const bool isArranged = options.arranges(page);
        try {
            page = layout.layOut(pages, index, stories[index - 1]);
            // Halves of a photo across two pages know each other by their index, which the new
            // layout may have changed.
            relinkOtherHalves(pages, index - 1);
            if (isArranged) {
                // The third argument tells whether the page before was arranged in this run, too.
                // For page 5 it is true if `last` is 4; had page 4 failed or been passed over,
                // `last` would be lower.
                layout.lineUpWithFacing(pages, index, last == index - 1, stories);
                last = index;
            }
        } catch (const std::exception& error) {
            const wxString text = translate("Page %d could not be laid out.\n\n%s", index, textOf(error));
            // Each failure gets into the story of its page, but only the first is kept for the
            // notice.
            stories[index - 1].tell(textOf(error));
            if (failure.empty()) failure = text;
        }
        progress.pageDone();
    }
    // Only now have both pages of every spread got their final halves.
    matchOtherHalves(pages, document);
    logStories(stories, document, seed);
    if (!failure.empty()) {
        postNotice(failure, translate("Creating Layouts"), NoticeKind::warning);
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
    // It looks for pages that need a layout, so it must come before that mark is cleared below.
    raiseFromUnderPanoramas(pages);
    storeInnerPages(document, std::move(pages));
    document.repairSpans();
    document.clearNeedsLayout();
    inkWords(document);
}

}  // namespace Ov

#include "engine/commands/canvascmdapplytemplate.h"

#include "engine/editing/filling.h"
#include "engine/editing/selecting.h"
#include "engine/model/doctypes/base.h"
#include "engine/model/document/captionroom.h"
#include "engine/model/document/ovdoc.h"
#include "engine/model/document/shownpages.h"
#include "engine/model/document/storepage.h"
#include "engine/model/objects/objectroom.h"
#include "engine/model/objects/spanned.h"
#include "engine/model/page/photoplace.h"
#include "engine/settings/appsettings.h"
#include "engine/templates/freewords.h"
#include "engine/templates/pageink.h"
#include "engine/templates/textplaces.h"
#include "engine/values/rects.h"

namespace Ov {

namespace {

/// Halves of a cover have no bleed at the spine, where the line of a photo that fills one would stand.
void dropLinesAtSpine(OvPage& cover, const OvRect& half) {
    for (OvPageObject& photo : cover.objects()) {
        const bool isSeen = !covers(photo, grown(half, photo.getFrameType().width));
        if (isArranged(photo) && hasThinLine(photo) && covers(photo, half) && isSeen) photo.setFrameType({});
    }
}

}  // namespace

bool CanvasCmdApplyTemplate::needsTextQuestion(const OvDoc& document, int page, const Template::Doc& layout) {
    return !document.lockApplyTemplateToPage && layout.page.hasText() &&
           Template::hasWrittenText(document.getPageCopy(page));
}

bool CanvasCmdApplyTemplate::run() {
    OvDoc& document = getDocument();
    if (document.lockApplyTemplateToPage) return false;
    m_spread.clearSelection();
    // A template without texts has nothing to put in the place of the user's words.
    const bool replaceText =
        m_template.page.hasText() && AppSettings::getInstance().getReplaceTextOnPageWithTemplateText();
    if (m_mirror) m_template.mirror();
    OvPage source, otherHalf;
    document.copyPageRange(m_page, source, otherHalf);
    const PageArea area = PageArea::of(document, m_page);
    OvPage result = m_template.applyToPage(source, area, replaceText, otherHalf);
    // Of a ready-made cover the area is the window alone.
    if (result.hasBackground() && !isSpanned(*result.getObject(0)))
        result.fitBackground(document.getPageRectRelative(m_page, true));
    keepWordsFree(result, source, m_template, area.safe, replaceText,
                  findPaperColour(source, document, m_page), document.getDocType().getBarcodesOn(m_page));
    bringCaptionsInside(result, area.safe);
    if (isCoverHalf(document, m_page)) dropLinesAtSpine(result, area.page);
    storePage(document, result, m_page);
    sortObjectsByKind(m_spread);
    return true;
}

}  // namespace Ov

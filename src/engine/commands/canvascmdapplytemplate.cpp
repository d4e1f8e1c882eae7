#include "engine/commands/canvascmdapplytemplate.h"

#include "engine/autolayout/placement.h"
#include "engine/editing/selecting.h"
#include "engine/model/document/captionroom.h"
#include "engine/model/document/covering.h"
#include "engine/model/document/ovdoc.h"
#include "engine/model/document/storepage.h"
#include "engine/model/objects/exactclass.h"
#include "engine/model/objects/ovtext.h"
#include "engine/model/objects/spanned.h"
#include "engine/model/page/decoration.h"
#include "engine/settings/appsettings.h"
#include "engine/templates/choosebesttemplate.h"
#include "engine/templates/textplaces.h"

namespace Ov {

namespace {

/// The user has written something, and no template has a place for words there: the next one would move them
/// to its own, which no photo covers.
bool areWordsLoose(const OvPage& page) {
    return Template::hasWrittenText(page) &&
           std::ranges::none_of(page.objects(), [](const OvPageObject& object) {
               return isExactly<OvText>(object) && hadTemplatesPlace(object);
           });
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
    // Who wants a photo over the whole page gets it.
    if ((!m_template.page.hasText() || (!replaceText && areWordsLoose(source))) &&
        !Template::reachesBleed(m_template.page, m_template.area) && areWordsToStayFree(source))
        keepPhotosOffWords(result, area.safe, true);
    bringCaptionsInside(result, area.safe);
    storePage(document, result, m_page);
    sortObjectsByKind(m_spread);
    return true;
}

}  // namespace Ov

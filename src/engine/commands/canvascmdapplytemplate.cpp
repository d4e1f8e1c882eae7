#include "engine/commands/canvascmdapplytemplate.h"

#include "engine/autolayout/placement.h"
#include "engine/editing/selecting.h"
#include "engine/model/document/captionroom.h"
#include "engine/model/document/covering.h"
#include "engine/model/document/ovdoc.h"
#include "engine/model/document/storepage.h"
#include "engine/model/objects/spanned.h"
#include "engine/model/page/photoplace.h"
#include "engine/settings/appsettings.h"
#include "engine/templates/choosebesttemplate.h"

namespace Ov {

namespace {

/// Not words that lay on photos before, which may be as the user wants it, nor those beside a photo over two
/// pages: others that make room might come to lie on that.
bool areWordsToStayFree(const OvPage& before) {
    std::vector<OvRect> photos;
    for (const OvPageObject& object : before.objects()) {
        if (isSpanned(object) && !object.isBackground()) return false;
        if (isPhotoOrPlace(object)) photos.push_back(roomOf(object));
    }
    return shareOfWordsOnPhotos(before, photos) == 0;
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
    constexpr double smallestPart = 0.5;
    if (!m_template.page.hasText() && !Template::reachesBleed(m_template.page, m_template.area) &&
        areWordsToStayFree(source))
        keepPhotosOffWords(result, area.safe, smallestPart);
    bringCaptionsInside(result, area.safe);
    storePage(document, result, m_page);
    sortObjectsByKind(m_spread);
    return true;
}

}  // namespace Ov

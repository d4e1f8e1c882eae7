/*
 * Gives the listed objects one frame type, passing over those that are not found or can't take or
 * lose a frame. Where a photo has a partner on the facing page, both halves are framed before they
 * are matched, and the view hears of the frame last.
 */
#include "engine/commands/canvascmdapplyframe.h"

#include "engine/editing/spans.h"
#include "engine/model/document/framing.h"
#include "engine/model/document/ovdoc.h"
#include "engine/model/objects/ovpageobject.h"

namespace Ov {

bool CanvasCmdApplyFrame::run() {
    OvDoc& document = getDocument();
    PageSelection objects = m_objects;
    // One half of a pair is enough, as the loop frames its partner itself.
    objects.dropSpanPartners(document, true);
    for (const auto& [page, indexes] : objects.pages()) {
        for (const int index : indexes) {
            OvPageObject* object = m_spread.getObject(page, index);
            if (!object || !object->canAddOrDeleteFrame()) continue;
            frameOnPage(document, page, *object, m_frame);
            if (OvPageObject* partner = document.getSpanPartnerOf(page, *object))
                frameOnPage(document, object->getSpan().getNeighbourPage(page), *partner, m_frame);
            matchSpanPartner(document, page, *object);
        }
    }
    m_spread.getView().frameApplied(m_frame);
    return true;
}

}  // namespace Ov

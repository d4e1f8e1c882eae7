/*
 * Applies a handle drag to the object held and then to its other half across the gutter. Every
 * step starts from the rect, crop and point kept at the press, so steps don't add up.
 */
#include "engine/editing/drags/resizedrags.h"

#include "engine/editing/spans.h"
#include "engine/editing/texts.h"
#include "engine/model/objects/ovpageobject.h"

namespace Ov {

namespace {

constexpr double millimetres = 1;  // as the zoom of points that are no pixels

}  // namespace

void ResizeDrag::step(const Point& point) {
    OvPageObject& object = *m_held.object;
    if (!object.resizeByHandle(millimetres, m_held.rect, m_held.crop, m_start, point, m_handle)) return;
    // The height must be settled before the partner is matched to the object.
    if (object.isText() || !object.getText().empty()) fitTextHeight(object);
    matchSpanPartner(m_document, m_held.page, object);
}

void PhotoHandleDrag::step(const Point& point) {
    OvPageObject& object = *m_held.object;
    if (object.scalePhotoByHandle(millimetres, m_held.rect, m_held.crop, m_start, point, m_handle))
        matchSpanPartner(m_document, m_held.page, object);
}

}  // namespace Ov

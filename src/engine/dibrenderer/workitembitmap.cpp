/*
 * Converts the finished image into a bitmap when first asked and keeps it; a failed conversion is
 * tried again at the next call.
 */
#include "engine/dibrenderer/workitembitmap.h"

namespace Ov {

const wxBitmap& WorkItemBitmap::getBitmap() {
    if (m_bitmap.IsOk()) return m_bitmap;
    m_bitmap = m_image.toBitmap(true);
    if (m_bitmap.IsOk()) m_bitmap.SetScaleFactor(m_scale);
    return m_bitmap;
}

}  // namespace Ov

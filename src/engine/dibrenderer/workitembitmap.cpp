#include "engine/dibrenderer/workitembitmap.h"

namespace Ov {

const wxBitmap& WorkItemBitmap::getBitmap() {
    if (!m_bitmap.IsOk()) m_bitmap = m_image.toBitmap(true);
    return m_bitmap;
}

}  // namespace Ov

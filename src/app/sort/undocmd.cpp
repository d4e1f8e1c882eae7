#include "app/sort/undocmd.h"

#include "app/sort/view.h"

namespace Ov::Sort {

bool UndoCmd::Do() {
    m_list = m_view.exchangeList(std::move(m_list));
    return true;
}

}  // namespace Ov::Sort

/*
 * Do swaps the held list with the one shown, so the same call serves for doing, undoing and
 * redoing.
 */
#include "app/sort/undocmd.h"

#include "app/sort/view.h"

namespace Ov::Sort {

bool UndoCmd::CanUndo() const {
    return m_view.GetParent()->IsShown();
}

bool UndoCmd::Do() {
    if (!CanUndo()) return false;
    m_list = m_view.exchangeList(std::move(m_list));
    return true;
}

}  // namespace Ov::Sort

#pragma once

#include <wx/cmdproc.h>

#include "engine/autolayout/sortdoc.h"

namespace Ov::Sort {

class View;

/// Any edit of the Sort tab as a step of the history. It holds the list that the view doesn't show: the
/// edited one until it is done, then the one before. So undo brings back the marks too, and redo depends
/// neither on the clipboard nor on the selection.
class UndoCmd : public wxCommand {
public:
    /// The history outlives the view when the program ends; the destructor doesn't touch it.
    UndoCmd(View& view, SortDoc edited) : m_view(view), m_list(std::move(edited)) {}

    bool Do() override;
    bool Undo() override { return Do(); }
    /// Only while the Sort tab is shown.
    bool CanUndo() const override;

private:
    View& m_view;
    SortDoc m_list;
};

}  // namespace Ov::Sort

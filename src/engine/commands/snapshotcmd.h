#pragma once

#include <wx/cmdproc.h>

#include <memory>

#include "engine/commands/presentlocks.h"
#include "engine/editing/editedspread.h"
#include "engine/text/stylesheet.h"

namespace Ov {

/// Base of all commands: it keeps copies of the pages that it may change, and undo and redo exchange them
/// with the project's. The copies are made by the constructor, so build a command right before the change.
/// What callers change after submitting it is part of the step, too.
///
/// The history outlives the spread when the program ends: destructors touch only their own copies.
class SnapshotCmd : public wxCommand {
public:
    /// The first time it runs the command; later it is the redo.
    bool Do() override;
    /// Before any Do it silently puts pages and selection back, as for a drag that is given up.
    bool Undo() override;
    bool CanUndo() const override;

    EditedSpread& getSpread() const { return m_spread; }

protected:
    /// Whether the change is made by `run`, or has been made by the caller when the command is submitted.
    enum class Kind { runs, records };

    SnapshotCmd(EditedSpread& spread, Kind kind, const wxString& name = {});

    /// The change itself. When it answers false or throws, the pages are put back and it is no step.
    virtual bool run() = 0;
    /// What follows from the change on any page, such as words to be measured again. False when there is
    /// none, and it is no step either.
    virtual bool settle() = 0;
    /// Puts what is kept into the project, and keeps what was there.
    virtual void exchangePages() = 0;
    /// Those of the project that it exchanges, and what it keeps for them.
    virtual NumberedPages getPagesInPlace() const = 0;
    virtual NumberedPages getKeptPages() = 0;
    virtual EditedParts getEditedParts() const = 0;

    OvDoc& getDocument() const { return m_spread.getDocument(); }

    EditedSpread& m_spread;
    PageSelection m_selection;  // belongs to the pages that are kept
    PresentLocks m_locks;

private:
    enum class State { fresh, done, undone };

    bool runFirst();
    void putBack();
    void inkPages();
    void exchange(int page);
    void bringPagesBack();
    void finish();

    const Kind m_kind;
    const EditingView::Home m_home;
    const int m_pageBefore;
    int m_pageAfter;
    StyleSheet m_styles;  // in which the pages that are kept were measured
    State m_state = State::fresh;
};

/// Runs it and makes it a step of the history. False when it refused; it is gone then.
bool submitCommand(std::unique_ptr<SnapshotCmd> command);

/// Builds the command and submits it: submit<CanvasCmdDelete>(spread, true).
template <class Command, class... Arguments>
bool submit(EditedSpread& spread, Arguments&&... arguments) {
    return submitCommand(std::make_unique<Command>(spread, std::forward<Arguments>(arguments)...));
}

}  // namespace Ov

/*
 * Runs a change once and afterwards only swaps pages: undo and redo both put the kept pages in
 * place and keep those that were there. The state tells the first run from a redo, and an undo
 * before any run from a real one. Locks and text styles are no part of the step, so each exchange
 * carries them over to the pages that come back. The selection is swapped along with the pages.
 */
#include "engine/commands/snapshotcmd.h"

#include "engine/editing/failededit.h"
#include "engine/editing/selecting.h"
#include "engine/model/document/ovdoc.h"
#include "engine/templates/followstyles.h"
#include "engine/templates/pageink.h"
#include "engine/values/textstyledef.h"

namespace Ov {

namespace {

using Home = EditingView::Home;

Home homeOf(const EditedSpread& spread) {
    return spread.getView().getShownHome() == Home::sort ? Home::sort : Home::canvas;
}

/// Their letters need the same room.
bool measureAlike(const StyleSheet& a, const StyleSheet& b) {
    return std::ranges::equal(a.styles(), b.styles(), [](const auto& one, const auto& other) {
        const auto of = [](const TextStyleDef& style) {
            return std::tie(style.styleID, style.face, style.size, style.weight, style.italic);
        };
        return of(one.second) == of(other.second);
    });
}

}  // namespace

SnapshotCmd::SnapshotCmd(EditedSpread& spread, Kind kind, const wxString& name)
    : wxCommand(true, name),
      m_spread(spread),
      m_kind(kind),
      m_home(homeOf(spread)),
      m_pageBefore(spread.getCurrentPageIndex()),
      m_pageAfter(m_pageBefore),
      m_styles(getDocument().getStyleSheet()) {
    if (kind == Kind::runs) spread.getView().endGesture();  // a record may be the gesture's own
    if (m_home == Home::sort) spread.getView().storeSortedPages();
    m_selection = spread.getSelection();
}

// A step can be taken back only in the view it was made in, since sorting and the canvas show
// pages differently. Redo asks the same.
bool SnapshotCmd::CanUndo() const {
    return m_spread.getView().getShownHome() == m_home;
}

bool SnapshotCmd::Do() {
    if (m_state == State::fresh) {
        if (!runFirst()) return false;
    } else {
        if (!CanUndo()) return false;
        exchange(m_pageAfter);
    }
    m_state = State::done;
    finish();
    return true;
}

bool SnapshotCmd::Undo() {
    if (m_state == State::fresh) {
        putBack();
        return true;
    }
    exchange(m_pageBefore);
    m_state = State::undone;
    finish();
    return true;
}

bool SnapshotCmd::runFirst() {
    // The caller may have turned the page or changed the selection between building the command
    // and submitting it; run gets both as they were at the start. A record keeps what the caller
    // has done.
    if (m_kind == Kind::runs && m_home == Home::canvas) {
        if (m_spread.getCurrentPageIndex() != m_pageBefore) m_spread.goToPage(m_pageBefore);
        m_spread.setSelection(m_selection);
    }
    try {
        if (run() && settle()) {
            inkPages();
            // The locks are matched only now, when run and settle have put all objects where they
            // will stay.
            m_locks.follow(getPagesInPlace());
            m_pageAfter = m_spread.getCurrentPageIndex();
            return true;
        }
        putBack();
    } catch (const std::exception& error) {
        // The pages go back before the message, so the user reads it with the old state on view.
        putBack();
        tellFailedEdit(error);
    }
    return false;
}

void SnapshotCmd::putBack() {
    bringPagesBack();
    m_spread.setSelection(m_selection);
    m_spread.getView().repaint();
}

void SnapshotCmd::exchange(int page) {
    // Saving may have stored later edits of the list, which have been undone since.
    if (m_home == Home::sort) m_spread.getView().storeSortedPages();
    PageSelection selection = m_spread.getSelection();
    m_spread.clearSelection();
    // Must come before the pages are swapped, as it reads the locks from those in place and writes
    // them to those kept.
    m_locks.passOn(getPagesInPlace(), getKeptPages());
    bringPagesBack();
    inkPages();  // the user may have changed styles or the cover's colour since
    if (m_home == Home::canvas) {
        if (page != m_spread.getCurrentPageIndex() || getEditedParts().book) m_spread.goToPage(page);
        m_spread.setSelection(m_selection);
        selectSpanPartners(m_spread);  // the user may have chosen facing pages since
    }
    // What was selected before the exchange belongs to the pages now kept, and the next exchange
    // sets it again.
    m_selection = std::move(selection);
}

void SnapshotCmd::inkPages() {
    for (const auto& [index, page] : getPagesInPlace()) inkWords(*page, getDocument(), index);
}

/// Styles are no step of undo: they stay as the user has set them since.
void SnapshotCmd::bringPagesBack() {
    exchangePages();
    const StyleSheet& styles = getDocument().getStyleSheet();
    // The pages just put in place were measured in m_styles. Only a difference in face, size,
    // weight or italics, or in the set of styles, calls for fitting them anew; a new colour
    // doesn't.
    if (measureAlike(m_styles, styles)) return;
    for (const auto& [index, page] : getPagesInPlace()) followStyles(*page, getDocument(), index, m_styles);
    m_styles = styles;
}

void SnapshotCmd::finish() {
    getDocument().setModified(true);
    m_spread.getView().finish(getEditedParts());
}

bool submitCommand(std::unique_ptr<SnapshotCmd> command) {
    wxCommandProcessor& history = command->getSpread().getDocument().getCommandProcessor();
    // The history owns the command from here on and deletes it if Do answers false, so the caller
    // must not touch it after a refusal.
    return history.Submit(command.release(), true);
}

}  // namespace Ov

/*
 * Wraps a plain function of the spread in a command and submits it to the history. An edit for the
 * whole book goes in as it is, while one for pages is first wrapped in a check that counts the
 * objects off the page before and after it.
 */
#include "engine/commands/edits.h"

#include "engine/commands/bookcmd.h"
#include "engine/commands/canvascmd.h"
#include "engine/editing/drags/offpage.h"

namespace Ov {

namespace {

class PagesEditCmd : public CanvasCmd {
public:
    PagesEditCmd(EditedSpread& spread, EditReach reach, SpreadEdit edit)
        : CanvasCmd(spread, reach == EditReach::pictures ? Changes::pictures : Changes::geometry),
          m_edit(std::move(edit)) {}

private:
    bool run() override { return std::exchange(m_edit, {})(m_spread); }

    SpreadEdit m_edit;
};

class BookEditCmd : public BookCmd {
public:
    BookEditCmd(EditedSpread& spread, SpreadEdit edit, const wxString& name)
        : BookCmd(spread, name), m_edit(std::move(edit)) {}

private:
    bool run() override { return std::exchange(m_edit, {})(m_spread); }

    SpreadEdit m_edit;
};

}  // namespace

bool submitEdit(EditedSpread& spread, EditReach reach, SpreadEdit edit, const wxString& name) {
    if (reach == EditReach::book) return submit<BookEditCmd>(spread, std::move(edit), name);
    bool leavesPage = false;
    const bool done = submit<PagesEditCmd>(spread, reach, [&, edit = std::move(edit)](EditedSpread& changed) {
        const int before = countOffPage(changed);
        if (!edit(changed)) return false;
        leavesPage = countOffPage(changed) > before;
        // An edit that takes the count from 2 to 3 answers false, so the base puts the pages back
        // and no step is made.
        return !leavesPage;
    });
    // Comes after submit, when the pages are back as they were.
    if (leavesPage) remindOfOffPage(spread);
    return done;
}

}  // namespace Ov

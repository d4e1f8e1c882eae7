#include "engine/commands/edits.h"

#include "engine/commands/bookcmd.h"
#include "engine/commands/canvascmd.h"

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
    return submit<PagesEditCmd>(spread, reach, std::move(edit));
}

}  // namespace Ov

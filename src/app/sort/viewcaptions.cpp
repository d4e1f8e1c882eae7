// Typing a photo's caption in its row.
#include <wx/app.h>

#include "app/sort/view.h"
#include "app/widgets/textctrl.h"
#include "engine/model/document/currentdocument.h"
#include "engine/model/document/ovdoc.h"

namespace Ov::Sort {

void View::startCaptionEdit(int position, std::optional<wxPoint> click) {
    constexpr int freeAtRight = 85;
    wxRect rect = m_rows->getCaptionRect(getRowRect(position));
    rect.width -= freeAtRight;
    const wxString caption = m_list.getItem(position).getPageObject()->getText();

    m_captionIndex = position;
    m_captionBefore = caption;
    m_captionEditor = new TextCtrl(this, wxID_ANY, caption, rect.GetTopLeft(), rect.GetSize(),
                                   wxTE_PROCESS_ENTER | wxTE_PROCESS_TAB | TextCtrl::TE_TAB_NAVIGATION);
    m_captionEditor->setCharFormatAll(wxTextAttr(*wxBLACK, *wxWHITE, GetFont()));
    // So that closing asks, and the auto-save comes, before the caption is finished.
    m_captionEditor->Bind(wxEVT_TEXT, [](wxCommandEvent& event) {
        windowDocument()->setModified(true);
        event.Skip();  // the editor notes what Ctrl+Z takes back
    });
    m_captionEditor->SetFocus();
    if (click) m_captionEditor->sendClick(click->x - rect.x, click->y - rect.y);
}

bool View::hasCaptionChanged() const {
    return m_captionEditor && m_captionEditor->GetValue() != m_captionBefore;
}

SortDoc View::getListAsTyped() const {
    SortDoc list = m_list;
    if (hasCaptionChanged()) list.setCaption(m_captionIndex, m_captionEditor->GetValue());
    return list;
}

void View::commitCaptionEdit() {
    // An input method may hand over its last letters only as the focus goes.
    if (m_captionEditor && m_captionEditor->HasFocus()) SetFocusIgnoringChildren();
    if (!hasCaptionChanged()) return closeCaptionEditor();
    SortDoc typed = getListAsTyped();
    closeCaptionEditor();
    submit([&typed](SortDoc& list) { list = std::move(typed); });
}

void View::closeCaptionEditor() {
    TextCtrl* editor = std::exchange(m_captionEditor, nullptr);
    if (!editor) return;
    if (editor->HasFocus()) SetFocusIgnoringChildren();
    editor->Hide();
    wxTheApp->ScheduleForDestruction(editor);  // one of its own events may be under way
}

void View::onCaptionNavigate(TextNavChangeEvent& event) {
    if (!m_captionEditor) return;
    const int step = event.forward ? 1 : -1;
    for (int next = m_captionIndex + step; next >= 0 && next < m_list.getCount(); next += step) {
        if (!m_list.getItem(next).hasCaption()) continue;
        commitCaptionEdit();
        ensureVisible(next);
        return startCaptionEdit(next, std::nullopt);
    }
}

}  // namespace Ov::Sort

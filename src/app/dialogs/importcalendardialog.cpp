/*
 * Lists the source calendar's texts one a row, each with a tick box that starts from the text's
 * own flag, and in red where the target has a text on the same day and month. While the dialog
 * runs, the ticks live in the list alone; applySelection writes them back through the pointers
 * gathered in the constructor. The source must therefore stay alive, and its texts must stay where
 * they are in memory, until that call.
 */
#include "app/dialogs/importcalendardialog.h"

#include <wx/datetime.h>
#include <wx/stattext.h>

#include "app/widgets/wxcustomlistctrl.h"
#include "engine/image/brandingimage.h"
#include "engine/model/document/ovdoc.h"
#include "engine/model/objects/clonedpageobject.h"
#include "engine/settings/translate.h"

namespace Ov {

namespace {

wxString formatDate(const OvDoc::Date& date) {
    // The date counts months from 1 and wxDateTime counts them from 0, so March goes in as 2.
    const auto month = wxDateTime::Month(unsigned(date.month()) - 1);
    return wxDateTime(wxDateTime::wxDateTime_t(unsigned(date.day())), month, int(date.year())).Format("%x");
}

/// In any year.
bool hasTextAt(const OvDoc& calendar, const OvDoc::Date& date) {
    // The keys hold a year as well, so a plain lookup would miss a match: 14 May 2023 has to meet
    // 14 May 2024.
    return std::ranges::any_of(calendar.calendarTexts | std::views::keys, [&](const OvDoc::Date& other) {
        return other.month() == date.month() && other.day() == date.day();
    });
}

}  // namespace

ImportCalendarDialog::ImportCalendarDialog(wxWindow* parent, OvDoc& source, const OvDoc& target)
    : Dialog(parent, wxID_ANY, translate("Import Calendar Dates")) {
    constexpr int listId = 10281;
    const wxBitmap box = getBrandingBitmap("tools-checkbox-off.png");
    // Without the bitmap the tick box gets a size of 16 by 16. The logical size is used because
    // the list lays out in those units, not in the bitmap's pixels.
    const wxSize boxSize = box.IsOk() ? box.GetLogicalSize() : wxSize(16, 16);
    m_list = new wxCustomListCtrl(boxSize.x, boxSize.y, this, listId, wxDefaultPosition, wxSize(420, 240),
                                  wxLC_REPORT | wxBORDER_SUNKEN);
    m_list->AppendColumn(translate("Date"), wxLIST_FORMAT_LEFT, 115);
    m_list->AppendColumn(translate("Text"), wxLIST_FORMAT_LEFT, 290);
    bool hasConflicts = false;
    for (auto& [date, texts] : source.calendarTexts) {
        for (ClonedPageObject& text : texts) {
            // The size of m_texts before the push is the number of the new row, so row n of the
            // list and element n of m_texts are the same text. applySelection relies on this, so
            // the list must not be sorted on its own.
            const long row = m_list->insertItem(long(m_texts.size()), formatDate(date));
            m_texts.push_back(&text);
            // A row shows a single line, so the line feeds become spaces.
            wxString words = text.object->getText();
            words.Replace("\n", " ");
            m_list->SetItem(row, 1, words);
            m_list->setChecked(row, text.flag);
            if (!hasTextAt(target, date)) continue;
            m_list->SetItemTextColour(row, *wxRED);
            hasConflicts = true;
        }
    }

    auto* sizer = new wxBoxSizer(wxVERTICAL);
    sizer->Add(m_list, wxSizerFlags().Border(wxLEFT | wxRIGHT | wxTOP, 10));
    if (hasConflicts) {
        wxStaticText* note = makeLabel(
            "Red items indicate that there is already text entered for that date. "
            "Imported text will replace existing text if you proceed.");
        note->Wrap(400);
        sizer->Add(note, wxSizerFlags().Border(wxLEFT | wxTOP, 10));
    }
    sizer->Add(makeOkAndCancel(), wxSizerFlags().Right().Border(wxALL, 10));
    SetSizerAndFit(sizer);
    Centre();
}

void ImportCalendarDialog::applySelection() {
    // An unticked row clears its text's flag, so the flags from before the dialog are replaced,
    // not added to.
    for (size_t row = 0; row < m_texts.size(); ++row) m_texts[row]->flag = m_list->isChecked(long(row));
}

}  // namespace Ov

// Birthdays move from last year's calendar into this one.
#include <wx/filedlg.h>
#include <wx/utils.h>

#include "app/controller/frame.h"
#include "app/controller/loaderror.h"
#include "app/dialogs/importcalendardialog.h"
#include "app/dialogs/messageboxes.h"
#include "engine/commands/edits.h"
#include "engine/model/doctypes/photobook.h"
#include "engine/model/document/currentdocument.h"
#include "engine/model/document/ovdoc.h"
#include "engine/model/objects/clonedpageobject.h"
#include "engine/settings/translate.h"

namespace Ov {

namespace {

/// Answers what to tell the user; empty when the document holds a calendar and has collected its texts.
wxString readCalendar(const wxString& path, OvDoc& calendar) {
    try {
        const wxBusyCursor busy;
        calendar.load(path);
    } catch (const std::exception&) {
        return describeLoadError(path);
    }
    if (!calendar.getDocType().hasCalendarDates())
        return translate("Select an existing Calendar QBK that contains your date entries.");
    calendar.collectCalendarTexts();
    if (!calendar.calendarTexts.empty()) return {};
    return translate(
        "The selected calendar file doesn't contain any text.\n\nPlease select the file that "
        "contains the text you wish to import.");
}

}  // namespace

void Frame::OnImportCalendarDates(wxCommandEvent&) {
    wxFileDialog files(this, translate("Select the QBK that contains the dates text to import"),
                       getProjectFolder(), "",
                       translate("$partnerCompanyShort project files (*.qbk)|*.qbk") + ";*.QBK", wxFD_OPEN);
    if (files.ShowModal() != wxID_OK) return;
    const auto source = DocType::Photobook().createDocument();
    if (const wxString failure = readCalendar(files.GetPath(), *source); !failure.empty()) {
        tell(failure, "Error", wxICON_ERROR, this);
        return;
    }

    const auto document = windowDocument();
    document->collectCalendarTexts();
    ImportCalendarDialog dialog(this, *source, *document);
    if (dialog.ShowModal() != wxID_OK) return;
    dialog.applySelection();
    // Were it no step, undoing an earlier one would wipe it out unasked.
    changeBook(getSpread(), "", &OvDoc::setDateTexts, source->calendarTexts);
}

void Frame::OnUpdateImportCalendarDates(wxUpdateUIEvent& event) {
    event.Enable(m_activeTab != MainTab::start && windowDocument()->getDocType().hasCalendarDates());
}

}  // namespace Ov

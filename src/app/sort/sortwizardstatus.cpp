/*
 * Puts a gauge for the finished pages above what the base dialog shows, with a caption for each,
 * so that the whole run and the search for the current layout can be followed apart.
 * reportProgress drives the base dialog's value, pageDone the added gauge.
 */
#include "app/sort/sortwizardstatus.h"

#include <wx/sizer.h>
#include <wx/stattext.h>

#include "app/widgets/safegauge.h"
#include "engine/settings/translate.h"

namespace Ov {

SortWizardStatus::SortWizardStatus(wxWindow* parent, int pageCount)
    : WorkQueueProgressDialog(parent, wxID_ANY, translate("Creating Layouts"), "", searchRange, true),
      m_pagesGauge(new SafeGauge(this, wxID_ANY, pageCount, wxDefaultPosition, wxDefaultSize, wxGA_SMOOTH)) {
    const wxSizerFlags bordered = wxSizerFlags().Border(wxLEFT | wxRIGHT | wxTOP, 10);
    const auto insertLabel = [&](int position, const char* text) {
        GetSizer()->Insert(position, new wxStaticText(this, wxID_ANY, translate(text)),
                           wxSizerFlags(bordered).Centre());
    };
    // Inserted at 0, 1 and 2 in this order, the three end up on top, and what the base dialog had
    // placed follows from 3 on.
    insertLabel(0, "Pages");
    GetSizer()->Insert(1, m_pagesGauge, wxSizerFlags(bordered).Expand());
    insertLabel(2, "Layout");
    // The sizer has grown since the base dialog was built. The new size has to be set before
    // centring, which depends on it.
    GetSizer()->SetSizeHints(this);
    Centre();
}

void SortWizardStatus::pageDone() {
    m_pagesGauge->SetValue(++m_pagesDone);
}

}  // namespace Ov

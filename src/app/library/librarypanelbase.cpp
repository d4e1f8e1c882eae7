/*
 * Sets up the two nested sizers of a library page and puts the progress bar into the upper one
 * only while it is shown.
 */
#include "app/library/librarypanelbase.h"

#include "app/library/progressbar.h"

namespace Ov {

LibraryPanelBase::LibraryPanelBase(wxWindow* parent)
    : SizerWindow(parent, wxID_ANY),
      m_topSizer(new wxBoxSizer(wxVERTICAL)),
      m_mainSizer(new wxBoxSizer(wxVERTICAL)),
      m_progressBar(new ProgressBar(this)) {
    m_progressBar->Hide();
    m_mainSizer->Add(m_topSizer, wxSizerFlags().Expand());
    SetSizer(m_mainSizer);
}

void LibraryPanelBase::showProgressBar() {
    // False if it is visible already, which keeps it from being added twice.
    if (!m_progressBar->Show()) return;
    m_topSizer->Add(m_progressBar, wxSizerFlags().Expand());
    Layout();
}

void LibraryPanelBase::hideProgressBar() {
    if (!m_progressBar->Hide()) return;
    m_topSizer->Detach(m_progressBar);
    Layout();
}

}  // namespace Ov

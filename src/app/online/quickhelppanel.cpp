#include "app/online/quickhelppanel.h"

#include "app/online/htmlview.h"
#include "engine/settings/programenvironment.h"

namespace Ov {

namespace {

constexpr const char* pages[] = {"help/qh_sort.html", "help/qh_layout.html", "help/qh_layout.html",
                                 "help/qh_finish.html"};

}  // namespace

QuickHelpPanel::QuickHelpPanel(wxWindow* parent)
    : TitledPage(parent, "QUICK HELP"), m_view(new HtmlView(this)) {
    GetSizer()->Add(m_view, wxSizerFlags(1).Expand());
}

wxString QuickHelpPanel::helpPageFor(int step) {
    return ProgramEnvironment::getInstance().makeProgramPath(pages[step]);
}

void QuickHelpPanel::showStep(int step) {
    if (step == m_step || step < 0 || step >= int(std::size(pages))) return;
    m_step = step;
    m_isLoaded = false;
    loadPage();
}

bool QuickHelpPanel::Show(bool show) {
    const bool hasChanged = TitledPage::Show(show);
    loadPage();
    return hasChanged;
}

void QuickHelpPanel::onSwitch() {
    TitledPage::onSwitch();
    m_isLoaded = false;
    loadPage();
}

void QuickHelpPanel::loadPage() {
    if (!IsShown() || std::exchange(m_isLoaded, true)) return;
    m_view->showOwnPage(helpPageFor(m_step));
}

}  // namespace Ov

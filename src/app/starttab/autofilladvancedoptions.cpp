// The group "Photos and Pages".
#include "app/starttab/autofilladvancedoptions.h"

#include <wx/combobox.h>
#include <wx/radiobut.h>
#include <wx/spinctrl.h>
#include <wx/statbox.h>
#include <wx/stattext.h>
#include <wx/tokenzr.h>

#include "app/starttab/script/guiengine.h"
#include "app/starttab/script/labels.h"
#include "engine/model/doctypes/base.h"
#include "engine/model/document/currentdocument.h"
#include "engine/model/document/ovdoc.h"
#include "engine/settings/appsettings.h"
#include "engine/settings/translate.h"

namespace Ov::StartTab {

namespace {

// Builds the rows that the script names in "displayOption", one for a range of photos per page and
// one for a fixed number of pages, and keeps the preferences and the script's variables in step
// with them. The mode, m_perPage, decides which row counts; a click on a radio button changes it
// and goes through applyMode(). Changed values are stored first, then showPlan() plans the filling
// anew for the rows that exist and rewrites their texts and the result line, and after a user's
// change the panel is laid out again.
constexpr int gap = 5;

wxSizerFlags inRow() {
    return wxSizerFlags().CentreVertical().Border(wxRIGHT, gap);
}

}  // namespace

AutoFillAdvancedOptions::AutoFillAdvancedOptions(Script::ControlHost& host, const Script::NodePtr& node)
    : Control(host, node), m_resultTextName(node->getAttributeOrDefault("textCtrlName", "")) {
    auto* panel = own(host.createPanel());
    panel->SetSizer(buildGroup());
    // Needs the controls of both rows, so it comes after the group is complete.
    applyMode();
}

wxSizer* AutoFillAdvancedOptions::buildGroup() {
    const wxArrayString rows =
        wxStringTokenize(m_node->getAttribute("displayOption"), "|", wxTOKEN_RET_EMPTY);
    auto* group = new wxStaticBoxSizer(wxVERTICAL, getWindow(), translate("Photos and Pages"));
    m_host.getLayoutPanel()->tint(group->GetStaticBox());
    const bool several = rows.size() > 1;
    // The rows appear in the script's order, and other names add nothing.
    for (const wxString& row : rows) {
        if (row == "PhotoCtrl") group->Add(buildPhotosRow(several), wxSizerFlags().Border(wxALL, gap));
        if (row == "PageCtrl") group->Add(buildPagesRow(several), wxSizerFlags().Border(wxALL, gap));
    }
    return group;
}

wxRadioButton* AutoFillAdvancedOptions::addModeButton(wxSizer* row, bool perPage) {
    // The first button opens the radio group and the second joins it, whichever row comes first,
    // so that choosing one releases the other.
    const bool isFirst = !m_pagesButton && !m_photosButton;
    auto* button = new wxRadioButton(getWindow(), m_host.newId(), "", wxDefaultPosition, wxDefaultSize,
                                     isFirst ? wxRB_GROUP : 0);
    m_host.getLayoutPanel()->bindCommand(button->GetId(), wxEVT_RADIOBUTTON,
                                         [this, perPage] { onModeChanged(perPage); });
    row->Add(button, wxSizerFlags().CentreVertical());
    return button;
}

wxStaticText* AutoFillAdvancedOptions::addLabel(wxSizer* row, const char* text) {
    auto* label = new wxStaticText(getWindow(), wxID_ANY, translate(text));
    row->Add(m_host.getLayoutPanel()->tint(label), inRow());
    return label;
}

wxSpinCtrl* AutoFillAdvancedOptions::addSpin(wxSizer* row, int value,
                                             void (AutoFillAdvancedOptions::*onChange)()) {
    auto* spin = new wxSpinCtrl(getWindow(), m_host.newId(), "", wxDefaultPosition, wxDefaultSize,
                                wxSP_ARROW_KEYS, 1, AppSettings::getInstance().getMaxPhotosPerPage(), value);
    Script::LayoutPanel::letWheelPass(*spin);
    // Arrow clicks and typed text are reported by different events, and both must reach the
    // handler.
    for (const wxEventType type : {wxEventType(wxEVT_SPINCTRL), wxEventType(wxEVT_TEXT)})
        m_host.getLayoutPanel()->bindCommand(spin->GetId(), type, std::bind_front(onChange, this));
    row->Add(spin, inRow());
    return spin;
}

wxSizer* AutoFillAdvancedOptions::buildPhotosRow(bool several) {
    AppSettings& settings = AppSettings::getInstance();
    // A row that stands alone has no radio buttons, so it sets the mode itself.
    if (!several) settings.setStartTabPicsPerPage(true);
    // Only this row reads the mode. Without it m_perPage stays false, which fits a pages row on
    // its own.
    m_perPage = settings.getStartTabPicsPerPage();
    const int minimum = settings.getStartTabMinPicsPerPage();
    // Stored values may contradict each other: a minimum of 4 with a maximum of 2 becomes 4 to 4.
    if (settings.getStartTabMaxPicsPerPage() < minimum) settings.setStartTabMaxPicsPerPage(minimum);

    auto* row = new wxBoxSizer(wxHORIZONTAL);
    if (several) m_photosButton = addModeButton(row, true);
    addLabel(row, "Between");
    m_minimum = addSpin(row, minimum, &AutoFillAdvancedOptions::onMinChanged);
    addLabel(row, "and");
    m_maximum = addSpin(row, settings.getStartTabMaxPicsPerPage(), &AutoFillAdvancedOptions::onMaxChanged);
    m_photosLabel = addLabel(row, "photos per page on about 1 page");
    return row;
}

wxSizer* AutoFillAdvancedOptions::buildPagesRow(bool several) {
    AppSettings& settings = AppSettings::getInstance();
    if (!several) settings.setStartTabPicsPerPage(false);
    auto* row = new wxBoxSizer(wxHORIZONTAL);
    m_pageCounts = windowDocument()->getDocType().getStartTabAllowedPageCounts();
    // With no counts on offer the row stays empty and m_pageBox null, which the other methods test
    // before they use it.
    if (m_pageCounts.empty()) return row;

    if (several) m_pagesButton = addModeButton(row, false);
    addLabel(row, "Exactly");
    m_pageBox = new wxComboBox(getWindow(), m_host.newId());
    Script::LayoutPanel::letWheelPass(*m_pageBox);
    for (const int count : m_pageCounts) m_pageBox->Append(wxString::Format("%d", count));
    // Read before the proposal, which takes this wish into account.
    m_wishedPages = settings.getStartTabNrPages();
    proposePageCount();
    m_pageBox->SetMinSize(m_pageBox->GetSizeFromText("0000"));
    m_host.getLayoutPanel()->bindCommand(m_pageBox->GetId(), wxEVT_TEXT, [this] { onPageCountChanged(); });
    // While somebody types it may say anything.
    m_pageBox->Bind(wxEVT_KILL_FOCUS, [this](wxFocusEvent& event) {
        // ChangeValue() sends no text event, so tidying the box up doesn't pass for a choice by
        // the user.
        m_pageBox->ChangeValue(wxString::Format("%d", getPageCount()));
        event.Skip();
    });
    row->Add(m_pageBox, inRow());
    m_pagesLabel = addLabel(row, "pages with about 1 photo per page");
    return row;
}

void AutoFillAdvancedOptions::onModeChanged(bool perPage) {
    m_perPage = perPage;
    applyMode();
    m_host.getLayoutPanel()->relayout();
}

/// The filling goes by the preferences, so these must say what is shown, whatever an earlier project left.
void AutoFillAdvancedOptions::applyMode() {
    AppSettings& settings = AppSettings::getInstance();
    VariableList& variables = m_host.getEngine().getVariables();
    // The button is null if there is only one row, and then there is nothing to mark.
    if (wxRadioButton* button = m_perPage ? m_photosButton : m_pagesButton) button->SetValue(true);
    // The preference is left alone if neither row has any controls.
    if (m_minimum || m_pageBox) settings.setStartTabPicsPerPage(m_perPage);
    showPlan();
    if (m_perPage) {
        if (!m_minimum) return;
        variables.setInt("maxNrPicsPerPage", m_maximum->GetValue());
        variables.setInt("minNrPicsPerPage", m_minimum->GetValue());
        // The script is to see the variables of one mode only, so those of the other are removed.
        variables.remove("nrPagesPerBook");
    } else {
        if (m_pageBox) settings.setStartTabNrPages(getPageCount());
        // Without a page box this declares 1, the fallback of getPageCount().
        variables.setInt("nrPagesPerBook", getPageCount());
        variables.remove("minNrPicsPerPage");
        variables.remove("maxNrPicsPerPage");
    }
}

void AutoFillAdvancedOptions::setMinimum(int count) {
    // The preference and the script's variable are written together, here and in setMaximum(), so
    // that they agree.
    AppSettings::getInstance().setStartTabMinPicsPerPage(count);
    m_host.getEngine().getVariables().setInt("minNrPicsPerPage", count);
}

void AutoFillAdvancedOptions::setMaximum(int count) {
    AppSettings::getInstance().setStartTabMaxPicsPerPage(count);
    m_host.getEngine().getVariables().setInt("maxNrPicsPerPage", count);
}

// A spin control reports only values within its range. The one that moves pulls the other along.

void AutoFillAdvancedOptions::onMinChanged() {
    const int minimum = m_minimum->GetValue();
    // If the minimum goes from 2 to 5 while the maximum is 3, the maximum becomes 5 too. It is
    // stored before the minimum, so the stored range isn't upside down in between.
    if (m_maximum->GetValue() < minimum) {
        m_maximum->SetValue(minimum);
        setMaximum(minimum);
    }
    setMinimum(minimum);
    showPlan();
    m_host.getLayoutPanel()->relayout();
}

void AutoFillAdvancedOptions::onMaxChanged() {
    const int maximum = m_maximum->GetValue();
    // The mirror case: a maximum lowered from 6 to 2 takes a minimum of 4 down to 2, again storing
    // the one pulled along first.
    if (maximum < m_minimum->GetValue()) {
        m_minimum->SetValue(maximum);
        setMinimum(maximum);
    }
    setMaximum(maximum);
    showPlan();
    m_host.getLayoutPanel()->relayout();
}

void AutoFillAdvancedOptions::onPageCountChanged() {
    // From now on onPhotosChanged() leaves the box as it is, even if the number of photos changes.
    m_hasChosenPages = true;
    AppSettings::getInstance().setStartTabNrPages(getPageCount());
    showPlan();
    m_host.getLayoutPanel()->relayout();
}

void AutoFillAdvancedOptions::onPhotosChanged() {
    if (m_pageBox && !m_hasChosenPages) {
        proposePageCount();
        // In the other mode the proposal is only shown; applyMode() stores it if the user switches
        // to pages.
        if (!m_perPage) AppSettings::getInstance().setStartTabNrPages(getPageCount());
    }
    showPlan();
}

void AutoFillAdvancedOptions::proposePageCount() {
    const int count = chooseNearestPageCount(m_pageCounts, m_wishedPages, getPhotoCount(), *windowDocument());
    // The box was filled from m_pageCounts in the same order, so an index into one is an index
    // into the other.
    m_pageBox->SetSelection(int(std::ranges::find(m_pageCounts, count) - m_pageCounts.begin()));
}

int AutoFillAdvancedOptions::getPageCount() const {
    if (!m_pageBox) return 1;
    const int typed = Script::leadingInt(m_pageBox->GetValue());
    // A 0 is replaced by the first count on offer, and the result is then limited to what the
    // document type permits. Callers therefore get a usable number even while the text is half
    // typed.
    return limitPageCount(typed != 0 ? typed : m_pageCounts.front(), windowDocument()->getDocType());
}

int AutoFillAdvancedOptions::getPhotoCount() const {
    return m_host.getEngine().getInt("nrSelectedPics", 0);
}

void AutoFillAdvancedOptions::showPlan() {
    // Without the result control nothing is updated, the closing texts of the rows included.
    auto* result = m_host.findControlByName<Script::Text>(m_resultTextName);
    if (!result) return;
    const OvDoc& document = *windowDocument();
    const auto planFor = [&](const DocType::Sharing& sharing) {
        return planFilling(document, getPhotoCount(), sharing);
    };
    // Both rows describe what their own values would lead to, but only the plan of the current
    // mode reaches the result line.
    FillPlan chosen;
    if (m_minimum) {
        // The two spin controls give the range, and the plan tells how many pages that takes,
        // starting from the least the document type has.
        const FillPlan plan = planFor({.perPage = true,
                                       .pages = DocType::getLeastPages(document.getDocType()),
                                       .minimum = m_minimum->GetValue(),
                                       .maximum = m_maximum->GetValue()});
        m_photosLabel->SetLabel(describePages(plan, document.getDocType()));
        if (m_perPage) chosen = plan;
    }
    if (m_pageBox) {
        // Here the pages are fixed, and the plan tells how many photos fall on each.
        const FillPlan plan = planFor({.perPage = false, .pages = getPageCount()});
        m_pagesLabel->SetLabel(describePhotosPerPage(plan, document.getDocType()));
        if (!m_perPage) chosen = plan;
    }
    result->setText(describeResult(chosen, document.getDocType()));
}

}  // namespace Ov::StartTab

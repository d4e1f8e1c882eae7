#pragma once

#include "app/starttab/script/control.h"
#include "engine/newproject/describeplan.h"

class wxComboBox;
class wxRadioButton;
class wxSpinCtrl;
class wxStaticText;

namespace Ov::StartTab {

/// How the photos are shared out: over so many pages, or so many on a page. The choice is kept in the
/// preferences and declared to the script; the texts follow the number of photos, "nrSelectedPics".
class AutoFillAdvancedOptions : public Script::Control {
public:
    AutoFillAdvancedOptions(Script::ControlHost& host, const Script::NodePtr& node);

    /// The chosen photos are others now.
    void onPhotosChanged();

private:
    wxSizer* buildGroup();
    /// With several rows, each begins with a radio button.
    wxSizer* buildPagesRow(bool several);
    wxSizer* buildPhotosRow(bool several);
    wxRadioButton* addModeButton(wxSizer* row, bool perPage);
    wxStaticText* addLabel(wxSizer* row, const char* text);
    wxSpinCtrl* addSpin(wxSizer* row, int value, void (AutoFillAdvancedOptions::*onChange)());

    void onModeChanged(bool perPage);
    void onMinChanged();
    void onMaxChanged();
    void onPageCountChanged();
    void applyMode();
    void setMinimum(int count);
    void setMaximum(int count);
    /// Unless the user has chosen one here, a number of pages that takes all photos.
    void proposePageCount();
    int getPageCount() const;
    int getPhotoCount() const;
    /// The closing texts of both rows, and the result line.
    void showPlan();

    const wxString m_resultTextName;
    bool m_perPage = false;
    std::vector<int32_t> m_pageCounts;  // on offer
    int m_wishedPages = 0;              // by an earlier project
    bool m_hasChosenPages = false;

    // Null where the script hasn't asked for the row.
    wxRadioButton* m_pagesButton = nullptr;
    wxComboBox* m_pageBox = nullptr;
    wxStaticText* m_pagesLabel = nullptr;
    wxRadioButton* m_photosButton = nullptr;
    wxSpinCtrl* m_minimum = nullptr;
    wxSpinCtrl* m_maximum = nullptr;
    wxStaticText* m_photosLabel = nullptr;
};

}  // namespace Ov::StartTab

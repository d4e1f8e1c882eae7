#pragma once

#include "app/starttab/script/control.h"
#include "engine/newproject/pageestimates.h"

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

    // Each redoes the closing text of its row, and the result line.

    /// Answers the estimate of pages.
    int refreshPagesRow();
    void refreshPhotosRow();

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
    PageCount estimatePages() const;
    int getPhotoCount() const;

    const wxString m_resultTextName;
    bool m_perPage = false;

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

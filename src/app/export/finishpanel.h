#pragma once

#include <wx/panel.h>
#include <wx/scrolwin.h>

#include <optional>
#include <vector>

#include "app/widgets/switchobject.h"
#include "engine/export/missingfontlist.h"

class wxStaticText;
class wxTextCtrl;

namespace Ov {

class UserInfo;
class WarningTreeCtrl;

/// The Export tab: title, warnings, the customer's details and the button that makes the Master File.
class FinishPanel : public wxScrolled<wxPanel>, public SwitchObject {
public:
    enum Id { exportButton = 10147, title = 10148 };

    explicit FinishPanel(wxWindow* parent);
    void onSwitch() override;
    /// Showing it checks the current document.
    bool Show(bool show = true) override;

    /// Shows the project's title; the words that a new book's spine carries are none.
    void checkSpineText();
    void updateWarnings();
    /// Before the tab is left. False, and the user knows why, when a field holds something that can't be.
    bool storeCustomerDetails();

private:
    wxStaticText* addText(wxSizer* sizer, const char* text, SwitchTextStyleId style,
                          const wxSizerFlags& flags);
    void addCustomerDetails(wxSizer* sizer);

    /// With `all` no field may be empty.
    std::optional<UserInfo> takeCustomerDetails(bool all);
    void storeTitle();
    bool replaceMissingFonts();
    void OnExport(wxCommandEvent& event);

    wxTextCtrl* m_title = nullptr;
    wxStaticText* m_titleHelp = nullptr;  // where the product prints it
    WarningTreeCtrl* m_warnings = nullptr;
    std::vector<wxTextCtrl*> m_details;  // none where the partner doesn't ask for them
    MissingFontList m_missingFonts;
    std::weak_ptr<OvDoc> m_untitled;  // when the tab was opened: one can be typed in spite of its lock
};

}  // namespace Ov

#pragma once

#include <vector>

#include "app/dialogs/dialog.h"
#include "engine/values/textstyledef.h"

class StyleSheet;

namespace Ov {

/// "Set Styles": font and alignment of the styles that users may change. Modal; it works on copies.
class TextStyleSelector : public Dialog {
public:
    /// Plus the number of the row.
    enum { descriptionId = 10000, sampleId = 11000, setFontId = 12000, alignmentId = 13000 };
    enum { restoreDefaultsId = 10145 };

    TextStyleSelector(const StyleSheet& sheet, wxWindow* parent);

    /// After OK. The sheet's other styles stay.
    void applyTo(StyleSheet& sheet) const;

    /// Those that dialogs offer, in their order.
    static std::vector<TextStyleDef> collectStyles(const StyleSheet& sheet);
    /// As much of a sentence as has room in the style.
    static wxString sampleTextFor(const TextStyleDef& style);

private:
    wxSizer* makeRow(int row);
    void refreshRow(int row);
    void fit();

    void OnSetFont(wxCommandEvent& event);
    void OnRestoreDefaults(wxCommandEvent& event);
    void OnOK(wxCommandEvent& event);

    std::vector<TextStyleDef> m_styles;
};

}  // namespace Ov

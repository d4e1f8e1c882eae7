#pragma once

#include <vector>

#include "app/widgets/combobox.h"

namespace Ov {

/// The folders used last, the latest first, each shown by its own name alone.
class HistoryCombo : public ComboBox {
public:
    HistoryCombo(wxWindow* parent, wxWindowID id, size_t maxLength);

    void addFolder(const wxString& folder);
    void removeFolder(const wxString& folder);
    /// Empty past the end.
    wxString getFolder(size_t index) const;

    // One folder a line
    void setHistoryText(const wxString& text);
    wxString toText() const;

private:
    void refresh();

    std::vector<wxString> m_folders;
    const size_t m_maxLength;
};

}  // namespace Ov

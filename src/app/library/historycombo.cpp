/*
 * Keeps a list of folders and the entries of a combo box in step: changes go to m_folders first,
 * then refresh rebuilds the entries in the same order, so an entry's index also finds its folder.
 */
#include "app/library/historycombo.h"

#include <wx/filename.h>
#include <wx/tokenzr.h>

namespace Ov {

HistoryCombo::HistoryCombo(wxWindow* parent, wxWindowID id, size_t maxLength)
    : ComboBox(parent, id), m_maxLength(maxLength) {}

void HistoryCombo::addFolder(const wxString& folder) {
    // Erased first, so that a folder used again moves to the front instead of being listed twice.
    std::erase(m_folders, folder);
    m_folders.insert(m_folders.begin(), folder);
    refresh();
}

void HistoryCombo::removeFolder(const wxString& folder) {
    if (std::erase(m_folders, folder)) refresh();
}

wxString HistoryCombo::getFolder(size_t index) const {
    return index < m_folders.size() ? m_folders[index] : wxString();
}

void HistoryCombo::setHistoryText(const wxString& text) {
    const wxArrayString lines = wxStringTokenize(text, "\n", wxTOKEN_STRTOK);
    m_folders.assign(lines.begin(), lines.end());
    refresh();
}

wxString HistoryCombo::toText() const {
    wxString text;
    for (const wxString& folder : m_folders) text += text.empty() ? folder : "\n" + folder;
    return text;
}

void HistoryCombo::refresh() {
    if (m_folders.size() > m_maxLength) m_folders.resize(m_maxLength);
    Clear();
    for (const wxString& folder : m_folders) {
        const wxArrayString names = wxFileName::DirName(folder).GetDirs();
        // A root such as "/" has no directory names and is shown whole.
        Append(names.empty() ? folder : names.back());
    }
    if (!m_folders.empty()) SetSelection(0);
    fitDropDownWidth();
}

}  // namespace Ov

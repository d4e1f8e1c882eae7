// The dialogs that ask which pages to insert, delete or move. Each reads like a sentence with its numbers
// left to fill in.
#pragma once

#include "app/dialogs/dialog.h"
#include "engine/editing/pagerules.h"

class wxBoxSizer;
class wxRadioButton;
class wxTextCtrl;

namespace Ov {

class PageDialog : public Dialog {
public:
    /// Shows it until the user cancels, or the entries make sense; true for the latter.
    bool ask();

    // An entry that is no number counts as -1.
    int getTargetPage() const { return numberIn(m_target); }
    PageRange getPages() const;

protected:
    PageDialog(wxWindow* parent, const wxString& title, const OvDoc& document, int currentPage);

    virtual Verdict validate() const = 0;

    // The sentence is put together from left to right, line by line. Words are translated here.
    void beginLine();
    void addWords(const wxString& words);
    wxTextCtrl* addNumber(int value, const wxString& name);
    /// The choice between the current page, where that can be taken alone, and a range of pages.
    void addPages(const wxString& currentWords, const wxString& rangeWords);
    void addTarget(const wxString& words);
    void addButtons();

    static int numberIn(const wxTextCtrl* field);

    const OvDoc& m_document;

private:
    bool Validate() override;
    void selectFirstNumber();

    const int m_currentPage;
    wxBoxSizer* const m_lines;
    wxBoxSizer* m_line = nullptr;
    wxTextCtrl* m_firstNumber = nullptr;
    wxRadioButton* m_currentOnly = nullptr;  // null where there is no choice
    wxTextCtrl* m_from = nullptr;            // both null where only the current page can be taken
    wxTextCtrl* m_to = nullptr;
    wxTextCtrl* m_target = nullptr;
};

class PageInsertionDialog : public PageDialog {
public:
    PageInsertionDialog(wxWindow* parent, const OvDoc& document, int currentPage, bool facingView);

    int getPageCount() const { return numberIn(m_count); }

private:
    Verdict validate() const override;

    wxTextCtrl* m_count;
};

class PageDeleteDialog : public PageDialog {
public:
    PageDeleteDialog(wxWindow* parent, const OvDoc& document, int currentPage);

private:
    Verdict validate() const override;
};

class PageMoveDialog : public PageDialog {
public:
    PageMoveDialog(wxWindow* parent, const OvDoc& document, int currentPage);

private:
    Verdict validate() const override;
};

}  // namespace Ov

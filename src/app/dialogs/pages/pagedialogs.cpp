/*
 * Builds the sentences of the page dialogs from labels and number fields, and reads the numbers
 * back when the user confirms. The constructors of the derived classes call the building steps in
 * the order in which the sentence is read, and finish with addButtons. OK leads to Validate, which
 * asks the derived class for a verdict through validate and keeps the dialog open while there is
 * one. The getters read straight from the controls, so callers use them while the dialog object
 * still exists.
 */
#include "app/dialogs/pages/pagedialogs.h"

#include <wx/radiobut.h>
#include <wx/settings.h>
#include <wx/sizer.h>
#include <wx/stattext.h>
#include <wx/textctrl.h>

#include "engine/model/doctypes/base.h"
#include "engine/model/doctypes/photoplaces.h"
#include "engine/model/document/ovdoc.h"
#include "engine/platform/guithread.h"
#include "engine/settings/translate.h"

namespace Ov {

namespace {

constexpr int margin = 18;
constexpr int gap = 8;

}  // namespace

PageDialog::PageDialog(wxWindow* parent, const wxString& title, const OvDoc& document, int currentPage)
    : Dialog(parent, wxID_ANY, translate(title)),
      m_document(document),
      m_currentPage(currentPage),
      m_lines(new wxBoxSizer(wxVERTICAL)) {
    auto* all = new wxBoxSizer(wxVERTICAL);
    all->Add(m_lines, wxSizerFlags(1).Expand().Border(wxALL, margin));
    SetSizer(all);
}

bool PageDialog::ask() {
    selectFirstNumber();
    return ShowModal() == wxID_OK;
}

// The dialog stays open behind the message, so keys that are typed ahead never meet it half shown.
bool PageDialog::Validate() {
    // An empty verdict means that the entries can be used; otherwise it carries the text and title
    // of the message.
    const Verdict verdict = validate();
    if (!verdict) return true;
    selectFirstNumber();
    postNotice(verdict->text, verdict->title, NoticeKind::error);
    return false;
}

void PageDialog::selectFirstNumber() {
    m_firstNumber->SetFocus();
    m_firstNumber->SelectAll();
}

PageRange PageDialog::getPages() const {
    // Without number fields, or with the first radio button chosen, the range is the current page
    // alone: page 7 gives 7 to 7.
    if (!m_from || (m_currentOnly && m_currentOnly->GetValue())) return {m_currentPage, m_currentPage};
    return {numberIn(m_from), numberIn(m_to)};
}

int PageDialog::numberIn(const wxTextCtrl* field) {
    int number = 0;
    // Blanks around the number are allowed, but the rest must be a number as a whole: " 12 " gives
    // 12, while "12a", "-3" and an empty field give -1. The range rules then see one value for all
    // bad entries.
    return field->GetValue().Strip(wxString::both).ToInt(&number) && number >= 0 ? number : -1;
}

// Has to come before the first addWords or addNumber, since both add to m_line, which is null
// until then.
void PageDialog::beginLine() {
    m_line = new wxBoxSizer(wxHORIZONTAL);
    m_lines->Add(m_line, wxSizerFlags().Border(wxBOTTOM, gap));
}

void PageDialog::addWords(const wxString& words) {
    m_line->Add(makeLabel(words), wxSizerFlags().CentreVertical().Border(wxRIGHT, gap));
}

wxTextCtrl* PageDialog::addNumber(int value, const wxString& name) {
    auto* field = new wxTextCtrl(this, wxID_ANY, wxString() << value, wxDefaultPosition, wxDefaultSize,
                                 wxTE_CENTRE, wxDefaultValidator, name);
    // Sets the width for four digits; longer numbers can still be typed.
    field->SetInitialSize(field->GetSizeFromText("8888"));
    m_line->Add(field, wxSizerFlags().CentreVertical().Border(wxRIGHT, gap));
    // The field added first keeps this place, whatever follows.
    if (!m_firstNumber) m_firstNumber = field;
    return field;
}

void PageDialog::addPages(const wxString& currentWords, const wxString& rangeWords) {
    const wxString current = translate(currentWords, m_currentPage);
    beginLine();
    // Here the words stand alone without fields, so m_from and m_to stay null and getPages falls
    // back to the current page.
    if (m_document.getDocType().hasNonPhotoPages()) {
        m_line->Add(new wxStaticText(this, wxID_ANY, current));
        return;
    }
    wxRadioButton* range = nullptr;
    // The choice is offered for pages behind the cover pages, in documents that do not work in
    // pairs. With two cover pages, page 3 gets the radio buttons and page 2 just the range.
    if (m_currentPage > DocType::countCoverPages(m_document.getDocType()) &&
        !m_document.getDocType().usesPagePairs()) {
        m_currentOnly =
            new wxRadioButton(this, wxID_ANY, current, wxDefaultPosition, wxDefaultSize, wxRB_GROUP);
        m_line->Add(m_currentOnly);
        beginLine();
        // Without wxRB_GROUP this button joins the group that the previous one began, so choosing
        // one clears the other.
        range = new wxRadioButton(this, wxID_ANY, translate(rangeWords));
        m_line->Add(range, wxSizerFlags().CentreVertical().Border(wxRIGHT, gap));
    } else {
        addWords(rangeWords);
    }
    const PageRange pages = proposeRange(m_document, m_currentPage);
    m_from = addNumber(pages.first, "from");
    addWords("to");
    m_to = addNumber(pages.last, "to");
    if (!range) return;
    // Typing in either field chooses the range; otherwise getPages would still return the current
    // page and ignore the numbers. The handlers are bound after the fields have their first
    // values, so the proposal itself does not switch the choice.
    for (wxTextCtrl* field : {m_from, m_to})
        field->Bind(wxEVT_TEXT, [range](wxCommandEvent&) { range->SetValue(true); });
}

// Continues the current line, so the caller begins one first. The hint goes into m_lines and thus
// stands below the sentence. getTargetPage needs the field made here.
void PageDialog::addTarget(const wxString& words) {
    addWords(words);
    m_target = addNumber(proposeTarget(m_document, m_currentPage), "target");
    auto* hint = makeLabel(translate("After page %d is the beginning of the book.",
                                     DocType::countCoverPages(m_document.getDocType())));
    hint->SetForegroundColour(wxSystemSettings::GetColour(wxSYS_COLOUR_GRAYTEXT));
    m_lines->Add(hint, wxSizerFlags().Border(wxBOTTOM, gap));
}

void PageDialog::addButtons() {
    m_lines->Add(makeOkAndCancel(), wxSizerFlags().Right().Border(wxTOP, gap));
    // Fits the window to what the sizer holds by now, which is why addButtons comes last.
    GetSizer()->SetSizeHints(this);
    CentreOnParent();
}

PageInsertionDialog::PageInsertionDialog(wxWindow* parent, const OvDoc& document, int currentPage,
                                         bool facingView)
    : PageDialog(parent, "Insert Pages", document, currentPage) {
    beginLine();
    addWords("Insert");
    m_count = addNumber(proposeCount(document, facingView), "count");
    addTarget("pages after page");
    addButtons();
}

Verdict PageInsertionDialog::validate() const {
    return checkInsertionEntries(m_document, getPageCount(), getTargetPage());
}

PageDeleteDialog::PageDeleteDialog(wxWindow* parent, const OvDoc& document, int currentPage)
    : PageDialog(parent, "Delete Pages", document, currentPage) {
    addPages("Delete the current page (%d)", "Delete pages");
    addButtons();
}

Verdict PageDeleteDialog::validate() const {
    return checkDeletionEntries(m_document, getPages());
}

PageMoveDialog::PageMoveDialog(wxWindow* parent, const OvDoc& document, int currentPage)
    : PageDialog(parent, "Move Page", document, currentPage) {
    addPages("Move the current page (%d)", "Move pages");
    beginLine();
    addTarget("to after page");
    addButtons();
}

Verdict PageMoveDialog::validate() const {
    return checkMoveEntries(m_document, getPages(), getTargetPage());
}

}  // namespace Ov

/*
 * Puts one text style together from linked controls and shows it in a sample. The constructor
 * builds the controls, selects what the opening style names and then connects the events of the
 * lists and the size field. The handlers keep the choice in members and call updateSample(), which
 * has getStyle() make a style of them; the caller gets the result from the same method after OK.
 * Rows of the face and style lists are indices into m_faces and m_styles, so a list and its vector
 * must be filled together.
 */
#include "app/dialogs/text/fontdialog.h"

#include <wx/checkbox.h>
#include <wx/clrpicker.h>
#include <wx/listbox.h>
#include <wx/sizer.h>
#include <wx/statbox.h>
#include <wx/stattext.h>
#include <wx/textctrl.h>
#include <wx/valtext.h>

#include <algorithm>

#include "app/widgets/controlevent.h"
#include "engine/image/screencolour.h"
#include "engine/settings/appsettings.h"
#include "engine/settings/translate.h"

namespace Ov {

namespace {

constexpr int offeredSizes[] = {8, 9, 10, 11, 12, 14, 16, 18, 20, 22, 24, 26, 28, 36, 48, 72};
// Bounds for a typed size. They are wider than the offered sizes: 6 and 100 can be typed though no
// row has them.
constexpr int smallestSize = 5, largestSize = 128;
constexpr int listHeight = 220;

/// Nothing for an index below 0.
void selectAndShow(wxListBox& list, int index) {
    list.SetSelection(index < 0 ? wxNOT_FOUND : index);
    if (index >= 0) list.EnsureVisible(index);
}

}  // namespace

FontDialogSampleText::FontDialogSampleText(wxWindow* parent, const TextStyleDef& style,
                                           const wxString& faceText, const wxString& styleText)
    : TextSample(parent, FontDialog::sampleId, {300, 100}, true) {
    setSample(style, faceText, styleText);
}

void FontDialogSampleText::setSample(const TextStyleDef& style, const wxString& faceText,
                                     const wxString& styleText) {
    show(style, faceText + " " + styleText);
}

// The members start from the opening style and not from the lists, so a face or weight that isn't
// offered is kept until the user chooses another.
FontDialog::FontDialog(wxWindow* parent, const TextStyleDef& style)
    : Dialog(parent, wxID_ANY, translate("Font")),
      m_openingStyle(style),
      m_face(style.face),
      m_chosenStyle(StyleEntry::fromWeight(style.weight, style.italic)),
      m_size(int(style.size)),
      m_underline(style.style & TextStyleDef::underlinedFlag),
      m_colour(style.colour),
      m_hasPickedColour(style.isColourPicked),
      m_faces(listFaces()) {
    // Has to come before makeLists(), which turns m_faces into rows. Faces taken out later would
    // shift the indices that OnFaceSelected() looks up.
    removeExcluded(m_faces, AppSettings::getInstance().getFontRewrites());

    auto* all = new wxBoxSizer(wxVERTICAL);
    const wxSizerFlags below = wxSizerFlags().Expand().Border(wxLEFT | wxRIGHT | wxTOP, 10);
    all->Add(makeLists(), below);

    auto* row = new wxBoxSizer(wxHORIZONTAL);
    row->Add(makeEffects(), wxSizerFlags().Expand());
    auto* sampleBox = new wxStaticBoxSizer(wxHORIZONTAL, this, translate("Sample"));
    m_sample = new FontDialogSampleText(sampleBox->GetStaticBox(), style, "XXX", "XXX");
    sampleBox->Add(m_sample, wxSizerFlags(1).Expand().Border(wxALL, 5));
    row->Add(sampleBox, wxSizerFlags(1).Expand().Border(wxLEFT, 10));
    all->Add(row, below);
    all->Add(makeOkAndCancel(5), wxSizerFlags().Right().Border(wxALL, 10));
    SetSizerAndFit(all);
    CentreOnParent();
    selectInitial();

    // A double click on a face or a style counts as a plain selection; only OnSizeChosen() tells
    // the two events apart.
    for (const auto& type : {wxEVT_LISTBOX, wxEVT_LISTBOX_DCLICK}) {
        Bind(type, &FontDialog::OnFaceSelected, this, faceListId);
        Bind(type, &FontDialog::OnStyleSelected, this, styleListId);
        Bind(type, &FontDialog::OnSizeChosen, this, sizeListId);
    }
    Bind(wxEVT_TEXT, &FontDialog::OnSizeTyped, this, sizeFieldId);
    // Without the size field's check: an empty one leaves the size as it was.
    bindAction(*this, wxEVT_BUTTON, wxID_OK, [this] { EndModal(wxID_OK); });
}

wxSizer* FontDialog::makeLists() {
    auto* row = new wxBoxSizer(wxHORIZONTAL);
    const auto addColumn = [&](const char* title) {
        auto* column = new wxBoxSizer(wxVERTICAL);
        // The border is worked out before the column is added, so the first column finds the row
        // empty and gets 0, the later ones 10.
        row->Add(column, wxSizerFlags().Expand().Border(wxLEFT, row->IsEmpty() ? 0 : 10));
        column->Add(makeLabel(title), wxSizerFlags().Border(wxBOTTOM, 4));
        return column;
    };
    const auto addList = [&](wxSizer* column, int id, int width, const wxArrayString& texts) {
        auto* list = new wxListBox(this, id, wxDefaultPosition, wxSize(width, listHeight), texts);
        column->Add(list, wxSizerFlags(1).Expand());
        return list;
    };
    wxArrayString faces, sizes;
    for (const FaceEntry& face : m_faces) faces.Add(face.displayName);
    for (const int size : offeredSizes) sizes.Add(wxString::Format("%d", size));

    m_faceList = addList(addColumn("Font:"), faceListId, 300, faces);
    m_styleList = addList(addColumn("Font style:"), styleListId, 150, {});
    wxSizer* const sizeColumn = addColumn("Size:");
    m_sizeField = new wxTextCtrl(this, sizeFieldId, wxString::Format("%d", m_size), wxDefaultPosition,
                                 wxSize(100, -1), wxTE_PROCESS_ENTER, wxTextValidator(wxFILTER_DIGITS));
    // With the digits filter, 999 is the largest number that can be typed; OnSizeTyped() then
    // clamps it.
    m_sizeField->SetMaxLength(3);
    sizeColumn->Add(m_sizeField, wxSizerFlags().Expand().Border(wxBOTTOM, 4));
    m_sizeList = addList(sizeColumn, sizeListId, 100, sizes);
    return row;
}

wxSizer* FontDialog::makeEffects() {
    auto* box = new wxStaticBoxSizer(wxVERTICAL, this, translate("Effects"));
    wxWindow* const parent = box->GetStaticBox();
    auto* underline = new wxCheckBox(parent, underlineId, translate("Underline"));
    underline->SetValue(m_underline);
    underline->Bind(wxEVT_CHECKBOX, [this](wxCommandEvent& event) {
        m_underline = event.IsChecked();
        updateSample();
    });
    auto* picker = new wxColourPickerCtrl(parent, colourId, toScreenColour(m_colour));
    picker->Bind(wxEVT_COLOURPICKER_CHANGED, [this](wxColourPickerEvent& event) {
        // The picker was given a screen colour, so its answer is converted back before it goes
        // into the style.
        m_colour = ColourProfileStore::instance().convertColourFromMonitor(OvColour(event.GetColour()));
        // Nothing here clears the flag again, and one that the opening style already had is kept.
        m_hasPickedColour = true;
        updateSample();
    });
    box->Add(underline, wxSizerFlags().Border(wxALL, 5));
    box->Add(new wxStaticText(parent, wxID_ANY, translate("Colour:")),
             wxSizerFlags().Border(wxLEFT | wxTOP, 5));
    box->Add(picker, wxSizerFlags().Expand().Border(wxALL, 5));
    return box;
}

void FontDialog::selectInitial() {
    // Goes by the text of the size field, so a size that isn't offered, such as 13, leaves the
    // list without a selection.
    selectAndShow(*m_sizeList, m_sizeList->FindString(m_sizeField->GetValue()));
    // A face that isn't in the list leaves the style list empty and the sample with its first
    // text, while m_face keeps the name for getStyle().
    const int face = findFace(m_faces, m_face);
    // A list that gets the keyboard would choose its first line.
    if (face < 0) return m_sizeField->SetFocus();
    selectAndShow(*m_faceList, face);
    fillStyleList(face);
    // The rows and m_chosenStyle both got their display text from fromWeight(), so equal styles
    // have equal texts. If the face lacks the style, no row is selected and m_chosenStyle stays as
    // it is.
    selectAndShow(*m_styleList, findStyle(m_styles, m_chosenStyle.displayText));
    updateSample();
}

void FontDialog::fillStyleList(int face) {
    m_styles = listStyles(m_faces[face]);
    m_styleList->Clear();
    for (const StyleEntry& style : m_styles) m_styleList->Append(style.displayText);
}

void FontDialog::OnFaceSelected(wxCommandEvent& event) {
    const int face = m_faceList->GetSelection();
    if (face < 0) return;
    m_face = m_faces[face].displayName;
    fillStyleList(face);
    // The former style may be missing from the new face, so its first style is taken.
    if (!m_styles.empty()) selectAndShow(*m_styleList, 0);
    // Called by hand, because a selection made by the program sends no event.
    OnStyleSelected(event);
}

void FontDialog::OnStyleSelected(wxCommandEvent&) {
    // With no row selected the former style is kept. The empty display text from parse() is enough
    // here, as getStyle() reads only the weight and the slant.
    if (m_styleList->GetSelection() >= 0)
        m_chosenStyle = StyleEntry::parse(m_styleList->GetStringSelection());
    updateSample();
}

void FontDialog::OnSizeChosen(wxCommandEvent& event) {
    // SetValue() sends wxEVT_TEXT, so OnSizeTyped() has stored the size before a double click ends
    // the dialog.
    if (m_sizeList->GetSelection() >= 0) m_sizeField->SetValue(m_sizeList->GetStringSelection());
    if (event.GetEventType() == wxEVT_LISTBOX_DCLICK) EndModal(wxID_OK);
}

void FontDialog::OnSizeTyped(wxCommandEvent&) {
    const wxString text = m_sizeField->GetValue();
    // A text that came from the list is already selected there. Typing 12 selects row 4, and
    // typing 13 clears the selection.
    if (text != m_sizeList->GetStringSelection()) selectAndShow(*m_sizeList, m_sizeList->FindString(text));
    // Only the text as it stands counts, no part of it on the way there: "200" is not 20.
    int size = 0;
    // An empty field can't be converted and gives the opening size. Typing 200 passes through 2,
    // stored as 5, and 20, and ends as 128.
    m_size = text.ToInt(&size) ? std::clamp(size, smallestSize, largestSize) : int(m_openingStyle.size);
    updateSample();
}

void FontDialog::updateSample() {
    m_sample->setSample(getStyle(), m_faceList->GetStringSelection(), m_styleList->GetStringSelection());
}

TextStyleDef FontDialog::getStyle() const {
    // The id, name, order, default alignment and dialog flag are passed on from the opening style,
    // since no control here changes them.
    TextStyleDef style(m_openingStyle.styleID, m_openingStyle.displayName(), m_face, m_size,
                       m_chosenStyle.weightName, m_chosenStyle.italic, m_underline, m_colour,
                       m_openingStyle.displayOrder, m_openingStyle.defaultAlign,
                       m_openingStyle.includeInDialog);
    style.isColourPicked = m_hasPickedColour;
    return style;
}

}  // namespace Ov

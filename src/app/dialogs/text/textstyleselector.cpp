/*
 * Lets the user change font and default alignment of a list of styles copied from a sheet. Each
 * style is a row of controls whose ids are a base plus the row number, so handlers and refreshes
 * find the controls by id and keep no pointers. Fonts go into the copies at once, alignments only
 * on OK; the sheet itself changes when the caller then calls applyTo().
 */
#include "app/dialogs/text/textstyleselector.h"

#include <wx/button.h>
#include <wx/choice.h>
#include <wx/dcmemory.h>
#include <wx/sizer.h>
#include <wx/statbox.h>
#include <wx/stattext.h>

#include <algorithm>

#include "app/dialogs/text/fontdialog.h"
#include "engine/core/messagetext.h"
#include "engine/model/document/currentdocument.h"
#include "engine/model/document/ovdoc.h"
#include "engine/settings/translate.h"

namespace Ov {

namespace {

constexpr int largestSample = 24;  // points
constexpr int sampleWidth = 250;

constexpr struct {
    const char* name;
    TextAlignment value;
} alignments[] = {
    {"Left", TextAlignment::left}, {"Centre", TextAlignment::centre}, {"Right", TextAlignment::right}};

// Takes a copy, so only the sample shrinks: a style of 36 points is drawn at 24 but keeps its 36.
TextStyleDef asSample(TextStyleDef style) {
    style.size = std::min<double>(style.size, largestSample);
    return style;
}

}  // namespace

TextStyleSelector::TextStyleSelector(const StyleSheet& sheet, wxWindow* parent)
    : Dialog(parent, wxID_ANY, translate("Set Styles")), m_styles(collectStyles(sheet)) {
    const wxString explanation = translate(
        "The font settings for each style are automatically applied to all the text items using that style. "
        "This window will only show font samples at sizes up to %d.",
        largestSample);
    auto* all = new wxBoxSizer(wxVERTICAL);
    all->Add(new wxStaticText(this, wxID_ANY, wrapMessageText(explanation, 302).Trim()),
             wxSizerFlags().Expand().Border(wxALL, 10));
    const int rows = int(m_styles.size());
    for (int row = 0; row < rows; ++row) {
        all->Add(makeRow(row), wxSizerFlags().Expand().Border(wxLEFT | wxRIGHT | wxBOTTOM, 10));
        refreshRow(row);
    }
    auto* buttons = new wxBoxSizer(wxHORIZONTAL);
    buttons->Add(makeButton(restoreDefaultsId, "Restore defaults"), wxSizerFlags().Border(wxRIGHT, 10));
    buttons->Add(makeOkAndCancel());
    all->Add(buttons, wxSizerFlags().Right().Border(wxLEFT | wxRIGHT | wxBOTTOM, 10));
    SetSizerAndFit(all);
    Centre();

    // With no rows the last id would come before the first. Three rows bind 12000 to 12002.
    if (rows > 0) Bind(wxEVT_BUTTON, &TextStyleSelector::OnSetFont, this, setFontId, setFontId + rows - 1);
    Bind(wxEVT_BUTTON, &TextStyleSelector::OnRestoreDefaults, this, restoreDefaultsId);
    Bind(wxEVT_BUTTON, &TextStyleSelector::OnOK, this, wxID_OK);
}

std::vector<TextStyleDef> TextStyleSelector::collectStyles(const StyleSheet& sheet) {
    std::vector<TextStyleDef> styles;
    for (const auto& [id, style] : sheet.styles()) {
        if (style.includeInDialog) styles.push_back(style);
    }
    // Stable, so that styles of equal rank keep the sheet's order.
    std::ranges::stable_sort(styles, TextStyleDef::orderLess);
    return styles;
}

// Measures on a memory DC, which needs some bitmap to work on, and drops characters from the end
// until the line is at most 250 wide. One character stays even if it is wider.
wxString TextStyleSelector::sampleTextFor(const TextStyleDef& style) {
    wxBitmap bitmap(100, 100);
    wxMemoryDC dc(bitmap);
    dc.SetFont(asSample(style).toWxFont());
    wxString text = translate("The quick brown fox jumped over the lazy dog");
    while (text.length() > 1 && dc.GetTextExtent(text).x > sampleWidth) text.RemoveLast();
    return text;
}

// Description and sample stay empty until refreshRow() fills them. The controls are children of
// the static box, yet the dialog's FindWindow() reaches them, as it searches all descendants.
wxSizer* TextStyleSelector::makeRow(int row) {
    auto* box = new wxStaticBoxSizer(wxVERTICAL, this, m_styles[row].displayName());
    wxWindow* const parent = box->GetStaticBox();
    const auto addLine = [&](const char* label, wxWindow* control, int proportion) {
        auto* line = new wxBoxSizer(wxHORIZONTAL);
        line->Add(new wxStaticText(parent, wxID_ANY, translate(label)), wxSizerFlags().CentreVertical());
        line->Add(control, wxSizerFlags(proportion).CentreVertical());
        box->Add(line, wxSizerFlags().Expand().Border(wxLEFT | wxRIGHT | wxBOTTOM, 6));
        return line;
    };
    box->Add(new wxStaticText(parent, descriptionId + row, ""), wxSizerFlags().Expand().Border(wxALL, 6));
    addLine("Sample: ", new TextSample(parent, sampleId + row, {sampleWidth + 12, 42}, false), 1);

    auto* choice = new wxChoice(parent, alignmentId + row);
    for (const auto& [name, value] : alignments) {
        const int index = choice->Append(translate(name));
        if (value == m_styles[row].defaultAlign) choice->SetSelection(index);
    }
    wxSizer* const line = addLine("Default align: ", choice, 0);
    line->AddStretchSpacer();
    line->Add(new wxButton(parent, setFontId + row, translate("Set font...")),
              wxSizerFlags().CentreVertical().Border(wxLEFT, 10));
    return box;
}

void TextStyleSelector::refreshRow(int row) {
    auto* description = dynamic_cast<wxStaticText*>(FindWindow(descriptionId + row));
    auto* sample = dynamic_cast<TextSample*>(FindWindow(sampleId + row));
    if (!description || !sample) return;
    const TextStyleDef& style = m_styles[row];
    // SetLabelText() shows an ampersand in a font name as it is, where SetLabel() would take it
    // for a mnemonic.
    description->SetLabelText(translate("Font: ") + style.describe());
    sample->show(asSample(style), sampleTextFor(style));
}

// A new font can change the room that a description needs, so the window takes its size from the
// sizer again.
void TextStyleSelector::fit() {
    GetSizer()->SetSizeHints(this);
    Layout();
}

void TextStyleSelector::OnSetFont(wxCommandEvent& event) {
    const int row = event.GetId() - setFontId;
    // The ids were bound for the rows built at first, while restoring defaults replaces the list
    // and may leave it shorter.
    if (row >= int(m_styles.size())) return;
    FontDialog dialog(this, m_styles[row]);
    if (dialog.ShowModal() != wxID_OK) return;
    m_styles[row] = dialog.getStyle();
    refreshRow(row);
    fit();
}

void TextStyleSelector::OnRestoreDefaults(wxCommandEvent&) {
    m_styles = collectStyles(StyleSheet(windowDocument()->getDocType()));
    for (int row = 0; row < int(m_styles.size()); ++row) refreshRow(row);
    fit();
}

// The index in a choice is also the index in `alignments`, as makeRow() filled it in that order.
// No selection is -1 and leaves the style's alignment alone.
void TextStyleSelector::OnOK(wxCommandEvent&) {
    for (int row = 0; row < int(m_styles.size()); ++row) {
        const auto* choice = dynamic_cast<wxChoice*>(FindWindow(alignmentId + row));
        if (choice && choice->GetSelection() >= 0)
            m_styles[row].defaultAlign = alignments[choice->GetSelection()].value;
    }
    EndModal(wxID_OK);
}

void TextStyleSelector::applyTo(StyleSheet& sheet) const {
    for (const TextStyleDef& style : m_styles) sheet.getStyle(style.styleID) = style;
}

}  // namespace Ov

/*
 * Edits a text on the page, or two objects that share it, while the page shows each change at
 * once. The objects themselves are changed: the handlers for text, style and alignment write to
 * all of m_objects and call showOnPage(), which fits them, marks the document and repaints. Cancel
 * therefore means putting back: the constructor clones the objects into m_saved, and OnCancel()
 * restores them from there. showStyle() goes the other way, from the object to the controls, and
 * has to follow a change of font or alignment.
 */
#include "app/dialogs/text/texteditdialog.h"

#include <glib-object.h>
#include <wx/button.h>
#include <wx/choice.h>
#include <wx/dcclient.h>
#include <wx/display.h>
#include <wx/log.h>
#include <wx/sizer.h>
#include <wx/stattext.h>

#include <algorithm>

#include "app/dialogs/text/bookstyles.h"
#include "app/dialogs/text/fontdialog.h"
#include "app/dialogs/text/textstyleselector.h"
#include "app/widgets/textctrl.h"
#include "engine/editing/texts.h"
#include "engine/image/screencolour.h"
#include "engine/model/document/ovdoc.h"
#include "engine/model/objects/exactclass.h"
#include "engine/model/objects/spinetext.h"
#include "engine/model/objects/textink.h"
#include "engine/model/objects/textroom.h"
#include "engine/settings/appsettings.h"
#include "engine/settings/translate.h"
#include "engine/templates/pageink.h"
#include "engine/text/pagetext.h"
#include "engine/text/readableground.h"
#include "engine/text/stylename.h"
#include "engine/text/textstylecustom.h"
#include "engine/text/textstyleid.h"

namespace Ov {

namespace {

constexpr int border = 10;
constexpr int defaultTextHeight = 100;

// Makes the box about as large as the text on paper at 96 pixels per inch, but at most three
// quarters of the screen. For a text that runs down the sides are swapped: 10 mm wide and 200 mm
// high gives 755 by 37 pixels. Objects with the default editor size take their height from the
// settings.
wxSize boxSizeFor(const OvPageObject& object, bool runsDown) {
    constexpr double pixelsPerMillimetre = 96 / 25.4;
    const OvRect rect = object.getBoundingRect();
    const wxSize most = wxGetDisplaySize() * 3 / 4;
    const double width = (runsDown ? rect.h : rect.w) * pixelsPerMillimetre;
    const double height = object.usesDefaultEditorSize()
                              ? AppSettings::getInstance().getTextEditDialogSize().y
                              : (runsDown ? rect.w : rect.h) * pixelsPerMillimetre;
    return {int(std::min<double>(width, most.x)), int(std::min<double>(height, most.y))};
}

wxTextAttrAlignment toToolkit(TextAlignment alignment) {
    return alignment == TextAlignment::right    ? wxTEXT_ALIGNMENT_RIGHT
           : alignment == TextAlignment::centre ? wxTEXT_ALIGNMENT_CENTRE
                                                : wxTEXT_ALIGNMENT_LEFT;
}

void restore(OvPageObject& object, const OvPageObject& saved) {
    object.setTextAlignment(saved.getTextAlignment());
    // A clone, so that the object doesn't share its style with the saved copy.
    object.setTextStyle(saved.getTextStyle().clone());
    object.copyTags(saved);
    // The setter would clean what a file has brought.
    if (object.getText() != saved.getText()) object.setText(saved.getText());
    // The rectangle is put back as well, because showOnPage() fits the object to its text.
    object.setBoundingRect(saved.getBoundingRect());
    object.setDefaultText(saved.getDefaultText());
    object.setPlaceholder(saved.isPlaceholder());  // last: the others clear it
}

}  // namespace

// m_boxSize is worked out from m_isSpineText, which must therefore be declared before it.
// m_wasModified has to be taken before the first change, since showOnPage() sets the document's
// flag.
TextEditDialog::TextEditDialog(OvDoc& document, wxWindow* canvas, OvPageObject& textObject,
                               OvPageObject* partner)
    : Dialog(canvas, wxID_ANY, translate("Edit text")),
      m_document(document),
      m_canvas(canvas),
      m_textObject(textObject),
      m_objects{&textObject},
      m_isSpineText(isExactly<PageObjects::SpineText>(textObject)),
      m_wasModified(document.isModified()),
      m_boxSize(boxSizeFor(textObject, m_isSpineText)) {
    if (partner) m_objects.push_back(partner);
    // m_saved[i] belongs to m_objects[i]; OnCancel() pairs them by index, so the order must stay
    // the same.
    for (const OvPageObject* object : m_objects) m_saved.push_back(object->clone());

    auto* all = new wxBoxSizer(wxVERTICAL);
    all->AddSpacer(border);
    all->Add(makeControlRow(), m_isSpineText ? wxSizerFlags() : wxSizerFlags().Expand());
    all->Add(makeLabel(m_isSpineText ? "The font size will automatically be reduced if the selected font "
                                       "settings don't fit the spine"
                                     : "Printed font size will appear smaller if you order a smaller version "
                                       "of this product"),
             wxSizerFlags().Border(wxLEFT | wxTOP | wxRIGHT, border));
    m_textBox = makeBox(textBoxId, textObject.getText());
    m_textBox->SetMinClientSize(m_boxSize);
    all->Add(m_textBox, wxSizerFlags(1).Expand().Border(wxALL, border));
    if (AppSettings::getInstance().getCreatorMode()) {
        all->Add(makeLabel("Default text"), wxSizerFlags().Expand().Border(wxLEFT | wxRIGHT, border));
        m_defaultTextBox = makeBox(defaultTextBoxId, textObject.getDefaultText());
        m_defaultTextBox->SetMinSize({m_boxSize.x, defaultTextHeight});
        all->Add(m_defaultTextBox, wxSizerFlags().Expand().Border(wxALL, border));
    }
    all->Add(makeOkAndCancel(), wxSizerFlags().Right().Border(wxRIGHT | wxBOTTOM, border));
    SetSizer(all);
    // Needs the sizer to be set, as fitSpineBox() reaches it through GetSizer().
    showStyle();
    all->SetSizeHints(this);
    // Comes after the size is settled, because the lowest place that keeps OK in view depends on
    // it.
    placeOnScreen();
    m_textBox->SetFocus();

    // Connected only now, so that filling the controls isn't taken for a change by the user.
    Bind(wxEVT_BUTTON, &TextEditDialog::OnOK, this, wxID_OK);
    Bind(wxEVT_BUTTON, &TextEditDialog::OnCancel, this, wxID_CANCEL);
    Bind(wxEVT_BUTTON, &TextEditDialog::OnSetFont, this, fontButtonId);
    Bind(wxEVT_BUTTON, &TextEditDialog::OnSetStyles, this, stylesButtonId);
    Bind(wxEVT_TEXT, &TextEditDialog::OnText, this, textBoxId);
    Bind(wxEVT_TEXT, &TextEditDialog::OnDefaultText, this, defaultTextBoxId);
    Bind(wxEVT_CHOICE, &TextEditDialog::OnStyleSelected, this, styleChoiceId);
    Bind(wxEVT_CHOICE, &TextEditDialog::OnAlignmentSelected, this, alignmentChoiceId);
    Bind(wxEVT_ACTIVATE, [this](wxActivateEvent& event) {
        if (event.GetActive()) focusTextBox();
        event.Skip();
    });
}

TextEditDialog::~TextEditDialog() = default;

// ---- Building it

wxSizer* TextEditDialog::makeControlRow() {
    auto* row = new wxBoxSizer(wxHORIZONTAL);
    const auto add = [&](auto* control, bool changesFont) {
        row->Add(control, wxSizerFlags(1).CentreVertical().Border(wxLEFT, border));
        // A locked font disables the style list, the font button and the alignment. The "Set
        // Styles" button is left to showStyle().
        if (changesFont) control->Enable(!m_textObject.lockFont);
        return control;
    };
    if (!m_isSpineText) m_styleChoice = add(new wxChoice(this, styleChoiceId), true);
    add(makeButton(fontButtonId, "Set Font..."), true);
    // The controls below aren't made for a spine text, and showStyle() returns before it would use
    // them.
    if (m_isSpineText) return row;

    m_alignmentChoice = add(new wxChoice(this, alignmentChoiceId), true);
    for (const char* name : {"Left", "Right", "Centre"})  // as TextAlignment counts them
        m_alignmentChoice->Append(translate(name));
    m_stylesButton = add(makeButton(stylesButtonId, "Set Styles..."), false);
    row->AddSpacer(border);
    fillStyleChoices();
    return row;
}

TextCtrl* TextEditDialog::makeBox(int id, const wxString& text) {
    const bool hasLines = m_textObject.usesDefaultEditorSize();
    auto* box = new TextCtrl(this, id, {}, wxDefaultPosition, wxDefaultSize, hasLines ? wxTE_MULTILINE : 0);
    // Unlike SetValue(), this sends no text event.
    box->ChangeValue(text);
    // Of several pasted lines the toolkit would drop all but the first.
    if (!hasLines) g_object_set(box->GetHandle(), "truncate-multiline", FALSE, nullptr);
    box->SetInsertionPoint(0);
    return box;
}

void TextEditDialog::fillStyleChoices() {
    // The rows follow m_dialogStyles one to one, and "Custom..." comes after them at the index
    // m_dialogStyles.size(). OnStyleSelected() and showStyle() count on that.
    m_dialogStyles = TextStyleSelector::collectStyles(m_document.getStyleSheet());
    for (const TextStyleDef& style : m_dialogStyles) m_styleChoice->Append(shortNameOf(style));
    m_styleChoice->Append(translate("Custom..."));
}

/// Where the user left it, unless that screen has gone or OK would be out of reach.
void TextEditDialog::placeOnScreen() {
    constexpr int titleBar = 40;  // not known before the dialog is shown
    const wxPoint wanted = AppSettings::getInstance().getTextEditDialogPosition();
    // GetFromPoint() answers -1 for a place that is on no screen; the first screen is taken then.
    const wxRect screen = wxDisplay(unsigned(std::max(wxDisplay::GetFromPoint(wanted), 0))).GetClientArea();
    // The furthest corner at which the whole dialog still fits. With a client area of 1920 by 1080
    // from 0, 0 and a dialog of 600 by 400 it is 1319, 639, and a wanted place of 1500, 900 is
    // moved there.
    const wxPoint last = screen.GetBottomRight() - GetClientSize() - wxSize(0, titleBar);
    // If the dialog is larger than the screen, the outer max wins and keeps the top left corner in
    // view.
    Move(std::max(screen.x, std::min(wanted.x, last.x)), std::max(screen.y, std::min(wanted.y, last.y)));
}

/// A box of one line selects its text when it gets the keyboard, and the next letter would replace it all.
void TextEditDialog::focusTextBox() {
    // Has to be read before SetFocus(), which would lose it by selecting the text. The first time,
    // the caret goes to the start.
    const long caret = m_wasFocused ? m_textBox->GetInsertionPoint() : 0;
    if (m_wasFocused && m_textBox->HasFocus()) return;
    m_wasFocused = true;
    m_textBox->SetFocus();
    if (m_textBox->IsSingleLine()) m_textBox->SetInsertionPoint(caret);
}

// ---- Showing the object

TextStyleDef TextEditDialog::currentStyle() const {
    return getDrawnText(m_textObject).style;
}

void TextEditDialog::showStyle() {
    const TextStyleDef style = currentStyle();
    // In the font that the page draws with, also where the style's own is missing.
    wxTextAttr look(toScreenColour(style.colour), groundFor(style.colour), style.toWxFont());
    look.SetAlignment(toToolkit(m_textObject.getTextAlignment()));
    for (TextCtrl* box : {m_textBox, m_defaultTextBox}) {
        if (box) box->setCharFormatAll(look);
    }
    if (m_isSpineText) return fitSpineBox();

    const auto inOwnSize = m_textObject.clone();  // letters that got smaller in their place keep their style
    // Done to a clone, so that the object on the page stays as it is.
    leaveRoom(*inOwnSize);
    // A custom style and one that the list doesn't have both give end(). With five styles that is
    // index 5, the row of "Custom...".
    const auto listed = inOwnSize->getTextStyle().isCustom()
                            ? m_dialogStyles.end()
                            : std::ranges::find(m_dialogStyles, style.styleID, &TextStyleDef::styleID);
    m_styleChoice->SetSelection(int(listed - m_dialogStyles.begin()));  // "Custom..." follows the styles
    m_stylesButton->Enable(listed != m_dialogStyles.end());
    m_alignmentChoice->SetSelection(int(m_textObject.getTextAlignment()));
}

void TextEditDialog::fitSpineBox() {
    constexpr int frame = 12;  // what the theme keeps free above and below the letters
    wxClientDC dc(this);
    dc.SetFont(currentStyle().toWxFont());
    // The sample has letters that reach up and down, so it measures a full line. Letters 40 pixels
    // high need 52, and a box of 37 grows to that; with small letters m_boxSize.y holds.
    m_textBox->SetMinSize({m_boxSize.x, std::max(m_boxSize.y, dc.GetTextExtent("abcdefg").y + frame)});
    // The dialog follows the new minimum only when its sizer is applied again.
    GetSizer()->SetSizeHints(this);
}

// The common end of a change to the objects. m_hasChanged tells OnCancel() that the document's
// flag has to be put back.
void TextEditDialog::showOnPage() {
    for (OvPageObject* object : m_objects) fitToShownText(*object);
    m_hasChanged = true;
    m_document.setModified(true);
    repaintPage();
}

void TextEditDialog::repaintPage() {
    // The other half stands on the canvas beside this one.
    (m_objects.size() > 1 ? m_canvas->GetParent() : m_canvas)->Refresh();
}

// ---- Changes

void TextEditDialog::OnText(wxCommandEvent& event) {
    const wxString text = m_textBox->GetValue();
    // A text that is too long isn't passed on, so the objects keep their former one for now.
    if (getExcessLength() > 0) return CallAfter(&TextEditDialog::cutOffExcess);  // once the caret has moved
    // A line break in a spine text ends the dialog as OK does. OnOK() reads the box again and
    // cleans the text.
    if (m_isSpineText && text.Contains("\n")) return OnOK(event);
    for (OvPageObject* object : m_objects) object->setText(text);
    showOnPage();
}

// The toolkit's own limit would refuse a pasted text as a whole.
long TextEditDialog::getExcessLength() const {
    const int most = m_textObject.getMaxTextLength();
    // A limit of 0 means none. A text shorter than its limit gives a negative number, so callers
    // test for more than 0.
    return most ? m_textBox->GetLastPosition() - most : 0;
}

void TextEditDialog::cutOffExcess() {
    // Counted anew, since the text may have changed between the event and this call.
    const long excess = getExcessLength();
    // What was entered last ends at the caret, so the cut is made just before it. With a limit of
    // 10, five letters pasted at position 3 into a text of eight make 13 and put the caret at 8;
    // positions 5 to 8 are removed, the last three letters pasted.
    const long from = std::max(m_textBox->GetInsertionPoint() - excess, 0L);
    if (excess > 0) m_textBox->Remove(from, from + excess);
}

void TextEditDialog::OnDefaultText(wxCommandEvent&) {
    for (OvPageObject* object : m_objects) object->setDefaultText(m_defaultTextBox->GetValue());
    showOnPage();
}

void TextEditDialog::OnStyleSelected(wxCommandEvent&) {
    const size_t chosen = m_styleChoice->GetSelection();
    if (chosen < m_dialogStyles.size()) {
        const auto style = std::make_shared<TextStyleId>(m_dialogStyles[chosen].styleID);
        for (OvPageObject* object : m_objects) object->setTextStyle(style);
    } else if (!chooseFont()) {
        // After Cancel in the font dialog the list would still say "Custom..."; this sets it back
        // to the style in use.
        return showStyle();
    }
    // A new style brings its alignment along, in place of one set by hand. This must follow the
    // change of style, because currentStyle() reads it from the object.
    for (OvPageObject* object : m_objects) object->setTextAlignment(currentStyle().defaultAlign);
    showStyle();
    showOnPage();
    m_textBox->SetFocus();
}

void TextEditDialog::OnAlignmentSelected(wxCommandEvent&) {
    const TextAlignment alignment = textAlignmentFrom(m_alignmentChoice->GetSelection());
    for (OvPageObject* object : m_objects) {
        object->setTextAlignment(alignment);
        // A custom style is the object's own, so its default alignment is changed as well. A style
        // from the list is only referred to by its id, and other texts may use it, so it is left
        // alone.
        if (!object->getTextStyle().isCustom()) continue;
        TextStyleDef own = object->getTextStyle().getStyle();
        own.defaultAlign = alignment;
        object->setTextStyle(std::make_shared<TextStyleCustom>(own));
    }
    showStyle();
    showOnPage();
    m_textBox->SetFocus();
}

// False means that the user cancelled and the objects weren't touched. After true, the caller has
// to call showStyle() and showOnPage().
bool TextEditDialog::chooseFont() {
    wxLogDebug("TextEditDialog::OnSetFont start");
    FontDialog dialog(this, currentStyle());
    if (dialog.ShowModal() != wxID_OK) return false;
    TextStyleDef chosen = dialog.getStyle();
    if (chosen.face.StartsWith("@")) chosen.face.erase(0, 1);  // the cut for vertical writing
    for (OvPageObject* object : m_objects) setFont(*object, chosen, m_document);
    return true;
}

void TextEditDialog::OnSetFont(wxCommandEvent&) {
    if (!chooseFont()) return;
    showStyle();
    showOnPage();
}

void TextEditDialog::OnSetStyles(wxCommandEvent&) {
    // The rooms are taken before editBookStyles() runs, while the old styles still hold.
    const auto room = fitLettersToRoom(m_textObject);
    // The former words may come back. They follow the new styles only in letters of their own size.
    std::vector<std::unique_ptr<OvPageObject>> former;
    std::vector<std::optional<TextRoom>> formerRooms;
    for (const auto& saved : m_saved) {
        former.push_back(saved->clone());
        formerRooms.push_back(fitLettersToRoom(*former.back()));
        if (formerRooms.back()) leaveRoom(*former.back());
    }
    // After Cancel m_saved is as it was, since the loop above altered only new clones.
    if (!editBookStyles(m_document.getStyleSheet(), this)) return;
    // From now on OnCancel() goes back to these: the words return, but the new styles stay.
    m_saved = std::move(former);
    for (size_t i = 0; i < m_saved.size(); ++i) {
        // Copies that had left their room above go back into it, now with the new styles.
        if (formerRooms[i]) keepInRoom(*m_saved[i], *formerRooms[i]);
    }
    // For what is still to be typed
    if (room && !isKeptInRoom(m_textObject)) keepInRoom(m_textObject, *room);
    m_stylesChanged = true;
    showStyle();
}

// ---- The end

void TextEditDialog::OnOK(wxCommandEvent&) {
    // OnText() has stored the text as typed; the cleaned one now replaces it in both halves.
    const wxString text = cleanText(m_textBox->GetValue(), m_isSpineText);
    for (OvPageObject* object : m_objects) {
        object->setText(text);
        if (m_defaultTextBox) object->setDefaultText(cleanText(m_defaultTextBox->GetValue(), m_isSpineText));
    }
    showOnPage();
    finish(wxID_OK);
}

void TextEditDialog::OnCancel(wxCommandEvent&) {
    for (size_t i = 0; i < m_objects.size(); ++i) restore(*m_objects[i], *m_saved[i]);
    if (m_hasChanged) {
        // The value from before the dialog and not simply false, since the document may have had
        // unsaved changes already.
        m_document.setModified(m_wasModified);
        m_document.setAutoSaveFlag(true);  // a copy made meanwhile has the words that were given up
    }
    // Must come after the flag was put back: showOnPage() sets it again, because the new styles
    // are a change that outlives Cancel.
    if (m_stylesChanged) showOnPage();  // they stay, and the old height was that of the old font
    repaintPage();
    finish(wxID_CANCEL);
}

void TextEditDialog::finish(int result) {
    // OK and Cancel both end here, so placeOnScreen() finds the last place next time, whichever
    // was chosen.
    AppSettings::getInstance().setTextEditDialogPosition(GetPosition());
    EndDialog(result);
}

wxString TextEditDialog::cleanText(const wxString& text, bool isSpineText) {
    return cleanTypedText(text, isSpineText);
}

}  // namespace Ov

#pragma once

#include <memory>
#include <vector>

#include "app/dialogs/dialog.h"
#include "engine/values/textstyledef.h"

class OvDoc;
class OvPageObject;
class wxChoice;

namespace Ov {

class TextCtrl;

/// "Edit text": a text box, a caption, a calendar cell or the spine. Modal. Every change goes into the object
/// at once, so that the page shows it and an automatic copy has it; Cancel leaves the object as it was found.
/// Undo is the caller's.
class TextEditDialog : public Dialog {
public:
    enum {
        textBoxId = 1000,
        fontButtonId,
        stylesButtonId,
        styleChoiceId,
        alignmentChoiceId,
        defaultTextBoxId = 1006,
    };

    /// `canvas` is the parent, and repainted after each change. `partner` is the other half of a spanned
    /// object, or null.
    TextEditDialog(OvDoc& document, wxWindow* canvas, OvPageObject& textObject, OvPageObject* partner);
    ~TextEditDialog() override;

    /// What OK stores.
    static wxString cleanText(const wxString& text, bool isSpineText);

private:
    wxSizer* makeControlRow();
    TextCtrl* makeBox(int id, const wxString& text);
    void fillStyleChoices();
    void placeOnScreen();
    void focusTextBox();

    TextStyleDef currentStyle() const;
    void showStyle();
    void fitSpineBox();
    void showOnPage();
    void repaintPage();
    void finish(int result);

    void OnText(wxCommandEvent& event);
    void OnDefaultText(wxCommandEvent& event);
    void OnStyleSelected(wxCommandEvent& event);
    void OnAlignmentSelected(wxCommandEvent& event);
    void OnSetFont(wxCommandEvent& event);
    void OnSetStyles(wxCommandEvent& event);
    void OnOK(wxCommandEvent& event);
    void OnCancel(wxCommandEvent& event);
    bool chooseFont();
    long getExcessLength() const;
    void cutOffExcess();

    OvDoc& m_document;
    wxWindow* const m_canvas;
    OvPageObject& m_textObject;
    std::vector<OvPageObject*> m_objects;                // that one and its partner
    std::vector<std::unique_ptr<OvPageObject>> m_saved;  // both as they were found
    const bool m_isSpineText;
    const bool m_wasModified;
    bool m_hasChanged = false;
    bool m_stylesChanged = false;
    bool m_wasFocused = false;
    std::vector<TextStyleDef> m_dialogStyles;
    wxSize m_boxSize;

    TextCtrl* m_textBox = nullptr;
    TextCtrl* m_defaultTextBox = nullptr;  // for authors of templates only
    wxChoice* m_styleChoice = nullptr;     // the spine has none of these three
    wxChoice* m_alignmentChoice = nullptr;
    wxButton* m_stylesButton = nullptr;
};

}  // namespace Ov

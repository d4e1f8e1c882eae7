#pragma once

#include <wx/weakref.h>

#include <optional>

#include "app/dialogs/colour/colourpickerbase.h"
#include "app/dialogs/dialog.h"

class wxStaticBitmap;

namespace Ov {

/// The user has closed a colour dialog; the id is wxID_OK or wxID_CANCEL, the event object the dialog.
class ColourChoiceEvent : public wxEvent {
public:
    explicit ColourChoiceEvent(int id);
    wxEvent* Clone() const override { return new ColourChoiceEvent(*this); }
};
wxDECLARE_EVENT(EVT_COLOUR_CHOICE, ColourChoiceEvent);

/// One colour for print: suggested, recent, by its numbers, or picked from the page. With a target it is made
/// with `new` and shown beside the window; the target gets one ColourChoiceEvent, reads the colour and calls
/// `Destroy`. Without a target it is run modally. Colours are those of the project, not of the screen.
class ColourChoiceDialog : public Dialog, private ColourPickerBase {
public:
    enum { eyedropperId = 17000, slidersId = 17001, firstRecentId = 18000, firstSuggestedId = 20000 };

    /// Title and heading are translated already; the heading may be empty.
    ColourChoiceDialog(wxWindow* parent, const wxString& title, const wxString& heading,
                       const wxColour& colour, bool showEyedropper, wxEvtHandler* target);
    ~ColourChoiceDialog() override;

    wxColour getColour() const { return m_colour; }

    /// As with OK, but the target hears of it at once.
    void confirm();
    /// Before the project goes to which their colours belong. The targets hear of it at once.
    static void cancelAll();

protected:
    /// After each choice, while the dialog stays open.
    virtual void colourChanged() {}

private:
    wxSizer* makeSelectionColumn(bool showEyedropper);
    wxSizer* makeSwatches();
    void updateSelection(const wxColour& colour);
    void showInPreview(const wxColour& shown);
    void choose(const wxColour& colour);
    void finish(int id);
    void tellTarget();

    void onButton(wxCommandEvent& event);
    void startPicking();
    void stopPicking();
    void onMouse(wxMouseEvent& event);

    wxColour m_colour;
    bool m_picking = false;
    wxWeakRef<wxEvtHandler> m_target;  // null once it has been told
    std::optional<int> m_answer;
    wxWindow* m_preview = nullptr;
    wxStaticBitmap* m_warningIcon;
    wxStaticText* m_warningText;
};

}  // namespace Ov

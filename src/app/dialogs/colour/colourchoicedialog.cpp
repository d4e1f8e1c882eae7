/*
 * Lets the user settle on one colour through swatches, sliders or an eyedropper, and reports the
 * outcome either as a modal result or as one event to a target. Each way of picking ends in
 * choose(), which stores the project colour in m_colour, refreshes the preview and print warning,
 * and calls the colourChanged hook. Colours are converted to the screen only for display, and a
 * colour picked from the screen is converted back before it is stored. Closing runs from onButton
 * through finish() to tellTarget(). Open dialogs are kept in a set, so that cancelAll can reach
 * them.
 */
#include "app/dialogs/colour/colourchoicedialog.h"

#include <wx/bmpbuttn.h>
#include <wx/settings.h>
#include <wx/sizer.h>
#include <wx/statbmp.h>
#include <wx/statbox.h>
#include <wx/stattext.h>

#include <set>

#include "app/dialogs/colour/colourslidersdialog.h"
#include "app/dialogs/colour/customcolourtable.h"
#include "app/widgets/colourbutton.h"
#include "app/widgets/mainwindow.h"
#include "engine/image/brandingimage.h"
#include "engine/settings/translate.h"

namespace Ov {

namespace {

constexpr int columns = 10;
// These are project colours, converted only for their buttons. The position is part of the button
// id: entry 12, {227, 146, 30}, gets firstSuggestedId + 12 = 20012. With ten columns, the 40
// entries fill four rows.
constexpr OvColour suggestions[] = {
    {255, 255, 255}, {233, 229, 170}, {233, 206, 170}, {220, 233, 170}, {205, 224, 229},
    {0, 0, 0},       {0, 48, 61},     {72, 57, 0},     {66, 0, 72},     {72, 0, 1},

    {48, 105, 135},  {186, 210, 53},  {227, 146, 30},  {180, 16, 128},  {203, 32, 39},
    {220, 219, 202}, {184, 186, 151}, {104, 117, 94},  {137, 118, 105}, {110, 140, 138},

    {194, 204, 101}, {97, 0, 41},     {9, 20, 52},     {66, 41, 149},   {140, 108, 51},
    {109, 20, 0},    {16, 56, 10},    {255, 197, 13},  {93, 89, 140},   {91, 50, 144},

    {79, 99, 160},   {213, 110, 166}, {250, 65, 0},    {225, 112, 78},  {80, 139, 83},
    {168, 216, 142}, {74, 128, 138},  {93, 50, 67},    {36, 62, 119},   {105, 161, 218},
};
constexpr int suggestionCount = int(std::size(suggestions));

// Holds plain pointers and owns nothing: the constructor adds the dialog as its last step and the
// destructor takes it out.
std::set<ColourChoiceDialog*> openDialogs;

/// The branding's icons are drawn for light grounds.
wxBitmap iconForTheme(const wxString& name) {
    const wxBitmap icon = getBrandingBitmap(name);
    if (!icon.IsOk() || !wxSystemSettings::GetAppearance().IsDark()) return icon;
    // A value above 100 lightens the icon. The scale factor is handed on, because the trip through
    // wxImage would otherwise lose it and change the size at which the icon is drawn.
    return {icon.ConvertToImage().ChangeLightness(160), wxBITMAP_SCREEN_DEPTH, icon.GetScaleFactor()};
}

}  // namespace

wxDEFINE_EVENT(EVT_COLOUR_CHOICE, ColourChoiceEvent);

ColourChoiceEvent::ColourChoiceEvent(int id) : wxEvent(id, EVT_COLOUR_CHOICE) {}

ColourChoiceDialog::ColourChoiceDialog(wxWindow* parent, const wxString& title, const wxString& heading,
                                       const wxColour& colour, bool showEyedropper, wxEvtHandler* target)
    : Dialog(parent, wxID_ANY, title),
      m_colour(colour),
      m_target(target),
      m_warningIcon(
          new wxStaticBitmap(this, wxID_ANY, forEveryScreen(getBrandingBitmap("finish_icon_quality.png")))),
      m_warningText(new wxStaticText(this, wxID_ANY, getPrintWarning())) {
    auto* content = new wxBoxSizer(wxVERTICAL);
    if (!heading.empty()) {
        auto* text = new wxStaticText(this, wxID_ANY, heading);
        text->Wrap(380);
        content->Add(text);
    }
    auto* row = new wxBoxSizer(wxHORIZONTAL);
    row->Add(makeSelectionColumn(showEyedropper), wxSizerFlags().Border(wxTOP | wxRIGHT, 10));
    row->AddStretchSpacer();
    row->Add(makeSwatches());
    content->Add(row, wxSizerFlags().Expand().Border(wxTOP, 10));

    // Wrapping has to come before CalcMin below, or the minimum width would be that of the
    // unbroken sentence.
    m_warningText->Wrap(330);
    auto* warning = new wxBoxSizer(wxHORIZONTAL);
    warning->Add(m_warningIcon, wxSizerFlags().CentreVertical());
    warning->Add(m_warningText, wxSizerFlags().CentreVertical().Border(wxLEFT, 10));

    auto* all = new wxBoxSizer(wxVERTICAL);
    all->Add(content, wxSizerFlags().Expand().Border(wxALL, 15));
    all->Add(warning, wxSizerFlags().Border(wxLEFT | wxRIGHT, 10));
    all->Add(makeOkAndCancel(), wxSizerFlags().Right().Border(wxALL, 15));
    // As wide as the warning needs from the start: the swatches stay under the pointer when it comes.
    all->SetMinSize(all->CalcMin().x, -1);
    SetSizer(all);
    // Needs the sizer to be set and m_preview to exist, so it comes after SetSizer and
    // makeSelectionColumn.
    updateSelection(colour);
    Centre();
    FindWindow(wxID_OK)->SetFocus();

    Bind(wxEVT_BUTTON, &ColourChoiceDialog::onButton, this);
    Bind(wxEVT_MOTION, &ColourChoiceDialog::onMouse, this);
    Bind(wxEVT_LEFT_UP, &ColourChoiceDialog::onMouse, this);
    // wxWidgets requires a window that captures the mouse to handle its loss. Picking then ends
    // without a choice.
    Bind(wxEVT_MOUSE_CAPTURE_LOST, [this](wxMouseCaptureLostEvent&) { stopPicking(); });
    if (showEyedropper) {
        // While the mouse is captured, only the control with the keyboard hears keys.
        FindWindow(eyedropperId)->Bind(wxEVT_KEY_DOWN, [this](wxKeyEvent& event) {
            if (!m_picking || event.GetKeyCode() != WXK_ESCAPE) return event.Skip();
            stopPicking();
        });
    }
    openDialogs.insert(this);
}

// A window must not be destroyed while it holds the mouse, so picking ends first. The preview that
// stopPicking repaints still exists here, as child windows go later, in the base class.
ColourChoiceDialog::~ColourChoiceDialog() {
    stopPicking();
    openDialogs.erase(this);
}

wxSizer* ColourChoiceDialog::makeSelectionColumn(bool showEyedropper) {
    auto* tools = new wxBoxSizer(wxHORIZONTAL);
    const auto addTool = [&](int id, const char* image, const char* toolTip, int gap) {
        auto* button = new wxBitmapButton(this, id, forEveryScreen(iconForTheme(image)));
        button->SetToolTip(translate(toolTip));
        tools->Add(button, wxSizerFlags().Border(wxRIGHT, gap));
    };
    if (showEyedropper)
        addTool(eyedropperId, "icon-eyedropper.png", "Select a colour from any part of the page", 10);
    addTool(slidersId, "icon-sliders-16x16.png", "Select a colour by entering the RGB values", 0);

    m_preview = new wxWindow(this, wxID_ANY, wxDefaultPosition, wxSize(83, 83), wxBORDER_SIMPLE, "panel");
    m_preview->DisableFocusFromKeyboard();
    auto* column = new wxBoxSizer(wxVERTICAL);
    column->Add(makeLabel("Selected:"));
    column->Add(m_preview, wxSizerFlags().Border(wxTOP, 10));
    column->Add(tools, wxSizerFlags().Border(wxTOP, 10));
    return column;
}

wxSizer* ColourChoiceDialog::makeSwatches() {
    auto* box = new wxStaticBoxSizer(wxVERTICAL, this);
    wxWindow* const parent = box->GetStaticBox();
    // Button ids run on from firstId in the order of the colours, and onButton subtracts the same
    // number to find the colour again. A group must therefore not grow into the id range of the
    // next.
    const auto addGroup = [&](const char* title, int firstId, int count, auto colourAt) {
        box->Add(new wxStaticText(parent, wxID_ANY, translate(title)), wxSizerFlags().Border(wxLEFT, 10));
        auto* grid = new wxGridSizer(columns, 5, 5);
        for (int i = 0; i < count; ++i)
            grid->Add(new ColourButton(parent, firstId + i, convert(colourAt(i))));
        box->Add(grid, wxSizerFlags().Border(wxALL, 10));
    };
    box->AddSpacer(10);
    addGroup("Recent:", firstRecentId, CustomColourTable::size,
             [](int i) { return CustomColourTable::instance().getColour(i); });
    addGroup("Suggestions:", firstSuggestedId, suggestionCount, [](int i) { return suggestions[i]; });
    return box;
}

void ColourChoiceDialog::showInPreview(const wxColour& shown) {
    m_preview->SetBackgroundColour(shown);
    m_preview->Refresh();
}

// The preview gets the converted colour, but the print check works on the project colour. Showing
// or hiding the warning changes the height needed, so the dialog is fitted again each time.
void ColourChoiceDialog::updateSelection(const wxColour& colour) {
    showInPreview(convert(colour));
    const bool warns = isColourOutOfPrintRange(colour);
    m_warningIcon->Show(warns);
    m_warningText->Show(warns);
    GetSizer()->SetSizeHints(this);
    Layout();
}

void ColourChoiceDialog::choose(const wxColour& colour) {
    // Stored before colourChanged is called, so that an override already gets the new colour from
    // getColour().
    m_colour = colour;
    updateSelection(colour);
    colourChanged();
}

void ColourChoiceDialog::onButton(wxCommandEvent& event) {
    const int id = event.GetId();
    // Pressing the eyedropper while picking goes on to stopPicking and then matches no branch, so
    // it simply switches picking off.
    if (id == eyedropperId && !m_picking) return startPicking();
    stopPicking();
    if (id == wxID_OK || id == wxID_CANCEL) {
        // Only OK puts the colour among the recent ones. Cancel leaves m_colour at the last
        // choice, so the caller has to go by the id and not by the colour.
        if (id == wxID_OK) CustomColourTable::instance().addColour(m_colour);
        finish(id);
    } else if (id == slidersId) {
        ColourSlidersDialog sliders(this, m_colour);
        if (sliders.ShowModal() == wxID_OK) choose(sliders.getColour());
    } else if (id >= firstSuggestedId && id < firstSuggestedId + suggestionCount) {
        choose(suggestions[id - firstSuggestedId]);
    } else if (id >= firstRecentId && id < firstRecentId + CustomColourTable::size) {
        choose(CustomColourTable::instance().getColour(id - firstRecentId));
    }
}

// ---- The end

void ColourChoiceDialog::finish(int id) {
    // With a target, the answer is delivered by CallAfter, once the click has been dealt with,
    // because the target may destroy the dialog in reply. The first answer stands: a Cancel
    // clicked while an OK is still waiting changes nothing.
    if (IsModal() && !m_target) return EndModal(id);
    if (!m_answer) m_answer = id;
    CallAfter(&ColourChoiceDialog::tellTarget);
}

// The target is released before the event goes out, so a second call, even one made from within
// the target's handler, finds none and returns. Without a stored answer the event says
// wxID_CANCEL. Nothing touches the dialog after ProcessEvent, since the target may have disposed
// of it.
void ColourChoiceDialog::tellTarget() {
    wxEvtHandler* const target = m_target;
    if (!target) return;
    m_target.Release();
    ColourChoiceEvent event(m_answer.value_or(wxID_CANCEL));
    event.SetEventObject(this);
    target->ProcessEvent(event);
}

// Takes the same way as a click on OK, which also queues a tellTarget. The direct call delivers
// the event now, and the queued one then finds no target.
void ColourChoiceDialog::confirm() {
    wxCommandEvent ok(wxEVT_BUTTON, wxID_OK);
    onButton(ok);
    tellTarget();
}

void ColourChoiceDialog::cancelAll() {
    // Loops over a copy, because a target's reply may destroy dialogs and so change the set. The
    // check then passes over those that are already gone. A dialog with an OK still waiting
    // reports that OK.
    for (ColourChoiceDialog* dialog : std::set(openDialogs)) {
        if (!openDialogs.contains(dialog)) continue;
        dialog->stopPicking();
        dialog->tellTarget();
    }
}

// ---- The eyedropper

void ColourChoiceDialog::startPicking() {
    m_picking = true;
    // The focus goes to the button on which the constructor bound the Escape handler.
    FindWindow(eyedropperId)->SetFocus();
    SetCursor(wxCursor(wxCURSOR_BULLSEYE));  // the captured pointer keeps it over every window
    CaptureMouse();
}

// May be called at any time, as it does nothing unless picking is on. After a lost capture there
// is nothing to release, hence the HasCapture check. The preview returns from the colour under the
// pointer to the stored one.
void ColourChoiceDialog::stopPicking() {
    if (!m_picking) return;
    m_picking = false;
    if (HasCapture()) ReleaseMouse();
    SetCursor(wxNullCursor);
    showInPreview(convert(m_colour));
}

void ColourChoiceDialog::onMouse(wxMouseEvent& event) {
    if (!m_picking) return event.Skip();
    const MainWindow* window = MainWindow::get();
    // The position is relative to the dialog and may lie far outside it, so it is turned into
    // screen coordinates first. The result is a screen colour already and goes to the preview
    // unconverted; without a main window it is black.
    const wxColour shown = window ? window->getShownColourAt(ClientToScreen(event.GetPosition())) : *wxBLACK;
    showInPreview(shown);
    if (!event.LeftUp()) return;
    // Has to come before choose(): stopPicking puts the old colour back into the preview, and
    // choose() then shows the new one.
    stopPicking();
    Raise();
    choose(convertBack(shown));
}

}  // namespace Ov

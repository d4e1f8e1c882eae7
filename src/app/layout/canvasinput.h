#pragma once

#include <wx/event.h>

#include <memory>

#include "app/layout/canvascursors.h"
#include "engine/editing/drags/hittest.h"

namespace Ov {

class CanvasPanel;
class Gesture;

/// Turns what mouse and keys do on the pages, the grey around them and the rulers into gestures, and holds
/// the one that is running. Between gestures cursor and tooltip tell what a press would do.
class CanvasInput : public wxEvtHandler {
public:
    explicit CanvasInput(CanvasPanel& panel);
    ~CanvasInput() override;

    /// The panel itself, for the grey, and its canvases.
    void listenToMouse(wxWindow& window);
    void listenToKeys(wxWindow& canvas);
    void listenToRuler(wxWindow& ruler, bool horizontal);

    /// Null when the user does nothing.
    const Gesture* getGesture() const { return m_gesture.get(); }
    bool isDragging() const { return m_held != nullptr; }
    /// A drag is taken back, a move by the arrow keys is submitted.
    void endGesture();

    bool isTextToolArmed() const { return m_textTool; }
    void setTextTool(bool armed);
    /// While the context menu is open, the object that it was asked for; else -1.
    int getContextObject() const { return m_contextObject; }

private:
    // The life of a gesture: canvasinput.cpp
    void begin(std::unique_ptr<Gesture> gesture, wxMouseEvent& press);
    /// Frees the mouse, and has the gesture end in that way.
    void end(void (Gesture::*how)());
    /// An error takes the running gesture back.
    void guarded(const std::function<void()>& action);
    void listenToDrags(wxWindow& window);
    void OnMotion(wxMouseEvent& event);
    void OnButtonUp(wxMouseEvent& event);

    void OnKeyDown(wxKeyEvent& event);
    void OnKeyUp(wxKeyEvent& event);
    void OnKillFocus(wxFocusEvent& event);
    void onModifier(int key, bool isDown);

    // What a press means: canvasinputpresses.cpp
    Point toPixel(const wxMouseEvent& event) const;
    Hit hitAt(const Point& pixel, HitOptions options) const;
    void showHover();
    void show(wxWindow& window, const HoverFeedback& feedback);
    void OnLeftDown(wxMouseEvent& event);
    void pressWithTextTool(wxMouseEvent& event);
    void addTextInTheMiddle();
    void OnLeftDClick(wxMouseEvent& event);
    void OnRightDown(wxMouseEvent& event);
    void showContextMenu(const Point& pixel, bool afterBand);
    void sendCommand(int id);
    /// The side panels show frames around the first photo selected.
    void reportSelectedPhoto();

    CanvasPanel& m_panel;
    std::unique_ptr<Gesture> m_gesture;
    wxWindow* m_held = nullptr;  // has the mouse from the press to the release
    int m_button = wxMOUSE_BTN_NONE;
    bool m_altAtPress = false;
    bool m_spaceDown = false;
    bool m_textTool = false;
    int m_contextObject = -1;
    bool m_ignoreNextMotion = false;  // it comes from the closing of the context menu
    wxString m_selectedPhoto;

    wxWindow* m_hovered = nullptr;
    Point m_pointer;
    CanvasCursors m_cursors;
};

}  // namespace Ov

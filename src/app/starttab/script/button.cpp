// Tiles: pictures that can be clicked, or reached and pressed with the keyboard.
#include "app/starttab/script/button.h"

#include <wx/dcmemory.h>
#include <wx/settings.h>

#include "app/starttab/script/guiengine.h"
#include "app/widgets/facebutton.h"
#include "engine/image/brandingimage.h"

namespace Ov::Script {

namespace {

class TileWindow : public FaceButton {
public:
    TileWindow(LayoutPanel* panel, wxWindowID id, Image picture)
        : FaceButton(panel, id), m_picture(std::move(picture)) {
        SetCanFocus(true);
        SetCursor(wxCursor(wxCURSOR_HAND));
        showFaces(false);
        for (const auto& type : {wxEVT_SET_FOCUS, wxEVT_KILL_FOCUS}) {
            Bind(type, [this](wxFocusEvent& event) {
                event.Skip();
                showFaces(event.GetEventType() == wxEVT_SET_FOCUS);
            });
        }
        Bind(wxEVT_KEY_DOWN, [this](wxKeyEvent& event) {
            const int key = event.HasAnyModifiers() ? WXK_NONE : event.GetKeyCode();
            if (key != WXK_SPACE && key != WXK_RETURN && key != WXK_NUMPAD_ENTER) return event.Skip();
            click();
            // Who came by the keyboard goes on with it, on the next page.
            if (!IsShown() && GetParent()->IsShownOnScreen()) GetParent()->SetFocus();
        });
    }

    bool AcceptsFocus() const override { return true; }
    bool AcceptsFocusFromKeyboard() const override { return true; }

private:
    void showFaces(bool hasFocus) {
        const Face normal([=, this] { return makeFace(false, hasFocus); });
        const Face bright([=, this] { return makeFace(true, hasFocus); });
        setFaces({normal, bright, bright, normal}, GetParent()->GetBackgroundColour());
    }

    wxBitmap makeFace(bool isLit, bool hasFocus) const {
        Image picture = m_picture;
        const wxColour ground = GetParent()->GetBackgroundColour();
        if (isLit) brightenTile(picture, OvColour(ground.Red(), ground.Green(), ground.Blue()));
        wxBitmap face = toIconBitmap(picture, false);
        if (!hasFocus) return face;
        wxMemoryDC dc(face);
        dc.SetPen(wxPen(wxSystemSettings::GetColour(wxSYS_COLOUR_HIGHLIGHT), 2));
        dc.SetBrush(*wxTRANSPARENT_BRUSH);
        dc.DrawRoundedRectangle(wxRect(face.GetLogicalSize()).Deflate(2), 10);
        dc.SelectObject(wxNullBitmap);
        return face;
    }

    const Image m_picture;
};

}  // namespace

Button::Button(ControlHost& host, const NodePtr& node, const TileInfo& tile) : Control(host, node) {
    LayoutPanel* const panel = host.getLayoutPanel();
    auto* window = own(new TileWindow(panel, host.newId(), host.drawTile(tile)));
    // Never shown, but it is what the tile is called for those who can't see it.
    window->SetLabel(tile.tooltip);
    panel->bindCommand(window->GetId(), wxEVT_BUTTON, [this] { activate(); });
}

void Button::activate() {
    GUIEngine& engine = m_host.getEngine();
    if (m_declare) m_declare(engine.getVariables());
    engine.runChildren(m_node->firstChildElement("onClick"));
}

}  // namespace Ov::Script

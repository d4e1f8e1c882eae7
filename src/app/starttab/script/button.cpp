// Tiles: pictures that can be clicked, or reached and pressed with the keyboard.
#include "app/starttab/script/button.h"

#include <gtk/gtk.h>

#include "app/starttab/script/guiengine.h"
#include "app/widgets/facebutton.h"
#include "engine/image/brandingimage.h"

namespace Ov::Script {

namespace {

class TileWindow : public FaceButton {
public:
    TileWindow(LayoutPanel* panel, wxWindowID id, Image picture)
        : FaceButton(panel, id), m_picture(std::move(picture)) {
        SetCursor(wxCursor(wxCURSOR_HAND));
        const Face normal([this] { return makeFace(false); });
        const Face bright([this] { return makeFace(true); });
        setFaces({normal, bright, bright, normal}, GetParent()->GetBackgroundColour());
    }

private:
    /// Who came by the keyboard goes on with it, on the next page.
    void clickByKey() override {
        click();
        if (!IsShown() && GetParent()->IsShownOnScreen()) GetParent()->SetFocus();
    }

    wxBitmap makeFace(bool isLit) const {
        Image picture = m_picture;
        const wxColour ground = GetParent()->GetBackgroundColour();
        if (isLit) brightenTile(picture, OvColour(ground.Red(), ground.Green(), ground.Blue()));
        return toIconBitmap(picture, false);
    }

    const Image m_picture;
};

}  // namespace

Button::Button(ControlHost& host, const NodePtr& node, const TileInfo& tile) : Control(host, node) {
    LayoutPanel* const panel = host.getLayoutPanel();
    auto* window = own(new TileWindow(panel, host.newId(), host.drawTile(tile)));
    // Never shown, but it is what the tile is called, also for those who can't see it.
    window->SetLabel(tile.tooltip);
    atk_object_set_name(gtk_widget_get_accessible(window->GetHandle()), tile.tooltip.utf8_str());
    panel->bindCommand(window->GetId(), wxEVT_BUTTON, [this] { activate(); });
}

void Button::activate() {
    GUIEngine& engine = m_host.getEngine();
    if (m_declare) m_declare(engine.getVariables());
    engine.runChildren(m_node->firstChildElement("onClick"));
}

}  // namespace Ov::Script

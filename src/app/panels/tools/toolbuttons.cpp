#include "app/panels/tools/toolbuttons.h"

#include <wx/frame.h>
#include <wx/menu.h>

#include <map>

#include "app/widgets/commandid.h"
#include "app/widgets/switchcheckbox.h"
#include "engine/settings/partnertextvariables.h"

namespace Ov::Tools {

using namespace CommandId;

namespace {

struct Look {
    const char* icon;  // "tools-ICON.png"
    int subMenu = 0;   // whose title the item's own words need, as "Left" does
};

const std::map<int, Look> looks{
    {rotateLeft, {"rotate-left"}},
    {resetRotation, {"rotate-reset"}},
    {rotateRight, {"rotate-right"}},
    {bringToFront, {"layer-front"}},
    {bringForward, {"layer-forward"}},
    {sendBackward, {"layer-backward"}},
    {sendToBack, {"layer-back"}},

    {alignToPageTopLeft, {"page-top-left", alignToPageMenu}},
    {alignToPageTop, {"page-top", alignToPageMenu}},
    {alignToPageTopRight, {"page-top-right", alignToPageMenu}},
    {alignToPageLeft, {"page-left", alignToPageMenu}},
    {centreOnPage, {"page-centre", alignToPageMenu}},
    {alignToPageRight, {"page-right", alignToPageMenu}},
    {alignToPageBottomLeft, {"page-bottom-left", alignToPageMenu}},
    {alignToPageBottom, {"page-bottom", alignToPageMenu}},
    {alignToPageBottomRight, {"page-bottom-right", alignToPageMenu}},
    {centreOnPageHorizontally, {"page-centre-h", alignToPageMenu}},
    {centreOnPageVertically, {"page-centre-v", alignToPageMenu}},

    {alignLeft, {"align-left", relativeAlignMenu}},
    {centreHorizontally, {"align-centre-h", relativeAlignMenu}},
    {alignRight, {"align-right", relativeAlignMenu}},
    {alignTop, {"align-top", relativeAlignMenu}},
    {centreVertically, {"align-centre-v", relativeAlignMenu}},
    {alignBottom, {"align-bottom", relativeAlignMenu}},

    {fillPage, {"fill-page"}},
    {fitPage, {"fit-page"}},
    {fillSafeArea, {"fill-safe"}},
    {fitSafeArea, {"fit-safe"}},
    {setAsBackground, {"background"}},
    {spanPages, {"span"}},
    {sizeToLargest, {"size-largest", sizeToMenu}},
    {sizeToSmallest, {"size-smallest", sizeToMenu}},
    {sizeToWidest, {"size-widest", sizeToMenu}},
    {sizeToNarrowest, {"size-narrowest", sizeToMenu}},
    {sizeToTallest, {"size-tallest", sizeToMenu}},
    {sizeToShortest, {"size-shortest", sizeToMenu}},

    {snapAll, {"snap-all"}},
    {mirrorLayout, {"mirror"}},
};

const wxMenuItem* findMenuItem(wxWindow* window, int command) {
    const auto* frame = dynamic_cast<wxFrame*>(wxGetTopLevelParent(window));
    return frame ? frame->FindItemInMenuBar(command) : nullptr;
}

}  // namespace

wxString describeCommand(wxWindow* window, int command) {
    const wxMenuItem* item = findMenuItem(window, command);
    if (!item) return {};
    wxString key = item->GetItemLabel().AfterFirst('\t');
    key.Replace("KP_Add", "Num +");
    key.Replace("KP_Subtract", "Num -");
    key.Replace("KP_", "Num ");
    return item->GetItemLabelText() + (key.empty() ? key : " (" + key + ")");
}

wxWindow* makeCommandButton(wxWindow* parent, int command) {
    const Look& look = looks.at(command);
    wxString toolTip = command == resetRotation ? PartnerTextVariables::translate("Reset rotation")
                                                : describeCommand(parent, command);
    if (look.subMenu) toolTip.Prepend(describeCommand(parent, look.subMenu) + ": ");
    const wxString icon = wxString("tools-") + look.icon;
    return new SwitchStateButton(parent, command, icon + ".png",
                                 command == spanPages ? icon + "-on.png" : wxString(), "", "", toolTip,
                                 textStyle, ground);
}

}  // namespace Ov::Tools

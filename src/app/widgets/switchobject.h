#pragma once

#include <wx/colour.h>
#include <wx/string.h>

class TextStyleDef;

namespace Ov {

/// The colours of the partner's skin, each named by a key of the branding.
enum class SwitchColourId {
    logoBar,
    leftPanel,
    startPanel,
    disabledText,
    rightPanel,
    rightPanelSectionTitle,
    pageThumbPanel,
    sortPanel,
    middlePanelBar,
    saveButton,
    layoutPanel,
    border,
    finishPanel,
    library,
    librarySelected,
    libraryThumb,
};

/// The text styles of the skin.
enum class SwitchTextStyleId {
    panelTitle,
    rightPanel,
    leftPanel,
    middlePanelBar,
    logoBar,
    logoBarOn,
    logoBarOff,
    finishPanelTitle,
    finishPanelTitleBold,
    finishPanelInfo,
    finishPanelButtons,
    startPanelButton,
    updaterPanel,
    updaterPanelButton,
    uploaderPanel,
    uploaderPanelButton,
    inspirationPanel,
    inspirationPanelButton,
    normalHyperLink,
    libraryPanel,
};

enum class SwitchTextId { companyAddress, exportMasterFile };

/// Base of every skinned window: the partner's branding can change while the program runs, and then each of
/// them takes its colours, texts and pictures anew. They keep ids, not values. Window thread only.
class SwitchObject {
public:
    SwitchObject();
    virtual ~SwitchObject();
    SwitchObject(const SwitchObject&) = delete;

    /// Takes everything that depends on the skin anew; neither makes nor destroys skinned windows.
    virtual void onSwitch() = 0;
    static void switchAllObjects();

    // Read afresh on each call
    static wxColour getColour(SwitchColourId id);
    static TextStyleDef getTextStyle(SwitchTextStyleId id);
    static wxString getText(SwitchTextId id);
};

}  // namespace Ov

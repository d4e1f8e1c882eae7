/*
 * Builds one page from top to bottom: a text, the display item of the upload, and a second text.
 * It all happens in the constructor, where the order of the calls is the order on the page, since
 * each part goes to the end of the same sizer.
 */
#include "app/online/uploaderpanel.h"

#include "app/online/uploaderdisplayitem.h"
#include "app/widgets/switchstatictext.h"
#include "engine/settings/translate.h"
#include "engine/work/workqueue.h"

namespace Ov {

UploaderPanel::UploaderPanel(wxWindow* parent) : TitledPage(parent, "UPLOADER") {
    const auto addText = [this](const char* text) {
        auto* label = addStaticText(GetSizer(), wxID_ANY, translate(text), SwitchTextStyleId::uploaderPanel,
                                    SwitchColourId::rightPanel, wxLEFT | wxTOP, 10);
        fitToText(*label);
    };
    addText(
        "Once you have exported your file: \n\n1. Check your Proof PDF for errors \n\n2. Select your Master "
        "File");
    // The item is a child of this panel, which destroys it; m_entry only refers to it.
    m_entry = new UploaderDisplayItem(this, std::make_shared<WorkQueue>(nullptr, "UploaderPanel", 1));
    GetSizer()->Add(m_entry, wxSizerFlags().Expand().Border(wxBOTTOM, 15));
    addText(
        "Once your file has uploaded, login at \n$partnerBaseURL to place your order.\n\nYou can also post "
        "your Master File to\n$partnerCompanyShort on USB or CD/DVD. See the website\nfor our address.");
}

}  // namespace Ov

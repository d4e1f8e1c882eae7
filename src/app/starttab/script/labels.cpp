// What a page only shows: texts, links and pictures.
#include "app/starttab/script/labels.h"

#include <wx/stattext.h>

#include "app/starttab/script/guiengine.h"
#include "app/widgets/hyperlinkctrl.h"
#include "app/widgets/staticbitmap.h"
#include "engine/image/brandingimage.h"
#include "engine/script/tileinfo.h"

namespace Ov::Script {

namespace {

/// Empty, without a word, for whatever is no text variable.
wxString valueFor(const XmlNode& element, const Engine& engine) {
    try {
        return engine.getString(element.getAttributeOrDefault("variableName", ""), "");
    } catch (const Exception&) {
        return {};
    }
}

/// The desktop measures a new label in its usual font, until it has got round to the label's own.
class Label : public wxStaticText {
public:
    using wxStaticText::wxStaticText;

private:
    wxSize DoGetBestSize() const override {
        // The font is handed over explicitly, so the measure doesn't depend on what the desktop
        // uses at this moment. LayoutPanel takes its sizes from here by way of GetBestSize.
        const wxFont font = GetFont();
        wxSize size;
        // GetLabelText leaves out the escapes that setText puts in: "Paper && Ink" is measured as
        // "Paper & Ink", the way it is shown.
        GetTextExtent(GetLabelText(), &size.x, &size.y, nullptr, nullptr, &font);
        // A text of 120 by 16 pixels asks for 121 by 16, so the label is a little wider than what
        // it holds.
        return size + wxSize(1, 0);
    }
};

}  // namespace

Text::Text(ControlHost& host, const NodePtr& node) : Control(host, node) {
    // The value is read once, while the page is built; a later change of the variable doesn't
    // reach this label by itself. Without a value the text still ends in a space.
    const wxString text = node->getText() + " " + valueFor(*node, host.getEngine());
    const auto style = host.getEngine().getTextStyle(node->getAttribute("style"));
    auto* label = own(new Label(host.getLayoutPanel(), host.newId(), ""));
    label->SetForegroundColour(style->getColour());
    label->SetFont(style->getFont().toWxFont());
    // The label starts out empty and gets its text last, when colour and font are set. This way
    // the first text takes the same path as later ones, with the same escaping.
    setText(text);
}

void Text::setText(const wxString& text) {
    // In a label a single ampersand would vanish and mark the next letter as a shortcut, so each
    // is doubled.
    getWindow()->SetLabel(wxControl::EscapeMnemonics(text));
}

HyperText::HyperText(ControlHost& host, const NodePtr& node) : Control(host, node) {
    const auto style = host.getEngine().getTextStyle(node->getAttribute("style"));
    // The text is escaped as in setText. The space at the end keeps the link apart from the
    // control that follows it in the row.
    const wxString text = wxControl::EscapeMnemonics(node->getText()) + " ";
    auto* link = own(new HyperLinkCtrl(host.getLayoutPanel(), host.newId(), style->getFont().toWxFont(),
                                       style->getColour(), style->getColour(), text));
    link->setUrl(node->getAttribute("href"));
}

StaticImage::StaticImage(ControlHost& host, const NodePtr& node) : Control(host, node) {
    const auto picture = loadGraphic(node->getAttribute("path"), getIconScale());
    // The window stays null then. ControlHost::addControl gives such a control no place, and a
    // flip-down skips it, so the rest of the page is built as usual.
    if (!picture) return;
    LayoutPanel* const panel = host.getLayoutPanel();
    // It needs no id from newId, since no command is bound to it here.
    own(new StaticBitmap(panel, wxID_ANY, toIconBitmap(*picture, true), wxDefaultPosition, wxDefaultSize,
                         true))
        ->SetBackgroundColour(panel->GetBackgroundColour());
}

}  // namespace Ov::Script

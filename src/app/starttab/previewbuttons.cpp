// The tiles from which a book's style is chosen.
#include "app/starttab/previewbuttons.h"

#include "app/starttab/script/button.h"
#include "engine/model/document/currentdocument.h"
#include "engine/model/document/ovdoc.h"
#include "engine/newproject/styles.h"

namespace Ov::StartTab {

using namespace Script;

namespace {

// Turns the styles that suit the current project's type into tiles, and answers the node where the
// script goes on. makeStyleButton() adds the picture and label of the style's first entry to the
// model tile, so a style must not be empty. At a click the button declares the style before its
// "onClick" runs; it keeps a copy, as the list of styles is gone by then.
std::unique_ptr<Button> makeStyleButton(ControlHost& host, const NodePtr& model, const Style& style,
                                        bool isGroup) {
    TileInfo tile = TileInfo::read(*model);
    tile.addGraphicElement(style[0]->previewImage);
    tile.addTextElement(style[0]->labelStyle, style[0]->label);
    tile.tooltip = style[0]->label;
    auto button = std::make_unique<Button>(host, model, tile);
    button->setDeclaration(
        [style, isGroup](VariableList& variables) { declareStyle(variables, style, isGroup); });
    return button;
}

}  // namespace

NodePtr onGeneratePreviewButtons(GUIEngine& engine, const NodePtr& element) {
    ControlHost& host = engine.getControlHost();
    const bool isGrouped = element->getBoolAttributeOrDefault("skipShape", false);
    const auto document = windowDocument();
    const auto styles = (isGrouped ? listStyleGroups : listStyles)(document->getDocType());
    // Without "onNoStyle", an empty list goes on below and leaves just the plain tile, if there is
    // one.
    if (const NodePtr instead = element->firstChildElement("onNoStyle"); instead && styles.empty()) {
        host.clear();
        return instead->firstChild();
    }

    if (const NodePtr plain = element->firstChildElement("nostyle-button"))
        host.addControl(std::make_unique<Button>(host, plain));
    const NodePtr model = element->firstChildElement("style-button");
    for (const Style& style : styles) {
        // Missed only when there is a style to show.
        if (!model) throw XmlException(element, "no style-button element");
        host.addControl(makeStyleButton(host, model, style, isGrouped));
    }
    if (isGrouped && !styles.empty()) {
        // Undeclares quickbookPageFormatLS, quickbookPageFormatSQ and quickbookPageFormatPT, so
        // that no earlier value outlasts the new tiles.
        for (const char* shape : {"LS", "SQ", "PT"})
            engine.undeclare(wxString("quickbookPageFormat") + shape);
    }
    return element->nextSibling();
}

}  // namespace Ov::StartTab

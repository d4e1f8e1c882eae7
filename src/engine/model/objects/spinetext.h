#pragma once

#include <optional>

#include "engine/model/objects/ovtext.h"

namespace Ov::PageObjects {

/// The text on a book's spine, one line that runs down and shrinks until it fits. The export prints it by
/// itself, since only there the cover is one sheet.
class SpineText : public OvText {
public:
    SpineText() = default;
    explicit SpineText(const OvRect& rect) : SpineText({}, rect) {}
    SpineText(const wxString& text, const OvRect& rect);
    std::unique_ptr<OvPageObject> clone() const override;

    /// What stands there until the user writes something.
    static wxString getPromptText();
    /// As its text stands on a spine of that width, on the screen as in print. None where the spine is too
    /// narrow for letters that can be read; nothing is shown then. Covers come smaller, too.
    std::optional<TextStyleDef> fitStyle(double spineWidth, double coverScale = 1) const;

    bool canRotateObjectType3() const override { return true; }
    bool isDrawnInTextPass() const override { return false; }
    int getMaxTextLength() const override { return 60; }
    bool usesDefaultEditorSize() const override { return false; }
    bool checksPageEdge() const override { return false; }
    int getItemKind() const override { return 7; }
    bool isProductStamp() const override { return true; }

    void draw(Ov::Renderer& renderer, const Ov::DrawOptions& options) const override;
    bool drawToPdf(Ov::PdfPage&, const Ov::Point&) const override { return true; }
};

}  // namespace Ov::PageObjects

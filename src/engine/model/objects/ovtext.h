#pragma once

#include "engine/model/objects/ovpageobject.h"

/// A box of text: what the user writes, and what templates bring as a slot for a text.
class OvText : public OvPageObject {
public:
    OvText() = default;
    std::unique_ptr<OvPageObject> clone() const override;

    void scale(double factor) override;
    /// The height stays: it follows from the lines.
    void scaleThenOffset(double factor, double dx, double dy) override;
    OvRect getBoundsAt(const Ov::Point& offset) const override;

    bool canResizeWithHandle(Ov::Edges handle) const override;
    bool resizeByHandle(double zoom, const OvRect& startRect, const OvRect& startCrop,
                        const Ov::Point& startPoint, const Ov::Point& point, Ov::Edges handle) override;
    /// The top, and the side that the alignment holds in place.
    Ov::Edges getResizeHandleMask() const override;

    bool isText() const override { return true; }
    int getItemKind() const override { return 6; }
    int getStackRank() const override { return 100; }
    bool isFixed() const override { return !isMovable(); }
    bool isPlaceholder() const override { return m_isPlaceholder; }
    /// Only other words end it: a slot that is moved or gets another style is still waiting for them.
    void setPlaceholder(bool on) override;
    bool canBePlaceholder() const override { return true; }
    int getAceFlag() const override { return 1; }
    void setAceFlag(int) override {}

    bool canDelete() const override { return isMovable() && !lockDelete; }
    bool canMove() const override { return isMovable() && !lockMove; }
    bool canAlign() const override { return isMovable() && !lockMove; }
    bool canChangeLayer() const override { return false; }
    bool canSetAsBackground() const override { return true; }
    bool canReplace() const override { return false; }
    bool canSwapWith(const OvPageObject&) const override { return false; }

    void clearText() override { setText({}); }
    wxString getDefaultText() const override { return m_defaultText; }
    void setDefaultText(const wxString& text) override { m_defaultText = text; }

    bool isCloseToPageEdge(const OvDoc& document, const Ov::Point& offset, int page,
                           double zoom) const override;
    wxString getEdgeWarningTitle() const override;
    wxString getEdgeWarningText() const override;

    void drawBackgroundLayer(Ov::Renderer&, const Ov::DrawOptions&) const override {}
    void draw(Ov::Renderer& renderer, const Ov::DrawOptions& options) const override;
    void serialize(persist::ArchiveCursor& archive) override;
    wxString dump() const override;

private:
    bool m_isPlaceholder = false;
    wxString m_placeholderText;  // what it showed when it became one
    wxString m_defaultText;
};

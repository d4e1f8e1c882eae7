/*
 * Gives tests a concrete page object whose drawing, resizing and swapping do nothing or refuse.
 * Several getters answer from public fields, so a test sets a field directly and the code under
 * test sees it through the virtual interface.
 */
#pragma once

#include "engine/model/objects/ovpageobject.h"

/// The least that a page object can be, with answers that a test may change.
class PlainObject : public OvPageObject {
public:
    PlainObject() = default;
    explicit PlainObject(const OvRect& rect) { setRect(rect); }
    std::unique_ptr<OvPageObject> clone() const override { return std::make_unique<PlainObject>(*this); }

    Ov::FrameType getFrameType() const override { return frame; }
    // The reference is to the member itself: it follows later changes to span and is valid only as
    // long as this object lives.
    const SpanRecord& getSpan() const override { return span; }
    bool canRotate() const override { return true; }
    // Either lock is enough, the inherited one or the package's.
    bool isEffectsLocked() const override { return lockEffects || effectsLockedByPackage; }
    bool isPlaceholder() const override { return placeholder; }
    void setPlaceholder(bool on) override { placeholder = on; }

    bool resizeByHandle(double, const OvRect&, const OvRect&, const Ov::Point&, const Ov::Point&,
                        Ov::Edges) override {
        return false;
    }
    int getItemKind() const override { return 1; }
    int getAceFlag() const override { return 1; }
    // The value is dropped, so getAceFlag still answers 1 afterwards.
    void setAceFlag(int) override {}
    bool canSwapWith(const OvPageObject&) const override { return false; }
    wxString getEdgeWarningTitle() const override { return {}; }
    wxString getEdgeWarningText() const override { return {}; }
    void drawBackgroundLayer(Ov::Renderer&, const Ov::DrawOptions&) const override {}
    void draw(Ov::Renderer&, const Ov::DrawOptions&) const override {}
    wxString dump() const override { return {}; }

    Ov::FrameType frame;
    SpanRecord span;
    bool effectsLockedByPackage = false;
    bool placeholder = false;
};

#pragma once

#include "engine/model/objects/ovpageobject.h"

namespace Ov::PageObjects {

/// What the printed parts of calendars and diaries have in common: they belong to the page, and the user can
/// do nothing with them.
class CalendarObject : public OvPageObject {
public:
    /// The part in which its days lie.
    virtual OvRect getDayArea() const = 0;

    bool canResizeWithHandle(Edges) const override { return false; }
    bool resizeByHandle(double, const OvRect&, const OvRect&, const Ov::Point&, const Ov::Point&,
                        Edges) override {
        return false;
    }
    bool canSelect() const override { return false; }
    bool isSelectable() const override { return false; }
    bool canDelete() const override { return false; }
    bool canMove() const override { return false; }
    bool canAlign() const override { return false; }
    bool canSwapWith(const OvPageObject&) const override { return false; }

    int getAceFlag() const override { return 1; }
    void setAceFlag(int) override {}
    bool isCalendarObject() const override { return true; }
    int getItemKind() const override { return 2; }
    void setBoundingRect(const OvRect&) override {}

    bool checksPageEdge() const override { return false; }
    wxString getEdgeWarningText() const override;
};

}  // namespace Ov::PageObjects

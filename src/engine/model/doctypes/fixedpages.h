#pragma once

#include "engine/model/doctypes/base.h"

namespace Ov::DocType {

/// Products that come with all the pages they will ever have: cards, flat items, calendars.
class FixedPages : public Base {
public:
    bool canSort() const override { return false; }
    bool canAddPages() const override { return false; }
    bool canDeletePages() const override { return false; }
    bool canMovePages() const override { return false; }
    bool canSpanPages() const override { return false; }
    bool canSaveTemplates() const override { return false; }

    int getPageGap(int page) const override { return page % 2 ? 10 : 5; }
    bool endsSpreadOrBack(int page) const override { return page == 0 || (page > 0 && page % 2); }

protected:
    using Base::Base;
};

}  // namespace Ov::DocType

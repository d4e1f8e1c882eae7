#pragma once

#include "engine/model/doctypes/fixedpages.h"

namespace Ov::DocType::GiftCard {

/// Folded greeting cards. Page 0 stays unused: 1 is the front, 2 and 3 the inside, 4 the back.
class GiftCardBase : public FixedPages {
public:
    std::unique_ptr<OvDoc> createDocument() const override;
    void decorateBackPage(OvPage& page) const override { placeBackPageLogo(page); }
    void redecorateBackPage(OvPage& page) const override;
    BarcodeSpecList getBarcodes() const override;
    wxString getPageName(int page) const override;

    bool isCard() const override { return true; }
    bool hasBackPage() const override;
    bool hasCover() const override { return false; }
    bool hasSpineInCoverSpread() const override { return false; }
    bool hidesTemplateCategories() const override { return true; }
    LeftPanelTab getDefaultLeftPanelTab() const override { return LeftPanelTab::layouts; }
    int getFirstPageNumber() const override { return 1; }

protected:
    using FixedPages::FixedPages;
    /// English, for page 2 or 3.
    virtual const char* getInsideName(int page) const = 0;
};

/// Folded at the left.
class LeftBound : public GiftCardBase {
protected:
    using GiftCardBase::GiftCardBase;
    const char* getInsideName(int page) const override { return page == 2 ? "Inside Left" : "Inside Right"; }
};

/// Folded at the top: its pages lie above each other, so each one ends a spread.
class TopBound : public GiftCardBase {
public:
    bool isFoldedAtTop() const override { return true; }
    bool endsSpread(int) const override { return true; }

protected:
    using GiftCardBase::GiftCardBase;
    const char* getInsideName(int page) const override { return page == 2 ? "Inside Top" : "Inside Bottom"; }
};

}  // namespace Ov::DocType::GiftCard

#pragma once

#include "engine/commands/snapshotcmd.h"
#include "engine/model/page/pagelist.h"
#include "engine/values/exportsize.h"

namespace Ov {

namespace DocType {
class Base;
}

/// A command that may change any page, their number and their order.
class BookCmd : public SnapshotCmd {
public:
    ~BookCmd() override;

protected:
    /// The name is in the program's own words; it is translated here.
    explicit BookCmd(EditedSpread& spread, const wxString& name = {});

    /// For one that changes the product or its size; before anything has changed.
    void keepProduct();

    bool settle() override;
    void exchangePages() override;
    NumberedPages getPagesInPlace() const override;
    NumberedPages getKeptPages() override;
    EditedParts getEditedParts() const override;

private:
    PageList m_pages;
    std::unique_ptr<DocType::Base> m_docType;  // null unless kept
    ExportSize m_exportSize = ExportSize::none;
};

}  // namespace Ov

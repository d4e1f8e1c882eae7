#pragma once

#include "engine/model/doctypes/product.h"
#include "engine/model/doctypes/productdbbase.h"

namespace Ov::DocType {
class ScriptNumbers;
}

namespace Ov::DocType::Diary {

/// A diary of one year with a week on each page and photo pages between them. When it begins is known only
/// until its photos are in: of an opened diary the pages tell.
class WeekPerPage : public Product<WeekPerPage, ProductDBBase> {
public:
    static constexpr const char* typeName = "Diary";
    static constexpr const char* productName = "Diary";

    using Product::Product;
    /// The week pages are drawn for this one format.
    WeekPerPage() : Product(PageFormat(PageFormat::portrait, 2), PhotoSortOrder::none) {}

    /// From the start script; throws for what it lacks or says wrongly.
    static std::unique_ptr<WeekPerPage> createFromVariables(const ScriptNumbers& numbers, const XmlNode&);

    std::unique_ptr<OvDoc> createDocument() const override;
    /// Both lay the whole diary out again.
    void autoFill(const Texts& folders) const override;
    void addPhotosToDocument(const Texts& folders, int pageCount, int minPerPage,
                             int maxPerPage) const override;
    int getNonPhotoPageCount() const override;
    bool getsPhotoOnCover() const override { return true; }
    StyleSheet::Product getOwnTextStyles() const override { return StyleSheet::Product::weekDiary; }

protected:
    wxString getClassPath() const override { return "Diary::WeekPerPage"; }

private:
    void buildPages(const PageList& photoPages, OvDoc& document) const;

    wxString m_diaryStyle = "classic";
    int32_t m_startMonth = 1;
    int32_t m_startYear = 1970;
    int32_t m_photoPageInterval = 1;  // a photo page before every so many weeks
};

}  // namespace Ov::DocType::Diary

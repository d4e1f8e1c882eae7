#pragma once

#include "engine/export/qbfdocument.h"

namespace Ov::Export {

/// The part "pages.qbp": the swatch page, then a sheet for each page, with the page's image, its texts, the
/// marks and its number in the slug.
class FinalPagesDocument : public QBFDocument {
public:
    using QBFDocument::QBFDocument;

    Answer begin() override;
    Answer processRenderedPage(int index, const OvPage& page, RenderedPage& rendered) override;
    Answer processPage(int index, const OvPage& page) override;
    Answer finish() override;

protected:
    virtual bool opensWithBlankPage() const = 0;
    /// What comes over the image and the objects of a page.
    virtual void decoratePage(int index, const OvRect& sheet) = 0;
    virtual void addClosingPages() = 0;

    /// Pages from 1 on that have been written.
    int m_exportedPageCount = 0;

private:
    bool isPrinted(int index) const;
};

/// Of books, calendars, diaries and flat items.
class FinalBookDocument : public FinalPagesDocument {
public:
    using FinalPagesDocument::FinalPagesDocument;

private:
    bool opensWithBlankPage() const override;
    void decoratePage(int index, const OvRect& sheet) override;
    void addClosingPages() override;
    void drawMarksAndTag(int number, const OvRect& sheet);
};

class FinalGiftCardDocument : public FinalPagesDocument {
public:
    using FinalPagesDocument::FinalPagesDocument;

private:
    bool opensWithBlankPage() const override { return true; }
    void decoratePage(int index, const OvRect& sheet) override;
    void addClosingPages() override;
    void addBackPage();
};

/// The numbers of the blank pages that close a book of so many pages. With the two pages before the first
/// one, or the swatch page alone, they make whole leaves.
std::vector<int> closingPageNumbers(const DocType::Base& product, int pageCount);

/// Some partners want the barcodes of backs in the lower right corner.
bool wantsBarcodeAtBottom();

}  // namespace Ov::Export

#pragma once

#include <wx/string.h>

#include <cstdint>
#include <map>
#include <memory>
#include <mutex>
#include <set>
#include <span>
#include <vector>

#include "engine/model/doctypes/leftpaneltab.h"
#include "engine/model/doctypes/photosortorder.h"
#include "engine/model/product/barcodespec.h"
#include "engine/text/stylesheet.h"
#include "engine/values/exportsize.h"
#include "engine/values/maskspec.h"
#include "engine/values/ovrect.h"
#include "engine/values/pageformat.h"

class MarginTable;
class OvColour;
class OvDoc;
class OvPage;
class PageList;

namespace Ov {
class XmlNode;
struct Point;
}  // namespace Ov
namespace Ov::Model::Product {
class Record;
}
namespace Ov::PageObjects {
class PageNumber;
}

namespace persist {
class ArchiveCursor;
}

namespace Ov::DocType {

class ScriptNumbers;

/// The product that a document is going to be: the rest of the program asks it instead of testing for
/// products. Every document owns one. Lengths are millimetres; a page is meant by its index in the document:
/// 0 is the cover, -1 the back half of a cover in two halves. The rectangle (-1, -1, -1, -1) means "there is
/// none". Questions may be asked on any thread; changes belong to the thread that owns the document.
class Base {
public:
    using Texts = std::vector<wxString>;
    using TextSet = std::set<wxString>;

    virtual ~Base();
    Base& operator=(const Base&) = delete;

    /// Makes a product from its type name; throws a TextException for a name that no product has.
    static std::unique_ptr<Base> docType(const wxString& typeName, const PageFormat& format,
                                         PhotoSortOrder order);
    /// The same for the start tab. Calendars and diaries take their dates from the script's numbers and the
    /// element that asks for them, and throw for what these lack or say wrongly.
    static std::unique_ptr<Base> docTypeFromScript(const wxString& typeName, const PageFormat& format,
                                                   PhotoSortOrder order, const ScriptNumbers& numbers,
                                                   const XmlNode& element);
    virtual std::unique_ptr<Base> clone() const = 0;

    /// Files name the class alone: the document stores what it asks its product to keep.
    void serialize(persist::ArchiveCursor&) {}

    /// The name in projects, branding keys and the product database; never translated.
    virtual wxString getTypeName() const = 0;
    virtual wxString getProductName() const = 0;
    /// Lets texts such as "$productGenericSingular" name this product.
    virtual void registerProductVariables(std::map<wxString, wxString>& variables) const;

    /// Products so alike that a project can change from one to another, such as a book with another binding.
    struct Edition {
        const char* typeName;
        const char* label;  ///< in the menu, in English
    };
    /// With this product itself, the usual one first; none for most products.
    std::span<const Edition> getEditions() const;

    const PageFormat& getPageFormat() const { return m_pageFormat; }
    void setPageFormat(const PageFormat& format) { m_pageFormat = format; }
    PhotoSortOrder getPhotoSortOrder() const { return m_photoSortOrder; }
    void setPhotoSortOrder(PhotoSortOrder order) { m_photoSortOrder = order; }

    /// What the product database says; throws when it lacks the product.
    std::shared_ptr<const Model::Product::Record> getProductRecord() const;

    PageObjects::PageNumber getPageNumbering() const;
    void setPageNumbering(const PageObjects::PageNumber& numbering);
    /// Covers never do, also where they lie among the pages.
    bool showsPageNumber(int page) const;

    // A new document and its photos
    virtual std::unique_ptr<OvDoc> createDocument() const;
    virtual void autoFill(const Texts& folders) const;
    virtual void addPhotosToDocument(const Texts& folders, int pageCount, int minPerPage,
                                     int maxPerPage) const;
    virtual void fixLoadedPages(PageList& pages, OvDoc& document) const;
    /// Learns what only the pages of an opened project tell, such as a calendar's first month.
    virtual void learnFromPages(const PageList&) {}
    /// Where the photos go on every page, as long as the product has no document.
    const std::vector<OvRect>& getPlaceholderRects() const { return m_placeholderRects; }
    virtual void clearPlaceholderRects() { m_placeholderRects.clear(); }
    /// Whether filling it puts a photo on the cover, since no style brings one.
    virtual bool getsPhotoOnCover() const { return false; }

    // What the product allows
    virtual bool canApplyAceLayouts() const { return true; }
    virtual bool canApplyTemplates() const { return true; }
    virtual bool canSaveTemplates() const { return true; }
    virtual bool canSort() const { return !usesPagePairs(); }
    virtual bool canAddPages() const { return true; }
    virtual bool canDeletePages() const { return true; }
    virtual bool canMovePages() const { return true; }
    virtual bool canSpanPages() const { return true; }
    virtual bool canSizeObjects() const { return true; }
    virtual bool canEditCover() const { return true; }
    virtual bool disablesCoverBackgroundButton() const;
    virtual bool warnsOfWhiteCover() const { return !disablesCoverBackgroundButton(); }
    virtual bool hasCalendarDates() const { return false; }
    virtual int getNewEmbellishmentKind() const { return 1; }

    // What kind of thing it is
    virtual bool hasCover() const { return true; }
    /// Its first page is the back of its cover and the second one the front, as of stapled sheets.
    virtual bool hasCoverAmongPages() const { return false; }
    virtual bool hasInnerPages() const { return true; }
    virtual bool isCard() const { return false; }
    bool isBackOfCard(int page) const { return isCard() && page == 4; }
    virtual bool isFoldedAtTop() const { return false; }
    /// Whether a card's last page is part of the project; the export adds it otherwise.
    virtual bool hasBackPage() const { return false; }
    virtual bool isSinglePage() const { return false; }
    virtual bool isCoverWrapAround() const { return false; }
    virtual bool hasCoverFlaps() const { return false; }
    virtual bool hasCoverLogos() const { return false; }
    virtual bool hasCoverBarcodes() const { return false; }

    // Views
    virtual bool forcesSinglePageView() const { return false; }
    virtual bool forcesSpreadView() const { return false; }
    virtual bool isDoublePageView() const { return false; }
    virtual bool showsSpreadDividingLine() const { return true; }
    virtual bool showsSpanLine() const { return false; }
    virtual bool hasGutterGradient() const { return false; }
    /// 0 none, 1 wall calendar, 2 desk calendar.
    virtual int getBindingPatternStyle() const { return 0; }
    virtual LeftPanelTab getDefaultLeftPanelTab() const { return LeftPanelTab::photos; }
    virtual bool hidesTemplateCategories() const { return false; }
    virtual wxString getProductTitleHelpText() const;

    // How many pages; -1 means no limit
    virtual bool isMinMaxPageCountEnabled() const;
    virtual int getMaxPageCount() const;
    virtual int getMinPageCount() const;
    /// Whether so many must be there at any time, not only when it is exported.
    virtual bool keepsMinPageCount() const { return false; }
    virtual int getInitialPageCount() const { return 1; }
    virtual int getNonPhotoPageCount() const { return 0; }
    /// Such pages, as a diary's weeks, stand between the others: pages are deleted and moved one at a time.
    bool hasNonPhotoPages() const { return getNonPhotoPageCount() > 0; }
    /// How many pages can take photos; -1 means no limit.
    int getPhotoPageCapacity() const;
    virtual std::vector<int32_t> getStartTabAllowedPageCounts() const;
    virtual wxString getPageStockWarning() const;
    /// Whether the count must be a multiple of more than one.
    bool hasPageCountMultiple(int& multiple) const;
    bool preventsExportForPageCount(int& multiple) const;

    // Page indexes, names and sides
    /// The lowest index there is: -1 with a cover in two halves.
    virtual int getFirstPageNumber() const { return 0; }
    /// The page shown first.
    virtual int getStartPageIndex() const { return 1; }
    virtual wxString getPageName(int page) const;
    virtual int getPageOneLocation() const;
    virtual bool isPageOneOnLeft() const { return getPageOneLocation() == 1; }
    virtual bool usesPagePairs() const;
    virtual bool isLeftPage(int page) const;
    virtual bool isRightPage(int page) const;
    virtual bool endsSpread(int page) const;
    virtual bool endsSpreadOrBack(int page) const;
    /// Pixels that the page strip leaves free after a page.
    virtual int getPageGap(int page) const;
    virtual int getAveragePageGap() const { return (getPageGap(2) + getPageGap(1)) / 2; }

    // Spans over two pages
    virtual bool checksFullSpreadOnUnspan() const { return false; }
    virtual double getSpanPagesOverlap() const;
    virtual double getSpanOffset(int page) const;
    virtual double getSpanInset(int page) const;

    // Page rectangles. "Relative" means to the margin origin, where the objects of a page count from.
    virtual OvRect getPageRect(int page) const;
    virtual OvRect getPageRectForFormat(int page, const PageFormat& format) const;
    virtual OvRect getPageRectRelative(int page) const;
    virtual OvRect getPageRectRelativeForFormat(int page, const PageFormat& format) const;
    virtual OvRect getPageRectNoFlap(int page) const;
    virtual OvRect getPageRectNoFlapRelative(int page) const;
    virtual OvRect getPageSize(int page) const;
    virtual OvRect getPageSizeForFormat(int page, const PageFormat& format) const;
    virtual OvRect getPageSizeNoFlap(int page) const;
    virtual OvRect getFormatPageSize(int page) const;
    virtual Point getPageOffset() const;
    virtual OvRect getFullPageRect(int page) const;
    virtual OvRect getFullPageRectRelative(int page) const;

    // Cover rectangles
    virtual OvRect getCoverCentredRect(int page) const;
    virtual OvRect getCoverRect() const;
    virtual OvRect getCoverSpreadRectShifted() const;
    virtual OvRect getCoverRectRelative() const;
    virtual OvRect getCoverRectNoFlap() const;
    virtual OvRect getCoverRectNoFlapShifted() const;
    virtual OvRect getCoverRectNoFlapRelative() const;
    virtual OvRect getCoverNoFlapRectInFull() const;
    virtual OvRect getFlapRect(int page) const;

    // Margins
    MarginTable getMarginTable(int page) const;
    std::vector<OvRect> getMarginRects(int page) const;
    std::vector<OvRect> getMarginRects(int page, const PageFormat& format) const;
    /// The first one when there are not so many.
    OvRect getMarginRect(int page, int number) const;
    OvRect getMarginRect(int page, int number, const PageFormat& format) const;
    OvRect getMarginRectOnPage(int page, int number) const;
    Point getMarginOrigin(int page) const;
    /// The one of the cover's rectangles from which its objects count.
    OvRect getFrontCoverMarginRect() const;
    virtual OvRect getPageMarginRect(int page) const;
    OvRect getSafeRect(int page) const;

    // The mask of a cover with a window
    /// 0 none, 1 permanent, 2 dynamic.
    virtual int getMaskType() const;
    virtual MaskSpec getMask(int page) const;
    virtual OvRect getMaskRect(int page, bool useMask) const;
    OvColour getMaskColour() const;

    // Cover decoration
    virtual BarcodeSpecList getBarcodes() const;
    /// Those that lie on this page, above all else.
    BarcodeSpecList getBarcodesOn(int page) const;
    void placeLogo(OvPage& page, const wxString& image, int position, const OvRect& target,
                   double scale) const;
    void addCoverLogos(OvPage& cover) const;
    void resetCoverLogos(OvPage& cover) const;
    void decorateCover(OvPage& cover, const OvDoc& document, bool defaultText) const;
    void redecorateCover(OvPage& cover, const OvDoc& document) const;
    virtual void decorateBackPage(OvPage& page) const;
    virtual void redecorateBackPage(OvPage& page) const;

    // The spine
    virtual bool showsSpineText() const;
    virtual bool hasSpineInCoverSpread() const { return true; }
    /// `kind` is the kind of cover, 0 to 10: 0 on screen and in the project, 10 for soft covers.
    virtual double getSpineWidth(int kind, int pageCount) const;
    virtual std::vector<double> getSpineConfigValues() const;
    /// Width beside the spine in which pictures are hidden.
    virtual int getAutoCropNearSpine() const { return 0; }

    // Export
    virtual bool supportsExportA3() const { return false; }
    /// Whether its A5 pages are designed as such; otherwise they are A4 and get smaller in print.
    virtual bool hasA5Format() const { return false; }
    /// A3 means A4 where it isn't offered; an unknown size changes nothing.
    virtual void setExportSize(ExportSize size);
    virtual bool isExportSize(ExportSize size) const;
    /// None until it is set.
    ExportSize getExportSize() const { return m_exportSize; }
    virtual bool insertsBlankFirstPage() const { return true; }
    virtual bool appendsBackPages() const { return true; }
    virtual bool exportsCoverInPages() const;
    virtual bool exportsSpineText(const wxString& coverKind) const;
    virtual TextSet getCoverExportCodes() const;
    /// 0 top left, 1 flush bottom.
    virtual int getPlcBarcodePosition() const;
    virtual bool usesPdfTwoPageView() const { return false; }

    // What can be offered for the product
    /// Size codes and menu labels in turn.
    virtual Texts getAvailablePageSizes() const;
    virtual TextSet getQuickBookTypes() const;
    virtual TextSet getTemplateTypes() const;
    /// The text styles it has besides the common ones.
    virtual StyleSheet::Product getOwnTextStyles() const { return StyleSheet::Product::other; }
    virtual TextSet getElementTypes() const;
    virtual bool hasElementType(const wxString& type) const;

protected:
    Base(const PageFormat& format, PhotoSortOrder order);
    Base(const Base& other);

    /// A document with a cover, which may get what the maker puts on it, and the initial pages.
    std::unique_ptr<OvDoc> newDocument(bool decoratesCover) const;
    void placeBackPageLogo(OvPage& page) const;
    /// Appends pages that hold these photos, as many as the product has room for: up to `pageCount` of them,
    /// or with so many photos on each where the user prefers that.
    void addPhotos(PageList& pages, const Texts& photos, int pageCount, int minPerPage, int maxPerPage) const;
    /// The same with just so many photos on each.
    void addPhotosFixed(PageList& pages, const Texts& photos, int perPage) const;
    /// The class's name within this namespace, from which texts take their keys.
    virtual wxString getClassPath() const { return getTypeName(); }

    std::vector<OvRect> m_placeholderRects;

private:
    struct Known;
    std::shared_ptr<const Known> known() const;
    std::shared_ptr<const MarginTable> marginTable(int page) const;
    OvRect getSpineTextRect(const OvDoc& document) const;
    ExportSize getOfferedSize(ExportSize size) const;

    PhotoSortOrder m_photoSortOrder;
    PageFormat m_pageFormat;
    ExportSize m_exportSize = ExportSize::none;

    // Drawing asks all the time and on several threads, so what was looked up is kept.
    mutable std::mutex m_mutex;
    mutable std::shared_ptr<const Known> m_known;
    mutable std::shared_ptr<const PageObjects::PageNumber> m_pageNumbering;
};

}  // namespace Ov::DocType

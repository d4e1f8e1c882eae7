/*
 * Answers what a document type's settings and product record say about it, and makes new documents
 * of that type. Margins and record are looked up together by known() and kept until branding,
 * database or page format change; the page numbering is made when first asked for. Both are held
 * as shared pointers to constant objects and are replaced, not altered, under one mutex. Copies of
 * a type can therefore share them, and a caller can go on using what it got after a replacement.
 */
#include "engine/model/doctypes/base.h"

#include "engine/core/basicexception.h"
#include "engine/model/doctypes/photoplaces.h"
#include "engine/model/document/ovdoc.h"
#include "engine/model/document/pagenumber.h"
#include "engine/model/product/productdatabase.h"
#include "engine/model/product/record.h"
#include "engine/settings/appsettings.h"
#include "engine/settings/brandingconfig.h"
#include "engine/settings/translate.h"
#include "engine/text/textstyleid.h"

namespace Ov::DocType {

/// What the margin tables and the product database say, and how old that is.
struct Base::Known {
    // These two and the format are the key: if one of them differs from the current value, the
    // whole entry is out of date.
    uint32_t branding;
    uint32_t database;
    PageFormat format;
    std::shared_ptr<const MarginTable> margins[3];  // cover, odd pages, even pages
    // Null if the search threw an exception.
    std::shared_ptr<const Model::Product::Record> record;
};

Base::Base(const PageFormat& format, PhotoSortOrder order) : m_photoSortOrder(order), m_pageFormat(format) {}

// Written out because a mutex can't be copied, so a new member must be added here by hand. The two
// pointers are read under the other object's lock, as its const methods may replace them in
// another thread.
Base::Base(const Base& other)
    : m_placeholderRects(other.m_placeholderRects),
      m_photoSortOrder(other.m_photoSortOrder),
      m_pageFormat(other.m_pageFormat),
      m_exportSize(other.m_exportSize) {
    std::lock_guard lock(other.m_mutex);
    m_known = other.m_known;
    m_pageNumbering = other.m_pageNumbering;
}

Base::~Base() = default;

// The lock is held for comparing and for storing, not during the slow search between them. Two
// threads may then both build an entry; the later one stays, and each caller gets a complete one.
std::shared_ptr<const Base::Known> Base::known() const {
    // Read before the search: if the settings change during it, the entry carries the old number
    // and is built again next time, rather than passing for current.
    const uint32_t branding = BrandingConfig::getInstance().getRevision();
    const uint32_t database = ProductDatabase::generation();
    {
        std::lock_guard lock(m_mutex);
        if (m_known && m_known->branding == branding && m_known->database == database &&
            m_known->format == m_pageFormat)
            return m_known;
    }
    auto known = std::make_shared<Known>();
    known->branding = branding;
    known->database = database;
    known->format = m_pageFormat;
    for (int page = 0; page < 3; ++page)
        known->margins[page] = AppSettings::getInstance().getMargins(getTypeName(), page, m_pageFormat);
    try {
        known->record = ProductDatabase::instance()->findRecord(getTypeName(), m_pageFormat);
    } catch (const BasicException&) {
        // Whoever asks for the record will hear of it; the margins hold without one.
    }
    std::lock_guard lock(m_mutex);
    return m_known = known;
}

// Where the kept entry has no record, the search is repeated so that its exception reaches the
// caller. The result of this second search isn't kept.
std::shared_ptr<const Model::Product::Record> Base::getProductRecord() const {
    if (auto record = known()->record) return record;
    return ProductDatabase::instance()->findRecord(getTypeName(), m_pageFormat);
}

// Page 0 and below give the cover's table, 1 and 3 that of odd pages, 2 and 4 that of even ones.
std::shared_ptr<const MarginTable> Base::marginTable(int page) const {
    return known()->margins[page <= 0 ? 0 : page % 2 ? 1 : 2];
}

// The keys begin with a dollar sign, as in "$productGenericPlural". Entries that already have such
// a key are overwritten.
void Base::registerProductVariables(std::map<wxString, wxString>& variables) const {
    for (const char* name :
         {"productGenericSingular", "productGenericPlural", "productProperSingular", "productProperPlural"})
        variables[wxString("$") + name] = translate("DocType::" + getClassPath() + "::" + name);
}

PageObjects::PageNumber Base::getPageNumbering() const {
    {
        std::lock_guard lock(m_mutex);
        if (m_pageNumbering) return *m_pageNumbering;
    }
    // Made without the lock, since getProductRecord() takes the same mutex through known(). It
    // also throws here if the product has no record.
    auto numbering = std::make_shared<const PageObjects::PageNumber>(
        getProductRecord()->allowToShowPageNumber,
        AppSettings::getInstance().getShowPageNumber(getTypeName()), TextStyleId("pageNumber").getStyle(),
        PageNumberPosition::BottomCorner, wxString(), wxString());
    std::lock_guard lock(m_mutex);
    // Checked again, because another thread may have set a numbering in the meantime; that one
    // must not be lost to the default.
    if (!m_pageNumbering) m_pageNumbering = numbering;
    return *m_pageNumbering;
}

// Puts a new object in place of the old one, which copies of this type may still share; they keep
// their numbering.
void Base::setPageNumbering(const PageObjects::PageNumber& numbering) {
    auto copy = std::make_shared<const PageObjects::PageNumber>(numbering);
    std::lock_guard lock(m_mutex);
    m_pageNumbering = copy;
}

// The cover pages are ruled out first, so for them no numbering is made and no product record is
// needed.
bool Base::showsPageNumber(int page) const {
    return page > countCoverPages(*this) && getPageNumbering().isShown();
}

std::unique_ptr<OvDoc> Base::createDocument() const {
    return newDocument(false);
}

// The document gets a clone of this type, not the type itself. The cover is finished before it
// moves into the list, and it comes on top of the initial pages: 20 of those make 21 pages.
std::unique_ptr<OvDoc> Base::newDocument(bool decoratesCover) const {
    auto document = std::make_unique<OvDoc>(clone());
    OvPage cover;
    if (decoratesCover) decorateCover(cover, *document, true);
    PageList pages;
    pages.push_back(std::move(cover));
    for (int count = getInitialPageCount(); count > 0; --count) pages.push_back(OvPage());
    document->setPages(pages, false);
    return document;
}

void Base::fixLoadedPages(PageList&, OvDoc&) const {}

bool Base::disablesCoverBackgroundButton() const {
    return AppSettings::getInstance().getDisableCoverBackgroundButton(getTypeName());
}

wxString Base::getProductTitleHelpText() const {
    return translate(showsSpineText() ? "This appears on the spine of printed covers and dust-jackets"
                                      : "This identifies each product on the website");
}

double Base::getSpanPagesOverlap() const {
    return AppSettings::getInstance().getSpanPagesOverlap(getTypeName());
}

double Base::getSpanOffset(int) const {
    return 0;
}

double Base::getSpanInset(int) const {
    return 0;
}

// Sizes outside a3 to a6 are ignored and leave the former choice in place. The check relies on the
// order of the enumeration. What is stored is the size on offer, so a3 may be kept as a4.
void Base::setExportSize(ExportSize size) {
    if (size >= ExportSize::a3 && size <= ExportSize::a6) m_exportSize = getOfferedSize(size);
}

// Maps the question in the same way as the setter. Without support for A3, choosing a3 therefore
// makes both a3 and a4 true here.
bool Base::isExportSize(ExportSize size) const {
    return size != ExportSize::none && m_exportSize == getOfferedSize(size);
}

ExportSize Base::getOfferedSize(ExportSize size) const {
    return size == ExportSize::a3 && !supportsExportA3() ? ExportSize::a4 : size;
}

bool Base::exportsCoverInPages() const {
    return AppSettings::getInstance().getExportCoverInPages(getTypeName());
}

bool Base::exportsSpineText(const wxString& coverKind) const {
    return AppSettings::getInstance().getExportSpineText(getTypeName(), coverKind);
}

Base::TextSet Base::getCoverExportCodes() const {
    return AppSettings::getInstance().getCoverExportCodes(getTypeName());
}

int Base::getPlcBarcodePosition() const {
    return AppSettings::getInstance().getExportPLCBarcodePosition(getTypeName());
}

Base::Texts Base::getAvailablePageSizes() const {
    const char* const names[] = {"", "Landscape", "Portrait", "Square"};
    const int orientation = m_pageFormat.orientation;
    // The range check keeps an unexpected orientation from reading beyond the four names; it is
    // passed on as an empty name.
    return AppSettings::getInstance().getAvailablePageSizes(
        getTypeName(), orientation >= 1 && orientation <= 3 ? names[orientation] : "");
}

// Returns a copy, as the record may be released once the call is over. Like the other queries of
// the record below, it throws when there is none.
Base::TextSet Base::getQuickBookTypes() const {
    return getProductRecord()->quickBookTypes;
}

Base::TextSet Base::getTemplateTypes() const {
    return getProductRecord()->templateTypes;
}

Base::TextSet Base::getElementTypes() const {
    return getProductRecord()->elementTypes;
}

bool Base::hasElementType(const wxString& type) const {
    return getProductRecord()->elementTypes.contains(type);
}

}  // namespace Ov::DocType

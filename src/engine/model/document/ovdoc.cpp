/*
 * Builds, copies and replaces a project's document, and answers for its title, page list, page
 * sides and guides. The product in m_docType decides about sides, spine text and the first page
 * number, while this code holds the pages and the flags for unsaved changes. Pages are reached
 * through getPage, which sends both halves of a cover to entry 0. Guide searches leave an index
 * behind that the remove methods use, so a search has to come before a removal.
 */
#include "engine/model/document/ovdoc.h"

#include <wx/cmdproc.h>
#include <wx/log.h>

#include "engine/model/doctypes/base.h"
#include "engine/model/document/onpage.h"
#include "engine/model/objects/clonedpageobject.h"
#include "engine/model/objects/ovpageobject.h"
#include "engine/model/objects/spinetext.h"
#include "engine/settings/appsettings.h"
#include "engine/settings/translate.h"
#include "engine/text/pagetext.h"

using Ov::AppSettings;
using Ov::ExportSize;
using Ov::translate;

namespace {

// The words end in a space because describeSize appends the orientation straight after them. Null
// for another size makes its answer empty.
const char* sizeWord(ExportSize size) {
    switch (size) {
        case ExportSize::a3:
            return "Large ";
        case ExportSize::a4:
            return "Regular ";
        case ExportSize::a5:
            return "Small ";
        case ExportSize::a6:
            return "Mini ";
        default:
            return nullptr;
    }
}

std::unique_ptr<wxCommandProcessor> makeCommandProcessor() {
    return std::make_unique<wxCommandProcessor>(AppSettings::getInstance().getHistoryStates());
}

}  // namespace

// m_styleSheet is built from *m_docType, so m_docType has to stay declared before it in the class:
// members are initialised in that order, not in the order of this list.
OvDoc::OvDoc(std::unique_ptr<Ov::DocType::Base> docType)
    : m_commandProcessor(makeCommandProcessor()),
      m_docType(std::move(docType)),
      m_styleSheet(*m_docType),
      m_exportSize(ExportSize(AppSettings::getInstance().getStartTabProductSize())) {}

// Each document keeps a product and an undo history of its own. Remembered guide indexes, former
// pages and calendar texts start empty, and the copy counts as changed since loading whatever the
// source says.
OvDoc::OvDoc(const OvDoc& other)
    : BookLocks(other),
      std::enable_shared_from_this<OvDoc>(),
      bookTitle(other.bookTitle),
      coverColour(other.coverColour),
      quickbookFullPath(other.quickbookFullPath),
      startFillMethod(other.startFillMethod),
      fileVersion(other.fileVersion),
      platformChanged(other.platformChanged),
      m_modified(other.m_modified),
      m_changedSinceAutoSave(other.m_changedSinceAutoSave),
      m_changedSinceLoad(true),
      m_sysPicsOnPage(other.m_sysPicsOnPage),
      m_commandProcessor(makeCommandProcessor()),
      m_filePath(other.m_filePath),
      m_docType(other.m_docType->clone()),
      m_styleSheet(other.m_styleSheet),
      m_pages(other.m_pages),
      m_themeId(other.m_themeId),
      m_exportSize(other.m_exportSize),
      m_horizontalGuides(other.m_horizontalGuides),
      m_verticalGuides(other.m_verticalGuides) {}

// Members go in reverse order of declaration, so the pages and the product would be gone before
// the processor deletes its commands. Clearing here lets these go while the document is still
// whole.
OvDoc::~OvDoc() {
    m_commandProcessor->ClearCommands();
}

// Given the document itself, this keeps the content but still sets the path, drops the undo
// history and marks it as changed since loading.
void OvDoc::assign(const OvDoc& other, const wxString& path) {
    if (this != &other) {
        m_pages = other.m_pages;
        m_styleSheet = other.m_styleSheet;
        bookTitle = other.bookTitle;
        coverColour = other.coverColour;
        m_themeId = other.m_themeId;
        quickbookFullPath = other.quickbookFullPath;
        softwareCode = other.softwareCode;
        fileVersion = other.fileVersion;
        startFillMethod = other.startFillMethod;
        BookLocks::operator=(other);
        m_docType = other.m_docType->clone();
        m_exportSize = other.m_exportSize;
        m_sysPicsOnPage = other.m_sysPicsOnPage;
        m_formerPages = {};
        clearGuides();
        m_horizontalGuides = other.m_horizontalGuides;
        m_verticalGuides = other.m_verticalGuides;
    }
    m_filePath = path;
    m_modified = m_changedSinceAutoSave = other.m_modified;
    m_changedSinceLoad = true;
    m_commandProcessor->ClearCommands();
    // The window keeps one document for good, and another project takes the present preference.
    if (m_commandProcessor->GetMaxCommands() != AppSettings::getInstance().getHistoryStates())
        m_commandProcessor = makeCommandProcessor();
}

void OvDoc::setModified(bool on) {
    m_modified = m_changedSinceAutoSave = on;
    if (on) m_changedSinceLoad = true;
}

void OvDoc::setDocType(const Ov::DocType::Base& docType) {
    m_docType = docType.clone();
    // A product without a size of its own leaves the document's present one standing, so
    // m_exportSize and the product's size can differ.
    if (m_docType->getExportSize() != ExportSize::none) m_exportSize = m_docType->getExportSize();
}

void OvDoc::setExportSize(ExportSize size) {
    m_exportSize = size;
    m_docType->setExportSize(size);
}

void OvDoc::setTitle(const wxString& title) {
    bookTitle = cleanText(title);
    if (auto* spineText = getSpineText()) spineText->setText(bookTitle);
}

Ov::PageObjects::SpineText* OvDoc::getSpineText() {
    return m_pages.empty() ? nullptr : getPage(0).findSpineText();
}

const Ov::PageObjects::SpineText* OvDoc::getSpineText() const {
    return m_pages.empty() ? nullptr : getPage(0).findSpineText();
}

wxString OvDoc::getSpineTextString() const {
    const auto* spineText = getSpineText();
    return spineText ? spineText->getText() : bookTitle;
}

int OvDoc::findSpineTextIndex() const {
    return m_pages.empty() ? -1 : getPage(0).indexOfSpineText();
}

bool OvDoc::showSpineText() const {
    return m_docType->showsSpineText();
}

wxString OvDoc::describeSize() const {
    const char* word = sizeWord(m_docType->getExportSize());
    return word ? translate(word) + m_docType->getPageFormat().getOrientationName() : wxString();
}

wxString OvDoc::cleanText(const wxString& text) {
    return Ov::cleanStoredText(text);
}

void OvDoc::dump() const {
    wxLogTrace("pages", "pages");
    m_pages.dump();
    wxLogTrace("pages", "text styles");
    for (const auto& [id, style] : m_styleSheet.styles()) wxLogTrace("pages", "%s: %s", id, style.describe());
}

// ---- Pages

void OvDoc::setPages(const PageList& pages, bool refit) {
    if (&pages != &m_pages) m_pages = pages;
    if (refit) refitPagesFrom(1);
}

// Entry 0 is the cover, so 21 entries make 20 inner pages. The cast to a signed number lets an
// empty list come to -1, which becomes 0, instead of wrapping round.
int OvDoc::getNrPages() const {
    return std::max(0, static_cast<int>(m_pages.getPageCount()) - 1);
}

OvPage& OvDoc::getPage(int page) {
    return m_pages.at(std::max(0, page));
}

const OvPage& OvDoc::getPage(int page) const {
    return m_pages.at(std::max(0, page));
}

bool OvDoc::isValidPageIndex(int page) const {
    return page >= m_docType->getFirstPageNumber() && page <= getNrPages();
}

void OvDoc::appendEmptyPage() {
    m_pages.push_back(OvPage());
}

void OvDoc::appendPage(const OvPage& page) {
    m_pages.push_back(page);
}

// ---- Sides

bool OvDoc::isLeftPage(int page) const {
    return m_docType->isLeftPage(page);
}

bool OvDoc::pageHasSpan(int page) const {
    return getPage(page).hasSpannedObject();
}

bool OvDoc::leftPageHasSpan(int page) const {
    return isLeftPage(page) && pageHasSpan(page);
}

bool OvDoc::rightPageHasSpan(int page) const {
    return isRightPage(page) && pageHasSpan(page);
}

bool OvDoc::anyPageHasSpanFrom(int page) const {
    return anyPageHasSpanIn(page, getNrPages());
}

bool OvDoc::anyPageHasSpanIn(int first, int last) const {
    // Starting at 0 asks the cover once even if `first` is -1, and `last` may lie past the end. A
    // range that ends before it starts gives false.
    for (int page = std::max(0, first); page <= std::min(last, getNrPages()); ++page) {
        if (pageHasSpan(page)) return true;
    }
    return false;
}

// ---- Guides

namespace {

// Guides come in two sets, one shared by all inner pages and one by the cover, whose indexes -1
// and 0 both fail page >= 1.
bool belongsTo(const Ov::Guide& guide, int page) {
    return guide.isForPage == (page >= 1);
}

// An index outlives a reallocation when a guide is added later, as an iterator would not. Of
// several matches the first one counts.
std::optional<size_t> findGuide(const GuideList& guides,
                                const std::function<bool(const Ov::Guide&)>& condition) {
    const auto found = std::ranges::find_if(guides, condition);
    if (found == guides.end()) return {};
    return found - guides.begin();
}

// Forgetting the index makes a second removal do nothing; otherwise it would erase the guide that
// has moved up into the gap.
void removeGuide(GuideList& guides, std::optional<size_t>& index) {
    if (index) guides.erase(guides.begin() + *index);
    index.reset();
}

}  // namespace

void OvDoc::addHorizontalGuide(const Ov::Guide& guide) {
    m_horizontalGuides.push_back(guide);
}

void OvDoc::addVerticalGuide(const Ov::Guide& guide) {
    m_verticalGuides.push_back(guide);
}

bool OvDoc::hasNoGuides() const {
    return m_horizontalGuides.empty() && m_verticalGuides.empty();
}

void OvDoc::clearGuides() {
    m_horizontalGuides.clear();
    m_verticalGuides.clear();
    m_foundHorizontalGuide.reset();
    m_foundVerticalGuide.reset();
}

// The tolerance shrinks as the zoom grows: at zoom 4 a guide at 50 is hit from 49.75 to 50.25. A
// miss leaves the earlier find remembered.
bool OvDoc::hasGuideAt(double position, double zoom, int page) {
    const auto found = findGuide(m_horizontalGuides, [=](const Ov::Guide& guide) {
        return belongsTo(guide, page) && std::abs(guide.position - position) <= 1 / zoom;
    });
    if (found) m_foundHorizontalGuide = found;
    return found.has_value();
}

bool OvDoc::hasVerticalGuideAt(double position, double zoom, int page) {
    const auto found = findGuide(m_verticalGuides, [=, this](const Ov::Guide& guide) {
        // The back cover lies at negative places, but its canvas counts them from the spine outwards.
        const double place = page < 0 ? -guide.position : guide.position;
        // isGuideOnPage gets the stored position, but the distance is taken from the mirrored one:
        // on page -1 a guide at -120 is hit near 120.
        return belongsTo(guide, page) && Ov::isGuideOnPage(*this, page, guide.position) &&
               std::abs(place - position) <= 1 / zoom;
    });
    if (found) m_foundVerticalGuide = found;
    return found.has_value();
}

void OvDoc::removeHorizontalGuide() {
    removeGuide(m_horizontalGuides, m_foundHorizontalGuide);
}

void OvDoc::removeVerticalGuide() {
    removeGuide(m_verticalGuides, m_foundVerticalGuide);
}

#pragma once

#include <wx/string.h>

#include <chrono>
#include <cstdint>
#include <functional>
#include <map>
#include <memory>
#include <optional>
#include <set>
#include <vector>

#include "engine/model/document/formerpages.h"
#include "engine/model/document/guide.h"
#include "engine/model/page/pagelist.h"
#include "engine/text/stylesheet.h"
#include "engine/values/exportsize.h"
#include "engine/values/ovcolour.h"
#include "engine/values/ovrect.h"

class ClonedPageObject;
class ImageReference;
class IndexSet;
class MarginTable;
class wxCommandProcessor;
class wxInputStream;
namespace Ov {
struct Point;
}
namespace Ov::DocType {
class Base;
}

/// What a template or product forbids for the whole book; the editing commands ask these.
struct BookLocks {
    bool lockAddNewPage = false;
    bool lockDeletePage = false;
    bool lockMovePage = false;
    bool lockApplyTemplateToPage = false;
    bool lockApplyAceToPage = false;
    bool lockAddPhotoToPage = false;
    bool lockAddEmbToPage = false;
    bool lockAddTextToPage = false;
    bool lockPasteAnyToPage = false;
    bool lockCoverBkColour = false;
    bool lockSpineText = false;
    bool lockApplyBackgroundToPage = false;
    bool lockPageSize = false;
};

/// One project: its pages, product, text styles, guides and undo history. Lengths are millimetres. A page is
/// meant by its index: 0 the cover, -1 and 0 the halves of a cover in two halves. Objects count from the
/// page's margin origin. Only the window thread changes the document in the window, and workers read copies;
/// any other document belongs to the thread that made it, which names it with Ov::WorkingDocument.
///
/// Each group below has its source file in this folder, unless it names another.
class OvDoc : public BookLocks, public std::enable_shared_from_this<OvDoc> {
public:
    using Date = std::chrono::year_month_day;
    using CalendarTexts = std::map<Date, std::vector<ClonedPageObject>>;

    /// Without any page: DocType::Base::createDocument adds them.
    explicit OvDoc(std::unique_ptr<Ov::DocType::Base> docType);
    /// Everything but the undo history and what the loaded file told of the program that wrote it.
    OvDoc(const OvDoc& other);
    OvDoc& operator=(const OvDoc&) = delete;
    ~OvDoc();
    /// Takes over another document's content under a new file path.
    void assign(const OvDoc& other, const wxString& path);

    // ---- The document itself: ovdoc.cpp

    bool isModified() const { return m_modified; }
    void setModified(bool on);
    /// Whether something changed since the last automatic save.
    bool getAutoSaveFlag() const { return m_changedSinceAutoSave; }
    void setAutoSaveFlag(bool on) { m_changedSinceAutoSave = on; }
    /// Never cleared by a save.
    bool isChangedSinceLoad() const { return m_changedSinceLoad; }

    wxCommandProcessor& getCommandProcessor() const { return *m_commandProcessor; }
    const StyleSheet& getStyleSheet() const { return m_styleSheet; }
    StyleSheet& getStyleSheet() { return m_styleSheet; }

    const Ov::DocType::Base& getDocType() const { return *m_docType; }
    Ov::DocType::Base& getDocType() { return *m_docType; }
    /// Stores a copy and takes over its export size.
    void setDocType(const Ov::DocType::Base& docType);
    Ov::ExportSize getExportSize() const { return m_exportSize; }
    void setExportSize(Ov::ExportSize size);
    const wxString& getThemeId() const { return m_themeId; }
    void setThemeId(const wxString& id) { m_themeId = id; }

    /// The title and, where there is one, the text on the spine.
    void setTitle(const wxString& title);
    Ov::PageObjects::SpineText* getSpineText();
    const Ov::PageObjects::SpineText* getSpineText() const;
    wxString getSpineTextString() const;
    /// Its index on the cover, -1 without one.
    int findSpineTextIndex() const;
    bool showSpineText() const;
    /// "Regular Landscape" and the like, for the user.
    wxString describeSize() const;
    /// The text as a page object would store it.
    static wxString cleanText(const wxString& text);
    void dump() const;

    // Pages
    const PageList& getPages() const { return m_pages; }
    /// Refitting sizes the backgrounds anew, from page 1 on.
    void setPages(const PageList& pages, bool refit);
    void swapPages(PageList& pages) { std::swap(m_pages, pages); }
    /// Inner pages: without the cover.
    int getNrPages() const;
    /// A negative index gives the cover; past the end it throws Ov::OutOfBoundsException.
    OvPage& getPage(int page);
    const OvPage& getPage(int page) const;
    bool isValidPageIndex(int page) const;
    void appendEmptyPage();
    void appendPage(const OvPage& page);

    // Sides. A left page's partner in its spread is the next page, a right page's the one before.
    bool isLeftPage(int page) const;
    bool isRightPage(int page) const { return !isLeftPage(page); }
    bool pageHasSpan(int page) const;
    bool leftPageHasSpan(int page) const;
    bool rightPageHasSpan(int page) const;
    bool anyPageHasSpanFrom(int page) const;
    bool anyPageHasSpanIn(int first, int last) const;

    // Guides. A search remembers what it finds, for removing it.
    const GuideList& getHorizontalGuides() const { return m_horizontalGuides; }
    const GuideList& getVerticalGuides() const { return m_verticalGuides; }
    void addHorizontalGuide(const Ov::Guide& guide);
    void addVerticalGuide(const Ov::Guide& guide);
    bool hasNoGuides() const;
    void clearGuides();
    bool hasGuideAt(double position, double zoom, int page);
    bool hasVerticalGuideAt(double position, double zoom, int page);
    void removeHorizontalGuide();
    void removeVerticalGuide();

    // ---- Measures, answered by the product: documentmeasures.cpp

    OvRect getPageRect(int page) const;
    /// At (0, 0).
    OvRect getPageSizeRect(int page) const;
    OvRect getPageSizeWithSpine(int page, bool withSpine) const;
    /// Relative to the margin origin; the bleed adds 3 mm on every side but where the halves of a cover meet.
    OvRect getPageRectRelative(int page, bool withBleed = false) const;
    /// Of a cover in two halves both together.
    OvRect getFullPageRectRelative(int page, bool withBleed = false) const;
    OvRect getPageRectNoFlap(int page) const;
    OvRect getPageRectNoFlapRelative(int page, bool withBleed = false) const;
    OvRect getPageRectOwnFormat(int page) const;
    OvRect getCoverCentredRect(int page) const;
    OvRect getCoverSpreadRect(int page) const;
    OvRect getCoverSpreadRectShifted() const;
    OvRect getCoverLogoRect() const;
    OvRect getPage4LogoRect() const;
    OvRect getPageMarginRect(int page) const;
    OvRect getSafeRect(int page) const;
    OvRect getMaskRect(int page, bool useMask) const;
    Ov::Point getMarginOrigin(int page) const;
    OvRect getMarginRect(int page, int number) const;
    std::vector<OvRect> getMarginRects(int page) const;
    OvRect getMarginRectOnPage(int page, int number) const;
    MarginTable getMarginTable(int page) const;
    /// For the present page count; `kind` is the kind of cover, 0 for the normal one.
    double getSpineWidth(int kind) const;
    double getSpanOffset(int page) const;
    /// Width of the gutter strip.
    double getInnerMargin(int page) const;
    /// From the right edge of the margin rectangle to that of the page.
    double getGutterMargin(int page) const;
    /// What the halves of a photo over two pages share at the gutter; 0 where the layout doesn't crop it.
    double getSpanOverlap(int page) const;
    OvColour getPageColour(int page) const;

    // ---- What the pages hold: documentqueries.cpp

    int countObjects() const;
    int countPicturesOnPages() const;
    int countPlaceholdersOnPage(int page) const;
    /// Different image frames in use.
    int countFrameImages() const;
    bool anyObjectCanApplyEffects() const;
    bool anyObjectCanEditCaption() const;
    /// Empty or logos and spine text only; false for products without a cover.
    bool coverHasOnlyProductItems() const;
    struct PixelSize {
        double width = 0;
        double height = 0;
    };
    PixelSize getLargestImageSize() const;
    /// Paths of all pictures from packages.
    std::set<wxString> collectPackagePaths() const;
    /// How many pictures and image frames come from each package.
    std::map<wxString, int> collectUsedItems() const;
    wxString collectPackageCopyrights(const wxString& separator) const;

    /// A half of a cover in two halves comes with its own objects only.
    OvPage getPageCopy(int page) const;
    /// Working copies: of an inner page two, of half a cover that half and what belongs to the other one.
    void copyPageRange(int page, OvPage& first, OvPage& second) const;

    // ---- Changes to all pages: changesonallpages.cpp

    void applyFrameTypeToAll(const Ov::FrameType& frameType);
    void enableAutoColourCorrection();
    void disableAutoColourCorrection();
    void clearCaptions();
    void resetCaptionsFromSource();
    /// What the Sort tab has rearranged lies in piles until it is left. Not those of the cover, which it
    /// doesn't show.
    bool hasPagesNeedingLayout() const;
    void clearNeedsLayout();
    void replaceUserPhotosWithPlaceholders();
    void tidyPages(int first, int last, bool asSpreads);
    /// After the user turned a photo in the library; answers the pages that show it.
    std::set<int> applyPhotoRotation(const wxString& location, double degrees);

    // ---- The project file: projectfile.cpp, savedproject.cpp

    const wxString& getFilePath() const { return m_filePath; }
    /// A path that doesn't end in ".qbk" gets it appended.
    void setFilePath(const wxString& path);
    bool fileExists() const;
    bool isReadOnly() const;
    /// Reads a project and brings it up to date. Throws what the archive throws, or a TextException for a
    /// file of a newer version; this document is then of no use, so read into a new one.
    bool load(const wxString& path);
    /// Reads a document inside a package, without any repairs.
    bool loadFromStream(wxInputStream& stream);
    /// Throws Ov::DocSaveException and nothing else; file, backup and modified flag are then as before.
    void save();
    /// The same under exactly this path, which becomes the document's when that has succeeded.
    void saveAs(const wxString& path);
    /// Replaces the file only with one that can be read back.
    bool saveCopy(const wxString& path) const;
    /// Writes the same project in the other two page shapes beside it.
    bool saveCopyPerFormat() const;
    void serialize(persist::ArchiveCursor& archive);

    // ---- Photos over two pages: spans.cpp

    /// Puts a clone on the facing page and links both. Centred on the gutter or where it stands; the clone
    /// goes to the index that its span record names, or keeps the order of the other halves. Answers that
    /// page's object count.
    int spanObject(int page, int index, bool centred, bool atSpanIndex);
    /// Keeps this half and deletes the other. Unless the position is kept, it moves flush to the gutter.
    void unSpanPicture(int page, int index, bool keepPosition);
    /// The other half, null when there is none.
    OvPageObject* getSpanPartnerObject(int page, int index);
    OvPageObject* getSpanPartnerOf(int page, const OvPageObject& object);
    const OvPageObject* getSpanPartnerOf(int page, const OvPageObject& object) const;
    /// Points the partners back at the spanned objects of this page; `removed` is the index that the FACING
    /// page has just lost, -1 when none. Answers the page's object count.
    int relinkSpans(int page, int removed);
    int deleteObjectWithPartner(int page, int index);
    /// `rect` is the new rectangle of the object at the index; its partner follows.
    void moveSpanPartnerWith(int page, int index, const OvRect& rect);
    bool repairSpans();
    bool realignSpanPartners();
    bool isFullSpreadPicture(const OvPageObject& object, int page) const;

    // ---- Inserting, deleting and moving pages: pagesequence.cpp

    /// The pages of the book in a new order, by their present indexes; -1 for blank ones.
    using PageOrder = std::vector<int>;
    /// False when the user declines the warning about the page count.
    bool insertPages(int after, int count);
    /// Answers the page to show next.
    int deletePages(int first, int last);
    /// Erases the inner pages a new project starts with.
    void removeInitialPages();
    struct MovedPages {
        int first;                    ///< new index of the first page moved
        std::vector<int> blankPages;  ///< indexes of the empty pages added to keep photos in their spreads
    };
    MovedPages movePages(int first, int last, int target);
    /// The blank pages that the move needs would exceed the product's maximum.
    bool moveExceedsPageLimit(int first, int last, int target) const;
    bool checkPageCount(int& multiple) const;
    /// Before an export: the same, and the minimum of what has its cover among its pages. Tells the user.
    bool checkPageCountMultiple() const;
    void refitPage(int page);
    void refitPagesFrom(int first);

    // ---- Texts at the dates of a calendar: calendar/calendartexts.cpp

    /// Fills `calendarTexts`.
    void collectCalendarTexts();
    /// Writes the kept texts back to their dates.
    void restoreCalendarTexts();
    /// Takes texts of another project for the same day and month of any year; true when a cell changed.
    bool setDateTexts(const CalendarTexts& texts);
    /// `tag` is "day/month".
    static Date dateOfTag(const wxString& tag, int year);

    // ---- Placing objects when the book changes: objectplacement.cpp

    void trimObjectToRect(OvPageObject& object, const OvRect& rect) const;
    void trimCoverObjects(int half);
    /// Gives the spine text its place for the present page count.
    void checkSpineAndMargins();
    void relayoutPage(int half, OvPage& page) const;
    void shiftObjectsHorizontally(double dx);
    void changeOrientation(int orientation);
    /// Letters may keep their size where pages get smaller: `makeRoom` sees to it that their words have room.
    using MakeRoom = std::function<void(const OvDoc& before, OvDoc& document)>;
    bool resize(Ov::ExportSize size, const MakeRoom& makeRoom = {});
    /// Carries everything to the measures that the product now gives its pages from those that they had. The
    /// way back gives each page again as it was, unless it has changed since.
    void followMeasures(const OvDoc& before, const MakeRoom& makeRoom = {});

    // ---- Order on a page: page/stackingorder.cpp. The selection becomes the new indexes.

    void sendBackward(int page, IndexSet& selection);
    void sendToBack(int page, IndexSet& selection);
    void bringForward(int page, IndexSet& selection);
    void bringToFront(int page, IndexSet& selection);

    // ---- Repairs and checks after opening: documentrepair.cpp, openchecks.cpp

    /// True when something had to be repaired.
    bool repairBeforeSave();
    /// The same, and sets the modified flags after a repair.
    void repairAndFlag();
    /// Takes out what packages no longer hold, except from packages about to be downloaded; tells the user.
    void removeMissingPackageItems(const std::set<wxString>& downloads);
    void removePicturesOfPackages(const std::set<wxString>& packages);
    void checkPhotoDimensions(Ov::Progress* progress);
    /// When the window has painted what it is about to show.
    static void reportReshapedPhotos(const std::set<wxString>& photos);
    void upgradeFromVersion();
    void resetCoverLogos();
    void replaceMissingFonts();

    wxString bookTitle;
    OvColour coverColour{255, 255, 255};
    wxString quickbookFullPath;
    uint8_t startFillMethod = 0;  ///< 1: filled with one photo a page
    CalendarTexts calendarTexts;  ///< not stored

    // What the loaded file told
    uint32_t fileVersion = 0;
    wxString softwareCode;
    wxString softwareVersion;
    bool platformChanged = false;  ///< written by an edition for another kind of desktop

private:
    void storeMembers(persist::ArchiveCursor& archive) const;
    void loadMembers(persist::ArchiveCursor& archive);
    void write(const wxString& path) const;
    void writeAndReadBack(const wxString& path) const;
    void completeOldFile();
    bool clampCrops();
    /// Whether its half looks right without the other one.
    bool fillsItsSpread(const OvPageObject& half, int page) const;
    /// Flush to the edge where the pages meet.
    void moveToFold(OvPageObject& object, int page) const;
    void arrangePages(const PageOrder& order);
    /// Parts the photos whose halves won't face each other; answers those to be placed anew.
    std::vector<OvPageObject*> partSpans(const PageOrder& order);

    bool m_modified = false;
    bool m_changedSinceAutoSave = false;
    bool m_changedSinceLoad = false;
    bool m_sysPicsOnPage = false;  // the product's pictures have been placed on the cover once
    std::unique_ptr<wxCommandProcessor> m_commandProcessor;
    wxString m_filePath;
    std::unique_ptr<Ov::DocType::Base> m_docType;
    StyleSheet m_styleSheet;
    PageList m_pages;
    wxString m_themeId;
    Ov::ExportSize m_exportSize = Ov::ExportSize::none;
    Ov::FormerPages m_formerPages;  // not copied
    GuideList m_horizontalGuides;
    GuideList m_verticalGuides;
    std::optional<size_t> m_foundHorizontalGuide;
    std::optional<size_t> m_foundVerticalGuide;
};

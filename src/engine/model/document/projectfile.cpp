// What a project file holds: the same keys for writing and reading, and what files of older versions lack.
#include <wx/log.h>

#include "engine/core/exceptiontext.h"
#include "engine/core/textexception.h"
#include "engine/core/texts.h"
#include "engine/model/doctypes/base.h"
#include "engine/model/document/currentdocument.h"
#include "engine/model/document/osversioninfo.h"
#include "engine/model/document/ovdoc.h"
#include "engine/model/document/pagenumber.h"
#include "engine/model/objects/clonedpageobject.h"
#include "engine/model/objects/exactclass.h"
#include "engine/model/objects/logo.h"
#include "engine/model/objects/ovtext.h"
#include "engine/model/page/decoration.h"
#include "engine/model/page/photoplace.h"
#include "engine/persist/archivecursor.h"
#include "engine/settings/appsettings.h"
#include "engine/settings/programversioninfo.h"
#include "engine/settings/translate.h"
#include "engine/values/rects.h"

using Ov::AppSettings;
using Ov::translate;
using Ov::DocType::Base;
using Ov::PageObjects::PageNumber;
using persist::ArchiveCursor;

namespace {

// Written to each file; loading refuses a higher number. The versions below mark where the format
// changed, and loading compares the file's number with them.
constexpr uint32_t currentVersion = 21;
constexpr uint32_t versionWithGuides = 10;
constexpr uint32_t versionWithCoverMargins = 12;
constexpr uint32_t versionWithCoverCounted = 14;

// These two keys tell that a file's marks can be relied on. Where one is missing, loading works
// the marks out from the pages instead.
const char layoutMarksKey[] = "pagesNeedLayout";
const char templateLocksKey[] = "marksTemplateLocks";

// Serves both writing and reading, so the two can't drift apart. Changing a key here would lose
// that lock in existing files without any message, as a missing one reads as false.
constexpr std::pair<const char*, bool BookLocks::*> lockKeys[] = {
    {"lockAddNewPage", &BookLocks::lockAddNewPage},
    {"lockDeletePage", &BookLocks::lockDeletePage},
    {"lockMovePage", &BookLocks::lockMovePage},
    {"lockApplyTemplateToPage", &BookLocks::lockApplyTemplateToPage},
    {"lockApplyAceToPage", &BookLocks::lockApplyAceToPage},
    {"lockAddPhotoToPage", &BookLocks::lockAddPhotoToPage},
    {"lockAddEmbToPage", &BookLocks::lockAddEmbToPage},
    {"lockAddTextToPage", &BookLocks::lockAddTextToPage},
    {"lockPasteAnyToPage", &BookLocks::lockPasteAnyToPage},
    {"lockCoverBkColour", &BookLocks::lockCoverBkColour},
    {"lockSpineText", &BookLocks::lockSpineText},
    {"lockApplyBackgroundToPage", &BookLocks::lockApplyBackgroundToPage},
    {"lockPageSize", &BookLocks::lockPageSize},
};

// Page 0 is the cover, so a book's first inner page is "page1".
wxString pageKey(unsigned page) {
    return wxString::Format("page%u", page);
}

/// The cover as it is stored when logos are placed anew at every opening.
struct CoverWithoutLogos {
    const OvPage& cover;

    // Writes pointers to the remaining objects, so the cover itself isn't changed or copied. It is
    // read back as an ordinary `OvPage`, so the key has to be the one that a page uses for its
    // objects.
    void serialize(ArchiveCursor& archive) {
        std::vector<const OvPageObject*> kept;
        for (const OvPageObject& object : cover.objects()) {
            if (!Ov::isExactly<Ov::PageObjects::Logo>(object)) kept.push_back(&object);
        }
        xml_serialize(archive, "pictures", kept.begin(), kept.end());
    }
};

// Wraps the id in an object of its own, so that in the file it stands one level below "themeId".
struct ThemeId {
    wxString id;

    void serialize(ArchiveCursor& archive) {
        if (archive.loading()) {
            archive.readObject("id", id);
        } else {
            archive.writeObject("id", id);
        }
    }
};

/// For what the book is opened without: it may look or be called otherwise then.
void logLoss(const wxString& key, const std::exception& error) {
    wxLogMessage("The project's %s can't be used: %s", key, Ov::textOf(error));
}

/// False, and the value stays, when the member is missing or can't be read.
template <class T>
bool tryRead(ArchiveCursor& archive, const wxString& key, T& value) {
    try {
        // Reads into a copy, because an error may come when half of the members have been read.
        // Only errors of the archive are caught; others reach the caller.
        T read = value;
        if (!archive.readObject(key, read, 0, false)) return false;
        value = std::move(read);
        return true;
    } catch (const persist::exception& error) {
        logLoss(key, error);
        return false;
    }
}

/// A format that the product doesn't come in, as a damaged file may name one, gives way to one that it has.
void setFormat(Base& product, const PageFormat& format) {
    const PageFormat usual = product.getPageFormat();
    const auto shaped = [&](int shape) { return PageFormat(shape, usual.size, format.bindingEdge); };
    // The order goes from what the file asks for to what is most likely to exist. If a file names
    // portrait in an unknown size, the first try fails and the second keeps portrait in the
    // product's usual size. Only then is the shape given up, too.
    for (const PageFormat& candidate : {format, shaped(format.orientation), usual,
                                        shaped(PageFormat::portrait), shaped(PageFormat::square)}) {
        product.setPageFormat(candidate);
        try {
            // Called only for its exception, which tells that the product has no such format. The
            // candidate has to be set first, since the record is looked up for the format in
            // force.
            product.getProductRecord();
            return;
        } catch (const std::exception& error) {
            logLoss("pageFormat", error);
        }
    }
}

/// A product that this partner doesn't offer, or this program doesn't know, becomes a photobook.
std::unique_ptr<Base> readProduct(ArchiveCursor& archive, const PageFormat& format) {
    std::unique_ptr<Base> product;
    try {
        archive.readPointer("docType", product, 0, false);
    } catch (const persist::exception& error) {
        logLoss("docType", error);
    }
    const AppSettings& settings = AppSettings::getInstance();
    const auto offered = settings.getProductsList();
    // Null stands for a type that was missing or couldn't be read. A product that was read well is
    // still replaced if its name isn't in the list on offer.
    if (!product || std::ranges::find(offered, product->getTypeName()) == offered.end()) {
        product = Base::docType(settings.getDefaultPhotoBookProduct(), PageFormat(), PhotoSortOrder::none);
    }
    setFormat(*product, format);
    return product;
}

/// Books of the time before the setting carried their numbers in this style.
PageNumber numberingOfOldBooks(const Base& product) {
    // Starts from the product's own numbering, so whatever isn't set here stays as the product has
    // it.
    PageNumber numbering = product.getPageNumbering();
    numbering.enabled = true;
    numbering.textStyle = TextStyleDef();
    numbering.textStyle.styleID = "Page Number Font";
    numbering.textStyle.face = "Tahoma";
    numbering.textStyle.size = 13;
    return numbering;
}

PageList readPages(ArchiveCursor& archive, uint32_t version) {
    int32_t count = 0;
    archive.read("nrPages", count);
    // Older files counted only the pages after the cover: 20 in such a file means 21 to read,
    // "page0" to "page20".
    if (version < versionWithCoverCounted) ++count;
    // A book has at least its cover. This also stops negative counts, which would become huge in
    // the unsigned loop below.
    if (count < 1) throw persist::exception("archive not compatible with class to load.");

    PageList pages;
    for (unsigned i = 0; i < unsigned(count); ++i) {
        OvPage page;
        archive.readObject(pageKey(i), page);
        if (i == 0 && version < versionWithCoverMargins) page.convertPreVersion12Cover();
        page.removeSmallLogos();
        pages.push_back(std::move(page));
    }
    return pages;
}

/// As the Sort tab leaves them: a new photo lies in the corner, and one that was moved there on another, of
/// which it hides more than half.
bool hasPile(const OvPage& page) {
    std::vector<OvRect> photos;
    for (const OvPageObject& object : page.objects()) {
        if (!object.needsLayout || object.isBackground()) continue;
        const OvRect rect = object.getRotatedBounds();
        // One marked object in the corner is enough, whether or not it is the user's photo. The
        // bounds are those after rotation.
        if (std::hypot(rect.x, rect.y) < 0.01) return true;
        if (!object.isUserPhoto()) continue;
        // Measures how much of an earlier photo the present one hides. Of two equal photos, one
        // shifted sideways by a quarter of its width hides 0.75 of the other, which is a pile;
        // shifted by 0.6 it hides 0.4, which is not.
        const auto isUnder = [&](const OvRect& lower) { return Ov::hiddenShare(lower, rect) > 0.5; };
        if (std::ranges::any_of(photos, isUnder)) return true;
        photos.push_back(rect);
    }
    return false;
}

/// Former versions kept the marks of the Sort tab on pages that were then arranged by hand. Of theirs only
/// those count where photos lie in a pile.
void forgetOldLayoutMarks(PageList& pages) {
    for (OvPage& page : pages) {
        // Marks are only taken away here. A page with a pile keeps the mark that it was loaded
        // with.
        if (!hasPile(page)) page.setNeedsLayout(false);
    }
}

/// Former versions didn't tell a template's locks from the user's. What it has brought, and nobody has
/// written, was locked by it.
void markTemplateLocks(PageList& pages) {
    for (OvPage& page : pages) {
        for (OvPageObject& object : page.objects()) {
            // A text is judged by its words alone; anything else counts if it is an empty place or
            // carries the decoration tag. Objects that have the lock's tag already are passed
            // over, so a second run changes nothing.
            const bool isOfTemplate =
                Ov::isExactly<OvText>(object)
                    ? Ov::holdsTemplatesWords(object)
                    : Ov::isEmptyPlace(object) || object.getTagTable().find(Ov::decorationTag);
            if (isOfTemplate && object.lockDelete && !object.getTagTable().find(Ov::templateLockTag))
                object.setTag(Ov::templateLockTag, "1");
        }
    }
}

}  // namespace

void OvDoc::serialize(ArchiveCursor& archive) {
    if (archive.loading()) {
        loadMembers(archive);
    } else {
        storeMembers(archive);
    }
}

void OvDoc::storeMembers(ArchiveCursor& archive) const {
    archive.write("exportSize", int32_t(m_exportSize));
    archive.write("fileVersion", currentVersion);
    // Counts the cover, as files do since `versionWithCoverCounted`.
    archive.write("nrPages", int32_t(m_pages.getPageCount()));
    archive.write("startFillMethod", int32_t(startFillMethod));
    archive.writeObject("softwareCode", AppSettings::getInstance().getSoftwareCode());
    archive.writeObject("softwareVersion", Ov::ProgramVersionInfo::getInstance().versionText);
    archive.writeObject("platform", OSVersionInfo());
    const bool withoutLogos = AppSettings::getInstance().getReplaceLogos();
    for (unsigned i = 0; i < m_pages.getPageCount(); ++i) {
        if (i == 0 && withoutLogos) {
            archive.writeObject(pageKey(i), CoverWithoutLogos{m_pages.at(i)});
        } else {
            archive.writeObject(pageKey(i), m_pages.at(i));
        }
    }
    archive.writeObject("styles", m_styleSheet);
    archive.writeObject("bookTitle", bookTitle);
    archive.writeObject("coverColour", coverColour);
    archive.writeObject("pageFormat", m_docType->getPageFormat());
    archive.writePointer("docType", m_docType);
    archive.writeObject("themeId", ThemeId{m_themeId});
    // A cover that was made here has its pictures; only files from elsewhere may lack them.
    archive.write("sysPicsOnPage", int32_t(m_sysPicsOnPage || m_docType->getFirstPageNumber() == -1));
    // `serializeGuides` takes lists that it can also fill when loading, so this const method hands
    // it copies.
    GuideList horizontal = m_horizontalGuides;
    GuideList vertical = m_verticalGuides;
    serializeGuides(archive, "HGuide", horizontal);
    serializeGuides(archive, "VGuide", vertical);
    archive.writeObject("quickbookFullPath", quickbookFullPath);
    archive.writeObject("pageNumber", m_docType->getPageNumbering());
    for (const auto& [key, lock] : lockKeys) {
        // Only locks that are set are written; loading takes the others as false.
        if (this->*lock) archive.write(key, true);
    }
    // May be left out when no page is marked, because loading then has no marks to doubt.
    if (hasPagesNeedingLayout()) archive.write(layoutMarksKey, true);
    archive.write(templateLocksKey, true);
}

void OvDoc::loadMembers(ArchiveCursor& archive) {
    // Makes this the current document until loading ends, for whatever asks for the current one on
    // the way.
    const Ov::WorkingDocument working(*this);
    // A file without a version counts as the oldest. The number is read before all else, since it
    // decides how the rest is understood, and a file that is too new is refused before its
    // contents replace anything.
    fileVersion = 1;
    archive.read("fileVersion", fileVersion, 0, false);
    if (fileVersion > currentVersion) {
        throw Ov::TextException(
            translate("You are attempting to open a file from a newer version of $partnerSoftware than you "
                      "currently have installed.\nYou will need to update your software to the latest "
                      "version in order to open this file."));
    }

    // Set beforehand, because these members are optional: a file that lacks them counts as written
    // by this program.
    softwareCode = AppSettings::getInstance().getSoftwareCode();
    softwareVersion = Ov::ProgramVersionInfo::getInstance().versionText;
    archive.readObject("softwareCode", softwareCode, 0, false);
    archive.readObject("softwareVersion", softwareVersion, 0, false);
    OSVersionInfo platform;
    archive.readObject("platform", platform, 0, false);
    platformChanged = platform.hasChanged();

    archive.readObject("styles", m_styleSheet);
    archive.readObject("bookTitle", bookTitle);
    archive.readObject("coverColour", coverColour);
    PageFormat format;
    // If this fails, `format` keeps its default, and `readProduct` finds one that the product has.
    // The format must therefore be read before the product.
    tryRead(archive, "pageFormat", format);
    m_docType = readProduct(archive, format);
    m_pages = readPages(archive, fileVersion);
    bool hasSureMarks = false;
    archive.read(layoutMarksKey, hasSureMarks, 0, false);
    // Needs the pages, and must run before the product learns from them.
    if (!hasSureMarks) forgetOldLayoutMarks(m_pages);
    bool hasTemplateLocks = false;
    archive.read(templateLocksKey, hasTemplateLocks, 0, false);
    if (!hasTemplateLocks) markTemplateLocks(m_pages);
    m_docType->learnFromPages(m_pages);

    ThemeId theme;
    archive.readObject("themeId", theme, 0, false);
    // A partner's text table may rename themes.
    m_themeId = translate("tid:" + theme.id);
    // Takes off the prefix if the translated text still has it: "tid:sea" becomes "sea".
    Ov::stripPrefix(m_themeId, "tid:");

    auto exportSize = int32_t(Ov::ExportSize::a4);
    archive.read("exportSize", exportSize, 0, false);
    setExportSize(Ov::ExportSize(exportSize));
    m_docType->clearPlaceholderRects();

    // Guides from before must not survive when the file is too old for them or has none.
    clearGuides();
    if (fileVersion >= versionWithGuides) {
        if (archive.hasChild("HGuide")) serializeGuides(archive, "HGuide", m_horizontalGuides);
        if (archive.hasChild("VGuide")) serializeGuides(archive, "VGuide", m_verticalGuides);
    }

    quickbookFullPath.clear();
    archive.readObject("quickbookFullPath", quickbookFullPath, 0, false);
    PageNumber numbering;
    tryRead(archive, "pageNumber", numbering);
    // Three cases: what could be read is used; a member that is there but unreadable gives the
    // default numbering; only a file without the member gets the numbers of old books.
    m_docType->setPageNumbering(archive.hasChild("pageNumber") ? numbering : numberingOfOldBooks(*m_docType));

    // The member is a single byte but is stored as 32 bits, so it goes through a wider variable.
    // Without an entry in the file it keeps its present value.
    int32_t fillMethod = startFillMethod;
    archive.read("startFillMethod", fillMethod, 0, false);
    startFillMethod = uint8_t(fillMethod);
    for (const auto& [key, lock] : lockKeys) {
        // Reset first, since a lock that isn't set has no entry that could clear an earlier value.
        this->*lock = false;
        archive.read(key, this->*lock, 0, false);
    }
    archive.read("sysPicsOnPage", m_sysPicsOnPage, 0, false);
    // Comes last, because it is given the whole document and may look at anything read above.
    m_docType->fixLoadedPages(m_pages, *this);
}

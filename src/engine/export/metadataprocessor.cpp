/*
 * Gathers facts about the document, the customer, the settings and the machine into three texts
 * and stores them in the export's archive at the end. begin only notes the time, and finish does
 * the rest. buildMetaText passes one Lines object through the describe functions, so the order of
 * those calls is the order of the lines in meta.txt, and the finished text is signed before it is
 * stored. The export log joins the doubtful objects found here with the log text that the shared
 * context holds.
 */
#include "engine/export/metadataprocessor.h"

#include <wx/filename.h>

#include "engine/core/texts.h"
#include "engine/export/docwarninglist.h"
#include "engine/export/signedmeta.h"
#include "engine/image/colourprofilestore.h"
#include "engine/model/doctypes/base.h"
#include "engine/model/document/ovdoc.h"
#include "engine/model/objects/exactclass.h"
#include "engine/model/objects/ovpicture.h"
#include "engine/model/objects/printquality.h"
#include "engine/platform/systeminfo.h"
#include "engine/settings/appsettings.h"
#include "engine/settings/programenvironment.h"
#include "engine/settings/programversioninfo.h"

namespace Ov::Export {
namespace {

// Shared by the export's date and the document's creation date. Both are local times, and the text
// doesn't name the zone.
constexpr char timeFormat[] = "%Y-%m-%d %H:%M:%S";

/// Lines of key and value.
class Lines {
public:
    /// Readers end a line at a tab too. What users type must not begin another one, which would be signed.
    void add(const char* key, const wxString& value) {
        text << key << " = ";
        for (const wchar_t character : value.ToStdWstring()) {
            // Control characters, among them tab and line feed, become spaces, and so do Unicode's
            // next line, line separator and paragraph separator. A title typed as "My", line feed,
            // "Book" is written as "My Book" and stays one value.
            const bool breaks =
                character < ' ' || character == 0x85 || character == 0x2028 || character == 0x2029;
            text += breaks ? L' ' : character;
        }
        text << "\n";
    }
    void addNumber(const char* key, long long value) { add(key, std::to_string(value)); }
    // An overload of add for bool would catch text literals, since a pointer turns into bool
    // before it turns into a wxString. Hence the name of its own.
    void addFlag(const char* key, bool value) { add(key, value ? "true" : "false"); }
    void addUnlessEmpty(const char* key, const wxString& value) {
        if (!value.empty()) add(key, value);
    }

    wxString text;
};

/// The words count from 1.
wxString wordFor(int number, std::initializer_list<const char*> words, const char* other = "unknown") {
    // With the words A3, A4, A5 the number 2 gives "A4", while 0 and 4 give the other word. The
    // check of both ends comes before the index is used.
    return number >= 1 && number <= int(words.size()) ? words.begin()[number - 1] : other;
}

// A size without a word gives an empty text, and addUnlessEmpty then leaves the BookSize line out.
wxString wordFor(ExportSize size) {
    switch (size) {
        case ExportSize::a3:
            return "large";
        case ExportSize::a4:
            return "regular";
        case ExportSize::a5:
            return "small";
        case ExportSize::a6:
            return "mini";
        default:
            return {};
    }
}

void describeProduct(Lines& lines, const OvDoc& document) {
    const PageFormat& format = document.getDocType().getPageFormat();
    // The cover is page 0 and isn't counted: the pages run from 1 up to and including this number.
    lines.addNumber("PageCount", document.getNrPages());
    lines.add("PageFormat", wordFor(format.orientation, {"landscape", "portrait", "square"}));
    lines.add("PageSize", wordFor(format.size, {"A3", "A4", "A5"}));
    lines.add("DocType", document.getDocType().getTypeName());
    lines.addUnlessEmpty("BookSize", wordFor(document.getExportSize()));
    lines.add("BookTitle", document.bookTitle);
    lines.add("SpineText", document.getSpineTextString());
}

void describeCustomer(Lines& lines, const UserInfo& customer) {
    lines.add("FirstName", customer.firstName);
    lines.add("LastName", customer.lastName);
    lines.add("Email", customer.email);
    lines.add("PhoneNumber", customer.phoneNumber);
}

void describeBinding(Lines& lines, const OvDoc& document) {
    const DocType::Base& product = document.getDocType();
    // A product without a cover has no such line at all, rather than an empty one.
    if (product.hasCover()) lines.add("CoverColour", "#" + document.coverColour.toHex());
    lines.add("BindingEdge", wordFor(product.getPageFormat().bindingEdge, {"left", "top"}));
    lines.add("DocType", product.getTypeName());  // the lab's readers are used to both
    lines.addFlag("WrapAroundCover", product.isCoverWrapAround());
}

void describeContent(Lines& lines, const OvDoc& document) {
    const AppSettings& settings = AppSettings::getInstance();
    lines.add("ThemeID", document.getThemeId().empty() ? wxString("none") : document.getThemeId());
    lines.add("QuickbookFullPath", document.quickbookFullPath);
    wxString packages;
    // Names and counts alternate, each with a bar behind it: two of "a" and one of "b" become
    // "a|2|b|1|". The text ends in a bar when it isn't empty.
    for (const auto& [name, count] : document.collectUsedItems()) packages << name << "|" << count << "|";
    lines.add("Packages", packages);
    lines.addFlag("StartFillMethod", document.startFillMethod != 0);
    lines.addFlag("ExportUnicode", settings.getExportUnicode());
    lines.addUnlessEmpty("CopyrightText", document.collectPackageCopyrights("|"));
    lines.addFlag("CMYKSwatch", settings.getExportCMYKSwatchProperly());
}

/// A picture that ends at the spine of a cover all around is meant to.
bool endsAtSpine(const OvPicture& picture, const OvDoc& document) {
    // Measured from the margin origin of the cover, where x = 0 is the spine. A picture with x =
    // -200.4 and w = 200 has its right edge at -0.4, less than 1 away, and so counts as ending
    // there.
    const OvRect bounds = picture.getBoundsAt(document.getMarginOrigin(0));
    return document.getDocType().isCoverWrapAround() &&
           std::min(std::abs(bounds.x), std::abs(bounds.x + bounds.w)) < 1;
}

wxString listDoubtfulObjects(const OvDoc& document) {
    wxString text;
    // The warning comes when the photo slots are as many as all objects of the cover, so that
    // nothing else lies on it.
    if (const OvPage& cover = document.getPage(0); cover.getObjectCount() == cover.countPhotoSlots(true))
        text += "WARNING: No Cover Design.\n";
    // The last page has the index getNrPages(), as the cover takes index 0. Hence <= and not <.
    for (int page = 0; page <= document.getNrPages(); ++page) {
        for (int index = 0; index < document.getPage(page).getObjectCount(); ++index) {
            const OvPageObject& object = *document.getPage(page).getObject(index);
            const bool isAtEdge = object.isCloseToPageEdge(document, document.getMarginOrigin(page), page, 1);
            const OvPicture* picture = asExactly<OvPicture>(object);
            // Whatever isn't exactly an OvPicture is reported as a text, and only for its
            // closeness to the edge. It has no resolution to judge.
            if (!picture) {
                if (isAtEdge) text += wxString::Format("page %d text obj %d edge warning\n", page, index);
                continue;
            }
            // Both warnings below begin with this, and one picture can get both.
            const wxString start = wxString::Format("page %d obj %d path %s", page, index,
                                                    picture->getImageReference().location);
            // Must come before the resolution is read, which is taken from a cache.
            picture->ensurePixelSize();
            if (const double dpi = picture->getCachedDpi();
                dpi <= 0 || getPrintQuality(*picture) == PrintQuality::fewPixels)
                text << start << " DPI warning (DPI " << doubleToString(dpi, 2) << ")\n";
            // Only the cover is excused, as only there a picture can end at the spine.
            if (isAtEdge && !(page == 0 && endsAtSpine(*picture, document)))
                text << start << " edge warning\n";
        }
    }
    return text;
}

}  // namespace

// Starts the clock for ExportDuration. A steady clock isn't moved when the system's time is set
// during the export.
PageProcessor::Answer MetadataProcessor::begin() {
    m_start = std::chrono::steady_clock::now();
    return Answer::Continue;
}

wxString MetadataProcessor::buildMetaText() const {
    const AppSettings& settings = AppSettings::getInstance();
    const OvDoc& document = m_context.document;
    Lines lines;
    describeProduct(lines, document);
    // Two conditions must hold: the caller gave details, and the settings allow them in the file.
    // The first also guards the pointer that is followed here.
    if (m_customerDetails && settings.getUserInfoEnabled()) describeCustomer(lines, *m_customerDetails);
    lines.addNumber("ImageCount", document.countPicturesOnPages());
    lines.addUnlessEmpty("ResellerID", settings.getResellerID());
    lines.add("UniqueID", m_context.getUniqueId());
    // The time at which the export ends, since this runs from finish.
    lines.add("ExportDate", wxDateTime::Now().Format(timeFormat));
    lines.add("Version", settings.getPartnerShortCode() + ProgramVersionInfo::getInstance().versionText);
    describeBinding(lines, document);

    // Asking for a profile that nobody has set up would bring a notice.
    ColourProfileStore& profiles = ColourProfileStore::instance();
    lines.addFlag("HasMonitorProfile", !profiles.getMonitorProfilePath().empty() &&
                                           profiles.hasProfile(ColourProfileStore::monitor));
    lines.addFlag("UsingMonitorProfile", settings.getEnableColourCorrection());
    // Whole seconds, rounded down: 61.9 seconds are written as 61. The time spent on signing and
    // on the two other texts isn't in it.
    lines.addNumber("ExportDuration", (std::chrono::steady_clock::now() - m_start) / std::chrono::seconds(1));
    lines.add("OperatingSystem", getOsVersionText());
    lines.add("SoftwareCode", settings.getSoftwareCode());
    lines.text += ProgramEnvironment::getMemoryStatusText();
    // Without a file whose times can be read, such as for a document that was never saved, the
    // line is left out.
    if (wxDateTime created; wxFileName(document.getFilePath()).GetTimes(nullptr, nullptr, &created))
        lines.add("QBKCreationDate", created.Format(timeFormat));
    lines.addFlag("IsPro", settings.getIsPro());
    lines.addFlag("HasCustomLogo", settings.getHasCustomLogo());

    // These lines are appended as they are, without the cleaning that Lines::add does. They must
    // already have the form of key and value and end with a line break.
    lines.text += m_context.getMetaText();
    lines.addNumber("JPEGQuality", m_context.jpegQuality);
    lines.add("DPI", doubleToString(m_context.dpi, 2));
    describeContent(lines, document);
    return lines.text;
}

PageProcessor::Answer MetadataProcessor::finish() {
    ExportArchive& archive = m_context.getArchive();
    // Signing takes the complete text, so a new line belongs into buildMetaText and can't be
    // appended afterwards.
    archive.addText("meta.txt", signMetaText(buildMetaText()));
    const wxString log = listDoubtfulObjects(m_context.document) + m_context.getExportLogText();
    // With nothing to report the file still gets one space, so the entry is never given an empty
    // text.
    archive.addText("exportlog.txt", log.empty() ? wxString(" ") : log);
    archive.addText("warning.txt", DocWarningList(m_context.document).reportText());
    return Answer::Continue;
}

}  // namespace Ov::Export

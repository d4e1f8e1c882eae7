/*
 * Collects what a customer should look at before a document is printed, as a list of warnings with
 * category, page and object. The constructor goes through the cover, then the pages with their
 * objects, then the page count, and the list keeps that order. Spine warnings can be renewed on
 * their own while the rest stays. Readers take the warnings by a mask of categories or as a text
 * report.
 */
#include "engine/export/docwarninglist.h"

#include <wx/datetime.h>

#include "engine/media/store.h"
#include "engine/model/doctypes/base.h"
#include "engine/model/doctypes/photoplaces.h"
#include "engine/model/document/onpage.h"
#include "engine/model/document/ovdoc.h"
#include "engine/model/document/shownpages.h"
#include "engine/model/objects/exactclass.h"
#include "engine/model/objects/ovpicture.h"
#include "engine/model/objects/pictureplaceholder.h"
#include "engine/model/objects/printquality.h"
#include "engine/model/objects/spinetext.h"
#include "engine/settings/translate.h"
#include "engine/values/rects.h"

namespace Ov {

namespace {

using Category = DocWarningCategory;

/// Both halves of a cover keep their objects on one page.
bool liesOnOtherHalf(const OvDoc& document, int page, const OvPageObject& object) {
    if (!isCoverHalf(document, page)) return false;
    // The fold in the coordinates of the objects.
    const double split = -document.getMarginOrigin(0).x;
    const OvRect rect = object.getRect();
    // Whatever crosses the fold passes neither test. With the fold at 200, an object from 190 to
    // 210 is collected for both pages, and isPartOfHalf then decides which of them may have an
    // edge warning.
    return page == 0 ? rect.x + rect.w <= split : rect.x >= split;
}

/// What lies just over the fold belongs to one half alone, and to the front if it is no wider than that.
bool isPartOfHalf(const OvDoc& document, int page, const OvPageObject& object) {
    if (!isCoverHalf(document, page)) return true;
    const double zone = document.getDocType().getAutoCropNearSpine();
    // Seen from the margin origin, the halves meet at 0.
    const OvRect bounds = object.getBoundsAt(document.getMarginOrigin(page));
    const bool reachesIntoBack = bounds.x < -zone;
    // With a zone of 5, an object from -3 to 100 belongs to the front alone, and one from -20 to 3
    // to the back alone. From -20 to 20 it belongs to both. From -3 to 4 it reaches beyond the
    // zone on neither side, and the last condition gives it to the front.
    return page < 0 ? reachesIntoBack : bounds.x + bounds.w > zone || !reachesIntoBack;
}

/// By a photo all over the cover. One that wraps around still shows its colour on the spine, and one with
/// paper on its front on the back, unless that is ready-made.
bool isCoverColourHidden(const OvDoc& document) {
    if (document.getDocType().isCoverWrapAround()) return false;
    const OvRect cover = document.getPageRectRelative(0);
    const bool isBackPrinted = !findPageWindow(document, 0);
    return std::ranges::any_of(document.getPage(0).objects(), [&](const OvPageObject& object) {
        const auto* photo = asExactly<const OvPicture>(object);
        // A photo that is partly transparent, or turned by another angle, may let the colour show.
        if (!photo || photo->imageEffects.opacity < 256 || !photo->isRightAngleRotation()) return false;
        if (photo->isPackageImage() && isBackPrinted) return false;
        // One photo has to cover the whole page by itself; several that do so together don't
        // count.
        return encloses(swappedIfAcross(photo->getRect(), photo->getRotation()), cover);
    });
}

/// No more than the paper of a style will be printed there. The back of a booklet is often left so.
bool isBlank(const OvDoc& document, int page) {
    const bool isBackCover = page < DocType::countCoverPages(document.getDocType());
    // A page without any objects is blank too, as all_of holds for an empty range. Covers are left
    // out, because they have warnings of their own.
    return page > 0 && !isBackCover &&
           std::ranges::all_of(document.getPage(page).objects(), [](const OvPageObject& object) {
               return object.isBackground() && object.isPackageImage();
           });
}

}  // namespace

// Translates and fills in the text at once, so the list holds finished sentences. The arguments
// must match the placeholders of the text in number and type.
template <class... Arguments>
void DocWarningList::add(int category, int page, int object, const char* text,
                         const Arguments&... arguments) {
    m_warnings.push_back({category, page, object, translate(text, arguments...)});
}

DocWarningList::DocWarningList(const OvDoc& document) {
    if (document.getDocType().hasCover()) collectCover(document);
    // The last page number is included. The first may be below 0, where a cover's back has a page
    // of its own.
    for (int page = firstShownPage(document); page <= document.getNrPages(); ++page)
        collectPage(document, page);
    collectPageCount(document);
}

void DocWarningList::collectCover(const OvDoc& document) {
    const DocType::Base& product = document.getDocType();
    // A cover that isn't designed gets this warning alone, without a second one about its white
    // colour. The spine is checked in either case.
    if (document.coverHasOnlyProductItems()) {
        add(Category::CoverNotDesigned, 0, DocWarning::cover, "Cover not designed");
    } else if (document.coverColour == OvColour(255, 255, 255) && product.warnsOfWhiteCover() &&
               !isCoverColourHidden(document)) {
        add(Category::WhiteCover, 0, DocWarning::coverColour, "Cover background colour is white");
    }
    collectSpineText(document);
}

// Renews only the warnings of the spine, which spares going through all pages again. The new ones
// go to the end of the list, so positions in it may change.
void DocWarningList::updateSpineText(const OvDoc& document) {
    std::erase_if(m_warnings,
                  [](const DocWarning& warning) { return warning.category == Category::SpineText; });
    if (document.getDocType().hasCover()) collectSpineText(document);
}

void DocWarningList::collectSpineText(const OvDoc& document) {
    if (!document.showSpineText()) return;
    const auto* spine = document.getSpineText();
    // An empty text is reported as such and not measured. Without a spine object there is no width
    // to test either.
    if (document.getSpineTextString().empty())
        add(Category::SpineText, 0, DocWarning::spineText, "Spine text not set");
    else if (spine && !spine->fitStyle(spine->getRect().w))
        add(Category::SpineText, 0, DocWarning::spineText, "The spine is too narrow for its text");
}

void DocWarningList::collectPage(const OvDoc& document, int page) {
    const OvPage& objects = document.getPage(page);
    if (isBlank(document, page))
        add(Category::BlankPage, page, DocWarning::wholePage, "Empty page [%i]", page);
    // Goes by index because the warning stores it to find the object again.
    for (int index = 0; index < objects.getObjectCount(); ++index) {
        if (!liesOnOtherHalf(document, page, *objects.getObject(index))) collectObject(document, page, index);
    }
}

// One object can have several warnings, for instance a missing photo that is also close to the
// edge.
void DocWarningList::collectObject(const OvDoc& document, int page, int index) {
    const OvPageObject& object = *document.getPage(page).getObject(index);
    const auto* photo = asExactly<const OvPicture>(object);
    const wxString location = photo ? photo->getImageReference().location : wxString();
    const bool isMissing = photo && !Media::Store::instance().hasItem(location);
    // Photos have a text with a third placeholder for their location, other objects one without
    // it, so the two calls differ in their arguments.
    const auto warn = [&](int category, const char* ofPhoto, const char* ofObject) {
        photo ? add(category, page, index, ofPhoto, page, index, location)
              : add(category, page, index, ofObject, page, index);
    };

    // A photo that is gone has no resolution to complain of; one that can't be read isn't good either.
    if (photo && !isMissing && (getPrintQuality(*photo) != PrintQuality::good || photo->getCachedDpi() <= 0))
        warn(Category::Quality, "Quality warning [page %i photo %i path %s]",
             "Quality warning [page %i object %i]");
    if (isPartOfHalf(document, page, object) && isCloseToEdge(document, page, object))
        warn(Category::Edge, "Edge warning [page %i photo %i path %s]", "Edge warning [page %i object %i]");
    if (isMissing)
        add(Category::MissingImage, page, index, "Missing image [page %i photo %i file %s]", page, index,
            location);

    const auto* place = dynamic_cast<const PageObjects::PicturePlaceHolder*>(&object);
    // Placeholders with this flag count as missing images and name their file. The others are
    // reported as empty, and only if they can be moved; no object gets both.
    if (place && place->placeholderFlag()) {
        add(Category::MissingImage, page, index, "Placeholder missing image [page %i placeholder %i path %s]",
            page, index, place->fileName);
    } else if (object.isPlaceholder() && object.isMovable()) {
        add(Category::EmptyPlaceholder, page, index, "Empty placeholder [page %i placeholder %i]", page,
            index);
    }
}

// These warnings concern the whole book and carry no page or object.
void DocWarningList::collectPageCount(const OvDoc& document) {
    const DocType::Base& product = document.getDocType();
    if (product.isMinMaxPageCountEnabled() && document.getNrPages() < product.getMinPageCount()) {
        add(Category::TooFewPages, DocWarning::wholeBook, DocWarning::wholePage,
            "Not enough pages (minimum = %i)", product.getMinPageCount());
    }
    // Goes straight into the list, since the text is translated already and add would translate it
    // a second time. An empty one means that there is no excess.
    if (const wxString text = describeExcessPages(document); !text.empty())
        m_warnings.push_back({Category::TooManyPages, DocWarning::wholeBook, DocWarning::wholePage, text});
    if (int multiple = 1; !document.checkPageCount(multiple)) {
        add(Category::PageCountMultiple, DocWarning::wholeBook, DocWarning::wholePage,
            "The final page count must be a multiple of %d, including the front and back cover.", multiple);
    }
}

// A negative maximum stands for no limit, and a book with exactly the maximum is still accepted.
wxString DocWarningList::describeExcessPages(const OvDoc& document) {
    const int maximum = document.getDocType().getMaxPageCount();
    if (maximum < 0 || document.getNrPages() <= maximum) return {};
    return translate("Too many pages (maximum = %i)", maximum);
}

// The categories are bits, so a mask may join several of them. The result holds copies in the
// order of the list, and is empty for a mask of 0.
std::vector<DocWarning> DocWarningList::get(int mask) const {
    std::vector<DocWarning> found;
    std::ranges::copy_if(m_warnings, std::back_inserter(found),
                         [mask](const DocWarning& warning) { return warning.category & mask; });
    return found;
}

wxString DocWarningList::reportText() const {
    static constexpr std::pair<const char*, int> sections[] = {
        {"General", Category::General},
        {"Quality", Category::Quality},
        {"Edge", Category::Edge},
        {"Blank page", Category::BlankPage},
        {"Missing image", Category::MissingImage},
        {"Empty placeholder", Category::EmptyPlaceholder},
    };
    wxString text = wxDateTime::Now().Format("File generated on: %Y-%m-%d at: %H:%M:%S\n\n");
    // A section without warnings still appears, with a count of 0. The headings are not
    // translated, unlike the lines below them.
    for (const auto& [heading, mask] : sections) {
        const std::vector<DocWarning> warnings = get(mask);
        text += wxString::Format("%s warnings [%zu]:\n", heading, warnings.size());
        for (const DocWarning& warning : warnings) text << '\t' << warning.text << '\n';
    }
    // Counts the list itself rather than the sections, so it doesn't depend on which categories
    // they cover.
    return text + wxString::Format("\nTotal number of warnings = %zu\n", m_warnings.size());
}

}  // namespace Ov

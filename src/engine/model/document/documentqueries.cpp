/*
 * Answers questions about what the document contains and hands out copies of its pages, without
 * changing them. Questions about single pictures go through forEachPicture, whose callers gather
 * what they find in sets or a map, so that repeated pictures count once or are added up. On a
 * cover all around, page numbers below 1 mean one of its halves: the methods that take them work
 * on a copy and separate the halves there.
 */
#include "engine/media/packagelist.h"
#include "engine/media/store.h"
#include "engine/model/doctypes/base.h"
#include "engine/model/document/ovdoc.h"
#include "engine/model/document/photolookup.h"
#include "engine/model/objects/exactclass.h"
#include "engine/model/objects/logo.h"
#include "engine/model/objects/ovpicture.h"
#include "engine/model/objects/spinetext.h"

using Ov::isExactly;
using Ov::Media::Store;

namespace {

// Classes derived from OvPicture count as pictures too; texts and other objects never reach the
// action.
template <class Action>
void forEachPicture(const PageList& pages, Action action) {
    for (const OvPage& page : pages) {
        for (const OvPageObject& object : page.objects()) {
            if (const auto* picture = dynamic_cast<const OvPicture*>(&object)) action(*picture);
        }
    }
}

/// One half of a cover in two halves, without its flap.
OvRect halfWithoutFlap(const OvDoc& document, int half) {
    return half < 0 ? document.getDocType().getCoverRectNoFlapRelative()
                    : document.getPageRectNoFlapRelative(0);
}

/// The objects of one half of the cover stay, the others go to the other page. What lies across the spine
/// belongs to the half that it reaches into by more than the strip beside the spine.
void splitCover(const OvDoc& document, int half, OvPage& wanted, OvPage& others) {
    const double tolerance = document.getDocType().getAutoCropNearSpine();
    if (half < 0) {
        // Each half is separated at the near edge of the other one: for the back that is the left
        // edge of the front.
        wanted.splitAtLeftEdge(others, document.getPageRectRelative(0), tolerance);
    } else {
        wanted.splitAtRightEdge(others, document.getPageRectRelative(-1), tolerance);
    }
}

}  // namespace

int OvDoc::countObjects() const {
    int count = 0;
    for (const OvPage& page : m_pages) count += page.getObjectCount();
    return count;
}

int OvDoc::countPicturesOnPages() const {
    int count = 0;
    for (const OvPage& page : m_pages) count += page.countPictures(true, true, true);
    return count;
}

int OvDoc::countPlaceholdersOnPage(int page) const {
    if (page > 0 || !m_docType->isCoverWrapAround()) return getPage(page).countPlaceholders();
    // Splitting takes objects away, so it works on a copy; the page of the document keeps both
    // halves.
    OvPage half = getPage(0);
    OvPage others;
    splitCover(*this, page, half, others);
    return half.countPlaceholders();
}

int OvDoc::countFrameImages() const {
    std::set<wxString> paths;
    forEachPicture(m_pages, [&](const OvPicture& picture) {
        const Ov::FrameType frameType = picture.getFrameType();
        // Ten pictures with the same frame image count as one, since the set holds its path once.
        if (frameType.style == Ov::FrameType::image) paths.insert(frameType.path);
    });
    return static_cast<int>(paths.size());
}

bool OvDoc::anyObjectCanApplyEffects() const {
    return std::ranges::any_of(m_pages, &OvPage::hasEffectsCapableObject);
}

bool OvDoc::anyObjectCanEditCaption() const {
    return std::ranges::any_of(m_pages, &OvPage::hasCaptionCapableObject);
}

bool OvDoc::coverHasOnlyProductItems() const {
    // An empty cover passes as well, since all_of is true for no objects; a product without a
    // cover doesn't.
    return m_docType->hasCover() && std::ranges::all_of(getPage(0).objects(), [](const OvPageObject& object) {
               return isExactly<Ov::PageObjects::Logo>(object) ||
                      isExactly<Ov::PageObjects::SpineText>(object);
           });
}

OvDoc::PixelSize OvDoc::getLargestImageSize() const {
    const Ov::Media::KnownPhotoFiles known(Ov::findPhotoFilesOf(*this, 0, getNrPages()));
    PixelSize largest;
    forEachPicture(m_pages, [&](const OvPicture& picture) {
        const auto item = Store::instance().getImageItem(picture.getImageReference().location);
        const auto size = item ? item->getPixelSize(Ov::Media::Resolution::print) : std::nullopt;
        // A picture has to be larger in both directions to take over: after 4000 by 3000, 5000 by
        // 2000 changes nothing. Those whose size isn't known are left out.
        if (size && size->width > largest.width && size->height > largest.height) {
            largest = {double(size->width), double(size->height)};
        }
    });
    return largest;
}

std::set<wxString> OvDoc::collectPackagePaths() const {
    std::set<wxString> paths;
    forEachPicture(m_pages, [&](const OvPicture& picture) {
        if (picture.getImageReference().isPackage()) paths.insert(picture.getImageReference().path);
    });
    return paths;
}

// Counts uses, not different pictures: one package picture placed on two pages gives 2, and a
// frame image from a package counts once for each picture that wears it.
std::map<wxString, int> OvDoc::collectUsedItems() const {
    std::map<wxString, int> items;
    const auto count = [&](const ImageReference& image) {
        if (image.isPackage()) ++items[image.package];
    };
    forEachPicture(m_pages, [&](const OvPicture& picture) {
        count(picture.getImageReference());
        const Ov::FrameType frameType = picture.getFrameType();
        if (frameType.style == Ov::FrameType::image) count(ImageReference(frameType.path));
    });
    return items;
}

wxString OvDoc::collectPackageCopyrights(const wxString& separator) const {
    const auto packages = Store::instance().getPackageList();
    // Sorted, and a text shared by many pictures appears once.
    std::set<wxString> texts;
    forEachPicture(m_pages, [&](const OvPicture& picture) {
        const ImageReference& image = picture.getImageReference();
        if (image.isPackage() && packages) texts.insert(packages->getPackageCopyright(image.package));
    });
    texts.erase("");
    wxString joined;
    for (const wxString& text : texts) joined += (joined.empty() ? "" : separator) + text;
    return joined;
}

OvPage OvDoc::getPageCopy(int page) const {
    OvPage copy = getPage(page);
    // Here objects are judged by the area of the half without its flap; copyPageRange instead
    // gives each object to one of the halves.
    if (page <= 0 && m_docType->isCoverWrapAround()) copy.removeObjectsOutside(halfWithoutFlap(*this, page));
    return copy;
}

void OvDoc::copyPageRange(int page, OvPage& first, OvPage& second) const {
    first = getPage(page);
    if (page <= 0 && m_docType->isCoverWrapAround()) {
        splitCover(*this, page, first, second);
    } else {
        // The caller's page may hold something from before, which would otherwise pass for the
        // other half.
        second = {};
    }
}

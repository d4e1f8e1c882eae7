// Checks after opening a project: what has gone or changed since it was saved.
#include "engine/model/doctypes/base.h"
#include "engine/model/document/currentdocument.h"
#include "engine/model/document/ovdoc.h"
#include "engine/model/objects/ovpicture.h"
#include "engine/model/objects/textheight.h"
#include "engine/model/objects/textroom.h"
#include "engine/model/progress.h"
#include "engine/platform/guithread.h"
#include "engine/settings/appsettings.h"
#include "engine/settings/translate.h"

using Ov::translate;

namespace {

/// Not at once: the project would only open once the user has read it.
void tellLater(const wxString& text, const char* caption, Ov::NoticeKind kind) {
    // The text is copied, but of the caption only the pointer, so it must be a string literal or
    // live as long. It is translated when the notice appears.
    Ov::runOnGuiThreadLater([=] { Ov::postNotice(text, translate(caption), kind); });
}

wxString listPages(const std::set<int>& pages, const OvDoc& document) {
    wxString names;
    // The set is sorted, so the cover comes first and the pages follow in order.
    for (const int page : pages) {
        if (!names.empty()) names += ", ";
        names += page == 0 ? translate("Cover") : document.getDocType().getPageName(page);
    }
    return names;
}

wxString describeRemoval(const std::set<int>& pages, const OvDoc& document) {
    if (pages.size() == 1) {
        return translate(
            "One or more items on page %d have been removed since they no longer exist in their "
            "corresponding packages.",
            *pages.begin());
    }
    return translate(
        "One or more items on pages %s have been removed since they no longer exist in their corresponding "
        "packages.",
        listPages(pages, document));
}

// The photos are compared by the location in their image reference, so the set must hold
// locations, not paths or names.
std::set<int> pagesWithPhotos(const std::set<wxString>& photos, const OvDoc& document) {
    std::set<int> pages;
    for (int page = 0; page <= document.getNrPages(); ++page) {
        for (const OvPageObject& object : document.getPage(page).objects()) {
            const auto* picture = dynamic_cast<const OvPicture*>(&object);
            if (picture && photos.contains(picture->getImageReference().location)) pages.insert(page);
        }
    }
    return pages;
}

}  // namespace

void OvDoc::removeMissingPackageItems(const std::set<wxString>& downloads) {
    std::set<int> pages;
    for (int page = 0; page <= getNrPages(); ++page) {
        // Both results are taken before they are tested: joined by || the frames would be skipped
        // on a page that has lost a picture.
        const bool picturesGone = getPage(page).removeMissingPictures(downloads);
        const bool framesGone = getPage(page).resetMissingFrames(downloads);
        if (!picturesGone && !framesGone) continue;
        // Comes after both removals, since a spanned object may have lost its other half by them.
        relinkSpans(page, -1);
        setModified(true);
        pages.insert(page);
    }
    if (pages.empty()) return;
    tellLater(describeRemoval(pages, *this), "Content Removed", Ov::NoticeKind::warning);
}

// Tells the user nothing, unlike removeMissingPackageItems, and marks the document as modified
// even when no page held such a picture.
void OvDoc::removePicturesOfPackages(const std::set<wxString>& packages) {
    for (int page = 0; page <= getNrPages(); ++page) {
        getPage(page).removePicturesOfPackages(packages);
        relinkSpans(page, -1);
    }
    setModified(true);
}

void OvDoc::checkPhotoDimensions(Ov::Progress* progress) {
    const Ov::WorkingDocument working(*this);  // its format says how large photos are
    // Without a progress the pictures aren't counted, and the pages are checked just the same.
    if (progress) progress->setRange(countPicturesOnPages());
    std::set<wxString> changed;
    bool anyChanged = false;
    // |= calls the check on every page, also after the first change; || would stop there and leave
    // the later photos out. The set holds each photo once, however many pages show it.
    for (OvPage& page : m_pages) anyChanged |= page.collectChangedPhotos(progress, changed);
    if (anyChanged) setModified(true);
    reportReshapedPhotos(changed);
}

void OvDoc::reportReshapedPhotos(const std::set<wxString>& photos) {
    if (photos.empty()) return;
    if (photos.size() == 1) {
        return tellLater(translate("The dimensions of this photo have changed since it was added:\n%s",
                                   ImageReference(*photos.begin()).path),
                         "Photos", Ov::NoticeKind::information);
    }
    const auto document = Ov::currentDocument();
    // The pages are looked up in the current document, so it must be the one that holds the
    // photos. The whole text is made now, and the later notice needs no document any more.
    tellLater(
        translate(
            "The dimensions of %d photos have changed since they were added. Please check these pages: %s",
            int(photos.size()), listPages(pagesWithPhotos(photos, *document), *document)),
        "Photos", Ov::NoticeKind::information);
}

// Brings the objects of all pages up to date after loading. Only texts that have become too high
// are fitted again: with a box 20 high, a text of 21 stays as it is and one of 21.5 is fitted.
// Texts with room to spare keep their box.
void OvDoc::upgradeFromVersion() {
    const Ov::WorkingDocument working(*this);  // its styles say how wide its texts are
    for (OvPage& page : m_pages) {
        for (OvPageObject& object : page.objects()) {
            if (auto* picture = dynamic_cast<OvPicture*>(&object)) picture->applyPhotoRotation();
            // The letters of a font may have got wider.
            if (!object.getText().empty() && Ov::isKeptInRoom(object) &&
                Ov::textHeight(object) > object.getBoundingRect().h + 1)
                Ov::fitTextHeight(object);
        }
    }
}

void OvDoc::resetCoverLogos() {
    if (m_docType->hasCoverLogos()) m_docType->resetCoverLogos(getPage(0));
}

// Works in two rounds, as a face may be named by a style or by an object itself. The document
// counts as modified only if one of them has replaced something.
void OvDoc::replaceMissingFonts() {
    const wxString defaultFace = Ov::AppSettings::getInstance().getDefaultTextStyleFont();
    bool changed = false;
    for (const auto& [id, style] : m_styleSheet.styles()) {
        if (style.isFaceInstalled()) continue;
        // Only the face of a style that exists is changed here; adding or removing styles could
        // upset the loop over them.
        m_styleSheet.getStyle(id).face = defaultFace;
        changed = true;
    }

    std::set<wxString> faces;
    for (const OvPage& page : m_pages) page.collectFonts(faces);
    std::map<wxString, wxString> newNames;
    for (const wxString& face : faces) {
        // A style made just for the question, since only a style can tell whether its face is
        // installed.
        TextStyleDef style;
        style.face = face;
        if (!style.isFaceInstalled()) newNames[face] = defaultFace;
    }
    // All missing faces are gathered first, so each object is gone through once with the whole
    // map, not once for each face.
    if (!newNames.empty()) {
        for (OvPage& page : m_pages) {
            for (OvPageObject& object : page.objects()) object.replaceFaces(newNames);
        }
        changed = true;
    }
    if (changed) setModified(true);
}

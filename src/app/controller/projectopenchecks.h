#pragma once

#include <set>

#include "engine/editing/missingcontent.h"
#include "engine/editing/movedphotos.h"

namespace Ov {

class EditedSpread;
class Frame;

/// What the user wants to become of a missing photo.
struct PhotoRemoval {
    wxString photo;
    PageSpan pages;
    bool leavesPlaceholder;
};
using PhotoRemovals = std::vector<PhotoRemoval>;

/// What the user has said of a project's missing photos and packages, and isn't asked about again.
struct ContentAnswers {
    std::set<wxString> leftAlone;  ///< locations of photos and names of packages
    LocatedFolders folders;
};

/// One step of undo: the disk with the photos may only have been away.
void removeMissingPhotos(EditedSpread& spread, const PhotoRemovals& removals);

/// Sees to it that what a project names can be found, and asks the user about what can't. One object serves
/// one run. Each check answers false when the user gives up the project, and in a batch export
/// instead of asking. No working document may be named meanwhile: the window paints behind the dialogs.
class ProjectOpenChecks {
public:
    /// At opening. Of a template only the pictures from packages count.
    static ProjectOpenChecks ofProject(Frame& window, OvDoc& document, ContentAnswers& answers,
                                       bool checkAllPictures);
    /// For the pages that have come onto the canvas, where the project can't be closed.
    static ProjectOpenChecks ofPages(Frame& window, OvDoc& document, ContentAnswers& answers, PageSpan pages);

    bool checkMissingImages();
    /// The same for what has been found to be missing on the pages.
    bool resolveMissingImages(MissingImages missing);
    bool checkMissingFrames();
    bool checkPackageUpdates();
    bool checkMissingFonts();

    bool hasChangedDocument() const { return m_hasChanged; }
    /// These are still to be made, once the project is in the window.
    const PhotoRemovals& getRemovals() const { return m_removals; }

private:
    ProjectOpenChecks(Frame& window, OvDoc& document, ContentAnswers& answers, PageSpan pages,
                      bool canvasMode, bool checkAllPictures);

    MissingImages findMissingImages(PageSpan pages) const;
    bool offerPackageDownload(const std::set<wxString>& packages);
    bool resolveMissingPhotos(const std::vector<wxString>& photos);
    bool askAboutMissingPhotos(const std::vector<wxString>& photos);
    void keepPhotosThatAreBack();
    /// Those that lie where the user has located others. Answers the rest.
    std::vector<wxString> relinkMovedPhotos(const std::vector<wxString>& photos);
    bool locateMissingImages(std::vector<wxString> photos);
    /// The answer of the dialog for one photo; a photo that was located is relinked already.
    int askAbout(const wxString& photo, bool& isForAll);
    void relinkUnasked(const wxString& photo, const wxString& location);
    void remove(const wxString& photo, bool leavesPlaceholder);
    /// Also those on pages that the user hasn't come to yet.
    void leaveMissingPhotosAlone();

    Frame& m_window;
    OvDoc& m_document;
    ContentAnswers& m_answers;
    const PageSpan m_pages;
    const bool m_canvasMode;
    const bool m_checkAllPictures;
    bool m_hasChanged = false;
    PhotoRemovals m_removals;
};

}  // namespace Ov

#pragma once

#include <wx/string.h>

#include <functional>
#include <map>
#include <memory>
#include <mutex>
#include <ranges>
#include <set>
#include <vector>

class OvPageObject;
class OvRect;
class PageFormat;
class PageObjectList;
namespace Ov {
class FrameType;
class Progress;
}  // namespace Ov
namespace Ov::PageObjects {
class SpineText;
}
namespace persist {
class ArchiveCursor;
}

/// One page: its objects from the bottom to the top, which it owns. What is added is copied. A bottom object
/// that is a background is the page's background. Only the owner's thread changes a page; its lock keeps the
/// list whole while another thread copies it.
///
/// Halves of photos over two pages name each other by their place in the order. Whoever changes the order on
/// a page of a book, by adding below others, removing or sorting, has OvDoc::relinkSpans (page, -1) follow.
class OvPage {
public:
    using Indexes = std::set<int>;

    OvPage();
    OvPage(const OvPage& other);
    OvPage(OvPage&& other) noexcept;
    OvPage& operator=(const OvPage& other);
    OvPage& operator=(OvPage&& other) noexcept;
    ~OvPage();

    /// Deletes all objects.
    void flush();
    int getObjectCount() const { return static_cast<int>(m_objects.size()); }
    bool isEmpty() const { return m_objects.empty(); }
    /// Both throw std::out_of_range past the end.
    OvPageObject* getObject(int index);
    const OvPageObject* getObject(int index) const;
    /// For loops over all objects from the bottom to the top; don't add or remove any meanwhile.
    auto objects() {
        return std::views::transform(m_objects, [](const auto& object) -> OvPageObject& { return *object; });
    }
    auto objects() const {
        return std::views::transform(m_objects,
                                     [](const auto& object) -> const OvPageObject& { return *object; });
    }
    PageObjectList getObjects();
    /// Puts the object in the place of another and hands that one out; throws std::out_of_range past the end.
    std::unique_ptr<OvPageObject> setObject(unsigned index, std::unique_ptr<OvPageObject> object);

    /// The very same objects; false for a copy of the page.
    bool compare(const OvPage& other) const;
    /// Both pages would be saved alike.
    bool hasSameContent(const OvPage& other) const;
    void serialize(persist::ArchiveCursor& archive);
    void dump(const wxString& prefix) const;

    // Adding a copy answers its index
    int addObject(const OvPageObject& object);
    int insertObjectAtBottom(const OvPageObject& object);
    /// An index past the end puts it on top.
    int insertObject(int index, const OvPageObject& object);
    void addObjectsOf(const OvPage& other);

    // Removing
    void deleteObject(int index);
    bool removeObjectsOutside(const OvRect& rect);
    void removeTexts();
    void removeLogos();
    /// Logos below 6 mm, which old files hold by mistake.
    bool removeSmallLogos();
    void removeBackgroundAndEmbellishmentPictures();
    void removePicturesOfPackages(const std::set<wxString>& packages);

    // The background
    bool hasBackground() const;
    bool hasLockedBackground() const;
    void setObjectBackground(const OvRect& rect, int index);
    /// Sizes it for a page of the current document; a placeholder is refused.
    void replaceBackground(const OvPageObject& object, int page);
    /// Answers the location of its image, empty without a background.
    wxString removeBackground();
    void fitBackground(const OvRect& rect);

    // Questions
    int countPictures(bool backgrounds, bool aceFlagged, bool embellishments) const;
    int countPlaceholders() const;
    int countPhotoSlots(bool placeholdersOnly) const;
    int countSpannedObjects() const;
    int countMovableUnspannedObjects() const;
    bool hasSpannedObject() const;
    bool hasObjectNeedingLayout() const;
    bool hasSpineText() const;
    bool hasText() const;
    bool hasNonEmptyText() const;
    Ov::PageObjects::SpineText* findSpineText();
    const Ov::PageObjects::SpineText* findSpineText() const;
    /// -1 when there is none.
    int indexOfSpineText() const;
    bool canDeleteAll() const;
    bool isAllSelectable() const;
    bool hasEffectsCapableObject() const;
    bool hasCaptionCapableObject() const;
    bool hasConvertedTextStyle() const;
    bool hasOnlyDefaultPriorities() const;
    /// The first frame there is; without one the default frame type.
    Ov::FrameType getFirstFrameType() const;
    void collectFonts(std::set<wxString>& faces) const;

    // Changes to many objects
    void setNeedsLayout(bool on);
    void enableAutoColourCorrection();
    void disableAutoColourCorrection();
    void applyFrameTypeToAll(const Ov::FrameType& frameType);
    void clearCaptions();
    void resetCaptionsFromSource();
    void clearSpineText();
    void makePackagePicturesEmbellishments();
    void ensurePixelSizes();
    void convertPreVersion12Cover();

    // Order
    void reverseOrder();
    /// Takes the old index for every new place; each must occur once.
    void reorder(const std::vector<int>& oldIndexes);
    /// Keeps the order inside a kind; answers the new index of every old one.
    std::map<int, int> sortByItemKind();
    /// Backgrounds, the selected objects, then the rest; the selection becomes the first indexes.
    void sendSelectionToBack(Indexes& selection);
    /// The selection as it counts in a list without the spanned objects.
    Indexes mapSelectionSkippingSpanned(const Indexes& selection) const;

    // Exchanging, sizing and placing
    void swapObjects(int first, int second);
    /// Puts a copy of the model in the old object's place. With `keepRotation` it takes the old one's tilt
    /// and keeps its own quarter turns.
    void replaceObject(int index, const OvPageObject& model, bool keepRotation);
    void setPrioritiesBySize(const OvRect& pageRect);
    void randomiseSizes(const PageFormat& format);
    void fitObjectInside(const OvRect& rect, int index);
    void fillRectWithObject(const OvRect& rect, int index, bool trim);
    /// Lays both halves of a photo over the spread of the current document: fill covers it, else they fit
    /// inside.
    void placeSpannedPair(int index, int page, bool fill);

    // Splitting
    void splitBySelection(const Indexes& selection, OvPage& selected, OvPage& others) const;
    /// Keeps what lies beyond the edge and moves the rest to the other page, whose own objects go.
    void splitAtRightEdge(OvPage& other, const OvRect& rect, double tolerance);
    void splitAtLeftEdge(OvPage& other, const OvRect& rect, double tolerance);

    /// Joins edges that are no further apart than epsilon.
    void tidy(double epsilon);
    /// The same for objects of several pages, one edge at a time; each sorts the list.
    static void tidyLeftEdges(PageObjectList& objects, double epsilon);
    static void tidyTopEdges(PageObjectList& objects, double epsilon);
    static void tidyRightEdges(PageObjectList& objects, double epsilon);
    static void tidyBottomEdges(PageObjectList& objects, double epsilon);

    // Content that is gone or has changed
    /// For a template: the places know nothing of the photos that have been there.
    void replaceUserPhotosWithPlaceholders();
    /// Pictures and frames that their package no longer holds, except those of packages about to be
    /// downloaded. Photos on an unplugged disk stay. True when anything went.
    bool removeMissingPictures(const std::set<wxString>& downloads);
    bool resetMissingFrames(const std::set<wxString>& downloads = {});
    /// Steps once a picture; answers whether a photo file has changed and adds those placed anew.
    bool collectChangedPhotos(Ov::Progress* progress, std::set<wxString>& changed);

private:
    using Owned = std::vector<std::unique_ptr<OvPageObject>>;

    Owned copyObjects() const;
    void insert(size_t position, std::unique_ptr<OvPageObject> object);
    Owned takeOut(const std::function<bool(const OvPageObject&)>& condition);
    bool removeIf(const std::function<bool(const OvPageObject&)>& condition);
    /// Those that fit come first; both groups keep their order.
    void putFirst(const std::function<bool(const OvPageObject&)>& condition);

    Owned m_objects;
    mutable std::mutex m_mutex;
};

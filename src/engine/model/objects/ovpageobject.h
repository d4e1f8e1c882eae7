#pragma once

#include <wx/string.h>

#include <map>
#include <memory>
#include <set>

#include "engine/model/objects/objecttype.h"
#include "engine/model/objects/priority.h"
#include "engine/model/objects/spanrecord.h"
#include "engine/model/objects/tagtable.h"
#include "engine/model/renderer.h"
#include "engine/text/textstylebase.h"
#include "engine/values/edges.h"
#include "engine/values/frametype.h"
#include "engine/values/ovrect.h"
#include "engine/values/point.h"
#include "engine/values/shapepath.h"
#include "engine/values/textalignment.h"

class OvDoc;

namespace Ov {
class PageImage;
class PdfPage;
class PicFrame;

/// What a page object is told when it is drawn.
struct DrawOptions {
    double zoom = 1;  // device pixels for a millimetre
    Renderer::Clip clip = {};
    int pageIndex = 0;
    int objectIndex = 0;              // its place on the page; for the background layer
    const OvDoc* document = nullptr;  // the one that the page belongs to
    bool selected = false;
    bool showWarnings = false;  // the sign for objects close to the page's edge
    bool showHints = false;     // the signs on pictures, the words on placeholders
};

/// The angle without its turn past the last quarter, or past the next one beyond the rotation threshold.
double snapAngle(double angle);
/// The turn beyond whole quarter turns; above the threshold it counts from the next quarter, as 270 and more.
double quarterTurnResidual(double angle);
}  // namespace Ov

/// What templates and products forbid. The canvas and the commands don't read these flags: they ask the
/// object what it can do. Files hold each flag under its name.
struct PageObjectLocks {
    bool lockSelect = false;
    bool lockCopy = false;
    bool lockDelete = false;
    bool lockMove = false;
    bool lockResize = false;
    bool lockCrop = false;
    bool lockMovingCroppedArea = false;
    bool lockRotate = false;
    bool lockEffects = false;
    bool lockLayers = false;
    bool lockSpanPages = false;
    bool lockSetOrClearBackground = false;
    bool lockAddOrDeleteFrame = false;
    bool lockReplaceMode = false;
    bool neverDeletePlaceholder = false;
    bool lockDeletePlaceholder = false;
    bool lockText = false;
    bool lockFont = false;
};

/// Anything that stands on a page: pictures, texts, placeholders, calendars. Lengths are millimetres, angles
/// degrees, clockwise. Its page owns it, and the page's thread alone changes it; workers get copies, which
/// are cheap: they share the style until one side takes another.
///
/// Every change of geometry, text, style or priority ends with setPlaceholder(false): what the user has
/// touched stands for a template's slot no longer.
class OvPageObject : public PageObjectLocks {
public:
    virtual ~OvPageObject() = default;
    OvPageObject& operator=(const OvPageObject&) = delete;
    virtual std::unique_ptr<OvPageObject> clone() const = 0;

    // ---- Place and size

    /// The rectangle as it shows, unrotated; of a picture the visible part.
    virtual OvRect getRect() const { return m_rect; }
    /// Only moves a picture, whose size stays.
    virtual void setRect(const OvRect& rect) { setStoredRect(rect); }
    /// Of a picture the whole photo's, however little of it shows; otherwise the same as getRect().
    OvRect getStoredRect() const { return m_rect; }
    void setStoredRect(const OvRect& rect);
    /// Of a picture the crop, relative to the stored rectangle; otherwise the size at (0, 0).
    virtual OvRect getLocalRect() const { return {0, 0, m_rect.w, m_rect.h}; }
    virtual void setSize(const OvRect& rect);
    virtual void resetCrop() {}
    /// Gives the object with its frame this rectangle.
    virtual void resizeTo(const OvRect& outer) { setRect(outer); }
    /// Fills the rectangle with the object and its frame.
    virtual void fitToRect(const OvRect& rect);
    /// Of a picture the box of its caption.
    virtual OvRect getBoundingRect() const { return getRect(); }
    virtual void setBoundingRect(const OvRect& rect) { setRect(rect); }

    virtual void scale(double factor);
    virtual void scaleXY(double factorX, double factorY);
    virtual void scaleThenOffset(double factor, double dx, double dy);
    virtual void moveHorizontally(double dx);
    virtual void moveVertically(double dy);

    /// Covers the rectangle, keeping the proportions and the rotation.
    void fillRect(const OvRect& rect);
    /// The largest size that fits in there when turned.
    void fitInside(const OvRect& rect);
    void resizeToRotatedBounds(const OvRect& rect);

    /// The rectangle that a frame of this type needs around another; without the frame's image that other
    /// one.
    OvRect frameRectFor(const Ov::FrameType& frameType, const OvRect& inner) const;
    /// The inverse for the object's own frame; throws a TextException when its image can't be loaded.
    OvRect unframeRect(const OvRect& outer) const;
    OvRect getFramedRect() const { return frameRectFor(getFrameType(), getRect()); }
    /// Where the frame's picture lies; throws a TextException when it can't be loaded.
    OvRect getFramePageRect() const;
    OvRect getRotatedBounds() const;
    /// Adjusted: the framed rectangle as it lies after its quarter turns.
    OvRect getQuarterTurnBounds(bool adjust) const;

    // Outlines, turned as the object is
    virtual ShapePath getOutline() const;
    virtual ShapePath getCropOutline() const { return getOutline(); }
    virtual ShapePath getFrameAreaOutline() const { return getOutline(); }
    virtual ShapePath getFrameOutline() const;
    virtual ShapePath getVisibleOutline() const { return getCropOutline(); }
    /// The box around all that shows, moved by the offset.
    virtual OvRect getBoundsAt(const Ov::Point& offset) const;

    virtual bool containsPoint(double x, double y) const;
    /// The page's point in the unrotated object.
    Ov::Point toLocalPoint(const Ov::Point& point) const;

    // ---- Rotation: a template's quarter turns and the user's. The turn that a photo's file asks for is none
    // of them: pictures hold their photos upright.

    /// Whole degrees, as everything is drawn.
    double getRotation() const;
    double getFineRotation() const { return m_fineRotation; }
    double getQuarterRotation() const { return m_quarterRotation; }
    void setQuarterRotation(double angle);
    void setFineRotation(double angle);
    /// To the quarter turn that the rotation threshold says.
    void snapRotation();
    double getSnappedRotation() const;
    bool isRightAngleRotation() const;

    // ---- Handles

    virtual bool canResizeWithHandle(Ov::Edges handle) const;
    /// For handles of the photo under its crop.
    virtual bool canUsePhotoHandle(Ov::Edges) const { return false; }
    /// Resizes the object. The zoom is in device pixels for a millimetre, like the points; the rectangles are
    /// the stored one and the crop as the drag began. False, and nothing changes, when it would get too
    /// small.
    virtual bool resizeByHandle(double zoom, const OvRect& startRect, const OvRect& startCrop,
                                const Ov::Point& startPoint, const Ov::Point& point, Ov::Edges handle) = 0;
    /// Scales the photo under its crop, which stays.
    virtual bool scalePhotoByHandle(double /*zoom*/, const OvRect& /*startRect*/, const OvRect& /*startCrop*/,
                                    const Ov::Point& /*startPoint*/, const Ov::Point& /*point*/,
                                    Ov::Edges /*handle*/) {
        return false;
    }
    /// The edges that others snap to.
    virtual Ov::Edges getResizeHandleMask() const { return Ov::Edges::none; }
    virtual wxString getScaleCommandName() const;

    // ---- What it is

    virtual bool isText() const { return false; }
    virtual bool isPicture() const { return false; }
    /// A month grid or a diary's week.
    virtual bool isCalendarObject() const { return false; }
    /// Logo, barcode or spine text.
    virtual bool isProductStamp() const { return false; }
    virtual bool isUserPhoto() const { return false; }
    virtual bool isPackageImage() const { return false; }
    /// For sorting a page by kind: 0 backgrounds, 1 pictures, 2 calendars, 3 and 4 product slots, 6 texts,
    /// 7 product stamps.
    virtual int getItemKind() const = 0;
    virtual void setEmbellishmentKind(int) {}
    virtual int getStackRank() const { return 0; }
    virtual bool isRenderable() const { return true; }

    virtual bool isBackground() const { return false; }
    virtual void setBackground(bool) {}
    virtual bool isBackgroundFromPackage() const { return false; }
    virtual void setBackgroundFromPackage(bool) {}

    virtual bool isEmbellishment() const { return m_isEmbellishment; }
    virtual void setEmbellishment(bool on) { m_isEmbellishment = on; }
    /// False for what a template or product fixes.
    virtual bool isMovable() const { return m_isMovable; }
    virtual void setMovable(bool on) { m_isMovable = on; }
    /// Only a free object is movable.
    Ov::ObjectType getObjectType() const { return m_objectType; }
    void setObjectType(Ov::ObjectType type);
    /// Clicks pass through.
    virtual bool isFixed() const { return false; }

    /// Still stands for a template's slot.
    virtual bool isPlaceholder() const { return false; }
    virtual void setPlaceholder(bool) {}
    virtual bool canBePlaceholder() const { return false; }
    /// A photo placeholder that names a file.
    virtual bool placeholderFlag() const { return false; }

    /// 1 for spanned pictures, embellishments and all that isn't a picture; such objects don't count as
    /// photos.
    virtual int getAceFlag() const = 0;
    virtual void setAceFlag(int flag) = 0;

    virtual Priority getPriority() const { return m_priority; }
    virtual void setPriority(Priority priority);

    // ---- What the user may do

    virtual bool canSelect() const;
    virtual bool isSelectable() const { return true; }
    virtual bool canDelete() const { return true; }
    virtual bool canMove() const { return !isBackground(); }
    virtual bool canMoveUnspanned() const { return false; }
    virtual bool isMoveUnlocked() const { return false; }
    virtual bool canMoveFreely() const;
    virtual bool canMoveFreelyUnspanned() const;
    virtual bool canDrag() const { return canMoveFreely(); }
    virtual bool canResizeFreely() const;
    virtual bool canAlign() const { return true; }
    virtual bool canChangeLayer() const { return true; }
    virtual bool canCrop() const { return false; }
    virtual bool isUncropped() const { return true; }
    virtual bool canRotate() const { return false; }
    virtual bool canRotateObjectType3() const { return false; }
    virtual bool canSpan() const { return false; }
    virtual bool canSetAsBackground() const { return false; }
    virtual bool canSetOrClearBackground() const { return false; }
    virtual bool canAddOrDeleteFrame() const { return false; }
    virtual bool canApplyEffects() const { return false; }
    virtual bool canEnhance() const { return false; }
    virtual bool isEffectsLocked() const { return lockEffects; }
    virtual bool canReplace() const { return true; }
    virtual bool canSwapWith(const OvPageObject& other) const = 0;

    void copyLocks(const OvPageObject& other) { PageObjectLocks::operator=(other); }
    /// All but lockFont.
    void swapLocks(OvPageObject& other);

    // ---- Text: of a text object its content, of a picture the caption

    virtual wxString getText() const { return m_text; }
    /// Stores what can be printed: plain signs for typographic ones, nothing beyond Latin-1, unless the
    /// branding allows all of Unicode.
    void setText(const wxString& text);
    virtual void clearText() {}
    /// Back to the name of the photo's file.
    virtual void resetTextFromSource() {}
    /// Shown while there is no text.
    virtual wxString getDefaultText() const { return {}; }
    virtual void setDefaultText(const wxString&) {}
    virtual bool canHaveText() const { return true; }
    virtual bool canEditText() const { return !lockText; }
    virtual bool canEditCaption() const { return false; }
    /// 0: as long as one likes.
    virtual int getMaxTextLength() const { return 0; }
    /// Edited in several lines.
    virtual bool usesDefaultEditorSize() const { return true; }
    /// False for the spine text, which the export draws by itself.
    virtual bool isDrawnInTextPass() const { return true; }

    TextAlignment getTextAlignment() const { return m_textAlignment; }
    void setTextAlignment(TextAlignment alignment);
    /// Never changed in place: copies of the object share it.
    const Ov::TextStyleBase& getTextStyle() const { return *m_textStyle; }
    void setTextStyle(std::shared_ptr<const Ov::TextStyleBase> style);
    /// Renames the faces of an own style; that is a repair and leaves a placeholder one.
    void replaceFaces(const std::map<wxString, wxString>& newNames);
    /// Adds the faces of an own style; those of the document's styles are the document's.
    void collectFonts(std::set<wxString>& faces) const { m_textStyle->collectFonts(faces); }
    /// Of the widest line, wrapped in the bounding rectangle.
    double getTextWidth() const;
    /// Where the lines stand in the box.
    OvRect getTextAnchor(const OvRect& box) const;

    const Ov::TagTable& getTagTable() const { return m_tagTable; }
    void setTag(const wxString& key, const wxString& value) { m_tagTable.setTag(key, value); }
    void removeTag(const wxString& key) { m_tagTable.removeTag(key); }
    void copyTags(const OvPageObject& other) { m_tagTable = other.m_tagTable; }

    // ---- Frame, span, photo

    virtual Ov::FrameType getFrameType() const { return {}; }
    /// Sets the type alone; a removed frame gives its room to the photo.
    virtual void setFrameType(const Ov::FrameType&) {}
    /// Keeps the outer size. `small` loads the frame's smallest picture.
    virtual void applyFrameType(const Ov::FrameType&, bool /*small*/) {}
    virtual bool hasFrame() const { return false; }
    /// None without an image frame; the kinds are those of Ov::PicFrame.
    std::shared_ptr<Ov::PicFrame> getFrameImage(int kind) const;

    virtual const SpanRecord& getSpan() const;
    virtual void setSpan(const SpanRecord&) {}

    virtual bool getAutoColourCorrection() const { return false; }
    virtual void setAutoColourCorrection(bool) {}
    /// Dots for an inch in print; the cached forms don't read the photo again. Negative while unknown.
    virtual double getDpi() const { return 300; }
    virtual double getCachedDpi() const { return 300; }
    virtual double getDpiForRect(const OvRect&) const { return 300; }
    virtual double getCachedDpiForRect(const OvRect&) const { return 300; }
    /// A photo so wide that it wants a whole spread.
    virtual bool checkProductFit() const { return false; }

    // ---- The page's edge. Offsets are the page's margin origin.

    bool isInsideMargins(const OvDoc& document, const OvRect& rect, int page) const;
    bool isOffPage(const OvDoc& document, const OvRect& rect, int page) const;
    /// Neither on the page with room to spare nor over its edge, so that cutting may spoil it.
    virtual bool isCloseToPageEdge(const OvDoc& document, const Ov::Point& offset, int page,
                                   double zoom) const;
    virtual bool checksPageEdge() const { return true; }
    virtual wxString getEdgeWarningTitle() const = 0;
    virtual wxString getEdgeWarningText() const = 0;
    /// Whether an unframed picture reaches less than the distance across the inner edge of a cover.
    virtual bool isNearPageEdge(int /*page*/, const Ov::Point& /*offset*/, double /*distance*/) const {
        return false;
    }
    /// A copy without that overhang.
    virtual std::unique_ptr<OvPageObject> cloneSnappedToPage(int /*page*/, const Ov::Point& /*offset*/,
                                                             double /*distance*/) const {
        return clone();
    }

    // ---- Drawing, on any thread

    /// Comes for all objects before any of them draws the rest.
    virtual void drawBackgroundLayer(Ov::Renderer& renderer, const Ov::DrawOptions& options) const = 0;
    virtual void draw(Ov::Renderer& renderer, const Ov::DrawOptions& options) const = 0;
    /// Draws what belongs into the page's image for print; false when the export was cancelled.
    virtual bool prepareRender(Ov::PageImage&) const { return true; }
    /// Draws what belongs over that image: the text.
    virtual bool drawToPdf(Ov::PdfPage& page, const Ov::Point& offset) const;

    // ---- Files and texts

    virtual void serialize(persist::ArchiveCursor& archive);
    virtual wxString getToolTip() const { return {}; }
    /// For the log.
    virtual wxString dump() const = 0;

    /// The automatic layout still has to place it.
    bool needsLayout = false;

    /// A flag that copies of the object start without.
    class OwnFlag {
    public:
        OwnFlag() = default;
        OwnFlag(const OwnFlag&) {}
        OwnFlag& operator=(bool on) { return m_on = on, *this; }
        operator bool() const { return m_on; }

    private:
        bool m_on = false;
    };
    /// The loaded file named the style the old way.
    OwnFlag hasLegacyTextStyle;

protected:
    OvPageObject();
    OvPageObject(const OvPageObject&) = default;

    /// Moves the sides that the handle names, without regard to the rotation. False, and nothing changes,
    /// when a side would get shorter than the smallest.
    bool resizeBySides(double zoom, const OvRect& startRect, const Ov::Point& startPoint,
                       const Ov::Point& point, Ov::Edges handle, double smallestSide);

    /// Stores another rectangle in place of its own.
    void store(persist::ArchiveCursor& archive, const OvRect& rect) const;
    /// The locks that only pictures and placeholders store.
    void loadPictureLocks(persist::ArchiveCursor& archive);
    void storePictureLocks(persist::ArchiveCursor& archive) const;

    // For subclasses that load a field or set it up without the setter's other effects
    Ov::ObjectType m_objectType = Ov::ObjectType::free;
    double m_quarterRotation = 0;
    double m_fineRotation = 0;

private:
    OvRect m_rect;
    wxString m_text;
    TextAlignment m_textAlignment = TextAlignment::left;
    std::shared_ptr<const Ov::TextStyleBase> m_textStyle;  // never null
    Ov::TagTable m_tagTable;
    Priority m_priority = Priority::Medium;
    bool m_isEmbellishment = false;
    bool m_isMovable = true;
};

#pragma once

#include <wx/datetime.h>

#include <optional>

#include "engine/media/imagereference.h"
#include "engine/model/objects/ovpageobject.h"
#include "engine/values/imageeffects.h"

class PageFormat;
namespace Ov::Media {
enum class Resolution;
}

/// One photo or package image on a page: user photos, backgrounds, embellishments. It is held upright, as
/// people see it, however it lies in its file. The stored rectangle
/// (getStoredRect) is where the whole photo lies and may reach beyond frame and page; the crop is the
/// window of it that shows, relative to that rectangle, and getRect() is that window on the page.
class OvPicture : public OvPageObject {
public:
    OvPicture();
    /// The box is the longer side in millimetres.
    OvPicture(const wxString& location, double box, bool defaultFrame,
              Ov::ObjectType objectType = Ov::ObjectType::free);
    /// As large as suits the format, but no larger than 150 dots for an inch allow.
    OvPicture(const wxString& location, const PageFormat& format,
              Ov::ObjectType objectType = Ov::ObjectType::free);
    OvPicture(const wxString& location, const OvRect& size, bool defaultFrame,
              Ov::ObjectType objectType = Ov::ObjectType::free);
    /// In one of nine places of the target, row by row from 0 top left to 8 bottom right; a bleed pushes it
    /// 3 mm over the edges that it touches.
    OvPicture(const wxString& location, const OvRect& target, int position, double dpi, double scale,
              bool bleed, Ov::ObjectType objectType);
    std::unique_ptr<OvPageObject> clone() const override { return std::make_unique<OvPicture>(*this); }

    // ---- The photo: picturephoto.cpp, pictureturn.cpp

    const ImageReference& getImageReference() const { return *m_imageReference; }
    /// False when the photo couldn't be read; it then has no size.
    bool isSizeKnown() const { return m_sizeKnown; }

    struct PixelSize {
        double width = -1;  // negative: not read yet
        double height = -1;
    };
    /// Reads the size afresh. A photo that can't be read is reported to the user, by the window thread.
    std::optional<PixelSize> readPixelSize(Ov::Media::Resolution resolution) const;
    void ensurePixelSize() const;
    /// Tells the user that the photo can't be read, once until another page is shown. Of a file that is gone
    /// it says nothing: the checks for missing photos ask about that. Any thread.
    void reportUnreadable() const;
    static void forgetUnreadable();
    const PixelSize& getPixelSize() const { return m_pixelSize; }

    /// The longer side becomes the box; false, and nothing changes, when the photo can't be read.
    bool fitToBox(double box, bool defaultFrame);
    /// Shows another photo in the same room. True when the proportions differ so much that it is cropped
    /// anew.
    bool replacePhoto(const wxString& location);
    /// Reads the size again. True when the picture did NOT match it and was refitted.
    bool matchPhotoAspect(bool fullSize);
    /// True when the file has changed; its new time is then remembered.
    bool updateTimestamp();
    const wxDateTime& getTimestamp() const { return m_timestamp; }

    /// The turn that the photo's own orientation tag asks for: 0, 90, 180 or 270. Only files need it:
    /// projects keep size and crop of a photo as it lies in its file.
    static double photoRotationOf(const wxString& location);
    double getPhotoRotation() const { return photoRotationOf(getImageReference().location); }
    /// Older projects don't tell that turn. This asks the photo, and stands the picture upright; for a
    /// missing photo that can be many savings later.
    void applyPhotoRotation();
    /// False until then.
    bool isUpright() const { return m_isUpright; }
    /// For a photo that another program has changed: one that it has turned keeps its place.
    void followPhotoRotation();
    /// Still older ones hold the photo's own turn in the quarter turns, too.
    void upgradeRotationPre18() { m_holdsPhotoRotation = !m_isUpright; }

    double getDpi() const override;
    double getCachedDpi() const override;
    double getDpiForRect(const OvRect& rect) const override;
    double getCachedDpiForRect(const OvRect& rect) const override;
    bool checkProductFit() const override;
    bool isEffectsLocked() const override;
    wxString getToolTip() const override;
    wxString dump() const override;

    bool isCloseToPageEdge(const OvDoc& document, const Ov::Point& offset, int page,
                           double zoom) const override;
    wxString getEdgeWarningTitle() const override;
    wxString getEdgeWarningText() const override;

    void drawBackgroundLayer(Ov::Renderer& renderer, const Ov::DrawOptions& options) const override;
    void draw(Ov::Renderer& renderer, const Ov::DrawOptions& options) const override;
    bool prepareRender(Ov::PageImage& page) const override;
    bool drawToPdf(Ov::PdfPage& page, const Ov::Point& offset) const override;

    // ---- Geometry: picturegeometry.cpp, pictureframes.cpp, picturehandles.cpp

    OvRect getRect() const override;
    void setRect(const OvRect& rect) override;
    OvRect getLocalRect() const override { return m_crop; }
    void setSize(const OvRect& crop) override;
    void resetCrop() override;
    void resizeTo(const OvRect& outer) override;
    void fitToRect(const OvRect& rect) override;
    OvRect getBoundingRect() const override;
    void setBoundingRect(const OvRect& rect) override;
    void scale(double factor) override;
    void scaleXY(double factorX, double factorY) override;

    /// True when the crop reached beyond the photo.
    bool clampCrop();
    /// Scales photo and crop until the visible part has the rectangle's place and its width or its height.
    void scaleToVisibleRect(const OvRect& rect, bool horizontal);
    /// Cuts the crop until the framed picture is no larger than this.
    void trimCropTo(double width, double height);
    void fillRectTrimmed(const OvRect& rect, bool trim);
    /// Takes this room, which is almost as it was, and stays zoomed in as far as it is. The way back gives
    /// the same crop again.
    void reshapeTo(const OvRect& outer);

    ShapePath getCropOutline() const override;
    ShapePath getFrameAreaOutline() const override;
    bool hitsPicture(const Ov::Point& point) const;
    bool hitsFrame(const Ov::Point& point) const;
    bool isNearPageEdge(int page, const Ov::Point& offset, double distance) const override;
    std::unique_ptr<OvPageObject> cloneSnappedToPage(int page, const Ov::Point& offset,
                                                     double distance) const override;

    bool canResizeWithHandle(Ov::Edges handle) const override;
    bool canUsePhotoHandle(Ov::Edges handle) const override;
    bool resizeByHandle(double zoom, const OvRect& startRect, const OvRect& startCrop,
                        const Ov::Point& startPoint, const Ov::Point& point, Ov::Edges handle) override;
    bool scalePhotoByHandle(double zoom, const OvRect& startRect, const OvRect& startCrop,
                            const Ov::Point& startPoint, const Ov::Point& point, Ov::Edges handle) override;
    Ov::Edges getResizeHandleMask() const override;

    Ov::FrameType getFrameType() const override { return m_frameType; }
    void setFrameType(const Ov::FrameType& frameType) override;
    void applyFrameType(const Ov::FrameType& frameType, bool small) override;
    bool hasFrame() const override { return m_frameType.style != Ov::FrameType::none; }
    void applyKeylineFrame(const Ov::FrameType& frameType);
    /// An image frame that follows the crop, so that the photo has handles of its own.
    bool hasKritterFrame() const;

    // ---- State and answers: ovpicture.cpp; files: picturearchive.cpp

    bool isPicture() const override { return true; }
    bool isUserPhoto() const override { return !isEmbellishment() && !isBackground(); }
    bool isPackageImage() const override { return getImageReference().isPackage(); }
    int getItemKind() const override;
    void setEmbellishmentKind(int kind) override { m_embellishmentKind = kind; }
    bool isBackground() const override { return m_isBackground; }
    void setBackground(bool on) override { m_isBackground = on; }
    bool isBackgroundFromPackage() const override { return m_isBackgroundFromPackage; }
    void setBackgroundFromPackage(bool on) override;
    void setEmbellishment(bool on) override;
    bool isPlaceholder() const override { return m_isPlaceholder; }
    void setPlaceholder(bool on) override { m_isPlaceholder = on; }
    bool canBePlaceholder() const override;
    void setCanBePlaceholder(bool on) { m_canBePlaceholder = on; }
    void setSwappable(bool on) { m_isSwappable = on; }
    int getAceFlag() const override { return m_aceFlag; }
    void setAceFlag(int flag) override { m_aceFlag = flag; }
    const SpanRecord& getSpan() const override { return m_span; }
    void setSpan(const SpanRecord& span) override;
    bool getAutoColourCorrection() const override { return m_autoColourCorrection; }
    void setAutoColourCorrection(bool on) override { m_autoColourCorrection = on; }

    bool canCrop() const override;
    bool isUncropped() const override;
    bool canDelete() const override;
    bool canMove() const override;
    bool canMoveUnspanned() const override;
    bool isMoveUnlocked() const override { return !lockMove; }
    bool canAlign() const override;
    bool canChangeLayer() const override;
    bool canRotate() const override;
    bool canRotateObjectType3() const override;
    bool canSpan() const override;
    bool canSetAsBackground() const override;
    bool canSetOrClearBackground() const override;
    bool canAddOrDeleteFrame() const override;
    bool canApplyEffects() const override;
    bool canEnhance() const override;
    bool canReplace() const override;
    bool canSwapWith(const OvPageObject& other) const override;

    bool canEditText() const override;
    bool canHaveText() const override;
    bool canEditCaption() const override { return canEditText(); }
    void clearText() override;
    void resetTextFromSource() override;
    /// Takes style, height and alignment of the current document's captions.
    void applyCaptionStyle();

    void serialize(persist::ArchiveCursor& archive) override;

    ImageEffects imageEffects;

private:
    OvPicture(const wxString& location, Ov::ObjectType objectType);

    /// Where photo and crop lie once the photo's pixels are turned, so that the same shows in the same place.
    struct PhotoPlace {
        OvRect photo;
        OvRect crop;
    };
    PhotoPlace getTurnedPlace(int degrees) const;
    void standUpright();

    bool isSpanned() const { return m_span.direction != SpanRecord::none; }
    void captionFromPreferences();
    /// How long the longer side of a new photo is.
    static double usualSide(const PageFormat& format);
    /// The default frame. One whose package has gone is forgotten: nobody could draw it.
    static Ov::FrameType usualFrame();
    /// Stores photo and crop, unless one of them has no size.
    void place(const OvRect& photo, const OvRect& crop);
    /// Scales the photo until what shows now fills the rectangle, and cuts off the rest around its middle.
    void cover(const OvRect& rect);
    void applyImageFrame(const Ov::FrameType& frameType, bool small);
    /// Whole seconds, as files hold them; -1 for no time and for those out of range.
    static time_t secondsOf(const wxDateTime& time) { return time.IsValid() ? time.GetTicks() : -1; }

    std::shared_ptr<const ImageReference> m_imageReference;  // shared by all copies, never null
    mutable PixelSize m_pixelSize;                           // read when first asked for
    OvRect m_originalRect;  // the size at (0, 0) that the photo had when it was placed or replaced
    OvRect m_crop;
    Ov::FrameType m_frameType;
    double m_captionHeight = 0;
    wxDateTime m_timestamp;  // of the photo's file; invalid when there is none
    SpanRecord m_span;
    int32_t m_aceFlag = 0;
    int32_t m_embellishmentKind = 1;
    bool m_isBackground = false;
    bool m_isBackgroundFromPackage = false;
    bool m_isPlaceholder = false;
    bool m_isSwappable = true;
    bool m_canBePlaceholder = true;
    bool m_autoColourCorrection = false;
    bool m_sizeKnown = true;
    bool m_isUpright = true;
    bool m_holdsPhotoRotation = false;
    int m_photoRotation = 0;  // which has been applied to the photo
};

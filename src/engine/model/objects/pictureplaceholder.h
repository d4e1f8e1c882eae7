#pragma once

#include "engine/model/objects/ovpageobject.h"

class OvPicture;

namespace Ov::PageObjects {

/// The place where a photo belongs: a template's slot, or what a photo leaves when it is taken out.
class PicturePlaceHolder : public OvPageObject {
public:
    PicturePlaceHolder() = default;
    explicit PicturePlaceHolder(const OvRect& rect, ObjectType objectType = ObjectType::free);
    /// Takes the other's place, frame, locks and background flag. Quarter turns go into width and height.
    PicturePlaceHolder(const OvPageObject& other, ObjectType objectType);
    PicturePlaceHolder(const PicturePlaceHolder& other);
    std::unique_ptr<OvPageObject> clone() const override {
        return std::make_unique<PicturePlaceHolder>(*this);
    }

    void resizeTo(const OvRect& outer) override { setRect(unframeRect(outer)); }
    void setBoundingRect(const OvRect&) override {}
    bool canResizeWithHandle(Edges) const override { return isMovable() && !lockResize; }
    bool resizeByHandle(double zoom, const OvRect& startRect, const OvRect& startCrop,
                        const Ov::Point& startPoint, const Ov::Point& point, Edges handle) override;
    Edges getResizeHandleMask() const override;
    wxString getScaleCommandName() const override;

    int getItemKind() const override;
    bool isPlaceholder() const override { return true; }
    bool placeholderFlag() const override { return !fileName.empty(); }
    bool isBackground() const override { return m_isBackground; }
    void setBackground(bool on) override { m_isBackground = on; }
    int getAceFlag() const override { return 0; }
    void setAceFlag(int) override {}

    bool canDelete() const override { return isMovable() && !lockDelete && !neverDeletePlaceholder; }
    bool canMove() const override { return isMovable() && !lockMove; }
    bool canAlign() const override { return isMovable() && !lockMove; }
    bool canMoveUnspanned() const override { return isMovable(); }
    bool canChangeLayer() const override { return isMovable() && !lockLayers; }
    bool canSetAsBackground() const override { return !m_isBackground && isMovable() && !isEmbellishment(); }
    bool canSetOrClearBackground() const override { return isMovable(); }
    bool canSwapWith(const OvPageObject& other) const override;
    bool canHaveText() const override { return false; }
    bool canEditText() const override { return false; }
    wxString getText() const override { return {}; }

    Ov::FrameType getFrameType() const override { return m_frameType; }
    void setFrameType(const Ov::FrameType& frameType) override { m_frameType = frameType; }
    void applyFrameType(const Ov::FrameType& frameType, bool) override { m_frameType = frameType; }
    bool hasFrame() const override { return m_frameType.style != Ov::FrameType::none; }

    wxString getEdgeWarningTitle() const override;
    wxString getEdgeWarningText() const override;
    void drawBackgroundLayer(Ov::Renderer& renderer, const Ov::DrawOptions& options) const override;
    void draw(Ov::Renderer& renderer, const Ov::DrawOptions& options) const override;
    void serialize(persist::ArchiveCursor& archive) override;
    wxString dump() const override;

    // ---- The photo that was here, with all that the user has done with it

    void keepPhoto(const OvPicture& photo);
    void forgetPhoto() { m_photo.reset(); }
    /// Null if there was none.
    const OvPicture* getPhoto() const { return m_photo.get(); }
    /// For the same missing photo.
    void waitLike(const PicturePlaceHolder& other);
    /// By its name: it may come back from another folder.
    bool isPlaceOf(const OvPicture& photo) const;
    /// What a new photo becomes here: the one that was here what it was, and any other gets the words.
    std::unique_ptr<OvPicture> takeIn(const OvPicture& photo) const;
    /// To a photo without words of its own, unless they went with another one that the user has removed.
    bool giveWordsTo(OvPicture& photo) const;

    wxString fileName;  // of a photo that is missing; shown instead of the word "Photo"

private:
    void drawArea(Ov::Renderer& renderer, const Ov::DrawOptions& options) const;
    void drawFramedBackground(Ov::Renderer& renderer, const Ov::DrawOptions& options) const;
    void drawHints(Ov::Renderer& renderer, const Ov::DrawOptions& options) const;

    Ov::FrameType m_frameType;
    bool m_isBackground = false;
    std::shared_ptr<const OvPicture> m_photo;
};

}  // namespace Ov::PageObjects

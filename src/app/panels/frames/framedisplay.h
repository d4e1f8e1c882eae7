#pragma once

#include "app/panels/panelgrid.h"
#include "engine/media/store.h"

namespace Ov {

class EditedSpread;

/// The photo that is selected on the page in every frame on offer, after "No frame" and the keyline.
class FrameDisplay : public PanelGrid {
public:
    FrameDisplay(wxWindow* parent, wxGauge* gauge, EditedSpread& spread, const FrameType& keyline);
    void onSwitch() override;

    /// With `reset` the grid begins empty and at its top.
    void refreshForSelection(const Media::Store::Items& frames, bool reset);
    /// Draws its cell again when it is another one.
    void setKeyline(const FrameType& keyline);

    /// Null without a selection, and while that cell has not been drawn.
    const FrameWorkItem* getSelectedFrameItem() const { return getFrameItem(getFirstSelected()); }
    bool isKeylineSelected() const;

    void applyToSelectedPhotos();
    void applyToAllPhotosInLayout();
    void applyToAllPhotosInBook();

private:
    const FrameWorkItem* getFrameItem(int index) const;
    std::unique_ptr<WorkItem> makeItem(const GridCell& cell, const FrameType& frame) const;

    void fill() override;
    void onDoubleClick() override;
    void startDrag() override;
    void drawCellCaption(wxDC& dc, int index, const wxPoint& cell) override;
    void drawUsedIndicator(wxDC& dc, int index, const wxPoint& cell) override;

    EditedSpread& m_spread;
    Media::Store::Items m_frames;
    FrameType m_keyline;
    wxFont m_captionFont;
    wxColour m_captionColour;
};

}  // namespace Ov

#pragma once

#include "engine/dibrenderer/workitembitmaprenderer.h"
#include "engine/media/item.h"
#include "engine/model/product/barcodespec.h"
#include "engine/templates/doc.h"
#include "engine/values/frametype.h"

class OvPicture;

namespace Ov {

// The work that draws the cells of the left panel's grids. It is made on the window thread, with all that it
// needs to know of the project.

/// Where the picture goes. The cells of one fill share one description of the book.
struct GridCell {
    std::intptr_t generation;
    int index;
    wxSize size;
    std::shared_ptr<OvDoc> book;
    int scale = 1;  ///< of the screen: the picture has so many pixels for each that the size counts
};

/// What can't be drawn is logged and leaves its cell empty: the grid hears of every cell.
class CellWorkItem : public WorkItemBitmapRenderer {
protected:
    /// The rectangle, at (0, 0), is what the picture shows of the page.
    CellWorkItem(const GridCell& cell, const OvRect& shown, const OvColour& paper);
    virtual OvPage makePage() const = 0;
    wxSize getCellSize() const { return wxSize(getWidth(), getHeight()) / m_scale; }

private:
    void work(wxEvtHandler* owner) final;

    const OvColour m_paper;
};

/// A photo in a frame; without one the sample photo.
class FrameWorkItem : public CellWorkItem {
public:
    FrameWorkItem(const GridCell& cell, const OvPicture* picture, const FrameType& frame);

    std::unique_ptr<WorkItem> clone() const override { return std::make_unique<FrameWorkItem>(*this); }
    bool isSameJob(const WorkItem* other) const override;
    wxString getName() const override;
    bool isBefore(const WorkItemBitmap& other) const override;

    const FrameType& getFrameType() const { return m_frame; }
    const wxString& getCaption() const { return m_caption; }

private:
    OvPage makePage() const override;

    const FrameType m_frame;
    const wxString m_caption;
    const std::shared_ptr<const OvPicture> m_picture;
};

/// An item of an embellishment pack.
class MediaItemWorkItem : public CellWorkItem {
public:
    MediaItemWorkItem(const GridCell& cell, std::shared_ptr<const Media::Item> item);

    std::unique_ptr<WorkItem> clone() const override { return std::make_unique<MediaItemWorkItem>(*this); }
    bool isSameJob(const WorkItem* other) const override;
    wxString getName() const override;
    bool isBefore(const WorkItemBitmap& other) const override;

private:
    OvPage makePage() const override;

    const std::shared_ptr<const Media::Item> m_item;
};

/// A page as it would look in a template.
class TemplateWorkItem : public CellWorkItem {
public:
    /// Copies of the page that has this area and, of a cover in two halves, of the other one. The ground is
    /// what its words lie on beside photos.
    TemplateWorkItem(const GridCell& cell, std::shared_ptr<const OvPage> page,
                     std::shared_ptr<const OvPage> otherHalf, const PageArea& area, const OvColour& paper,
                     const OvColour& ground, const BarcodeSpecList& barcodes,
                     std::shared_ptr<const Template::Doc> layout, bool mirror);

    OvPage makePage() const override;

    std::unique_ptr<WorkItem> clone() const override { return std::make_unique<TemplateWorkItem>(*this); }
    bool isSameJob(const WorkItem* other) const override { return other == this; }
    wxString getName() const override;
    bool isBefore(const WorkItemBitmap& other) const override { return cell < other.cell; }

private:
    const std::shared_ptr<const OvPage> m_page;
    const std::shared_ptr<const OvPage> m_otherHalf;
    const PageArea m_area;
    const OvColour m_ground;
    const BarcodeSpecList m_barcodes;
    const std::shared_ptr<const Template::Doc> m_template;
    const bool m_mirror;
};

}  // namespace Ov

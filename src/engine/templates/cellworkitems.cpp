/*
 * Draws the cells of the grids as small pages. Each kind of cell builds its own page in makePage,
 * and the shared base hands that page to the renderer in work. The constructors take what drawing
 * needs as copies or as shared pointers to const, so the work doesn't reach back to its caller for
 * them. The isBefore methods give the order of the cells, and isSameJob tells whether two items
 * would draw the same thing.
 */
#include "engine/templates/cellworkitems.h"

#include <wx/log.h>

#include "engine/core/exceptiontext.h"
#include "engine/media/store.h"
#include "engine/model/document/captionroom.h"
#include "engine/model/document/storepage.h"
#include "engine/model/objects/ovpicture.h"
#include "engine/settings/appsettings.h"
#include "engine/settings/translate.h"
#include "engine/templates/freewords.h"
#include "engine/templates/itempictures.h"

namespace Ov {

namespace {

constexpr int withoutMargins = -2;  // the page index whose objects count from the picture's corner
constexpr double fewLines = 20;     // millimetres
constexpr OvColour white(255, 255, 255);

OvRect rectOf(const wxSize& size) {
    return OvRect(0, 0, size.x, size.y);
}

wxString captionOf(const FrameType& frame) {
    if (frame.style != FrameType::image)
        return translate(frame.style == FrameType::none ? "No frame" : "Keyline");
    // An image frame that the store doesn't know gets an empty caption instead of failing.
    const auto item = Media::Store::instance().getFrameItem(frame.path);
    return item ? item->info().name : wxString();
}

int sortOrderOf(const FrameType& frame) {
    const auto item = Media::Store::instance().getFrameItem(frame.path);
    return item ? item->info().sortOrder : 0;
}

/// A white line wouldn't show on white.
OvColour paperFor(const FrameType& frame) {
    return frame.style == FrameType::keyline && frame.colour == white ? OvColour(214, 214, 214) : white;
}

}  // namespace

// The bitmap grows with the scale, the page doesn't: a cell of 120 by 90 at scale 2 gets 240 by
// 180 pixels. getCellSize divides by the scale again, so makePage lays out in 120 by 90 on such a
// screen too.
CellWorkItem::CellWorkItem(const GridCell& cell, const OvRect& shown, const OvColour& paper)
    : WorkItemBitmapRenderer(cell.generation, cell.size.x * cell.scale, cell.size.y * cell.scale, shown,
                             false, cell.index, cell.book),
      m_paper(paper) {
    m_scale = cell.scale;
}

void CellWorkItem::work(wxEvtHandler*) {
    try {
        render(makePage(), withoutMargins, false, m_paper);
    } catch (const std::exception& error) {
        // The error ends here, so one bad picture or template costs no more than its own cell.
        wxLogError("%s: %s", getName(), textOf(error));
    }
}

// The picture is copied, so later changes to the caller's don't reach the work; clones of the item
// share that copy. The caption is looked up here too, not while drawing.
FrameWorkItem::FrameWorkItem(const GridCell& cell, const OvPicture* picture, const FrameType& frame)
    : CellWorkItem(cell, rectOf(cell.size), paperFor(frame)),
      m_frame(frame),
      m_caption(captionOf(frame)),
      m_picture(picture ? std::make_shared<const OvPicture>(*picture) : nullptr) {}

OvPage FrameWorkItem::makePage() const {
    const auto [width, height] = getCellSize();
    OvPicture picture = m_picture
                            ? *m_picture
                            : OvPicture(AppSettings::getInstance().getStartTabDummyImagePath(), width, false);
    if (!m_picture) picture.setAutoColourCorrection(false);
    picture.setText({});
    picture.applyFrameType(m_frame, true);
    // A twentieth stays free on each side: in a cell 200 wide the picture may reach from 10 to
    // 190.
    picture.fitInside({0.05 * width, 0.05 * height, 0.9 * width, 0.9 * height});
    OvPage page;
    page.addObject(picture);
    return page;
}

bool FrameWorkItem::isSameJob(const WorkItem* other) const {
    // Work of another kind makes the cast null, and so is never the same job.
    const auto* item = dynamic_cast<const FrameWorkItem*>(other);
    return item && item->m_frame.style == m_frame.style && item->m_frame.path == m_frame.path;
}

wxString FrameWorkItem::getName() const {
    const wxString frame = m_frame.style == FrameType::image     ? m_frame.path
                           : m_frame.style == FrameType::keyline ? wxString("keyline")
                                                                 : wxString("none");
    return wxString::Format("FrameWorkItem %s gen %d replace %d", frame, int(getTag()), cell);
}

// No frame comes first, then the keyline, then the image frames by falling sort order, so 30
// stands before 20. A frame that the store doesn't know counts as 0. The cast is unchecked:
// compare only with other items of this class.
bool FrameWorkItem::isBefore(const WorkItemBitmap& other) const {
    const FrameType& frame = static_cast<const FrameWorkItem&>(other).m_frame;
    if (m_frame.style != FrameType::image)
        return m_frame.style == FrameType::none || frame.style == FrameType::image;
    return frame.style == FrameType::image && sortOrderOf(frame) < sortOrderOf(m_frame);
}

MediaItemWorkItem::MediaItemWorkItem(const GridCell& cell, std::shared_ptr<const Media::Item> item)
    : CellWorkItem(cell, rectOf(cell.size), OvColour(245, 245, 245)), m_item(std::move(item)) {}

OvPage MediaItemWorkItem::makePage() const {
    return Media::makeCanvasObject(*m_item, rectOf(getCellSize()));
}

bool MediaItemWorkItem::isSameJob(const WorkItem* other) const {
    const auto* item = dynamic_cast<const MediaItemWorkItem*>(other);
    // The same item means the same object in memory; equal content isn't enough.
    return item && item->m_item == m_item;
}

wxString MediaItemWorkItem::getName() const {
    return wxString::Format("MediaItemWorkItem %p %p %s", this, m_item.get(), m_item->reference().location);
}

// Higher sort orders come first, and of two equal ones neither is before the other. As above, the
// other item must be of this class.
bool MediaItemWorkItem::isBefore(const WorkItemBitmap& other) const {
    return static_cast<const MediaItemWorkItem&>(other).m_item->info().sortOrder < m_item->info().sortOrder;
}

TemplateWorkItem::TemplateWorkItem(const GridCell& cell, std::shared_ptr<const OvPage> page,
                                   std::shared_ptr<const OvPage> otherHalf, const PageArea& area,
                                   const OvColour& paper, const OvColour& ground,
                                   const BarcodeSpecList& barcodes,
                                   std::shared_ptr<const Template::Doc> layout, bool mirror)
    : CellWorkItem(cell, {0, 0, area.page.w, area.page.h}, paper),
      m_page(std::move(page)),
      m_otherHalf(std::move(otherHalf)),
      m_area(area),
      m_ground(ground),
      m_barcodes(barcodes),
      m_template(std::move(layout)),
      m_mirror(mirror) {}

OvPage TemplateWorkItem::makePage() const {
    // The template is shared and const, so mirroring and applying work on a copy.
    Template::Doc layout = *m_template;
    if (m_mirror) layout.mirror();
    // Asked before the layout is applied: a template with texts of its own replaces those of the
    // page, and keepWordsFree has to know the same answer.
    const bool replacesText = layout.page.hasText();
    OvPage result = layout.applyToPage(*m_page, m_area, replacesText, *m_otherHalf);
    keepWordsFree(result, *m_page, layout, m_area.safe, replacesText, m_ground, m_barcodes);
    bringCaptionsInside(result, m_area.safe);
    result = joinHalves(result, *m_otherHalf);
    for (OvPageObject& object : result.objects()) {
        OvRect rect = object.getRect();
        // The renderer shows a rectangle at (0, 0), so everything moves by the page's corner: with
        // the page at x = 200, an object at 210 goes to 10. This comes last because the steps
        // above work with m_area, which isn't moved.
        rect.x -= m_area.page.x;
        rect.y -= m_area.page.y;
        // Thumbnails leave out empty texts, but here a few lines show where the template has room for them.
        if (object.isText() && object.getText().empty()) {
            object.setText(object.getDefaultText());
            // A place for text 60 high shrinks to 20, one of 12 stays as it is.
            rect.h = std::min(rect.h, fewLines);
        }
        object.setRect(rect);
    }
    return result;
}

wxString TemplateWorkItem::getName() const {
    return wxString::Format("TemplateWorkItem gen %d", int(getTag()));
}

}  // namespace Ov

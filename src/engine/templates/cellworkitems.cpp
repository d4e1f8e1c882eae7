#include "engine/templates/cellworkitems.h"

#include <wx/log.h>

#include "engine/media/store.h"
#include "engine/model/document/currentdocument.h"
#include "engine/model/objects/ovpicture.h"
#include "engine/settings/appsettings.h"
#include "engine/settings/partnertextvariables.h"
#include "engine/templates/itempictures.h"

namespace Ov {

namespace {

constexpr int withoutMargins = -2;  // the page index whose objects count from the picture's corner
constexpr OvColour white(255, 255, 255);

OvRect rectOf(const wxSize& size) {
    return OvRect(0, 0, size.x, size.y);
}

wxString captionOf(const FrameType& frame) {
    if (frame.style != FrameType::image)
        return PartnerTextVariables::translate(frame.style == FrameType::none ? "No frame" : "Keyline");
    const auto item = Media::Store::instance().getFrameItem(frame.path);
    return item ? item->info().name : wxString();
}

int sortOrderOf(const FrameType& frame) {
    const auto item = Media::Store::instance().getFrameItem(frame.path);
    return item ? item->info().sortOrder : 0;
}

}  // namespace

FrameWorkItem::FrameWorkItem(const GridCell& cell, const OvPicture* picture, const FrameType& frame)
    : WorkItemBitmapRenderer(cell.generation, cell.size.x, cell.size.y, rectOf(cell.size), false, cell.index,
                             cell.book),
      m_frame(frame),
      m_caption(captionOf(frame)),
      m_picture(picture ? std::make_shared<const OvPicture>(*picture) : nullptr) {}

int FrameWorkItem::run(wxEvtHandler*) {
    const WorkingDocument working(getBook());
    OvPicture picture =
        m_picture ? *m_picture
                  : OvPicture(AppSettings::getInstance().getStartTabDummyImagePath(), getWidth(), false, 0);
    if (!m_picture) picture.setAutoColourCorrection(false);
    picture.setText({});
    OvPage page;
    try {
        picture.applyFrameType(m_frame, true);
        picture.fitInside({0.05 * getWidth(), 0.05 * getHeight(), 0.9 * getWidth(), 0.9 * getHeight()});
        page.addObject(picture);
    } catch (const wxString& error) {  // a frame that can't be loaded leaves its cell empty
        wxLogError("%s: %s", m_frame.path, error);
    }
    const bool isWhiteLine = m_frame.style == FrameType::keyline && m_frame.colour == white;
    render(page, withoutMargins, false, isWhiteLine ? OvColour(214, 214, 214) : white);
    return RunDone;
}

bool FrameWorkItem::isSameJob(const WorkItem* other) const {
    const auto* item = dynamic_cast<const FrameWorkItem*>(other);
    return item && item->m_frame.style == m_frame.style && item->m_frame.path == m_frame.path;
}

wxString FrameWorkItem::getName() const {
    const wxString frame = m_frame.style == FrameType::image     ? m_frame.path
                           : m_frame.style == FrameType::keyline ? wxString("keyline")
                                                                 : wxString("none");
    return wxString::Format("FrameWorkItem %s gen %d replace %d", frame, int(getTag()), cell);
}

bool FrameWorkItem::isBefore(const WorkItemBitmap& other) const {
    const FrameType& frame = static_cast<const FrameWorkItem&>(other).m_frame;
    if (m_frame.style != FrameType::image)
        return m_frame.style == FrameType::none || frame.style == FrameType::image;
    return frame.style == FrameType::image && sortOrderOf(frame) < sortOrderOf(m_frame);
}

MediaItemWorkItem::MediaItemWorkItem(const GridCell& cell, std::shared_ptr<const Media::Item> item)
    : WorkItemBitmapRenderer(cell.generation, cell.size.x, cell.size.y, rectOf(cell.size), false, cell.index,
                             cell.book),
      m_item(std::move(item)) {}

int MediaItemWorkItem::run(wxEvtHandler*) {
    const WorkingDocument working(getBook());
    render(Media::makeCanvasObject(*m_item, rectOf({getWidth(), getHeight()})), withoutMargins, false,
           OvColour(245, 245, 245));
    return RunDone;
}

bool MediaItemWorkItem::isSameJob(const WorkItem* other) const {
    const auto* item = dynamic_cast<const MediaItemWorkItem*>(other);
    return item && item->m_item == m_item;
}

wxString MediaItemWorkItem::getName() const {
    return wxString::Format("MediaItemWorkItem %p %p %s", this, m_item.get(), m_item->reference().location);
}

bool MediaItemWorkItem::isBefore(const WorkItemBitmap& other) const {
    return static_cast<const MediaItemWorkItem&>(other).m_item->info().sortOrder < m_item->info().sortOrder;
}

TemplateWorkItem::TemplateWorkItem(const GridCell& cell, std::shared_ptr<const OvPage> page,
                                   const Template::PageArea& area,
                                   std::shared_ptr<const Template::Doc> layout, bool mirror)
    : WorkItemBitmapRenderer(cell.generation, cell.size.x, cell.size.y, {0, 0, area.page.w, area.page.h},
                             false, cell.index, cell.book),
      m_page(std::move(page)),
      m_area(area),
      m_template(std::move(layout)),
      m_mirror(mirror) {}

int TemplateWorkItem::run(wxEvtHandler*) {
    const WorkingDocument working(getBook());
    Template::Doc layout = *m_template;
    if (m_mirror) layout.mirror();
    OvPage result = layout.applyToPage(*m_page, m_area, layout.page.hasText());
    for (OvPageObject& object : result.objects()) {
        OvRect rect = object.getRect();
        rect.x -= m_area.page.x;
        rect.y -= m_area.page.y;
        object.setRect(rect);
        // Thumbnails leave out empty texts, but here they are part of what is on offer.
        if (object.isText() && object.getText().empty()) object.setText(object.getDefaultText());
    }
    render(result, withoutMargins, false, white);
    return RunDone;
}

wxString TemplateWorkItem::getName() const {
    return wxString::Format("TemplateWorkItem gen %d", int(getTag()));
}

}  // namespace Ov

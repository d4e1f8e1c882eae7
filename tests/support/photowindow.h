/*
 * Asks a picture source for an image of each picture in one pass, at show() and again at each work
 * item event. After a pass, images has one entry for each picture, in the same order. The window
 * is in the event handler registry from its constructor to its destructor, which takes it out
 * before the members are gone.
 */
#pragma once

#include <memory>
#include <vector>

#include "engine/dibrenderer/caches/canvasimagecache.h"
#include "engine/model/objects/ovpicture.h"
#include "engine/work/eventhandlerregistry.h"
#include "engine/work/workitemevent.h"

namespace Ov {

/// Paints pictures, and again whenever the canvas image cache has news, as a canvas does.
class PhotoWindow : public wxEvtHandler {
public:
    PhotoWindow() {
        EventHandlerRegistry::getInstance().add(this);
        Bind(EVT_WORK_ITEM, [this](WorkItemEvent&) { paint(); });
    }
    ~PhotoWindow() override { EventHandlerRegistry::getInstance().remove(this); }

    void show(std::vector<OvPicture> pictures) {
        m_pictures.swap(pictures);
        paint();
    }
    void paint() {
        images.clear();
        source->beginPass();
        for (const OvPicture& picture : m_pictures) images.push_back(source->getImage(picture, true));
        source->endPass();
    }

    std::vector<std::shared_ptr<const Image>> images;
    const std::shared_ptr<PictureSource> source = CanvasImageCache::instance().makeSource(this);

private:
    std::vector<OvPicture> m_pictures;
};

}  // namespace Ov

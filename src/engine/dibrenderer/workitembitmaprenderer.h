#pragma once

#include "engine/dibrenderer/workitembitmap.h"
#include "engine/values/ovrect.h"

class OvColour;
class OvPage;

namespace Ov {

/// Work that draws a page into the picture of a cell, with a renderer that each worker thread keeps. It takes
/// what drawing needs to know of the document when it is made, so the user can go on editing.
class WorkItemBitmapRenderer : public WorkItemBitmap {
public:
    /// Window thread. The rectangle, in millimetres, is the part of the page that fills the picture. The flag
    /// stands for whole pages: their photos stay cached until the next one, and a page mask is drawn.
    WorkItemBitmapRenderer(std::intptr_t tag, int width, int height, const OvRect& pageRect,
                           bool managePictureCache, int cell, std::shared_ptr<OvDoc> book = describeBook());

    /// The current document without what is on its pages: measures, styles and colours. Items that are made
    /// together share one.
    static std::shared_ptr<OvDoc> describeBook();

    /// Once the work is done: a photo of the whole page couldn't be read.
    bool lacksPhotos() const { return m_lacksPhotos; }

    int run(wxEvtHandler* owner) final;

protected:
    WorkItemBitmapRenderer(const WorkItemBitmapRenderer&) = default;

    /// What the worker does, with the item's book as its current document. Without one it isn't called.
    virtual void work(wxEvtHandler* owner) = 0;
    OvDoc& getBook() const { return *m_book; }
    /// For `work`: draws the page into the picture.
    void render(const OvPage& page, int pageIndex, bool checkVisibility, const OvColour& background);

private:
    const bool m_managePictureCache;
    bool m_lacksPhotos = false;
    const OvRect m_pageRect;
    const std::shared_ptr<OvDoc> m_book;
};

}  // namespace Ov

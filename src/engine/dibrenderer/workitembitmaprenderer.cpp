/*
 * Draws a page on a worker thread into the item's image, from a description of the document
 * instead of the document itself. The description is made beforehand and handed to the
 * constructor, then `run` makes it the current document while the derived class works. That class
 * calls `render`, which borrows the thread's renderer and copies the result out.
 */
#include "engine/dibrenderer/workitembitmaprenderer.h"

#include "engine/dibrenderer/caches/picturecache.h"
#include "engine/dibrenderer/pagethumbrenderer.h"
#include "engine/model/doctypes/base.h"
#include "engine/model/document/currentdocument.h"
#include "engine/model/document/ovdoc.h"

namespace Ov {

WorkItemBitmapRenderer::WorkItemBitmapRenderer(std::intptr_t tag, int width, int height,
                                               const OvRect& pageRect, bool managePictureCache, int cell,
                                               std::shared_ptr<OvDoc> book)
    : WorkItemBitmap(tag, width, height, cell),
      m_managePictureCache(managePictureCache),
      m_pageRect(pageRect),
      m_book(std::move(book)) {}

std::shared_ptr<OvDoc> WorkItemBitmapRenderer::describeBook() {
    const auto document = currentDocument();
    if (!document) return nullptr;
    auto copy = std::make_shared<OvDoc>(document->getDocType().clone());
    copy->getStyleSheet() = document->getStyleSheet();
    copy->coverColour = document->coverColour;
    // Page 0 counts as well, so 24 pages need 25 empty ones for the indexes to match the
    // document's.
    for (int page = 0; page <= document->getNrPages(); ++page) copy->appendEmptyPage();
    return copy;
}

int WorkItemBitmapRenderer::run(wxEvtHandler* owner) {
    if (!m_book) return RunDone;
    // Holds until the end of this function, so `work` runs entirely with the book as current
    // document.
    const WorkingDocument working(*m_book);
    work(owner);
    return RunDone;
}

void WorkItemBitmapRenderer::render(const OvPage& page, int pageIndex, bool checkVisibility,
                                    const OvColour& background) {
    // Made once per thread, with the size of the first item that runs there. Whatever differs
    // between items, such as origin, mask and size, has to be set again on every call, or the
    // previous item's values would remain.
    thread_local PageThumbRenderer renderer(getWidth(), getHeight(), PictureCache::instance().makeSource());

    // The halves of a cover show parts of one page.
    double origin = 0;
    if (checkVisibility && pageIndex == -1) origin = m_book->getPageRect(-1).w;
    if (checkVisibility && pageIndex == 0) origin = m_book->getSpineWidth(0);
    renderer.setOriginX(origin);
    renderer.drawPageMask = m_managePictureCache;
    if (m_managePictureCache) renderer.beginPass();
    renderer.resize(getWidth(), getHeight());
    renderer.renderPage(*m_book, page, m_pageRect, pageIndex, checkVisibility, background);
    // Copied out at once, because the next item on this thread draws into the same buffer.
    renderer.getBuffer().copyToImage(m_image);
    if (m_managePictureCache) renderer.endPass();
    m_lacksPhotos = renderer.lacksPhotos();
}

}  // namespace Ov

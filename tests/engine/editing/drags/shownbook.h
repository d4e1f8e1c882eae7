#pragma once

#include <wx/log.h>

#include <deque>

#include "engine/dibrenderer/canvasdibrenderer.h"
#include "engine/dibrenderer/pagepainting.h"
#include "engine/editing/drags/hittest.h"
#include "engine/editing/editedbook.h"

/// The book on a screen without a window: two pixels for a millimetre, the first page at (50, 50).
class ShownBook : public EditedBook {
public:
    static constexpr double zoom = 2;

    explicit ShownBook(int page = 2, bool facing = true, std::shared_ptr<OvDoc> book = makeBook(6))
        : EditedBook(std::move(book), page, facing) {
        Ov::Point corner{50, 50};
        for (const int shown : spread.getShownPages()) {
            const Ov::PageGeometry size(document, shown);
            auto& renderer = m_renderers.emplace_back(nullptr, int(std::ceil(size.width * zoom)),
                                                      int(size.height * zoom), document, shown, nullptr);
            renderer.setOriginX(Ov::getOriginOfShownPage(document, shown));
            pages.emplace_back(renderer, corner);
            corner.x += renderer.getWidth();
        }
    }

    /// Of a point on the first page shown, and so many pixels from it.
    Ov::Point pixel(double x, double y, double right = 0, double down = 0) const {
        Ov::Point at = pages.front().toPixel({x, y});
        at.offset(right, down);
        return at;
    }
    Ov::Hit hit(const Ov::Point& at, const Ov::HitOptions& options = {}) const {
        return Ov::hitTest(spread, pages, at, options);
    }

    Ov::PageViews pages;

private:
    const wxLogNull m_quiet;  // the photos exist in name only
    std::deque<Ov::CanvasDibRenderer> m_renderers;
};

/// A photo of 100 by 80 mm at (40, 30), of which 60 by 40 show at (60, 50).
inline OvPicture makeCroppedPhoto(const wxString& name = "a") {
    OvPicture photo = makePhoto(name, {40, 30, 100, 80});
    photo.setSize({20, 20, 60, 40});
    return photo;
}

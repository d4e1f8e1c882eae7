/*
 * Paints a page once in full and then many times with the buffer limited to two random rectangles.
 * Inside them each pixel must equal that of the full painting, and outside them the colour from
 * before must remain. Both runs go through the same lambda, at a buffer scale of 1 and of 2.
 */
#include "engine/dibrenderer/pagepainting.h"

#include <gtest/gtest.h>
#include <wx/log.h>

#include <random>

#include "engine/dibrenderer/canvasdibrenderer.h"
#include "engine/model/document/currentdocument.h"
#include "engine/model/testbook.h"
#include "support/photos.h"

namespace Ov {
namespace {

/// With grain, so that a shift by part of a pixel shows.
class GrainyPhotos : public PictureSource {
public:
    std::shared_ptr<const Image> getImage(const OvPicture&, bool) override { return m_image; }

private:
    const std::shared_ptr<const Image> m_image = std::make_shared<Image>(photos::draw(300, 200));
};

TEST(PagePainting, APartGetsTheVeryPixelsOfTheWholeAndTheRestStays) {
    const wxLogNull quiet;
    const auto book = makeBook(4);
    const WorkingDocument working(*book);
    OvPage& page = book->getPage(2);
    // Larger than the page on all sides, so that no bare paper is left in the full painting.
    page.addObject(makePhoto("a", {-20, -20, 330, 250}));
    for (const double turn : {0, 17, 90, 200}) {
        // Fractional sizes and turned edges fall between pixels, and the opacity below lets lower
        // photos shine through, so a part painted twice or rounded differently would show.
        OvPicture photo = makePhoto("b", {10 + turn, 20 + turn / 2, 91.3, 60.7});
        photo.setFineRotation(turn);
        photo.setFrameType(FrameType(OvColour(200, 0, 0), 2));
        photo.imageEffects.opacity = 150;
        page.addObject(photo);
    }

    // Without a seed the generator gives the same sequence in each run, so a failure can be
    // repeated.
    std::mt19937 dice;
    for (const int scale : {1, 2}) {
        CanvasDibRenderer renderer(nullptr, 292, 210, *book, 2, std::make_shared<GrainyPhotos>());
        DibOffscreenBuffer& buffer = renderer.getBuffer();
        buffer.setScale(scale);
        const auto paint = [&](const std::vector<wxRect>& parts) {
            // The marker colour has to cover the whole buffer, so clearing comes before the limit
            // is set. The limit is lifted again before the pixels are copied out.
            buffer.clear({1, 2, 3});
            buffer.limitTo(parts);
            paintPaper(renderer, *book, {0, 0, 292, 210});
            paintPageContent(renderer, *book, {{.zoom = renderer.getZoom()}});
            buffer.limitTo({});
            Image dots(292 * scale, 210 * scale);
            buffer.copyToImage(dots);
            return dots;
        };
        const Image whole = paint({});
        for (int round = 0; round < 20; ++round) {
            const auto upTo = [&](int limit) { return 1 + int(dice() % unsigned(limit)); };
            // The left part ends at 70 + 70 = 140 at most and the right one starts at 141 or
            // later, so they don't overlap. The right one may reach past the buffer.
            const wxRect left(upTo(70), upTo(150), upTo(70), upTo(80)),
                right(140 + upTo(100), upTo(150), upTo(90), upTo(80));
            const Image parts = paint({left, right});
            for (int y = 0; y < parts.height(); ++y) {
                for (int x = 0; x < parts.width(); ++x) {
                    // The parts are given in unscaled pixels: at scale 2, dots 0 and 1 both belong
                    // to pixel 0.
                    const bool isDue =
                        left.Contains(x / scale, y / scale) || right.Contains(x / scale, y / scale);
                    ASSERT_EQ(parts.row(y)[x], isDue ? whole.row(y)[x] : makePixel(1, 2, 3, 255))
                        << x << ", " << y;
                }
            }
        }
    }
}

}  // namespace
}  // namespace Ov

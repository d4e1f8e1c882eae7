// One step of a drag, from the event to the window, against painting both canvases anew. Run it on a screen
// of 1,920 by 1,080, and again in double size on one of twice that:
//   ORVELA_SCREEN=1920x1080 tests/support/desktop build/bin/bench-gestures
//   ORVELA_SCREEN=3840x2160 tests/support/desktop env GDK_SCALE=2 build/bin/bench-gestures
// A step with one photo, or of a drop's outline, may take a fifth of the reference; one with everything
// selected one and a half times.
#include <wx/cmdproc.h>

#include "app/layout/canvas.h"
#include "app/layout/canvasdropdata.h"
#include "app/layout/canvaspanel.h"
#include "app/layout/draggeditems.h"
#include "engine/commands/edits.h"
#include "engine/dibrenderer/canvasdibrenderer.h"
#include "engine/editing/arranging.h"
#include "engine/editing/selecting.h"
#include "engine/settings/appsettings.h"
#include "engine/values/rects.h"
#include "setup.h"
#include "sidebyside.h"
#include "support/photos.h"
#include "support/sampleprojects.h"
#include "support/showcase.h"

namespace {

using namespace Ov;
using sidebyside::Time;

constexpr int rounds = 25;
constexpr int held = 6;  // the framed and turned photo in the middle row

/// A background, twelve photos with captions and a text on both pages.
void fillSpread(OvDoc& document, const std::vector<wxString>& photos) {
    for (const int index : {2, 3}) {
        OvPage& page = document.getPage(index);
        page.flush();
        OvPicture background(photos.back(), 10.0, false);
        background.setBackground(true);
        page.replaceBackground(background, index);
        samples::placeShowcase(page, photos);
        page.deleteObject(page.getObjectCount() - 1);
        page.addObject(*page.getObject(1));
        page.getObject(page.getObjectCount() - 1)->setRect({211, 108, 0, 0});
        for (OvPageObject& object : page.objects()) {
            if (!object.isBackground()) object.setText("On the way to the harbour");
        }
        OvText text;
        text.setRect({10, 170, 250, 10});
        text.setText("In the morning we climbed the hill behind the village, from where one sees the sea.");
        page.addObject(text);
    }
}

class Bench {
public:
    explicit Bench(std::shared_ptr<OvDoc> document) : m_frame(bench::openWindow(std::move(document))) {
        m_frame->goToPage(2);
        m_frame->toggleFullscreenLayout();
        for (Canvas* canvas : panel().getShownCanvases()) {
            waitUntil([&] {
                return std::ranges::all_of(canvas->getPage().objects(), [&](const OvPageObject& object) {
                    const auto* picture = dynamic_cast<const OvPicture*>(&object);
                    return !picture || canvas->getRenderer().getPictureImage(*picture, false);
                });
            });
        }
        bench::rest(1500);  // for the desktop to size the window, and the thumbnails
    }

    CanvasPanel& panel() const { return *m_frame->getCanvasPanel(); }
    Canvas& canvas() const { return *panel().getCanvas(1); }

    /// Until the toolkit has handed the frame to the screen.
    Time timePainting(const std::function<void()>& action) {
        wxMilliSleep(20);  // the next frame is due at once
        const sidebyside::Stopwatch watch;
        action();
        canvas().Update();
        return watch.read();
    }
    Time paintAnew() {
        return timePainting([&] {
            for (Canvas* each : panel().getShownCanvases()) each->Refresh();
        });
    }
    void compare(const char* name, const std::function<void(int step)>& action) {
        int step = 0;
        sidebyside::compare(
            "both canvases anew", [&] { return paintAnew(); }, name,
            [&] { return timePainting([&] { action(++step); }); }, rounds);
    }

    /// The pixel is given as if the photo weren't turned, so many from a corner of it or its middle.
    void drag(const char* name, bool selectsAll, const Point& corner, const Point& offset) {
        EditedSpread& spread = panel().getSpread();
        spread.clearSelection();
        selectsAll ? selectAllSelectable(spread) : spread.selectIndex(2, held);
        const OvPageObject& photo = *spread.getObject(2, held);
        const OvRect rect = offset.x < 0 ? photo.getFramedRect() : photo.getRect();
        const double zoom = canvas().getZoom();
        const Point local{rect.x + corner.x * rect.w + offset.x / zoom,
                          rect.y + corner.y * rect.h + offset.y / zoom};
        const Point start = canvas().getRenderer().pageToDevice(
            rotatePoint(local, photo.getRotation(), centreOf(photo.getRect())), zoom);
        send(wxEVT_LEFT_DOWN, start.x, start.y);
        // Never twice to the same place: what is kept for a size that a photo has had would come for nothing.
        compare(name, [&](int step) { send(wxEVT_MOTION, start.x + 4 + step, start.y + step / 2); });
        panel().endGesture();
    }
    void drawBand() {
        send(wxEVT_LEFT_DOWN, -5, -5);
        const wxSize size = canvas().GetSize();
        compare("band over everything",
                [&](int step) { send(wxEVT_MOTION, 2 * size.x - step, size.y - step); });
        panel().endGesture();
    }

private:
    void send(wxEventType type, double x, double y) {
        wxMouseEvent event(type);
        event.SetEventObject(&canvas());
        event.SetPosition(wxPoint(int(x), int(y)));
        canvas().ProcessWindowEvent(event);
    }

    const std::unique_ptr<Frame> m_frame;
};

void measureGestures(const std::shared_ptr<OvDoc>& book, const std::vector<wxString>& photos) {
    Bench bench(book);
    bench.drag("moving a photo", false, {0.3, 0.6}, {});
    bench.drag("sizing it", false, {0, 0}, {-5, -5});
    bench.drag("cropping it", false, {0, 0}, {8, 8});
    bench.drag("turning it", false, {0.5, 0.5}, {0, -70});
    bench.drag("moving everything", true, {0.3, 0.6}, {});
    bench.drag("turning everything", true, {0.5, 0.5}, {0, -70});
    bench.drawBand();

    DraggedItems items;
    items.pictures.addObject(OvPicture(photos.front(), 60.0, false));
    CanvasDropData target(bench.panel(), bench.canvas());
    bench.compare("a drop's outline", [&](int step) {
        target.dragFeedback(items, {300 + 3 * step, 300 + step});
    });
}

/// May take 1.2 times as long in a large project.
Time commandUndoAndRedo(const std::shared_ptr<OvDoc>& book) {
    Bench bench(book);
    EditedSpread& spread = bench.panel().getSpread();
    spread.selectIndex(2, held);
    std::vector<Time> times;
    for (int i = 0; i < 9; ++i) {
        times.push_back(bench.timePainting([&] {
            changePages(spread, turnSelection, 1, true);
            bench.canvas().Update();
            book->getCommandProcessor().Undo();
            bench.canvas().Update();
            book->getCommandProcessor().Redo();
        }));
    }
    return sidebyside::median(times);
}

}  // namespace

int main() {
    const bench::Desktop desktop;
    AppSettings& settings = AppSettings::getInstance();
    settings.setRulerDisplayState(true);
    settings.setDefaultDoublePageView(true);

    std::vector<wxString> photos;
    for (unsigned seed = 0; seed < 13; ++seed) {
        const std::string path = bench::Home::path(std::to_string(seed) + ".jpg");
        photos::save(path, photos::makeJpeg({.width = 2400, .height = 1600, .seed = seed}));
        photos.push_back("file://" + path);
    }
    const std::shared_ptr<OvDoc> small = samples::makeProject("Photobook", PageFormat(), 4, photos);
    const std::shared_ptr<OvDoc> large = samples::makeLargeProject(photos);
    for (const auto& book : {small, large}) {
        const WorkingDocument working(*book);
        fillSpread(*book, photos);
    }

    measureGestures(small, photos);
    sidebyside::compare(
        "do, undo, redo: 4 pages", [&] { return commandUndoAndRedo(small); }, "large project",
        [&] { return commandUndoAndRedo(large); }, 1);
}

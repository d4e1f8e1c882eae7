/*
 * A fixture for tests that work the real window with a simulated pointer and keyboard. Input
 * arrives later than it is sent, so await() stores a test for the expected event, sends the input
 * and waits until FilterEvent(), which sees the events before their handlers do, has met one that
 * fits. moveTo(), pressAt(), release() and key() are built on that, and pull() and click() on
 * them. For the screen, grab() takes a picture of the shown spread once painting has settled.
 * Objects go into the document through add(), which also waits until the photos are loaded.
 */
#pragma once

#include <wx/cmdproc.h>
#include <wx/eventfilter.h>
#include <wx/filename.h>

#include "app/controller/testwindow.h"
#include "app/layout/canvas.h"
#include "app/layout/canvaspanel.h"
#include "engine/dibrenderer/canvasdibrenderer.h"
#include "engine/settings/appsettings.h"
#include "support/look.h"
#include "support/modaldialogs.h"
#include "support/photos.h"

/// The spread 2 and 3 in the real window, under the real pointer. Points are millimetres on page 2.
class CanvasWindowTest : public WindowTest, wxEventFilter {
protected:
    void SetUp() override {
        // The settings are shared with other tests and come before open(), so that the book starts
        // as a spread. Snapping is off because it could move what is dragged away from where the
        // pointer puts it.
        Ov::AppSettings& settings = Ov::AppSettings::getInstance();
        settings.setDefaultDoublePageView(true);
        settings.setSnapDraggingState(false);
        settings.setReplaceMode(false);
        open(6);
        m_frame->goToPage(2);
        ASSERT_TRUE(waitUntil([&] { return m_frame->IsActive() && m_frame->IsMaximized(); }));
        look(panel());
        wxEvtHandler::AddFilter(this);
    }
    void TearDown() override {
        // A test may end with the button still pressed. It is released while the filter is in
        // place, since release() waits for an event that the filter has to see. The filter itself
        // must go before the fixture does, as the toolkit keeps a plain pointer to it.
        if (m_isDown) release();
        wxEvtHandler::RemoveFilter(this);
        Ov::AppSettings::getInstance().setRulerDisplayState(false);
        WindowTest::TearDown();
    }

    Ov::CanvasPanel& panel() const { return *m_frame->getCanvasPanel(); }
    Ov::EditedSpread& spread() const { return panel().getSpread(); }
    OvDoc& document() const { return spread().getDocument(); }
    OvPageObject& object(int page, int index) const { return *document().getPage(page).getObject(index); }
    wxString names() const { return namesOn(document().getPage(2)) + "|" + namesOn(document().getPage(3)); }
    // Undone commands count as well, as the processor keeps them for redo until a new one takes
    // their place. Objects placed by add() don't count, since they bypass the processor.
    int countSteps() const { return int(document().getCommandProcessor().GetCommands().size()); }
    int countSelected() const { return spread().getSelection().countSelected(); }
    /// A pixel and a half.
    double tolerance() const { return 1.5 / panel().getZoom(); }

    /// A real one, 3 by 2.
    static OvPicture takePhoto(const wxString& name, const OvRect& rect) {
        const wxString path = wxGetHomeDir() + "/" + name + ".jpg";
        // The file is written once and used again by later calls with the same name. The first
        // letter seeds the picture, so "a" and "b" look different.
        if (!wxFileExists(path))
            Ov::photos::save(path,
                             Ov::photos::makeJpeg({.width = 1200, .height = 800, .seed = unsigned(name[0])}));
        OvPicture photo("file://" + path, rect.w, false);
        photo.setRect(rect);
        photo.updateTimestamp();
        return photo;
    }
    void waitForPhotos() {
        for (const Ov::Canvas* canvas : panel().getShownCanvases()) {
            for (const OvPageObject& each : canvas->getPage().objects()) {
                const auto* picture = dynamic_cast<const OvPicture*>(&each);
                // Objects that aren't pictures pass at once; for a picture, the wait ends when the
                // renderer has an image of it.
                EXPECT_TRUE(waitUntil(
                    [&] { return !picture || canvas->getRenderer().getPictureImage(*picture, false); }));
            }
        }
        panel().refreshCanvases();  // the news of the last one may still be on its way
    }
    OvPageObject& add(int page, const OvPageObject& added) {
        // addObject() returns the index on the page, and the reference is to the object in the
        // document, not to the argument. Changes made to it by the code under test are seen
        // through it.
        OvPageObject& placed = object(page, document().getPage(page).addObject(added));
        panel().refreshCanvases();
        waitForPhotos();
        document().setModified(false);
        return placed;
    }

    /// On the screen, so many pixels from the point.
    wxPoint at(double x, double y, int right = 0, int down = 0) const {
        const Ov::Point pixel = panel().getPageViews().front().toPixel({x, y});
        return panel().ClientToScreen(wxPoint(int(pixel.x) + right, int(pixel.y) + down));
    }
    void moveTo(const wxPoint& place) {
        // The pointer wouldn't move, so no motion event would come and await() would wait in vain.
        if (place == wxGetMousePosition()) return;
        await([&] { simulator().MouseMove(place); },
              [&](wxEvent& event) {
                  const auto* window = dynamic_cast<wxWindow*>(event.GetEventObject());
                  // Positions in events are relative to the window that gets them. They are
                  // compared on the screen, so that motions still on their way from an earlier
                  // place don't count as the answer.
                  return event.GetEventType() == wxEVT_MOTION && window &&
                         window->ClientToScreen(static_cast<wxMouseEvent&>(event).GetPosition()) == place;
              });
    }
    void pressAt(const wxPoint& place, int button = wxMOUSE_BTN_LEFT) {
        moveTo(place);
        m_isDown = true;
        await([&] { simulator().MouseDown(button); },
              [](wxEvent& event) {
                  const auto* mouse = dynamic_cast<wxMouseEvent*>(&event);
                  // A second press soon after the first at the same place arrives as a double
                  // click instead of a press.
                  return mouse && (mouse->ButtonDown() || mouse->ButtonDClick());
              });
    }
    void release(int button = wxMOUSE_BTN_LEFT) {
        m_isDown = false;
        await([&] { simulator().MouseUp(button); },
              [](wxEvent& event) {
                  const auto* mouse = dynamic_cast<wxMouseEvent*>(&event);
                  return mouse && mouse->ButtonUp();
              });
    }
    /// In some steps, and without letting go.
    void pull(const wxPoint& from, const wxPoint& to) {
        pressAt(from);
        for (int i = 1; i <= 3; ++i) {
            // Multiplied before it is divided, so the third step ends exactly at the goal: over 10
            // pixels, 10 * 3 / 3 is 10, while 10 / 3 * 3 would stop at 9.
            moveTo(from + (to - from) * i / 3);
            flushPainting();
        }
    }
    void click(const wxPoint& place) {
        pressAt(place);
        release();
    }
    void key(int code, bool isDown) {
        SCOPED_TRACE(testing::Message() << "key " << code << (isDown ? " down" : " up"));
        await(
            [&] { isDown ? simulator().KeyDown(code) : simulator().KeyUp(code); },
            [=](wxEvent& event) { return event.GetEventType() == (isDown ? wxEVT_KEY_DOWN : wxEVT_KEY_UP); });
    }

    /// What is on the screen of the pages and the grey around them is what painting all anew gives. Smoothed
    /// edges may differ by so much.
    testing::AssertionResult looksFreshlyPainted(int shades = 0) {
        const wxImage shown = grab();
        panel().refreshCanvases();
        EXPECT_TRUE(repaint(panel()));
        const wxImage fresh = grab();
        // The image has three bytes a pixel. In one 100 pixels wide, byte 1000 belongs to pixel
        // 333, which is column 33 of row 3. The first byte that differs by more than the allowed
        // shades ends the search.
        for (int i = 0; i < shown.GetWidth() * shown.GetHeight() * 3; ++i) {
            if (std::abs(shown.GetData()[i] - fresh.GetData()[i]) <= shades) continue;
            return testing::AssertionFailure()
                   << "pixel " << i / 3 % shown.GetWidth() << ", " << i / 3 / shown.GetWidth() << " is "
                   << int(shown.GetData()[i]) << ", not " << int(fresh.GetData()[i]);
        }
        return testing::AssertionSuccess();
    }
    int countPixels(const wxColour& colour) {
        const wxImage shown = grab();
        int count = 0;
        for (int y = 0; y < shown.GetHeight(); ++y) {
            for (int x = 0; x < shown.GetWidth(); ++x) count += colourAt(shown, x, y) == colour;
        }
        return count;
    }

    /// Everything that was due has been painted when something that became due later is.
    void flushPainting() {
        settle();
        EXPECT_TRUE(repaint(*panel().GetChildren().front()));
    }

    ModalDialogs m_dialogs;
    bool m_isDown = false;

private:
    wxImage grab() {
        flushPainting();
        const wxRect area =
            panel().getCanvas(1)->GetRect().Union(panel().getCanvas(2)->GetRect()).Inflate(16);
        wxBitmap shown(area.GetSize());
        wxClientDC from(&panel());
        // The memory DC is a temporary that ends with this statement, which frees the bitmap from
        // it before it is converted.
        wxMemoryDC(shown).Blit({0, 0}, area.GetSize(), &from, area.GetPosition());
        return shown.ConvertToImage();
    }
    void await(const std::function<void()>& action, std::function<bool(wxEvent&)> isAnswer) {
        // Set before the action, as the event may come while the action still runs. It is emptied
        // again after the wait, so that a test that timed out can't match events of a later step.
        m_isAnswer = std::move(isAnswer);
        action();
        EXPECT_TRUE(waitUntil([&] { return !m_isAnswer; }));
        m_isAnswer = {};
        settle();
    }
    int FilterEvent(wxEvent& event) override {
        // Just the first fitting event is taken. The events go on to their handlers in any case,
        // so watching them doesn't change what the program does.
        if (m_isAnswer && m_isAnswer(event)) m_isAnswer = {};
        return Event_Skip;
    }

    std::function<bool(wxEvent&)> m_isAnswer;
};

// What the user sees while typing, sliding and leafing, each until it is painted and against plain painting.
// The clock also counts the wait for the screen's next frame: the processor's time tells more.
//   a letter in a text of 2,000       at most 2 times painting that page
//   a step of hue or saturation       at most 1.3 times applying the effects once and painting
//   a step of opacity, with a hue     at most 2 times painting
//   turning a page of the preview     at most 1.5 times painting that spread on canvases of the same size
#include <wx/slider.h>
#include <wx/textctrl.h>

#include "app/dialogs/text/texteditdialog.h"
#include "app/layout/canvas.h"
#include "app/layout/canvaspanel.h"
#include "app/layout/preview/previewarea.h"
#include "app/panels/tools/photoeffectssection.h"
#include "app/widgets/commandid.h"
#include "engine/dibrenderer/caches/canvasimagecache.h"
#include "engine/text/textstyleid.h"
#include "setup.h"
#include "sidebyside.h"
#include "support/sampleprojects.h"

namespace {

using namespace Ov;
using bench::rest;

constexpr int rounds = 15;

// Runs the action and handles events until the window has been painted. An action that causes no
// painting of this window would keep it waiting.
sidebyside::Time untilPainted(wxWindow& window, const std::function<void()>& action) {
    // Lets earlier paint events pass, which would otherwise be taken for the answer to the action.
    rest(40);
    bool isPainted = false;
    const auto notice = [&](wxPaintEvent& event) {
        // Without Skip the window's own handler would not run and nothing would be painted. This
        // handler comes first, but Dispatch returns only after both, so the clock includes the
        // painting.
        event.Skip();
        isPainted = true;
    };
    window.Bind(wxEVT_PAINT, notice);
    const sidebyside::Stopwatch watch;
    action();
    while (!isPainted) wxEventLoopBase::GetActive()->Dispatch();
    const sidebyside::Time time = watch.read();
    // The handler refers to local variables and must be gone before they are. Unbind finds it by
    // the same object that was bound.
    window.Unbind(wxEVT_PAINT, notice);
    return time;
}

sidebyside::Time paint(wxWindow& window) {
    return untilPainted(window, [&] { window.Refresh(); });
}

void measureTyping(Frame& frame) {
    OvText text;
    text.setRect({5, 5, 260, 100});
    text.setTextStyle(std::make_shared<TextStyleId>("para"));
    // The sentence has 55 characters with its blank: 36 of them make 1,980, so the loop ends after
    // 37, at 2,035.
    wxString words;
    while (words.length() < 2000) words += "In the morning we climbed the hill behind the village. ";
    text.setText(words);
    OvPage& page = windowDocument()->getPage(1);
    // The dialog must edit the object the page holds, not the local text it was added from.
    OvPageObject& added = *page.getObject(page.addObject(text));
    Canvas& canvas = *frame.getCanvasPanel()->getCurrentCanvas();
    TextEditDialog dialog(*windowDocument(), &canvas, added, nullptr);
    // Not modal, so that the code below can type into it.
    dialog.Show();
    rest(1000);
    auto& box = *static_cast<wxTextCtrl*>(dialog.FindWindow(TextEditDialog::textBoxId));
    box.SetInsertionPointEnd();
    // The letters stay, so the text grows a little from round to round, for both sides alike.
    sidebyside::compare(
        "painting the page", [&] { return paint(canvas); }, "one more letter",
        [&] { return untilPainted(canvas, [&] { box.WriteText("a"); }); }, rounds);
}

void measureSliders(Frame& frame, const wxString& photo) {
    OvPicture filling(photo, 100, false);
    filling.fillRectTrimmed(windowDocument()->getPageRectRelative(1), true);
    // With a hue set, the effects have work to do even while only the opacity is moved.
    filling.imageEffects.hue = 40;
    // Clears away the text of the typing measurement. The picture becomes object 0, which the
    // selection and the cast below rely on.
    windowDocument()->getPage(1) = OvPage();
    windowDocument()->getPage(1).addObject(filling);
    frame.getCanvasPanel()->getSpread().selectIndex(1, 0);
    Canvas& canvas = *frame.getCanvasPanel()->getCurrentCanvas();
    canvas.Refresh();
    rest(2000);

    const auto stepOf = [&](int number) {
        auto* slider = static_cast<wxSlider*>(frame.FindWindow(PhotoEffectsSection::firstSliderId + number));
        return [&canvas, slider] {
            return untilPainted(canvas, [slider] {
                // SetValue sends no event, so the one a user's drag would cause is made by hand.
                // Going down by one gives each step a new value.
                slider->SetValue(slider->GetValue() - 1);
                wxCommandEvent event(wxEVT_SLIDER, slider->GetId());
                slider->ProcessWindowEvent(event);
            });
        };
    };
    const auto applyAndPaint = [&] {
        // Drops the finished image, so that painting has to apply the effects again. Without this
        // it would be no different from the plain painting that opacity is compared with.
        CanvasImageCache::instance().removeEffectsImage(*static_cast<OvPicture*>(canvas.getObject(0)));
        return paint(canvas);
    };
    sidebyside::compare("effects and painting", applyAndPaint, "a step of hue", stepOf(0), rounds);
    sidebyside::compare("effects and painting", applyAndPaint, "a step of saturation", stepOf(1), rounds);
    sidebyside::compare(
        "painting", [&] { return paint(canvas); }, "a step of opacity", stepOf(2), rounds);
    frame.getCanvasPanel()->getSpread().getView().endGesture();
}

void measurePreview(Frame& frame) {
    CanvasPanel& panel = *frame.getCanvasPanel();
    panel.showSpreads();
    frame.goToPage(4);
    rest(1500);
    Canvas& canvas = *panel.getShownCanvases().back();
    // Starts at page 4, where the frame was sent too, so that both show the same spread.
    PreviewPages pages(*windowDocument(), 4, true);
    wxFrame window(nullptr, wxID_ANY, "");
    auto* area = new PreviewArea(&window, pages);
    // Room for two pages of the canvas's size: a canvas of 400 x 300 gives 830 x 310.
    window.SetClientSize(canvas.GetSize().x * 2 + 30, canvas.GetSize().y + 10);
    window.Show();
    const auto turn = [&] {
        // Goes back and forth between 4 and 6, so each round really turns.
        pages.goTo(pages.getCurrent() == 4 ? 6 : 4);
        return paint(*area);
    };
    // Two turns outside the clock, to 6 and back to 4, so that both spreads have been shown once.
    for (int i = 0; i < 2; ++i) turn(), rest(1500);
    sidebyside::compare(
        "painting the spread", [&] { return untilPainted(canvas, [&] { panel.refreshCanvases(); }); },
        "turning the preview", turn, rounds);
    window.DestroyChildren();
}

}  // namespace

int main() {
    const bench::Desktop desktop;
    const std::vector<wxString> photos = samples::writePhotos(wxGetHomeDir(), 40);
    const auto frame =
        bench::openWindow(samples::makeProject("Photobook", PageFormat(PageFormat::landscape, 2), 8, photos));
    // The tools tab has to be open before the sliders are looked up.
    choose(*frame, CommandId::toolsTab);
    frame->getCanvasPanel()->showSinglePages();
    measureTyping(*frame);
    measureSliders(*frame, photos.front());
    // Comes last, as it switches the panel from single pages to spreads.
    measurePreview(*frame);
    return 0;
}

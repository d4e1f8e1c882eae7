/*
 * Checks the rules of choosing a colour: which ones are said to print dull, which are remembered
 * as recent, what the sliders make of typed numbers, and what the target of the dialog hears. The
 * dialogs are worked through their controls, mostly without being shown.
 */
#include "app/dialogs/colour/colourchoicedialog.h"

#include "app/dialogs/colour/colourslidersdialog.h"
#include "app/dialogs/colour/customcolourtable.h"
#include "app/dialogs/controls.h"
#include "support/modaldialogs.h"

using namespace Ov;

namespace {

TEST(Colours, OnlyThoseBeyondBothLimitsMayPrintDull) {
    EXPECT_TRUE(ColourPickerBase::isColourOutOfPrintRange({40, 120, 220}));
    // The first two differ from the colour above in one channel each, red 50 for 40 and blue 200
    // for 220, and either is enough to be in range.
    for (const wxColour& colour : {wxColour(50, 120, 220), wxColour(40, 120, 200), *wxBLACK, *wxWHITE})
        EXPECT_FALSE(ColourPickerBase::isColourOutOfPrintRange(colour)) << colour.GetAsString();
}

TEST(Colours, TheRecentOnesAreTenWithTheLatestFirst) {
    CustomColourTable table;
    // Eleven colours for ten places, so red 1 drops out. Adding 7 again moves it to the front
    // instead of listing it twice, and doing so once more changes nothing.
    for (int red = 1; red <= 11; ++red) table.addColour(wxColour(red, 0, 0));
    for (int twice = 0; twice < 2; ++twice) table.addColour({7, 0, 0});
    std::vector<int> reds;
    for (int i = 0; i < CustomColourTable::size; ++i) reds.push_back(table.getColour(i).Red());
    EXPECT_EQ(reds, (std::vector{7, 11, 10, 9, 8, 6, 5, 4, 3, 2}));
}

TEST(ColourChoice, TheSlidersTakeOnlyNumbersOfAChannel) {
    ColourChoiceDialog choice(nullptr, "", "", {10, 20, 30}, false, nullptr);
    EXPECT_FALSE(choice.FindWindow(ColourChoiceDialog::eyedropperId));
    ModalDialogs dialogs;
    dialogs.use([](wxDialog& sliders) {
        type(sliders, ColourSlidersDialog::firstNumberId, "255");
        // Typed one after another into green: 30 is taken, 300 becomes 255, and "x" and the empty
        // text leave that. Blue keeps the 30 it opened with.
        for (const char* typed : {"30", "300", "x", ""})
            type(sliders, ColourSlidersDialog::firstNumberId + 1, typed);
        press(sliders, wxID_OK);
    });
    press(choice, ColourChoiceDialog::slidersId);
    EXPECT_EQ(choice.getColour(), wxColour(255, 255, 30));
}

TEST(ColourChoice, TheTargetHearsOneAnswerAndOnlyOkMakesAColourRecent) {
    const wxColour yellow(255, 197, 13);
    CustomColourTable::instance().addColour(*wxBLACK);  // whatever was chosen before
    // Cancel has to come first: after OK, yellow would already lead the recent colours and prove
    // nothing.
    for (const int button : {wxID_CANCEL, wxID_OK}) {
        wxEvtHandler target;
        std::vector<int> heard;
        target.Bind(EVT_COLOUR_CHOICE, [&](ColourChoiceEvent& event) { heard.push_back(event.GetId()); });
        ColourChoiceDialog choice(nullptr, "", "", *wxWHITE, true, &target);
        press(choice, ColourChoiceDialog::firstSuggestedId + 27);
        press(choice, button);
        // The second press and the cancelling come after the answer, so the target still hears
        // just one event, with the ID of the first button.
        press(choice, button);
        ColourChoiceDialog::cancelAll();  // too late to change the answer
        settle();
        EXPECT_EQ(heard, std::vector{button});
        EXPECT_EQ(choice.getColour(), yellow);
        EXPECT_EQ(CustomColourTable::instance().getColour(0) == yellow, button == wxID_OK);
    }
}

}  // namespace

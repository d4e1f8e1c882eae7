// The font dialog, and the two others that open it.
#include "app/dialogs/text/fontdialog.h"

#include <wx/log.h>

#include "app/dialogs/controls.h"
#include "app/dialogs/text/pagenumberingdialog.h"
#include "app/dialogs/text/textstyleselector.h"
#include "engine/model/document/currentdocument.h"
#include "engine/model/testbook.h"
#include "engine/settings/fontrewriterules.h"
#include "engine/text/fontweight.h"
#include "support/modaldialogs.h"

using namespace Ov;

namespace {

// Bold, italic, not underlined, white, seventh in order and aligned right. The tests look for
// these values again in what the dialogs give back.
TextStyleDef styleIn(const wxString& face, double size = 10.5) {
    return TextStyleDef("own", "Own", face, size, "Bold", true, false, {255, 255, 255}, 7,
                        TextAlignment::right, true);
}

TEST(FontLists, StylesAreNamedByWeightAndSlantAndReadBack) {
    using Entry = FontDialog::StyleEntry;
    // Each of the nine weights, upright and italic, must survive being written as a name and
    // parsed again.
    for (int weight = 100; weight <= 900; weight += 100) {
        for (const bool italic : {false, true}) {
            const Entry entry = Entry::fromWeight(fontWeightName(weight), italic);
            EXPECT_EQ(Entry::parse(entry.displayText), entry) << entry.displayText;
        }
    }
    wxString listed;
    // The face is given twice, but its styles are listed once.
    for (const Entry& entry : FontDialog::listStyles({"Liberation Serif", "Liberation Serif"}))
        listed += entry.displayText + ",";
    EXPECT_EQ(listed, "Regular,Bold,Italic,Bold Italic,");
}

TEST(FontLists, FacesAreSortedByCodeAndOnlyExcludingRulesRemoveAny) {
    // Compared by the bytes of UTF-8, which is the order of the character codes and doesn't depend
    // on the language of the system.
    EXPECT_TRUE(std::ranges::is_sorted(FontDialog::listFaces(), {},
                                       [](const auto& face) { return face.displayName.utf8_string(); }));
    FontDialog::Faces faces;
    for (const char* name : {".Hidden", "Sans", "Sans Narrow", "Serif", "Serif Wide"})
        faces.push_back({name, name});
    // The lone bracket is no valid pattern, and the toolkit would log that. The rules after it
    // must still work.
    const wxLogNull aboutTheBrokenPattern;
    // "Sans" matches anywhere in a name and removes "Sans Narrow" too, while the anchors limit the
    // next rule to "Serif" itself. The last rule has a capital in its keyword and so excludes
    // nothing: ".Hidden" stays, with "Serif Wide" after it.
    FontDialog::removeExcluded(
        faces, FontRewriteRules::parse("(\t(exclude)\nSans\t(exclude)\n^Serif$\t(exclude)\nHid\t(Exclude)"));
    ASSERT_EQ(faces.size(), 2u);
    EXPECT_EQ(faces[0].faceName + faces[1].faceName, ".HiddenSerif Wide");
}

TEST(FontDialog, GivesTheChoiceWithTheIdentityOfTheOpeningStyle) {
    FontDialog dialog(nullptr, styleIn("Liberation Serif"));
    dialog.Show();
    settle();
    EXPECT_EQ(picked(dialog, FontDialog::styleListId), "Bold Italic");
    // The style opens with 10.5, which becomes 10 here and in the result below.
    EXPECT_EQ(picked(dialog, FontDialog::sizeListId), "10");
    // Another face sets the style back to Regular, so the description below has neither bold nor
    // italic.
    pick(dialog, FontDialog::faceListId, "Liberation Mono");
    tick(dialog, FontDialog::underlineId);
    EXPECT_EQ(dialog.FindWindow(FontDialog::sampleId)->GetLabel(), "Liberation Mono Regular");

    const TextStyleDef style = dialog.getStyle();
    EXPECT_EQ(style.describe(), "Own, Liberation Mono, 10 point, underlined");
    EXPECT_EQ(style.size, 10);
    EXPECT_EQ(style.colour, OvColour(255, 255, 255));
    // None of these can be changed in the dialog, so they must come through from the opening
    // style.
    EXPECT_EQ(std::tuple(style.displayOrder, style.defaultAlign, style.includeInDialog),
              std::tuple(7, TextAlignment::right, true));
}

TEST(FontDialog, TakesTheSizeThatStandsThereWithinItsLimitsAndKeepsItsOwnSize) {
    FontDialog dialog(nullptr, styleIn("Liberation Serif"));
    dialog.Show();
    settle();
    const wxSize size = dialog.GetClientSize();
    // What is typed, the size taken and the entry then selected in the list. Sizes are held
    // between 5 and 128, so 4 gives 5 and 200 gives 128. An empty field gives 10, not the 128 of
    // the case before. The list selects something only for a size it offers, here 20.
    const std::tuple<const char*, int, const char*> cases[] = {
        {"5", 5, ""}, {"4", 5, ""}, {"20", 20, "20"}, {"200", 128, ""}, {"128", 128, ""}, {"", 10, ""}};
    for (const auto& [typed, taken, listed] : cases) {
        type(dialog, FontDialog::sizeFieldId, typed);
        EXPECT_EQ(dialog.getStyle().size, taken) << typed;
        EXPECT_EQ(picked(dialog, FontDialog::sizeListId), listed) << typed;
    }
    settle();
    // The sample changed its size with every case, but the dialog must not grow or shrink with it.
    EXPECT_EQ(dialog.GetClientSize(), size);
}

TEST(FontDialog, AColourIsPickedOnlyInItsButtonAndAlsoIfItIsTheSame) {
    FontDialog dialog(nullptr, styleIn("Liberation Serif"));
    dialog.Show();
    settle();
    // Changing something else must not count as picking a colour.
    type(dialog, FontDialog::sizeFieldId, "20");
    EXPECT_FALSE(dialog.getStyle().isColourPicked);
    // White is the colour the dialog opened with, so comparing old and new wouldn't notice this
    // pick.
    pickColour(dialog, FontDialog::colourId, *wxWHITE);
    EXPECT_TRUE(dialog.getStyle().isColourPicked);
    // A second dialog that opens with the result passes the mark on.
    EXPECT_TRUE(FontDialog(nullptr, dialog.getStyle()).getStyle().isColourPicked) << "it stays the user's";
}

TEST(FontDialog, KeepsAFaceAndASizeThatItDoesNotOffer) {
    FontDialog dialog(nullptr, styleIn("No Such Face", 13));
    dialog.Show();
    settle();
    // Nothing is selected instead of a similar face, and the result still has the unknown name,
    // the size 13 and the style.
    EXPECT_EQ(picked(dialog, FontDialog::faceListId), "");
    EXPECT_EQ(dialog.FindWindow(FontDialog::sampleId)->GetLabel(), "XXX XXX");
    EXPECT_EQ(dialog.getStyle().describe(), "Own, No Such Face, 13 point, italic, bold");
}

TEST(StyleSelector, RestoringTheDefaultsLeavesTheAlignmentsAndOtherStyles) {
    setWindowDocument(makeBook(1));
    StyleSheet& sheet = windowDocument()->getStyleSheet();
    // Read before the size is changed, to compare with what restoring gives.
    const double usual = sheet.find("title")->size;
    sheet.getStyle("title").size = 99;
    sheet.getStyle("hidden").size = 98;

    TextStyleSelector selector(sheet, nullptr);
    ModalDialogs dialogs;
    dialogs.use([](wxDialog& dialog) {
        EXPECT_EQ(control<TextSample>(dialog, TextStyleSelector::sampleId).getStyle().size, 24);
        // The IDs count up by style: the first is for the title, the next for paragraphs. Both are
        // set before the defaults are restored, to show that restoring leaves them.
        pick(dialog, TextStyleSelector::alignmentId, "Right");
        pick(dialog, TextStyleSelector::alignmentId + 1, "Centre");
        press(dialog, TextStyleSelector::restoreDefaultsId);
        press(dialog, wxID_OK);
    });
    selector.ShowModal();
    // OK alone doesn't touch the sheet; the selector holds its changes until they are applied.
    EXPECT_EQ(sheet.find("title")->size, 99);
    selector.applyTo(sheet);
    EXPECT_EQ(sheet.find("title")->size, usual);
    EXPECT_EQ(sheet.find("title")->defaultAlign, TextAlignment::right);
    EXPECT_EQ(sheet.find("para")->defaultAlign, TextAlignment::centre);
    // Restoring reaches only the styles that the selector offers.
    EXPECT_EQ(sheet.find("hidden")->size, 98);
    // There is no fixture here to let go of the book.
    setWindowDocument(nullptr);
}

TEST(PageNumbering, ShowsWhatIsTypedAndStoresItOnlyWithOk) {
    using Numbers = PageNumberingDialog;
    for (const int button : {wxID_CANCEL, wxID_OK}) {
        // Opens with the numbers switched off, so the fields for the text around them are disabled
        // at first.
        Numbers numbers({true, false, styleIn("Liberation Serif"), PageNumberPosition::TopCorner, "", ""});
        ModalDialogs dialogs;
        dialogs.use([button](wxDialog& dialog) {
            // Controls are enabled by update events, which otherwise wait for idle time.
            dialog.UpdateWindowUI(wxUPDATE_UI_RECURSE);
            EXPECT_FALSE(dialog.FindWindow(Numbers::preTextId)->IsEnabled());
            EXPECT_EQ(picked(dialog, Numbers::positionId), "Top corner");
            tick(dialog, Numbers::showId);
            // The percent sequence and the ampersand have to be shown as typed, neither filled in
            // as a format nor dropped.
            type(dialog, Numbers::preTextId, "R&D %s");
            type(dialog, Numbers::postTextId, "of 20");
            pick(dialog, Numbers::positionId, "Bottom centre");
            EXPECT_EQ(dialog.FindWindow(Numbers::previewId)->GetLabel(), "Preview:  R&D %s 1 of 20");
            press(dialog, button);
        });
        numbers.ShowModal();
        const bool isOk = button == wxID_OK;
        EXPECT_EQ(numbers.getPageNumber().isShown(), isOk);
        // For page 3, OK gives the typed words around the number. Cancel leaves both empty, so
        // only the spaces between the parts remain: " 3 ".
        EXPECT_EQ(numbers.getPageNumber().formatLabel(3), isOk ? "R&D %s 3 of 20" : " 3 ");
        EXPECT_EQ(numbers.getPageNumber().position,
                  isOk ? PageNumberPosition::BottomCentre : PageNumberPosition::TopCorner);
    }
}

}  // namespace

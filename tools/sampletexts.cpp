/*
 * Fills a book's empty placeholders with sample words. Each object's default text serves as the
 * key: it selects the title or one part of a recipe, and objects with any other default text stay
 * as they are. The number picks the title for the whole book, while the page picks the recipe.
 */
#include "sampletexts.h"

#include "engine/model/document/ovdoc.h"
#include "engine/model/objects/ovpageobject.h"
#include "engine/model/objects/textheight.h"

namespace {

struct Recipe {
    const char* dish;
    const char* ingredients;
    const char* method;
};

// From one short line to many, to try a layout with both little and much text.
constexpr Recipe recipes[] = {
    {"Tomato soup", "1 kg ripe tomatoes\n2 onions\n3 cloves of garlic\nolive oil\nbasil",
     "Halve the tomatoes and roast them with the onions and the garlic until their edges are dark. Blend, "
     "season, and serve with torn basil."},
    {"Grandmother's braised lamb with rosemary and white beans",
     "1.5 kg shoulder of lamb\n400 g white beans, soaked\n4 carrots\n2 onions\n6 cloves of garlic\n"
     "3 sprigs of rosemary\n½ l stock\n1 glass of red wine\nsalt, pepper",
     "Brown the lamb on all sides and take it out. Soften the vegetables in the same pot, pour in the wine "
     "and "
     "let it boil away. Add beans, stock and rosemary, lay the lamb on top, cover, and leave it in the oven "
     "at "
     "150 °C for three hours. Turn it once. It is done when a spoon goes through it."},
    {"Plum cake", "500 g plums\n250 g flour\n125 g butter\n125 g sugar\n3 eggs\ncinnamon",
     "Beat butter, sugar and eggs until pale, fold in the flour. Press the plums into the dough with the cut "
     "side up, dust with cinnamon, and bake for 45 minutes at 180 °C."},
    {"Spaghetti with toasted breadcrumbs and anchovies",
     "400 g spaghetti\n8 anchovies\n1 cup of breadcrumbs\n2 cloves of garlic\n1 dried chilli\nparsley",
     "Toast the crumbs in oil until they are golden. Melt the anchovies with garlic and chilli over a low "
     "heat, toss with the pasta and a ladle of its water, and scatter the crumbs over it at the table."},
};

// Among them are forced line breaks, a long sentence and a single word without any place to break.
constexpr const char* titles[] = {
    "A good year",
    "Our summer\nin the mountains",
    "Grandmother's eightieth birthday with all her children, grandchildren and neighbours",
    "Donaudampfschifffahrtsgesellschaft",
    "Anna & Jörg\nSaint Mary's Church\n14 August 2027\nand the days after",
};

/// Empty for a text that has no place here.
wxString answerTo(const wxString& hint, const wxString& title, const Recipe& recipe) {
    // These have to match the default texts of the layouts; a hint that is reworded there gets no
    // words here.
    if (hint == "Your title") return title;
    if (hint == "Name of the dish") return wxString::FromUTF8(recipe.dish);
    if (hint.StartsWith("What you need")) return wxString::FromUTF8(recipe.ingredients);
    if (hint.StartsWith("How it is made")) return wxString::FromUTF8(recipe.method);
    return {};
}

}  // namespace

void writeSampleTexts(OvDoc& book, int number) {
    const wxString title = wxString::FromUTF8(titles[number % std::size(titles)]);
    // The last page is included, so a book with 12 pages is visited from 0 to 12.
    for (int page = 0; page <= book.getNrPages(); ++page) {
        for (OvPageObject& object : book.getPage(page).objects()) {
            const wxString words =
                answerTo(object.getDefaultText(), title, recipes[page % std::size(recipes)]);
            // Text that is already there stays, so a second call with another number doesn't
            // change the title.
            if (!object.getText().empty() || words.empty()) continue;
            object.setText(words);
            // Only after the words are set, as the height depends on them.
            Ov::fitTextHeight(object);
        }
    }
}

// Photos that are put on a page one by one keep their order in its next layouts and on the Sort tab.
#include "engine/autolayout/ace.h"
#include "engine/autolayout/sortdoc.h"
#include "engine/commands/canvascmdaddobjects.h"
#include "engine/commands/canvascmdapplytemplate.h"
#include "engine/commands/directedit.h"
#include "engine/commands/dropactions.h"
#include "engine/commands/edits.h"
#include "engine/editing/clipboard.h"
#include "engine/editing/placing.h"
#include "engine/templates/layouts.h"
#include "engine/values/rects.h"

using namespace Ov;

namespace {

class PhotoOrder : public testing::Test, protected EditedBook {
protected:
    /// "w" is one of 16:9, the others are of 3:2.
    static OvPage photosNamed(const std::string& names) {
        OvPage photos;
        for (const char name : names) photos.addObject(makePhoto(name, {0, 0, name == 'w' ? 71. : 60., 40}));
        return photos;
    }
    void drop(const std::string& names) { dropPhotos(spread, 2, photosNamed(names), {100, 80}, -1); }
    void dropEach(const std::string& names) {
        for (const char name : names) drop({name});
    }
    void select(int page, const std::string& names) {
        spread.clearSelection();
        for (const char name : names) spread.selectIndex(page, indexOfPhoto(page, name));
    }
    int indexOfPhoto(int page, char name) const {
        int index = 0;
        while (nameOf(*document.getPage(page).getObject(index)) != wxString(name)) ++index;
        return index;
    }
    wxString listed(int page = 2) const {
        const SortDoc list = SortDoc::convertFrom(document);
        wxString names;
        for (const auto& item : list.getItems()) {
            if (item.getPlace().page == page && item.isPicture()) names += nameOf(*item.getPageObject());
        }
        return names;
    }
    /// As one reads them.
    static wxString namesInRow(const OvPage& page) {
        std::map<std::pair<long, long>, wxString> names;
        for (const OvPageObject& object : page.objects()) {
            const Point middle = centreOf(object.getRect());
            if (object.isPicture()) names[{std::lround(middle.y), std::lround(middle.x)}] = nameOf(object);
        }
        wxString all;
        for (const auto& [place, name] : names) all += name;
        return all;
    }
    wxString namesInNextLayout(int page = 2) {
        std::vector<OvRect> row;
        for (int i = 0; i < document.getPage(page).getObjectCount(); ++i) row.emplace_back(40 * i, 0, 30, 20);
        submit<CanvasCmdApplyTemplate>(spread, page, makeTemplate(row), false);
        return namesInRow(document.getPage(page));
    }
    wxString namesInAce() {
        ACE engine(document, 2, document.getPage(2));
        LayoutProgress progress;
        engine.generateLayouts({.useGrid = true}, progress, [] { return 0; });
        return namesInRow(engine.makePage(0));
    }

    const wxLogNull m_quiet;  // the photos exist in name only
};

TEST_F(PhotoOrder, IsThatOfAddingWhateverLiesOnTop) {
    const struct {
        const char* what;
        std::function<void()> add;
        const char* expected;
    } cases[] = {
        {"one after the other", [&] { dropEach("abcd"); }, "abcd"},
        {"with Return",
         [&] {
             for (const char name : {'a', 'b', 'c', 'd'}) addPhotos(spread, 2, photosNamed({name}));
         },
         "abcd"},
        {"together, in other shapes", [&] { drop("abwd"); }, "abwd"},
        {"twice several",
         [&] {
             drop("ba");
             drop("dwc");
         },
         "badwc"},
        {"a copy",
         [&] {
             dropEach("abc");
             select(2, "ab");
             Clipboard clipboard;
             clipboard.copySelection(spread);
             submit<CanvasCmdAddObjects>(spread, clipboard.getContent(), 1);
         },
         "abcab"},
        {"one in place of another",
         [&] {
             dropEach("abc");
             dropPhotos(spread, 2, photosNamed("x"), {}, indexOfPhoto(2, 'b'));
         },
         "axc"},
        {"two that change places",
         [&] {
             dropEach("abcd");
             swapObjects(spread, 2, indexOfPhoto(2, 'd'), indexOfPhoto(2, 'b'));
         },
         "adcb"},
        {"one brought to the front",
         [&] {
             dropEach("abc");
             select(2, "b");
             IndexSet selection = spread.getSelection(2);
             document.bringToFront(2, selection);
         },
         "abc"},
        {"after those of a layout",
         [&] {
             dropEach("ba");
             namesInNextLayout();
             dropEach("dc");
         },
         "badc"},
    };
    for (const auto& [what, add, expected] : cases) {
        SCOPED_TRACE(what);
        document.getPage(2) = {};
        add();
        EXPECT_EQ(listed(), expected);
        EXPECT_EQ(namesInAce(), expected);
        for (const char* time : {"next", "the one after it"}) {
            EXPECT_EQ(namesInNextLayout(), expected) << time;
            EXPECT_EQ(listed(), expected) << time;
        }
        if (!history.Undo()) ADD_FAILURE();
    }
}

TEST_F(PhotoOrder, IsThatOfTheLayersWhereNobodyHasAddedAny) {
    for (const char* name : {"a", "b", "c"}) add(2, name, {0, 0, 60, 40});
    EXPECT_EQ(listed(), "cba");
    EXPECT_EQ(namesInNextLayout(), "cba");
}

TEST_F(PhotoOrder, PhotosThatAreDraggedToTheFacingPageComeLastThereInTheirOrder) {
    const struct {
        bool isLaidOut, maySpan;
        std::string dragged;
        const char *left, *right;
    } cases[] = {{false, true, "a", "bc", "xa"},   {false, false, "a", "bc", "xa"},
                 {false, true, "cab", "", "xabc"}, {true, true, "abc", "", "xabc"},
                 {true, false, "bca", "", "xabc"}, {true, true, "cb", "a", "xbc"}};
    for (const auto& [isLaidOut, maySpan, dragged, left, right] : cases) {
        SCOPED_TRACE(testing::Message() << dragged << isLaidOut << maySpan);
        document.getPage(2) = document.getPage(3) = {};
        dropEach("abc");
        if (isLaidOut) namesInNextLayout(2);
        for (OvPageObject& photo : document.getPage(2).objects()) photo.lockSpanPages = !maySpan;
        dropPhotos(spread, 3, photosNamed("x"), {100, 80}, -1);
        select(2, dragged);
        DirectEdit edit(spread);
        edit.startDrag({{Hit::Kind::body, 2, indexOfPhoto(2, dragged[0])}, {}})->step({320, 0});
        ASSERT_TRUE(edit.finish());
        EXPECT_EQ(listed(2) + "|" + listed(3), wxString(left) + "|" + right);
        EXPECT_EQ(namesInNextLayout(3), right);
    }
}

TEST_F(PhotoOrder, AVisitOfTheSortTabLeavesThePageAsItWasAndAnotherOrderThereCounts) {
    dropEach("abc");
    add(2, makeText("words"));
    SortDoc list = SortDoc::convertFrom(document);
    EXPECT_TRUE(list.convertTo(document).at(1).hasSameContent(document.getPage(2)));
    ASSERT_EQ(nameOf(*list.getItem(3).getPageObject()), "b");
    list.moveItems({2, false}, {3});
    document.getPage(2) = list.convertTo(document).at(1);
    EXPECT_EQ(listed(), "bac");
    EXPECT_EQ(namesInNextLayout(), "bac");
}

TEST_F(PhotoOrder, ALargePhotoStaysUnderTheOthersWhenTheListChangesAndNothingIsLaidOut) {
    const struct {
        const char* what;
        std::function<void(SortDoc&)> change;
        const char *listed, *layers;
    } cases[] = {
        {"one more",
         [](SortDoc& list) {
             list.insertItems({4, true}, Sort::makeInsertedItems(photosNamed("d")), 4);
         },
         "abcd", "abcd"},
        {"another order",
         [](SortDoc& list) {
             list.moveItems({4, true}, {2});
         },
         "acb", "abc"},
    };
    for (const auto& [what, change, expected, layers] : cases) {
        SCOPED_TRACE(what);
        document.getPage(2) = {};
        dropEach("abc");
        SortDoc list = SortDoc::convertFrom(document);
        change(list);
        document.getPage(2) = list.convertTo(document).at(1);
        EXPECT_EQ(names(2), layers);
        EXPECT_EQ(listed(), expected);
        EXPECT_EQ(namesInNextLayout(), expected);
    }
}

TEST_F(PhotoOrder, PhotosLieOnEachOtherAsBeforeWhenTheirPageJoinsAnother) {
    dropEach("ab");
    dropPhotos(spread, 3, photosNamed("c"), {100, 80}, -1);
    dropPhotos(spread, 3, photosNamed("d"), {100, 80}, -1);  // on the other
    SortDoc list = SortDoc::convertFrom(document);
    ASSERT_EQ(listed(3), "cd");
    int first = 0;
    while (list.getItem(first).getPlace().page != 3) ++first;
    list.togglePageBreak(first);
    document.getPage(2) = list.convertTo(document).at(1);
    EXPECT_EQ(names(2), "cdab");
    EXPECT_EQ(listed(), "abcd");
}

TEST_F(PhotoOrder, AFormerBackgroundStaysTheLastOfTheList) {
    OvPicture background = makePhoto('x', {0, 0, 90, 60});
    background.setBackground(true);
    document.getPage(2).addObject(background);
    dropEach("ab");
    SortDoc list = SortDoc::convertFrom(document);
    ASSERT_EQ(listed(), "abx");
    int last = 0;
    while (!list.getItem(last).isBackground()) ++last;
    list.toggleBackground(last);
    document.getPage(2) = list.convertTo(document).at(1);
    EXPECT_EQ(listed(), "abx");
    EXPECT_EQ(namesInNextLayout(), "abx");
}

}  // namespace

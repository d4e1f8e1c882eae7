// Edits, undoes and redoes at random. Whoever adds a command that is no menu's row adds a row to the table of
// edits; those are tried in tests/app/controller/pageedits_test.cpp.
#include <random>

#include "engine/commands/addpagesaftercmd.h"
#include "engine/commands/bookbackgroundscmd.h"
#include "engine/commands/canvascmdapplypage.h"
#include "engine/commands/canvascmdapplytemplate.h"
#include "engine/commands/canvascmdconvertproduct.h"
#include "engine/commands/canvascmddelete.h"
#include "engine/commands/canvascmdmovepageobjects.h"
#include "engine/commands/canvascmdsetbackground.h"
#include "engine/commands/deletepagescmd.h"
#include "engine/commands/directedit.h"
#include "engine/commands/editactions.h"
#include "engine/commands/edits.h"
#include "engine/commands/mediaitemaddcmd.h"
#include "engine/commands/movepagesaftercmd.h"
#include "engine/commands/piccmd.h"
#include "engine/commands/resizedoccmd.h"
#include "engine/commands/textediting.h"
#include "engine/editing/aligning.h"
#include "engine/editing/arranging.h"
#include "engine/editing/clipboard.h"
#include "engine/editing/editedbook.h"
#include "engine/editing/effects.h"
#include "engine/editing/filling.h"
#include "engine/editing/locks.h"
#include "engine/editing/pagerules.h"
#include "engine/editing/queries.h"
#include "engine/editing/selecting.h"
#include "engine/editing/sizing.h"
#include "engine/editing/spacing.h"
#include "engine/editing/texts.h"
#include "engine/media/store.h"
#include "engine/model/objects/spanned.h"
#include "engine/templates/layouts.h"
#include "engine/text/textstyleid.h"
#include "engine/values/printmeasures.h"
#include "support/sampleprojects.h"

using namespace Ov;

namespace {

/// A book and a user who rolls dice.
struct Session : EditedBook {
    using EditedBook::EditedBook;

    // Both ends are included: between(3, 5) adds 0, 1 or 2 to 3. High may not be below low - 1,
    // and not equal to it either, as the modulus would be zero. The plain modulus keeps a seed's
    // rolls the same with each standard library, which std::uniform_int_distribution doesn't
    // promise.
    int between(int low, int high) { return low + int(dice() % unsigned(high - low + 1)); }
    bool coin() { return between(0, 1); }
    template <class Value>
    Value oneOf(std::initializer_list<Value> values) {
        // The list may not be empty. A value that is listed twice comes up twice as often.
        return values.begin()[between(0, int(values.size()) - 1)];
    }
    int shownPage() { return between(spread.getLeftPageIndex(), spread.getLastShownPage()); }
    /// -1 on an empty page.
    int objectOn(int page) {
        const int count = spread.getPage(page).getObjectCount();
        return count > 0 ? between(0, count - 1) : -1;
    }
    OvRect rectOn(int page) {
        const OvRect area = document.getPageRectRelative(page);
        // The corner stays about 20 or more inside the right and bottom edges, but the size may be
        // up to 120 by 90, so some of these go over the page's edge. Inside braces the rolls are
        // made from left to right, which the arguments of an ordinary call aren't.
        return {area.x + between(0, int(area.w) - 20), area.y + between(0, int(area.h) - 20),
                double(between(20, 120)), double(between(20, 90))};
    }
    // The counter only grows, also over undone steps, so no two photos of a session share a name.
    OvPicture photoFor(int page) { return makePhoto(wxString::Format("p%d", ++photos), rectOn(page)); }
    FrameType frame() {
        return oneOf({FrameType(), FrameType(OvColour(9, 9, 9), 2), FrameType("pkg://Gone/frame.xml")});
    }
    PageRange innerPages() {
        // Starts at page 1 at the earliest, so page 0 is never in the range. Of five pages, first
        // = 4 and a roll of 2 give {4, 5}, as the end is cut at the last page. The book needs at
        // least one page, or between(1, 0) would divide by zero.
        const int first = between(1, document.getNrPages());
        return {first, std::min(first + between(0, 2), document.getNrPages())};
    }

    std::mt19937 dice;
    // Lives as long as the session, so a paste may bring what was copied many rounds ago and from
    // another page.
    Clipboard clipboard;
    int photos = 0;
};

// One or two photos go into a single command, so that they are one step. The page is rolled once:
// the photos' places, the command and the index of the object to replace all have to speak of the
// same page.
void addPhotos(Session& s) {
    const int page = s.shownPage();
    auto command = std::make_unique<PicCmd>(s.spread, page);
    for (int count = s.between(1, 2); count > 0; --count) command->addObject(s.photoFor(page));
    const int target = s.coin() ? s.objectOn(page) : -1;
    if (target >= 0 && s.spread.getObject(page, target)->isPicture()) command->setReplaced({target});
    submitCommand(std::move(command));
}

void addText(Session& s) {
    const int page = s.shownPage();
    auto command = std::make_unique<PicCmd>(s.spread, page);
    command->addObject(makeText("A few words", s.rectOn(page)));
    submitCommand(std::move(command));
}

void addContent(Session& s) {
    const int page = s.shownPage();
    const OvRect place = s.rectOn(page);
    DroppedItemList items;
    items.add(Media::Store::instance().getItemByText(
        s.oneOf({"pkg://Embellishments/cake.png", "pkg://Backgrounds/14_bkg-dots.jpg"})));
    // Dropped at the top right corner of the rolled rectangle. That may be as much as 100 beyond
    // the page's right edge: a corner 20 inside it plus a width of 120.
    submit<MediaItemAddCmd>(s.spread, page, items, Point{place.x + place.w, place.y});
}

void dropOnAnother(Session& s) {
    const int from = s.shownPage(), to = s.shownPage();
    const int source = s.objectOn(from), target = s.objectOn(to);
    // Both rolls may give the same page and even the same object. Where the pair doesn't suit, the
    // edit returns without a step, which play() accepts as long as the pages stay as they were.
    if (source < 0 || target < 0 || !s.spread.getObject(from, source)->isUserPhoto() ||
        !s.spread.getObject(to, target)->canReplace() || s.spread.getObject(to, target)->isCalendarObject())
        return;
    s.spread.setAltDrag(s.coin());
    auto command = std::make_unique<CanvasCmdMovePageObjects>(s.spread);
    command->setSource(from, source);
    command->setDestination(to, target);
    submitCommand(std::move(command));
}

/// No step, and none changes it back. That of the font isn't tried: it changes the text's style, too.
void changeLock(Session& s) {
    using Locks = PageObjectLocks;
    // Toggled through a pointer to the member. As no step records it, a lock may change between a
    // step and its undoing; that is why State clears the locks in its copy of the pages.
    toggleLock(s.spread, s.oneOf({&Locks::lockCopy, &Locks::lockDelete, &Locks::lockMove, &Locks::lockRotate,
                                  &Locks::lockSpanPages, &Locks::lockEffects, &Locks::lockAddOrDeleteFrame,
                                  &Locks::lockSetOrClearBackground, &Locks::lockDeletePlaceholder}));
}

void applyLayout(Session& s) {
    const int page = s.spread.getCurrentPageIndex();
    // The layout is the current page itself with one more photo, so it has a place for all that is
    // there already. The index of the current page may be negative, for which the photo is
    // measured by page 0.
    OvPage layout = s.document.getPageCopy(page);
    layout.addObject(s.photoFor(std::max(page, 0)));
    submit<CanvasCmdApplyPage>(s.spread, layout);
}

void insertPages(Session& s) {
    const int target = s.between(0, s.document.getNrPages());
    // The check returns an objection, so the command is only submitted when there is none. The
    // same goes for the checks before deleting and moving pages.
    if (mayAddPages(s.document) && !checkInsertion(s.document, target))
        submit<AddPagesAfterCmd>(s.spread, target, s.between(1, 2));
}

void deletePages(Session& s) {
    const PageRange pages = s.innerPages();
    if (mayDeletePages(s.document, 1) && !checkDeletion(s.document, pages))
        submit<DeletePagesCmd>(s.spread, pages.first, pages.last);
}

void movePages(Session& s) {
    const PageRange pages = s.innerPages();
    // Rolled without regard to the range, so it may fall inside the pages to move; the checks
    // below have to sort that out before the command is made.
    const int target = s.between(0, s.document.getNrPages());
    if (mayMovePages(s.document, 1) && !checkMoveEntries(s.document, pages, target) &&
        !checkMove(s.document, pages, target))
        submit<MovePagesAfterCmd>(s.spread, pages.first, pages.last, target);
}

/// Other products of the test have page one elsewhere, which a conversion wouldn't keep.
void changeProduct(Session& s) {
    if (dynamic_cast<const TestBook*>(&s.document.getDocType()) || !s.document.getDocType().canAddPages())
        return;
    // The roll may name the size or product that the book has already. Whether that makes a step
    // is left to the command; play() copes with both.
    if (s.coin()) {
        submit<ResizeDocCmd>(s.spread, s.coin() ? ExportSize::a3 : ExportSize::a4);
    } else {
        submit<CanvasCmdConvertProduct>(s.spread, s.oneOf({"Photobook", "LayflatPhotobook"}));
    }
}

/// After a gesture in a spread: a photo over the gutter shows on both pages, and one that only bleeds off its
/// page leaves no strip on the facing one.
void expectShownWhereTheyLie(const Session& s) {
    if (!s.spread.isCurrentPageSpread()) return;
    // Up to bleed + 1 over the page's inner edge a photo counts as bleeding and must not be
    // spanned; beyond that it must be. Objects narrower than 20 are left out of the check.
    constexpr double mostThatBleeds = bleed + 1, hardlyWider = 20;
    for (const auto& [page, index, photo] : s.spread.getSelected()) {
        const OvRect edges = s.document.getPageRectRelative(page);
        const OvRect untilted = photo->getQuarterTurnBounds(true);
        const bool isAsHighAsPage = untilted.y <= edges.y && untilted.y + untilted.h >= edges.y + edges.h;
        const OvRect bounds = isAsHighAsPage ? untilted : photo->getBoundsAt({});
        if (!photo->canSpan() || bounds.w < hardlyWider) continue;
        // How far the photo reaches over the gutter, negative if it ends before it. On a left page
        // from 0 to 200, a photo at 150 that is 70 wide gives 150 + 70 - 0 - 200 = 20. On a right
        // page that starts at 0, one at -12 gives 12.
        const double beyond =
            s.document.isLeftPage(page) ? bounds.x + bounds.w - edges.x - edges.w : edges.x - bounds.x;
        EXPECT_EQ(isSpanned(*photo), beyond > mostThatBleeds)
            << nameOf(*photo) << " of page " << page << " reaches " << beyond << " mm over its edge";
    }
}

/// By the object selected last, where that has such a handle. Some drags are given up, some end on an object.
template <Hit::Kind kind>
void drag(Session& s) {
    using enum Edges;
    if (!s.spread.hasSelection()) return;
    // An earlier edit may have left any mixture selected, but the gesture needs one object to
    // hold: the last one. The handle is rolled for every kind of drag, though only a resize asks
    // whether the object has it.
    const PlacedObject held = s.spread.getSelected().back();
    const Edges handle = s.oneOf({top | left, left, right, bottom, bottom | right});
    const bool crops = kind == Hit::Kind::cropHandle || kind == Hit::Kind::croppedArea;
    if ((crops && !held.object->canCrop()) ||
        (kind == Hit::Kind::resizeHandle && !held.object->canResizeWithHandle(handle)))
        return;
    const int page = s.shownPage();
    const OvPageObject* target = s.spread.getObject(page, s.objectOn(page));
    // Only a move can end on an object, and not on one that is selected itself, as that is being
    // dragged along. The test for null covers an empty page, for which objectOn() gives -1.
    const bool endsOnTarget =
        kind == Hit::Kind::body && s.coin() && target && target->canSelect() &&
        !s.spread.getSelection(page).contains(indexOf(s.spread.getPage(page), target)) &&
        canDropSelectionOn(s.spread, *target);
    s.spread.setAltDrag(s.coin());

    DirectEdit edit(s.spread);
    const auto steps = edit.startDrag({{kind, held.page, held.index, handle}, {}, 3, s.coin(), false});
    for (int i = 0; i < 3; ++i) {
        steps->step({double(s.between(-200, 200)), double(s.between(-60, 60))});
        // Spans have to be whole after each step of the drag and not just at its end, since the
        // document is already changed while the user drags.
        EXPECT_TRUE(spansAreWhole(s.document));
    }
    // One drag in six is given up. It must leave neither a step nor a trace, which play() finds
    // out by comparing the pages. A drop on another object isn't checked for its place, as the
    // photo then goes where the target was.
    if (s.between(0, 5) == 0) {
        edit.cancel();
    } else if (endsOnTarget) {
        edit.finishOn(page, *target);
    } else if (edit.finish()) {
        expectShownWhereTheyLie(s);
    }
}

void pressArrowKey(Session& s) {
    DirectEdit edit(s.spread);
    // Half of the presses move by -1, 0 or 1 each way, the others by up to 100, which is enough to
    // cross the gutter. Both offsets may be 0; then nothing should change.
    const int reach = s.oneOf({1, 100});
    nudge(s.spread, s.between(-reach, reach), s.between(-reach, reach));
    if (edit.finish()) expectShownWhereTheyLie(s);
}

void editAText(Session& s) {
    const int page = s.shownPage(), index = s.objectOn(page);
    if (index < 0) return;
    // Returning false stands for a user who leaves the text as it was. The partner is the other
    // half of an object over two pages, null if there is none; both halves have to get the same
    // words to stay one object.
    editText(s.spread, page, index, [&](OvPageObject& object, OvPageObject* partner) {
        if (s.coin()) return false;
        object.setText("Other words");
        if (partner) partner->setText("Other words");
        return true;
    });
}

// A plain function pointer, so the lambdas in the table can't capture anything and get all they
// need from the session. Two steps in one edit would break play(), which records one Step for each
// edit and would then undo only the second.
struct Edit {
    const char* name;
    void (*make)(Session&);  ///< at most one step
};

// Each row is equally likely. The roll is taken modulo the number of rows, so adding or removing
// one changes what every seed plays.
const Edit edits[]{
    {"add photos", addPhotos},
    {"add text", addText},
    {"add content", addContent},
    {"move", drag<Hit::Kind::body>},
    {"resize", drag<Hit::Kind::resizeHandle>},
    {"crop", drag<Hit::Kind::cropHandle>},
    {"pan", drag<Hit::Kind::croppedArea>},
    {"turn", drag<Hit::Kind::rotateHandle>},
    {"arrow key", pressArrowKey},
    {"edit text", editAText},
    {"drop on another", dropOnAnother},
    {"lock", changeLock},
    {"layout", applyLayout},
    {"template",
     [](Session& s) {
         submit<CanvasCmdApplyTemplate>(s.spread, s.shownPage(), makeTemplate({s.rectOn(1), s.rectOn(1)}),
                                        s.coin());
     }},
    {"delete", [](Session& s) { submit<CanvasCmdDelete>(s.spread, s.coin()); }},
    {"copy", [](Session& s) { s.clipboard.copySelection(s.spread); }},
    {"cut", [](Session& s) { cutSelection(s.spread, s.clipboard); }},
    {"paste", [](Session& s) { pasteClipboard(s.spread, s.clipboard); }},
    {"align to page",
     [](Session& s) {
         // The cast takes any number, so the bounds have to agree with the values of the
         // enumeration. The same goes for the other rows that cast a roll; a value added beyond
         // the upper bound isn't tried until that is raised.
         changePages(s.spread, alignSelectionAbsolute, s.coin(), PageAlignment(s.between(10052, 10059)));
     }},
    {"align",
     [](Session& s) {
         changePages(s.spread, alignSelectionRelative, RelativeAlignment(s.between(10061, 10066)));
     }},
    {"size to", [](Session& s) { changePages(s.spread, sizeSelectionTo, SizeTo(s.between(0, 5))); }},
    {"space", [](Session& s) { changePages(s.spread, spaceSelection, Spacing(s.between(0, 3))); }},
    {"fill", [](Session& s) { changePages(s.spread, fillWithSelection, Filling(s.between(0, 3))); }},
    {"layer", [](Session& s) { changePages(s.spread, changeLayers, Layering(s.between(0, 3))); }},
    {"mirror", [](Session& s) { changePages(s.spread, mirrorLayout); }},
    {"snap all", [](Session& s) { changePages(s.spread, tidyShownPages); }},
    {"rotate",
     [](Session& s) {
         changePages(s.spread, turnSelection, s.oneOf({90, -1, 30}), s.coin());
     }},
    {"span",
     [](Session& s) {
         if (canSpanSelection(s.spread)) spanSelection(s.spread);
     }},
    {"background",
     [](Session& s) { submit<CanvasCmdSetBackground>(s.spread, CanvasCmdSetBackground::Mode(s.coin())); }},
    {"frame", [](Session& s) { applyFrameToSelection(s.spread, s.frame()); }},
    {"clear cropping", [](Session& s) { changePages(s.spread, clearSelectionCropping); }},
    {"enhance", [](Session& s) { changePictures(s.spread, setSelectionAutoColourCorrection, s.coin()); }},
    {"hue",
     [](Session& s) {
         changePictures(s.spread, applyEffects, ImageEffects(0, s.between(0, 2), 0, 256), EffectField::hue);
     }},
    {"text alignment",
     [](Session& s) { changePages(s.spread, setTextAlignment, TextAlignment(s.between(0, 2))); }},
    {"text style",
     [](Session& s) { changePages(s.spread, applyTextStyle, std::make_shared<TextStyleId>("title")); }},
    {"insert pages", insertPages},
    {"delete pages", deletePages},
    {"move pages", movePages},
    {"product", changeProduct},
    {"all frames", [](Session& s) { changeBook(s.spread, "", &OvDoc::applyFrameTypeToAll, s.frame()); }},
    {"all backgrounds", [](Session& s) { submit<BookBackgroundsCmd>(s.spread, s.photoFor(1)); }},
    {"all captions",
     [](Session& s) {
         changeBook(s.spread, "", s.coin() ? &OvDoc::clearCaptions : &OvDoc::resetCaptionsFromSource);
     }},
    {"enhance all",
     [](Session& s) {
         changeBook(s.spread, "",
                    s.coin() ? &OvDoc::enableAutoColourCorrection : &OvDoc::disableAutoColourCorrection);
     }},
};

/// As a user can: what is seen, with its other half.
void selectAtRandom(Session& s) {
    s.spread.clearSelection();
    // Half of the time one object is tried, otherwise two, three or six. A try that hits an empty
    // page or something that can't be selected is lost, so the selection may also stay empty and
    // the edits have to cope with that.
    for (int count = s.oneOf({1, 1, 1, 2, 3, 6}); count > 0; --count) {
        const int page = s.shownPage();
        const int index = s.objectOn(page);
        const OvPageObject* object = s.spread.getObject(page, index);
        if (object && object->canSelect() && object->isSelectable() && isObjectShown(s.spread, page, *object))
            selectObject(s.spread, page, index);
    }
}

using Selected = std::set<std::pair<int, int>>;

// What a step has to bring back: the pages, the product with its size, the current page and the
// selection. The product is kept apart from the pages because a conversion might leave their
// content equal. The selection is a set of places, so the order of selecting doesn't count.
struct State {
    explicit State(const Session& s)
        : pages(s.document.getPages()),
          product(s.document.getDocType().getTypeName() + s.document.describeSize()),
          page(s.spread.getCurrentPageIndex()) {
        for (const PlacedObject& placed : s.spread.getSelected()) selected.emplace(placed.page, placed.index);
        for (OvPage& each : pages) {
            for (OvPageObject& object : each.objects()) static_cast<PageObjectLocks&>(object) = {};
        }
    }

    PageList pages;
    wxString product;
    int page;
    Selected selected;
};

// The page counts are compared first, so that the loop may use one index for both lists. The
// current page and the selection aren't looked at here; undo() and redo() compare them on their
// own.
testing::AssertionResult haveSamePages(const State& now, const State& then) {
    if (now.product != then.product || now.pages.getPageCount() != then.pages.getPageCount())
        return testing::AssertionFailure() << "product or page count differ";
    for (unsigned page = 0; page < now.pages.getPageCount(); ++page) {
        if (!now.pages.at(page).hasSameContent(then.pages.at(page)))
            return testing::AssertionFailure() << "page " << page << " differs";
    }
    return testing::AssertionSuccess();
}

// One command of the history. Its pages stay as recorded, but undo() and redo() rewrite the
// selections, since those depend on what is selected when the user undoes or redoes.
struct Step {
    State before;
    State after;
};

void undo(Session& s, Step& step) {
    // Redo brings back the selection that Undo has found, where that is on the step's pages.
    step.after.selected = State(s).selected;
    // A failed ASSERT only leaves this function, so callers have to wrap the call in
    // ASSERT_NO_FATAL_FAILURE to stop as well.
    ASSERT_TRUE(s.history.Undo());
    const State now(s);
    ASSERT_TRUE(haveSamePages(now, step.before));
    ASSERT_EQ(now.page, step.before.page);
    ASSERT_EQ(now.selected, step.before.selected);
}

void redo(Session& s, Step& step) {
    step.before.selected = State(s).selected;
    // Has to be asked before Redo, which may turn to other pages. If the step's page is out of
    // sight by now, the next Undo is expected to bring back its pages with nothing selected.
    const bool wasInSight = s.spread.isShown(step.before.page);
    if (!wasInSight) step.before.selected.clear();
    ASSERT_TRUE(s.history.Redo());
    const State now(s);
    ASSERT_TRUE(haveSamePages(now, step.after));
    ASSERT_EQ(now.page, step.after.page);
    // Places on pages that aren't shown after Redo can't be selected, so they are dropped from
    // what is expected, and from the step for good.
    std::erase_if(step.after.selected, [&](const auto& place) { return !s.spread.isShown(place.first); });
    ASSERT_EQ(now.selected, step.after.selected);
}

void play(Session& s, int rounds, int lastPage) {
    // These mirror the history's two directions: the back of done is what Undo takes next, the
    // back of undone what Redo does.
    std::vector<Step> done, undone;
    for (int round = 0; round < rounds; ++round) {
        const Edit& edit = edits[s.between(0, int(std::size(edits)) - 1)];
        // 0 and 1 undo, 2 redoes, the others edit, and 9 turns the page first. With nothing to
        // undo, 0 and 1 redo instead; with nothing to redo either, they edit. The edit is rolled
        // in any case and named in the trace.
        const int what = s.between(0, 9);
        SCOPED_TRACE(wxString::Format("round %d, %s%s", round, what < 3 ? "undo, redo or " : "", edit.name)
                         .utf8_string());
        if (what < 2 && s.history.CanUndo()) {
            // Needs one entry in done for each step of the history, or back() would be called on
            // an empty vector.
            ASSERT_NO_FATAL_FAILURE(undo(s, done.back()));
            undone.push_back(std::move(done.back()));
            done.pop_back();
        } else if (what < 3 && !undone.empty()) {
            ASSERT_NO_FATAL_FAILURE(redo(s, undone.back()));
            done.push_back(std::move(undone.back()));
            undone.pop_back();
        } else {
            const int first = s.document.getDocType().getFirstPageNumber();
            if (what == 9)
                s.spread.showPage(s.between(first, std::min(lastPage, s.document.getNrPages())), true);
            // Selecting comes after turning the page and before the snapshot, as Undo is to return
            // to just this page and selection.
            selectAtRandom(s);
            State before(s);
            const wxCommand* last = s.history.GetCurrentCommand();
            edit.make(s);
            // The history still owns the last command, so a new one can't have the same address.
            // An unchanged pointer thus means no step, and then the pages must not have changed
            // either.
            if (s.history.GetCurrentCommand() == last) {
                ASSERT_TRUE(haveSamePages(State(s), before));
            } else {
                done.push_back({std::move(before), State(s)});
                // A new command makes the history forget what could be redone.
                undone.clear();
            }
        }
        ASSERT_TRUE(spansAreWhole(s.document));
        ASSERT_EQ(s.spread.getSelection().countSelected(), int(s.spread.getSelected().size()))
            << "a selected index is gone";
    }
}

struct Book {
    const char* name;
    const char* product;  ///< null for the test's own with page one on the left
    bool facing;
    int lastPage;  ///< that the user turns to
    // Each seed is a session of its own with 250 rounds.
    unsigned seeds = 8;
};

class History : public testing::TestWithParam<Book> {};

}  // namespace

TEST_P(History, UndoAndRedoGiveExactlyWhatWas) {
    const wxLogNull quiet;  // the photos exist in name only
    Media::Store::instance().rescanPackages();
    TestBook pageOneOnLeft;
    pageOneOnLeft.pageOneOnLeft = true;
    const Book& book = GetParam();
    const PageFormat format(PageFormat::landscape, 2);
    for (unsigned seed = 1; seed <= book.seeds; ++seed) {
        SCOPED_TRACE(seed);
        Session s(
            book.product ? samples::makeProject(book.product, format, 5, {}) : makeBook(5, pageOneOnLeft),
            std::min(2, book.lastPage), book.facing);
        // Before the photos below, whose places are rolled, too; so the seed alone decides the
        // whole session and a failure can be repeated.
        s.dice.seed(seed);
        s.document.setExportSize(ExportSize::a4);
        for (int page = s.document.getDocType().getFirstPageNumber(); page <= 5; ++page) {
            // Put in without commands, so the history is empty when play() starts with an empty
            // done.
            for (int i = 0; i < 3; ++i) s.document.getPage(page).insertObjectAtBottom(s.photoFor(page));
        }
        ASSERT_NO_FATAL_FAILURE(play(s, 250, book.lastPage));
    }
}

// The names become part of the tests' names, for which GoogleTest allows no spaces. The five photo
// books play eight seeds each and the calendar one: 41 sessions.
INSTANTIATE_TEST_SUITE_P(, History,
                         testing::Values(Book{"Spreads", "Photobook", true, 5},
                                         Book{"SinglePages", "Photobook", false, 5},
                                         Book{"SpreadsFromTheLeft", nullptr, true, 5},
                                         Book{"SinglePagesFromTheLeft", nullptr, false, 5},
                                         Book{"CoverInHalves", "Photobook", true, 0},
                                         Book{"Calendar", "Calendar::MonthPerPage", true, 5, 1}),
                         [](const auto& info) { return info.param.name; });

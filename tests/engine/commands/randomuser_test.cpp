// A user who goes back and forth between Sort and Layout and tries what the program offers. However it ends:
// every photo is still there, and what the program has laid out can be seen, as its thumbnail showed it.
// ORVELA_ROUNDS says how many users try it.
#include <cstdlib>
#include <random>

#include "engine/autolayout/ace.h"
#include "engine/autolayout/installedcontent.h"
#include "engine/autolayout/layoutrun.h"
#include "engine/autolayout/sortdoc.h"
#include "engine/commands/addpagesaftercmd.h"
#include "engine/commands/bookbackgroundscmd.h"
#include "engine/commands/canvascmdapplyframe.h"
#include "engine/commands/canvascmdapplypage.h"
#include "engine/commands/canvascmdapplytemplate.h"
#include "engine/commands/canvascmdsetbackground.h"
#include "engine/commands/canvascmdspanphoto.h"
#include "engine/commands/deletepagescmd.h"
#include "engine/commands/dropactions.h"
#include "engine/commands/edits.h"
#include "engine/commands/movepagesaftercmd.h"
#include "engine/editing/aligning.h"
#include "engine/editing/arranging.h"
#include "engine/editing/editedbook.h"
#include "engine/editing/filling.h"
#include "engine/editing/missingcontent.h"
#include "engine/editing/selecting.h"
#include "engine/editing/sizing.h"
#include "engine/editing/spacing.h"
#include "engine/model/page/photoplace.h"
#include "engine/templates/cellworkitems.h"
#include "engine/templates/pageink.h"
#include "engine/templates/store.h"
#include "randomuserbook.h"

using namespace Ov;

namespace {

class User : public EditedBook {
public:
    User(std::shared_ptr<OvDoc> book, Album& album, unsigned seed)
        : EditedBook(std::move(book), 1, seed % 3 != 0), m_album(album), m_dice(seed) {}

    void play(int rounds) {
        struct Act {
            const char* name;
            void (User::*act)();
        };
        constexpr Act acts[] = {{"template", &User::tryTemplate},
                                {"template", &User::tryTemplate},
                                {"ACE", &User::tryAce},
                                {"Sort", &User::goToSort},
                                {"Sort", &User::goToSort},
                                {"arrange", &User::arrange},
                                {"add photo", &User::addAPhoto},
                                {"save", &User::save},
                                {"dress", &User::dress},
                                {"span", &User::span},
                                {"crop", &User::crop},
                                {"fill", &User::fill},
                                {"background", &User::setBackground},
                                {"pages", &User::arrangePages},
                                {"delete pages", &User::deletePages},
                                {"frames in turn", &User::tryFrames},
                                {"drop on one place", &User::dropOnOnePlace},

                                {"background for all", &User::setAllBackgrounds},
                                {"placeholders", &User::loseAPhoto}};
        expected = photosIn(document);
        for (int round = 0; round < rounds && !testing::Test::HasFailure(); ++round) {
            const Act& act = acts[upTo(std::size(acts))];
            const int first = firstShownPage(document);
            spread.showPage(first + upTo(document.getNrPages() + 1 - first), true);
            SCOPED_TRACE(wxString::Format("round %d, %s, page %d of %d", round, act.name,
                                          spread.getCurrentPageIndex(), document.getNrPages())
                             .utf8_string());
            (this->*act.act)();
            EXPECT_EQ(photosIn(document), expected);
            EXPECT_TRUE(spansAreWhole(document));
        }
    }

private:
    int upTo(size_t limit) { return int(m_dice() % unsigned(limit)); }
    bool coin() { return upTo(2) == 0; }

    // ---- What can be seen

    std::set<wxString> findHidden(int page) const { return Ov::findHidden(document, page); }
    std::set<wxString> findPhotos(int page, bool (*belongs)(const OvPageObject&)) const {
        std::set<wxString> photos;
        for (const OvPageObject& object : document.getPage(page).objects()) {
            if (isPhoto(object) && belongs(object)) photos.insert(nameOf(object));
        }
        return photos;
    }
    /// What the user has hidden stays so on the other half of a cover, and where no layout moves it: a photo
    /// over both pages may lie under another one.
    void expectAllSeen(int page, const std::set<wxString>& before = {}) const {
        for (const wxString& name : findHidden(std::max(page, 0)))
            EXPECT_TRUE(before.contains(name) && (page < 1 || findPhotos(page, isStaying).contains(name)))
                << name << " is hidden on page " << page << " with "
                << namesOn(document.getPage(std::max(page, 0)));
    }

    // ---- What the user does

    void tryTemplate() {
        const int page = spread.getCurrentPageIndex();
        if (!document.getDocType().canApplyTemplates()) return;
        const DocType::Base& product = document.getDocType();
        const auto templates = Template::Store().templatesFor(product.getPageFormat().orientation, product);
        if (templates.empty()) return;
        const auto apply = [&](const Template::Doc& layout, bool mirrored) {
            const auto hidden = findHidden(std::max(page, 0));
            const OvPage promised = makeThumbnail(layout, mirrored);
            submit<CanvasCmdApplyTemplate>(spread, page, layout, mirrored);
            SCOPED_TRACE(wxString::Format("%s, page %d, of %d places", layout.name, layout.number,
                                          layout.countPhotoPlaces())
                             .utf8_string());
            expectAllSeen(page, hidden);
            EXPECT_TRUE(haveSamePlaces(spread.getPage(std::max(page, 0)), promised)) << "thumbnail";
        };
        const Template::Doc& first = *templates[upTo(templates.size())];
        const bool mirrored = coin();
        apply(first, mirrored);
        apply(first, mirrored);  // photos that the user had tilted are upright now
        const OvPage before = spread.getPage(std::max(page, 0));
        apply(*templates[upTo(templates.size())], coin());
        // Where a design's photos overlap, their order is the design's; and frames of a card's design stay.
        // What the user has cut off a photo comes back when another template has needed it.
        const bool hasCut = std::ranges::any_of(
            before.objects(), [this](const OvPageObject& object) { return m_cut.contains(nameOf(object)); });
        if (coin() || product.getTypeName() == "Scrapbook" || product.isCard() || hasCut) return;
        apply(first, mirrored);
        EXPECT_TRUE(haveSamePlaces(spread.getPage(std::max(page, 0)), before)) << first.name << " again";
    }

    /// As the panel of templates draws it.
    OvPage makeThumbnail(const Template::Doc& layout, bool mirrored) const {
        const int page = spread.getCurrentPageIndex();
        const auto source = std::make_shared<OvPage>(), otherHalf = std::make_shared<OvPage>();
        document.copyPageRange(page, *source, *otherHalf);
        const PageArea area = PageArea::of(document, page);
        OvPage seen = TemplateWorkItem({0, 0, {100, 100}, nullptr}, source, otherHalf, area, {},
                                       findPaperColour(*source, document, page),
                                       document.getDocType().getBarcodesOn(page),
                                       std::make_shared<Template::Doc>(layout), mirrored)
                          .makePage();
        for (OvPageObject& object : seen.objects()) {
            object.moveHorizontally(area.page.x);
            object.moveVertically(area.page.y);
        }
        return seen;
    }

    static testing::AssertionResult haveSamePlaces(const OvPage& page, const OvPage& other) {
        constexpr double near = 0.5;  // millimetres
        for (const OvPageObject& object : page.objects()) {
            if (!isPhoto(object)) continue;
            const bool isThere = std::ranges::any_of(other.objects(), [&](const OvPageObject& old) {
                const OvRect a = old.getRect(), b = object.getRect();
                return nameOf(old) == nameOf(object) && std::hypot(a.x - b.x, a.y - b.y) < near &&
                       std::hypot(a.w - b.w, a.h - b.h) < near;
            });
            if (!isThere)
                return testing::AssertionFailure()
                       << nameOf(object) << " lies elsewhere on " << namesOn(page);
        }
        return testing::AssertionSuccess();
    }

    void tryAce() {
        if (!document.getDocType().canApplyAceLayouts()) return;
        const int page = spread.getCurrentPageIndex();
        OvPage source, otherHalf;
        document.copyPageRange(page, source, otherHalf);
        if (source.countPictures(true, true, true) == 0) return;
        ACE engine(document, page, source);
        LayoutProgress progress;
        engine.generateLayouts({.wanted = 4, .gridFirst = true}, progress, [&] { return upTo(1000); });
        const OvPage layout = engine.makePage(upTo(size_t(engine.getLayoutCount())));
        const auto hidden = findHidden(std::max(page, 0));
        submit<CanvasCmdApplyPage>(spread, layout);
        expectAllSeen(page, hidden);
        EXPECT_TRUE(haveSamePlaces(layout, spread.getPage(std::max(page, 0))));
    }

    void goToSort() {
        if (!document.getDocType().canSort()) return;
        SortDoc list = SortDoc::convertFrom(document);
        const int what = upTo(7);
        const int tile = upTo(size_t(std::max(1, list.getCount())));
        if (what == 4 && list.getCount() > 0 && list.getItem(tile).isPicture()) list.toggleBackground(tile);
        if (what == 5 && list.getCount() > 0 && list.canRemoveBreak(tile)) list.togglePageBreak(tile);
        if (what == 0) list.resetPageBreaks(1 + upTo(6));
        if (what == 1) {
            OvPage added;
            added.addObject(newPhoto());
            list.insertItems({upTo(size_t(list.getCount()) + 1), coin()}, Sort::makeInsertedItems(added), 4);
        }
        if (what == 2 && list.getCount() > 1)
            list.moveItems({upTo(size_t(list.getCount()) + 1), coin()}, {upTo(size_t(list.getCount()))});
        const PageList pages = list.convertTo(document);
        if (!checkPageLimits(pages, document)) {
            expected = photosIn(document);
            return;
        }
        LayoutOptions options;
        options.none = upTo(5) == 0;
        options.allPages = coin();
        options.kind = LayoutOptions::Kind(upTo(3));
        std::set<int> laidOut;
        for (int page = 1; page <= int(pages.getPageCount()); ++page) {
            if (options.arranges(pages.at(page - 1))) laidOut.insert(page);
        }
        const int before = int(pages.getPageCount());
        OvDoc copy(document);
        LayoutProgress progress;
        finishLayoutRun(document, layOutPages(pages, copy, options, progress, unsigned(upTo(1000))));
        SCOPED_TRACE(wxString::Format("sort %d, none %d, all %d, kind %d", what, options.none,
                                      options.allPages, int(options.kind))
                         .utf8_string());
        if (before != document.getNrPages() && !options.allPages) return;
        for (const int page : laidOut) expectAllSeen(page, findPhotos(page, isLocked));
    }

    void arrange() {
        for (const int page : spread.getShownPages()) {
            for (int i = 0; i < spread.getPage(page).getObjectCount(); ++i) {
                if (spread.getObject(page, i)->canSelect() && upTo(3) > 0) selectObject(spread, page, i);
            }
        }
        switch (upTo(6)) {
            case 0:
                changePages(spread, alignSelectionAbsolute, coin(), PageAlignment(10052 + upTo(8)));
                break;
            case 1:
                changePages(spread, alignSelectionRelative, RelativeAlignment(10061 + upTo(6)));
                break;
            case 2:
                changePages(spread, sizeSelectionTo, SizeTo(upTo(6)));
                break;
            case 3:
                changePages(spread, spaceSelection, Spacing(upTo(4)));
                break;
            case 4:
                changePages(spread, turnSelection, coin() ? 90 : 30, true);
                break;
            default:
                changePages(spread, changeLayers, Layering(upTo(4)));
        }
    }

    void addAPhoto() {
        OvPage photo;
        photo.addObject(newPhoto());
        const int page = std::max(spread.getCurrentPageIndex(), 0);
        const auto hidden = findHidden(page);
        addPhotos(spread, page, photo);
        expected = photosIn(document);
        for (const wxString& name : findHidden(page))
            EXPECT_TRUE(hidden.contains(name)) << name << " is hidden";
    }

    void selectSome() {
        spread.clearSelection();
        for (const int page : spread.getShownPages()) {
            for (int i = 0; i < spread.getPage(page).getObjectCount(); ++i) {
                if (spread.getObject(page, i)->canSelect() && coin()) selectObject(spread, page, i);
            }
        }
    }
    void dress() {
        selectSome();
        submit<CanvasCmdApplyFrame>(spread, spread.getSelection(),
                                    FrameType(OvColour(40, 60, 120), 1 + upTo(9)));
        for (const PlacedObject& placed : spread.getSelected()) {
            if (!isPhoto(*placed.object) || isSpanned(*placed.object)) continue;
            if (upTo(3) == 0) placed.object->setText("A day at the sea, and what became of it in the end");
            placed.object->lockMove = upTo(6) == 0;
        }
    }
    void span() {
        if (!document.getDocType().canSpanPages()) return;
        spread.clearSelection();
        const int page = spread.getCurrentPageIndex();
        if (page < 1 || spread.getPage(page).getObjectCount() == 0) return;
        const int index = upTo(size_t(spread.getPage(page).getObjectCount()));
        if (!isPhoto(*spread.getObject(page, index))) return;
        selectObject(spread, page, index);
        submit<CanvasCmdSpanPhoto>(spread, !isSpanned(*spread.getObject(page, index)));
    }
    /// Strongly, to a strip of the photo.
    void crop() {
        selectSome();
        changePages(spread, [this](EditedSpread& edited) {
            for (const PlacedObject& placed : edited.getSelected()) {
                if (!isPhoto(*placed.object) || isSpanned(*placed.object)) continue;
                m_cut.insert(nameOf(*placed.object));
                const OvRect whole = placed.object->getLocalRect();
                placed.object->setSize({whole.x + whole.w / 3, whole.y, whole.w / 4, whole.h});
            }
        });
    }
    void fill() {
        const OvPage& page = spread.getPage(std::max(spread.getCurrentPageIndex(), 0));
        if (page.getObjectCount() == 0) return;
        selectObject(spread, std::max(spread.getCurrentPageIndex(), 0), upTo(size_t(page.getObjectCount())));
        for (const PlacedObject& placed : spread.getSelected()) m_cut.insert(nameOf(*placed.object));
        const Filling filling{upTo(4)};
        if (canFillWithSelection(spread, filling)) changePages(spread, fillWithSelection, filling);
    }
    void setBackground() {
        const OvPage& page = spread.getPage(std::max(spread.getCurrentPageIndex(), 0));
        const bool hasOwn = page.hasBackground() && isOfUser(*page.getObject(0));
        if (spread.getShownPages().size() > 1) return;
        selectSome();
        // A new one takes the place of the old one.
        submit<CanvasCmdSetBackground>(
            spread, hasOwn ? CanvasCmdSetBackground::Mode::clear : CanvasCmdSetBackground::Mode::set);
    }
    void arrangePages() {
        if (!document.getDocType().canAddPages() || document.getNrPages() < 4) return;
        const int pages = document.getNrPages();
        if (coin() && pages < 40) {
            submit<AddPagesAfterCmd>(spread, upTo(size_t(pages)), 2);
            return;
        }
        const int first = 1 + upTo(size_t(pages));
        submit<MovePagesAfterCmd>(spread, first, std::min(pages, first + upTo(3)), upTo(size_t(pages) + 1));
    }

    /// Of one page after the other, since the panoramas behind it change sides.
    void deletePages() {
        const int pages = document.getNrPages();
        if (!document.getDocType().canAddPages() || pages < 8) return;
        const int page = 1 + upTo(size_t(pages));
        submit<DeletePagesCmd>(spread, page, page);
        expected = photosIn(document);
    }
    void tryFrames() {
        selectSome();
        const PageSelection selected = spread.getSelection();
        for (int tries = 2 + upTo(4); tries > 0; --tries) {
            const FrameType frame = coin() ? FrameType(OvColour(40, 60, 120), 1 + upTo(9)) : FrameType();
            submit<CanvasCmdApplyFrame>(spread, selected, frame);
        }
    }
    /// Several photos, of which the place takes one.
    void dropOnOnePlace() {
        const int page = std::max(spread.getCurrentPageIndex(), 0);
        std::vector<int> places;
        for (int i = 0; i < spread.getPage(page).getObjectCount(); ++i) {
            const OvPageObject& object = *spread.getObject(page, i);
            if (object.isPlaceholder() && !object.isBackground() && seenPart(document, page, i) > 0.2)
                places.push_back(i);
        }
        if (places.empty()) return;
        const auto hidden = findHidden(page);
        OvPage photos;
        for (int count = 2 + upTo(3); count > 0; --count)
            photos.addObject(m_album.makePhoto(upTo(size_t(m_album.countKinds()))));
        const int place = places[size_t(upTo(places.size()))];
        dropPhotos(spread, page, photos, centreOf(spread.getObject(page, place)->getRect()), place);
        expected = photosIn(document);
        for (const wxString& name : findHidden(page))
            EXPECT_TRUE(hidden.contains(name)) << name << " is hidden";
    }
    void setAllBackgrounds() {
        submit<BookBackgroundsCmd>(spread,
                                   OvPicture("pkg://Backgrounds/05_bkg-linen-natural.jpg", 297, false));
    }
    /// Its place is empty then.
    void loseAPhoto() {
        const OvPage& page = spread.getPage(std::max(spread.getCurrentPageIndex(), 0));
        if (page.getObjectCount() == 0) return;
        const auto* photo = asExactly<OvPicture>(*page.getObject(upTo(size_t(page.getObjectCount()))));
        if (!photo || !isPhoto(*photo) || isSpanned(*photo)) return;
        const wxString location = photo->getImageReference().location;
        changePages(spread, [&](EditedSpread&) {
            replaceWithPlaceholders(document, {0, document.getNrPages()}, location, false);
        });
        expected.erase(wxFileName(location).GetName());
    }

    void save() {
        document.saveAs(m_album.getFolder() + "/book.qbk");
        ASSERT_TRUE(document.load(m_album.getFolder() + "/book.qbk"));
    }

    OvPicture newPhoto() {
        const OvPicture photo = m_album.makePhoto(upTo(size_t(m_album.countKinds())));
        expected.insert(nameOf(photo));
        return photo;
    }

    Album& m_album;
    std::mt19937 m_dice;
    std::multiset<wxString> expected;
    std::set<wxString> m_cut;  // photos that the user has cropped
};

class RandomUser : public testing::TestWithParam<const char*> {};

TEST_P(RandomUser, FindsEveryPhotoAgain) {
    const TestBook installsProducts;
    installContent();
    const char* const rounds = std::getenv("ORVELA_ROUNDS");
    const unsigned users = rounds ? unsigned(std::atoi(rounds)) : 4;
    for (unsigned seed = 0; seed < users && !HasFailure(); ++seed) {
        SCOPED_TRACE("seed " + std::to_string(seed));
        Album album;
        const int shape =
            wxString(GetParam()).Contains("Landscape") ? PageFormat::landscape : 1 + int(seed % 3);
        User(makeFilledBook(GetParam(), shape, album), album, seed).play(20);
    }
}

INSTANTIATE_TEST_SUITE_P(Products, RandomUser,
                         testing::Values("Photobook", "LayflatPhotobook", "FlushMount", "Booklet",
                                         "Scrapbook", "Recipebook", "KVW::WindowedPhotobook", "Diary",
                                         "Calendar::MonthPerPage", "Calendar::DesktopCalendar",
                                         "GiftCard::LandscapeTopBound", "GiftCard::PortraitLeftBound",
                                         "GiftCard::SquareLeftBound", "GiftCard::SquareTopBound",
                                         "Generic::PromoCard", "Generic::MouseMat",
                                         "CoverOnly::StationeryCoverOnly"),
                         [](const auto& each) {
                             wxString name = each.param;
                             name.Replace("::", "");
                             return name.ToStdString();
                         });

}  // namespace

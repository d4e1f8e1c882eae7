// What the start tab says of a filling is what the filling makes, whatever was chosen.
#include <random>

#include "engine/model/doctypes/base.h"
#include "engine/model/doctypes/photoplaces.h"
#include "engine/newproject/describeplan.h"
#include "engine/newproject/styles.h"
#include "newproject.h"

using namespace Ov;
using namespace Ov::StartTab;
using testing::HasSubstr;

namespace {

/// Wide, upright and square ones, panoramas, and some that lie on their side.
void addMixedPhotos(const PhotosInFolder& folder, int count, std::mt19937& random) {
    // The last shape is stored as 60 by 40, but orientation 6 turns it, so it is shown upright.
    static const std::vector<photos::Photo> shapes = {{.width = 60, .height = 40},
                                                      {.width = 40, .height = 60},
                                                      {.width = 50, .height = 50},
                                                      {.width = 90, .height = 30},
                                                      {.width = 60, .height = 40, .orientation = 6}};
    // The numbered names give the photos a fixed order, and the shapes depend on the generator
    // alone, so a seed gives the same folder again.
    for (int i = 0; i < count; ++i)
        photos::save(wxString::Format("%s/%04d.jpg", folder.path, i),
                     photos::makeJpeg(shapes[random() % shapes.size()]));
}

// What is found on the pages afterwards, to be held against the numbers of a FillPlan.
struct Made {
    int photos = 0;
    int emptyPages = 0;
};
Made countWhatIsOn(const OvDoc& project) {
    Made made;
    // Cover pages are left out, also where they are among the numbered pages: with two of them
    // counting begins at page 3.
    const int first = DocType::countCoverPages(project.getDocType()) + 1;
    for (int page = first; page <= project.getNrPages(); ++page) {
        bool isEmpty = true;
        for (const OvPageObject& object : project.getPage(page).objects()) {
            const auto* photo = asExactly<OvPicture>(object);
            // Pictures that a style brings along are not photos of the user.
            const bool isUsers = photo && !photo->isPackageImage();
            // A calendar page without a photo still has its days and is not empty.
            if (isUsers || object.isCalendarObject()) isEmpty = false;
            // A photo over two pages is an object on each of them. The half whose neighbour lies
            // to the left is the second one and is not counted, so the photo counts once.
            made.photos += isUsers && object.getSpan().direction != SpanRecord::left;
        }
        made.emptyPages += isEmpty;
    }
    return made;
}

}  // namespace

TEST_F(NewProject, IsOfferedANumberOfPagesThatTakesAllPhotos) {
    const OvDoc& booklet = create("Booklet");
    // A wish for 20 pages becomes 16, which also takes 200 photos, while 500 need 24. With 2000
    // photos the answer stays at 48, the most a booklet can have.
    const std::vector<int32_t> counts = booklet.getDocType().getStartTabAllowedPageCounts();
    for (const auto& [wished, photos, pages] :
         {std::tuple{20, 0, 16}, {20, 200, 16}, {20, 500, 24}, {60, 30, 48}, {8, 2000, 48}})
        EXPECT_EQ(chooseNearestPageCount(counts, wished, photos, booklet), pages) << photos;

    const DocType::Base& product = booklet.getDocType();
    const auto describe = [&](int photos, int pages) {
        const FillPlan plan = planFilling(booklet, photos, {.perPage = false, .pages = pages});
        return describeResult(plan, product) + "; " + describePhotosPerPage(plan, product);
    };
    // Two of the pages are the cover: 200 photos on the other 14 are about 14 each. With 8 pages 6
    // are left, and at no more than 24 photos each they hold 144.
    EXPECT_EQ(describe(200, 16), "Result: 200 photos on about 16 pages; pages with about 14 photos per page");
    EXPECT_EQ(describe(200, 8),
              "Result: 144 of 200 photos on 8 pages; with more than the maximum of 24 photos per page");
}

TEST_F(NewProject, HasAsManyPagesAsItsProductCanHave) {
    // A wish below the minimum or above the maximum is moved to that limit. Between them a
    // photobook takes 33 pages as they are, but a booklet needs a multiple of 4 and gets 36.
    const std::tuple<const char*, int, int> cases[] = {
        {"Photobook", -4, 20}, {"Photobook", 33, 33}, {"Photobook", 9999, 200},
        {"Booklet", -4, 8},    {"Booklet", 9999, 48}, {"Booklet", 33, 36},
    };
    for (const auto& [name, wished, pages] : cases)
        EXPECT_EQ(limitPageCount(wished, create(name).getDocType()), pages) << name << wished;
}

TEST_F(NewProject, IsFullWithOnePhotoFewerInAYearOf54Weeks) {
    // Both years have too few places for 58 photos, so filling asks, and it goes on only after a
    // yes.
    agrees = true;
    // The diary has 110 pages either way, so the additional week takes the place of a photo: 57
    // are shown and 1 is left out, or 56 and 2.
    for (const auto& [year, shown] : {std::pair{2011, 57}, {2012, 56}}) {
        variables.setInt("startYear", year);
        const OvDoc& diary = create("Diary", "Portrait");
        ASSERT_TRUE(fill(PhotosInFolder(58), true));
        EXPECT_EQ(diary.getNrPages(), 110);
        EXPECT_EQ(countWhatIsOn(diary).photos, shown);
        EXPECT_THAT(asked, testing::ElementsAre(HasSubstr("(" + std::to_string(58 - shown) + " photo")));
    }
}

TEST_F(NewProject, IsWhatWasSaidBeforeItWasMade) {
    const std::tuple<const char*, std::vector<const char*>, std::vector<const char*>> products[] = {
        {"Photobook", {"Landscape", "Portrait", "Square"}, {"a3", "a4"}},
        {"LayflatPhotobook", {"Landscape", "Portrait", "Square"}, {"a4"}},
        {"FlushMount", {"Landscape", "Portrait", "Square"}, {"a4"}},
        {"Scrapbook", {"Landscape", "Portrait", "Square"}, {"a4"}},
        {"KVW::WindowedPhotobook", {"Landscape", "Portrait", "Square"}, {"a4"}},
        {"Booklet", {"Landscape", "Portrait", "Square"}, {"a4", "a5"}},
        {"Diary", {"Portrait"}, {"a4"}},
        {"Calendar::MonthPerPage", {"Portrait"}, {"a4"}},
        {"Calendar::DesktopCalendar", {"Square"}, {"a4"}}};
    agrees = true;
    // The loop ends at the first seed that fails, and the trace below names it, so that this one
    // case can be run again.
    for (unsigned seed = 0; seed < 60 && !HasFailure(); ++seed) {
        std::mt19937 random(seed);
        // Gives 0 to limit - 1, so upTo(3) == 0 is true about one time in three. Each call
        // advances the one generator: a draw that is added or moved changes the later choices of
        // that seed.
        const auto upTo = [&](int limit) { return int(random() % unsigned(limit)); };
        const auto anyOf = [&](const auto& list) { return list[upTo(int(std::size(list)))]; };
        const auto& [name, shapes, sizes] = anyOf(products);
        variables.setInt("startYear", 2007 + upTo(6));  // the year from January 2012 has 54 weeks
        variables.setInt("photoPageInterval", 1 + upTo(4));
        const OvDoc& project = create(name, anyOf(shapes), anyOf(sizes));
        const DocType::Base& product = project.getDocType();

        const auto styles = listStyles(product);
        const bool isStyled = !styles.empty() && upTo(3) == 0;
        // Products that have pages without photos are filled with full pages. For the others this
        // is drawn, but not together with a style.
        const bool fillPages = product.hasNonPhotoPages() || (!isStyled && upTo(3) == 0);
        const int minimum = 1 + upTo(6);
        // The variables outlive the round, so the style of an earlier seed would still apply here.
        variables.remove("stylePath");
        variables.setInt("minNrPicsPerPage", minimum);
        variables.setInt("maxNrPicsPerPage", minimum + upTo(4));
        // Declared after the limits are set, so that whatever the style sets of these variables
        // stands.
        if (isStyled) declareStyle(variables, anyOf(styles), false);
        settings.setStartTabPicsPerPage(upTo(2) == 0);
        const auto counts = product.getStartTabAllowedPageCounts();
        // Either a number that the start tab offers or any from 1 to the last of them, which may
        // be one that the product cannot have.
        settings.setStartTabNrPages(upTo(2) == 0 ? anyOf(counts) : 1 + upTo(counts.back()));
        const PhotosInFolder folder(0);
        addMixedPhotos(folder, 1 + upTo(upTo(2) == 0 ? 30 : 300), random);

        // The plan has to be made before fill(), from the same project, variables and settings, as
        // it is a forecast.
        const FillPlan plan = planFilling(project, engine, listPhotos({folder.path}, fillPages), fillPages);
        SCOPED_TRACE("seed " + std::to_string(seed) + " " + name + (isStyled ? " styled" : "") +
                     (fillPages ? " full pages: " : ": ") + describeResult(plan, product).ToStdString());
        ASSERT_TRUE(fill(folder, fillPages));
        const Made made = countWhatIsOn(project);
        EXPECT_EQ(project.getNrPages(), plan.pages);
        EXPECT_EQ(made.photos, plan.shown);
        // A panorama may take one of them.
        if (plan.places == 0) {
            EXPECT_LE(made.emptyPages, plan.emptyPages);
        }
        // Photos that find no place have to be mentioned to the user with their exact number.
        const int leftOut = plan.photos - plan.shown;
        if (leftOut > 0) {
            EXPECT_THAT(asked, testing::Contains(HasSubstr("(" + std::to_string(leftOut) + " photo")));
        }
    }
}

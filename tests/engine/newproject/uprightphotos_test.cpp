#include <random>

#include "engine/autolayout/layoutrun.h"
#include "engine/core/xmldocument.h"
#include "engine/editing/aligning.h"
#include "engine/editing/arranging.h"
#include "engine/editing/editedbook.h"
#include "engine/editing/placing.h"
#include "engine/editing/selecting.h"
#include "engine/editing/sizing.h"
#include "engine/media/store.h"
#include "engine/model/doctypes/base.h"
#include "engine/model/document/currentdocument.h"
#include "engine/model/objects/spanned.h"
#include "engine/model/registerpersistfactories.h"
#include "engine/newproject/product.h"
#include "engine/settings/appsettings.h"
#include "support/photosinfolder.h"

using namespace Ov;

namespace {

struct YesToAll : StartTab::Product::Questions {
    bool proceed(const wxString&) override { return true; }
    void refuse(const wxString& text, const wxString&) override { ADD_FAILURE() << text; }
};

/// The photos that people see are the same for both; phones store most of them on their sides.
void savePhotos(const wxString& folder, bool areUpright) {
    const wxSize sizes[] = {{2400, 1800}, {1800, 2400}, {1600, 2400}, {4800, 1600},
                            {1170, 2532}, {2400, 1600}, {1800, 2400}, {3600, 1800}};
    for (int i = 0; i < 24; ++i) {
        const auto [width, height] = sizes[i % std::size(sizes)];
        const int orientation = areUpright ? 1 : 8 - i % 7;
        const bool isOnItsSide = orientation >= 5;
        Image photo(isOnItsSide ? height : width, isOnItsSide ? width : height);
        photo.fill(OvColour(120, 140, 160));
        std::vector<uint8_t> jpeg = MagickImage(photo).writeJpeg(50);
        const std::vector<uint8_t> exif = photos::exifBlock({.orientation = orientation});
        jpeg.insert(jpeg.begin() + 2, exif.begin(), exif.end());
        photos::save(wxString::Format("%s/%04d.jpg", folder, i), jpeg);
    }
}

/// Where each photo or text lies on its page, and how large a photo is with what has been cut off.
struct Placed {
    wxString name;
    OvRect place;
    OvRect whole;
};

std::vector<Placed> describe(const OvDoc& document) {
    std::vector<Placed> all;
    for (int page = 0; page <= document.getNrPages(); ++page) {
        for (const OvPageObject& object : document.getPage(page).objects()) {
            const auto* photo = asExactly<OvPicture>(object);
            const wxString name = photo ? photo->getImageReference().name : object.getText();
            all.push_back({wxString::Format("%s on page %d", name, page), object.getQuarterTurnBounds(true),
                           object.getStoredRect()});
        }
    }
    return all;
}

void expectSame(const std::vector<Placed>& pages, const std::vector<Placed>& expected) {
    ASSERT_EQ(pages.size(), expected.size());
    for (size_t i = 0; i < pages.size(); ++i) {
        EXPECT_EQ(pages[i].name, expected[i].name);
        EXPECT_TRUE(isNear(pages[i].place, expected[i].place)) << pages[i].name;
        EXPECT_TRUE(isNear(pages[i].whole, expected[i].whole)) << pages[i].name;
    }
}

std::vector<Placed> fill(const XmlNode& product, const wxString& folder) {
    Script::Engine engine;
    VariableList& variables = engine.getVariables();
    for (const auto& [name, value] :
         {std::pair{"startMonth", 1}, {"startYear", 2027}, {"months", 12}, {"photoPageInterval", 1}})
        variables.setInt(name, value);
    variables.setString("layoutType", "Template");
    variables.add(std::make_shared<Script::VariableVectorString>("photoFolderList", std::vector{folder}));
    setWindowDocument(StartTab::Product::create(engine, product));
    OvDoc& document = *windowDocument();
    YesToAll answers;
    StartTab::Product::autoFill(engine, document.getDocType().hasNonPhotoPages(), answers);
    OvDoc copy(document);
    LayoutProgress progress;
    finishLayoutRun(
        document, layOutPages(innerPagesOf(document), copy, *LayoutOptions::fromScript(engine), progress, 1));
    EXPECT_GT(photosOn(document, 0, document.getNrPages()).size(), 5u);
    return describe(document);
}

/// Does to some pages what users do, and opens the project again.
std::vector<Placed> edit() {
    EditedBook book(windowDocument());
    OvDoc& document = book.document;
    std::mt19937 dice(7);
    const auto upTo = [&](int limit) { return int(dice() % unsigned(limit)); };
    const FrameType frames[] = {FrameType(OvColour(200, 30, 30), 2),
                                FrameType("pkg://StandardFrames1/Polaroid")};
    for (int round = 0; round < 40; ++round) {
        const int page = 1 + upTo(document.getNrPages());
        book.spread.showPage(page, true);
        selectAllSelectable(book.spread);
        const int last = document.getPage(page).getObjectCount() - 1;
        if (last < 0) continue;
        const int index = upTo(last + 1);
        OvPageObject& photo = *document.getPage(page).getObject(index);
        if (!photo.isPicture()) continue;
        const OvRect whole = photo.getLocalRect();
        const int what = upTo(8);
        if (what == 0) alignSelectionRelative(book.spread, RelativeAlignment(10061 + upTo(6)));
        if (what == 1) sizeSelectionTo(book.spread, SizeTo(upTo(6)));
        if (what == 2) turnSelection(book.spread, upTo(2) == 0 ? 90 : 7, true);
        if (what == 3 && !isSpanned(photo))
            photo.setSize({whole.x + whole.w / 5, whole.y, whole.w * 0.6, whole.h * 0.9});
        if (what == 4) photo.applyFrameType(frames[upTo(2)], false);
        if (what == 5 && isSpanned(photo)) document.unSpanPicture(page, index, false);
        if (what == 6 && !isSpanned(photo) && !isSpanned(*document.getPage(page).getObject(last)))
            swapObjects(book.spread, page, 0, last);
        if (what == 7) tidyShownPages(book.spread);
    }
    const wxString path = wxFileName::CreateTempFileName("edited");
    EXPECT_TRUE(document.saveCopy(path));
    const auto loaded = document.getDocType().createDocument();
    EXPECT_TRUE(loaded->load(path));
    wxRemoveFile(path);
    return describe(*loaded);
}

}  // namespace

TEST(UprightPhotos, GetTheSamePagesHoweverTheyLieInTheirFiles) {
    registerPersistFactories();
    AppSettings& settings = AppSettings::getInstance();
    Media::Store::instance().reloadPackageLists(settings.getSoftwareCode());
    settings.setStartTabPicsPerPage(true);
    const PhotosInFolder upright(0), lying(0);
    savePhotos(upright.path, true);
    savePhotos(lying.path, false);
    for (const auto& [product, shape] : {std::pair{"Photobook", "Landscape"},
                                         {"Photobook", "Portrait"},
                                         {"LayflatPhotobook", "Square"},
                                         {"FlushMount", "Landscape"},
                                         {"Scrapbook", "Square"},
                                         {"Booklet", "Portrait"},
                                         {"Calendar::MonthPerPage", "Portrait"},
                                         {"Calendar::DesktopCalendar", "Square"},
                                         {"Diary", "Portrait"}}) {
        XmlDocument element;
        element.parse(
            wxString::Format("<create-doc productName='%s' pageFormat='%s' pageSize='a4'"
                             " exportSize='Standard' style='Classic' gridRect='0,135,190,142'"
                             " placeHolderList='0,5,190,125'/>",
                             product, shape));
        SCOPED_TRACE(product);
        const auto filled = fill(*element.root(), upright.path), edited = edit();
        expectSame(fill(*element.root(), lying.path), filled);
        expectSame(edit(), edited);
    }
    setWindowDocument(nullptr);
}

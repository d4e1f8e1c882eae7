#include <cstdlib>

#include "engine/autolayout/layoutrun.h"
#include "engine/core/xmldocument.h"
#include "engine/media/store.h"
#include "engine/model/doctypes/base.h"
#include "engine/model/document/currentdocument.h"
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

/// Each photo and text with its place on its page.
std::vector<std::string> describe(const OvDoc& document) {
    std::vector<std::string> pages;
    for (int page = 0; page <= document.getNrPages(); ++page) {
        wxString text = wxString::Format("%d:", page);
        for (const OvPageObject& object : document.getPage(page).objects()) {
            const auto* photo = asExactly<OvPicture>(object);
            const OvRect place = object.getQuarterTurnBounds(true), whole = object.getStoredRect();
            text << wxString::Format(" %s %.1f %.1f %.1f %.1f of %.1f %.1f",
                                     photo ? photo->getImageReference().name : object.getText(), place.x,
                                     place.y, place.w, place.h, whole.w, whole.h);
        }
        pages.push_back(text.utf8_string());
    }
    return pages;
}

std::vector<std::string> fill(const XmlNode& product, const wxString& folder) {
    Script::Engine engine;
    VariableList& variables = engine.getVariables();
    for (const auto& [name, value] :
         {std::pair{"startMonth", 1}, {"startYear", 2027}, {"months", 12}, {"photoPageInterval", 1}})
        variables.setInt(name, value);
    variables.setString("layoutType", "Template");
    variables.add(std::make_shared<Script::VariableVectorString>("photoFolderList", std::vector{folder}));
    std::srand(1);
    setWindowDocument(StartTab::Product::create(engine, product));
    OvDoc& document = *windowDocument();
    YesToAll answers;
    StartTab::Product::autoFill(engine, document.getDocType().hasNonPhotoPages(), answers);
    OvDoc copy(document);
    LayoutProgress progress;
    finishLayoutRun(document,
                    layOutPages(innerPagesOf(document), copy, *LayoutOptions::fromScript(engine), progress));
    EXPECT_GT(photosOn(document, 0, document.getNrPages()).size(), 5u);
    return describe(document);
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
        EXPECT_EQ(fill(*element.root(), upright.path), fill(*element.root(), lying.path)) << product;
    }
    setWindowDocument(nullptr);
}

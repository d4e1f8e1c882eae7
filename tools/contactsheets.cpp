// contact-sheets FOLDER PHOTOS: draws what the templates and styles look like with the photos of the second
// folder, which should hold 60 wide and upright ones: a sheet of all templates for each shape, one with the
// spreads of a whole book for each style and shape, and one of all designs for each size of a calendar. With
// "calendars" as a third argument, only those.
#include <wx/filename.h>
#include <wx/init.h>
#include <wx/log.h>

#include <iostream>

#include "engine/core/textexception.h"
#include "engine/core/xmldocument.h"
#include "engine/media/store.h"
#include "engine/model/calendar/calendarcelltext.h"
#include "engine/model/doctypes/base.h"
#include "engine/model/doctypes/photofolderlist.h"
#include "engine/model/document/currentdocument.h"
#include "engine/model/document/ovdoc.h"
#include "engine/model/objects/exactclass.h"
#include "engine/model/objects/ovpicture.h"
#include "engine/model/page/photoplace.h"
#include "engine/model/registerpersistfactories.h"
#include "engine/newproject/product.h"
#include "engine/templates/choosebesttemplate.h"
#include "engine/templates/pairing.h"
#include "engine/templates/quickbook.h"
#include "spreadpicture.h"

using namespace Ov;

namespace {

constexpr int sheetWidth = 1900;
constexpr int space = 10;

void writeSheet(const std::vector<MagickImage>& pictures, const wxString& path) {
    const size_t width = pictures.back().columns() + space;
    const size_t height = pictures.back().rows() + space;
    const size_t columns = (sheetWidth - space) / width;
    const size_t rows = (pictures.size() + columns - 1) / columns;
    MagickImage sheet(Magick::Image(Magick::Geometry(columns * width + space, rows * height + space),
                                    Magick::Color("#777")));
    for (size_t i = 0; i < pictures.size(); ++i)
        sheet.composite(pictures[i], space + i % columns * width, space + i / columns * height);
    sheet.write(path);
    std::cout << path << "\n";
}

std::shared_ptr<OvDoc> emptyBook(int orientation) {
    const std::shared_ptr<OvDoc> book =
        DocType::Base::docType("Photobook", PageFormat(orientation, 2), PhotoSortOrder::byName)
            ->createDocument();
    const WorkingDocument working(*book);
    book->removeInitialPages();
    return book;
}

/// Hands out the photos in turn.
class Photos {
public:
    explicit Photos(const wxString& folder) : folder(folder) {
        for (const wxString& file : PhotoFolderList({folder}, PhotoSortOrder::byName).files)
            all.emplace_back("file://" + file, PageFormat());
        if (std::ranges::all_of(all, isWide) || std::ranges::none_of(all, isWide))
            throw TextException(folder + " needs wide and upright photos");
    }

    const OvPicture& nextLike(const OvPageObject& place) {
        while (isWide(all[++m_last % all.size()]) != isWide(place)) continue;
        return all[m_last % all.size()];
    }

    const wxString folder;
    std::vector<OvPicture> all;

private:
    static bool isWide(const OvPageObject& object) {
        return Template::roomOf(object).w >= Template::roomOf(object).h;
    }

    size_t m_last = 0;
};

void drawTemplates(const Template::Docs& docs, int orientation, Photos& photos, int height,
                   const wxString& path) {
    const auto book = emptyBook(orientation);
    const WorkingDocument working(*book);
    book->appendEmptyPage();
    std::vector<MagickImage> pictures;
    for (const auto& doc : docs) {
        OvPage page;
        for (const OvPageObject& object : doc->page.objects()) {
            if (Template::isPhotoOrPlace(object)) page.insertObjectAtBottom(photos.nextLike(object));
        }
        book->getPage(1) = doc->applyToPage(page, Template::PageArea::of(*book, 1));
        pictures.push_back(drawPage(*book, 1, height));
    }
    writeSheet(pictures, path);
}

/// As the layout run does it: a few photos on each page, in a layout of the style that suits them.
void fillByBestFit(OvDoc& book, const wxString& style, const Photos& photos) {
    Template::QuickBookStore store;
    store.setQuickBook(style);
    for (size_t next = 0; next < photos.all.size() || book.getNrPages() % 2 == 0;) {
        OvPage page;
        for (int count = 1 + std::rand() % 4; count > 0; --count)
            page.insertObjectAtBottom(photos.all[next++ % photos.all.size()]);
        const int index = book.getNrPages() + 1;
        const auto fitted =
            chooseBestTemplate(store, page, book, index, {0.15, book.isLeftPage(index), false});
        if (!fitted) throw TextException(wxString::Format("%s has no layout for page %d", style, index));
        book.appendPage(*fitted);
    }
}

void drawBook(const Media::StreamQuickBookItem& item, int orientation, const Photos& photos,
              const wxString& path) {
    const auto book = emptyBook(orientation);
    const WorkingDocument working(*book);
    QuickBook::of(item)->autoFill({photos.folder}, [](const wxString&) { return true; });
    if (item.enableBestTemplateFit) fillByBestFit(*book, item.reference().location, photos);
    const int height = orientation == PageFormat::landscape ? 160 : 210;
    std::vector<MagickImage> pictures{drawPage(*book, 0, height)};
    for (int page = 2; page < book->getNrPages(); page += 2)
        pictures.push_back(drawSpread(*book, page, height));
    writeSheet(pictures, path);
}

void drawSheets(const wxString& folder, int orientation, Photos& photos) {
    const auto pathOf = [&](const wxString& name) {
        return folder + "/" + name + "-" + PageFormat::codeOf(orientation) + ".png";
    };
    Template::Docs automatic, others;
    for (const auto& item : Media::Store::instance().getTemplateItems()) {
        if (!item->hasOrientation(orientation) || item->isSaved()) continue;
        for (const auto& doc : Template::getTemplates(*item))
            (doc->useForAuto ? automatic : others).push_back(doc);
    }
    const bool upright = orientation == PageFormat::portrait;
    drawTemplates(automatic, orientation, photos, upright ? 150 : 116, pathOf("automatic"));
    drawTemplates(others, orientation, photos, upright ? 290 : 210, pathOf("others"));
    for (const auto& item : Media::Store::instance().getQuickBookItems()) {
        if (item->hasOrientation(orientation)) drawBook(*item, orientation, photos, pathOf(item->label));
    }
}

/// Photos in the places of a month, names on every other day and small photos on every third.
void fillMonth(OvPage& month, Photos& photos) {
    const char* const names[] = {"Anna", "Grandmother's birthday", "Jörg & Peggy's wedding anniversary"};
    int days = 0;
    int smallPhotos = 0;
    for (int i = month.getObjectCount() - 1; i >= 0; --i) {
        OvPageObject& object = *month.getObject(i);
        const bool isSmall = object.getObjectType() == ObjectType::smallPhoto;
        if (isExactly<PageObjects::CalendarCellText>(object)) {
            if (const int day = days++; day % 2 == 0) object.setText(wxString::FromUTF8(names[day / 2 % 3]));
        } else if (object.isPlaceholder() &&
                   (isSmall ? smallPhotos++ % 3 == 0 : !isCalendarCell(object.getObjectType()))) {
            OvPicture photo = photos.nextLike(object);
            photo.clearText();
            putPhotoInPlace(month, i, photo);
        }
    }
}

/// The calendars that the start tab makes, by their product and size.
void collectCalendars(const XmlNode& node, std::map<wxString, std::vector<XmlNode>>& calendars) {
    for (auto child = node.firstChild(); child; child = child->nextSibling()) {
        if (child->type() != XmlNode::element) continue;
        const bool isCalendar =
            child->getName() == "create-doc" && child->getAttribute("productName").StartsWith("Calendar::");
        if (isCalendar)
            calendars[child->getAttribute("productName").AfterLast(':') + child->getAttribute("pageSize")]
                .push_back(*child);
        collectCalendars(*child, calendars);
    }
}

void drawCalendars(const wxString& folder, Photos& photos) {
    const auto script = Media::Store::instance().getXmlItem("pkg://StartTab/start-script.xml")->getDocument();
    std::map<wxString, std::vector<XmlNode>> calendars;
    collectCalendars(*script->root(), calendars);
    Script::Engine engine;
    engine.getVariables().setInt("startYear", 2027);
    engine.getVariables().setInt("startMonth", 10);  // its last day stands before the first
    engine.getVariables().setInt("months", 1);
    for (const auto& [name, designs] : calendars) {
        std::vector<MagickImage> pictures;
        for (const XmlNode& design : designs) {
            const auto calendar = StartTab::Product::create(engine, design);
            const WorkingDocument working(*calendar);
            fillMonth(calendar->getPage(1), photos);
            pictures.push_back(drawPage(*calendar, 1, 900));
        }
        writeSheet(pictures, folder + "/" + name + ".png");
    }
}

}  // namespace

int main(int argc, char** argv) {
    const bool onlyCalendars = argc == 4 && wxString(argv[3]) == "calendars";
    if (argc != 3 && !onlyCalendars) {
        std::cerr << "contact-sheets FOLDER PHOTOS [calendars]\n";
        return 2;
    }
    const wxInitializer toolkit;
    wxLog::SetLogLevel(wxLOG_Warning);
    try {
        registerPersistFactories();
        Media::Store::instance().rescanPackages();
        const wxString folder = wxString::FromUTF8(argv[1]);
        wxFileName::Mkdir(folder, wxS_DIR_DEFAULT, wxPATH_MKDIR_FULL);
        Photos photos(wxFileName::DirName(wxString::FromUTF8(argv[2])).GetAbsolutePath().BeforeLast('/'));
        drawCalendars(folder, photos);
        if (onlyCalendars) return 0;
        for (const int orientation : {PageFormat::landscape, PageFormat::portrait, PageFormat::square})
            drawSheets(folder, orientation, photos);
        return 0;
    } catch (const std::exception& error) {
        std::cerr << error.what() << "\n";
        return 1;
    }
}

// Whole projects with photos, texts and frames, for tests, benchmarks and trying things out. The program
// "sample-projects" writes them into a folder.
#pragma once

#include <wx/filename.h>

#include <filesystem>

#include "engine/model/doctypes/desktopcalendar.h"
#include "engine/model/doctypes/startscript.h"
#include "engine/model/doctypes/weekperpage.h"
#include "engine/model/document/currentdocument.h"
#include "engine/model/document/ovdoc.h"
#include "engine/model/objects/exactclass.h"
#include "engine/model/objects/ovpicture.h"
#include "engine/model/objects/ovtext.h"
#include "engine/model/objects/pictureplaceholder.h"
#include "support/photos.h"

namespace Ov::samples {

/// Writes so many photos into the folder, a few different ones over and over; answers their locations.
inline std::vector<wxString> writePhotos(const wxString& folder, int count) {
    constexpr int different = 8;
    std::vector<wxString> locations;
    for (int i = 0; i < count; ++i) {
        const wxString path = wxString::Format("%s/photo%03d.jpg", folder, i + 1);
        if (i < different) {
            photos::Photo photo;
            photo.seed = unsigned(i + 1);
            if (i % 3 == 2) std::swap(photo.width, photo.height);
            photos::save(path, photos::makeJpeg(photo));
        } else {
            std::filesystem::copy_file(
                wxString::Format("%s/photo%03d.jpg", folder, i % different + 1).utf8_string(),
                path.utf8_string(), std::filesystem::copy_options::overwrite_existing);
        }
        locations.push_back("file://" + path);
    }
    return locations;
}

/// The photos stand in rows between the margins, with a caption, and every third one with a line around it.
inline void placePhotos(OvPage& page, const OvRect& area, const std::vector<wxString>& photos) {
    const int columns = int(std::ceil(std::sqrt(double(photos.size()))));
    const double width = area.w / columns;
    const double height = area.h / columns;
    for (int i = 0; i < int(photos.size()); ++i) {
        OvPicture picture(photos[i], width, false);
        picture.fillRectTrimmed({i % columns * width + 3, i / columns * height + 3, width - 6, height - 12},
                                true);
        picture.setText(wxString::Format("Photo %d", i + 1));
        if (i % 3 == 0) picture.applyFrameType(FrameType(OvColour(40, 60, 120), 1), false);
        page.addObject(picture);
    }
}

inline void placeText(OvPage& page, const OvRect& rect, const wxString& content) {
    OvText text;
    text.setRect(rect);
    text.setText(content);
    page.addObject(text);
}

/// Photos in the places that a calendar has for them.
inline void fillPlaces(OvPage& page, const std::vector<wxString>& photos) {
    size_t next = 0;
    for (int i = 0; i < page.getObjectCount() && next < photos.size(); ++i) {
        const auto* place = asExactly<const PageObjects::PicturePlaceHolder>(*page.getObject(i));
        if (!place) continue;
        OvPicture picture(photos[next++], 100, false, place->getObjectType());
        picture.fillRectTrimmed(place->getRect(), true);
        page.replaceObject(i, picture, false);
    }
}

/// Calendars and diaries begin in August 2024; the calendars have a year's grids. What comes in one shape
/// only takes that one.
inline std::unique_ptr<DocType::Base> makeProduct(const wxString& typeName, const PageFormat& format) {
    using namespace DocType;
    const StartScript script(8, 2024);
    std::unique_ptr<Base> product;
    if (typeName == "Calendar::MonthPerPage") {
        product = Calendar::MonthPerPage::createFromVariables(script, CalendarElement("Scarlett"));
    } else if (typeName == "Calendar::DesktopCalendar") {
        product = Calendar::DesktopCalendar::createFromVariables(
            script, CalendarElement("Retro Desk", "110,10,150,120", "5,10,90,120"));
        product->setPageFormat(PageFormat(PageFormat::square, 1, 2));
    } else if (typeName == "Diary") {
        product = Diary::WeekPerPage::createFromVariables(script, CalendarElement());
    } else {
        const int cardShape = typeName.StartsWith("GiftCard::Portrait") ? PageFormat::portrait
                              : typeName.StartsWith("GiftCard::Square") ? PageFormat::square
                                                                        : format.orientation;
        product = Base::docType(typeName, PageFormat(cardShape, format.size, format.bindingEdge),
                                PhotoSortOrder::none);
    }
    return product;
}

/// A project of that product, with the photos spread evenly over its pages and one that goes over two pages.
inline std::unique_ptr<OvDoc> makeProject(const wxString& typeName, const PageFormat& format, int pageCount,
                                          const std::vector<wxString>& photos) {
    auto project = makeProduct(typeName, format)->createDocument();
    const WorkingDocument working(*project);
    project->setTitle(typeName + " sample");
    if (project->getDocType().canAddPages()) {
        while (project->getNrPages() < pageCount) project->appendEmptyPage();
    }

    const int pages = std::max(1, project->getNrPages());
    size_t next = 0;
    for (int page = std::min(1, project->getNrPages()); page <= project->getNrPages(); ++page) {
        const size_t end = photos.size() * std::max(1, page) / pages;
        if (std::ranges::any_of(project->getPage(page).objects(), &OvPageObject::isCalendarObject)) {
            fillPlaces(project->getPage(page), photos);
            continue;
        }
        const OvRect margin = project->getMarginRect(page, 0);
        placePhotos(project->getPage(page), {0, 0, margin.w, margin.h - 15},
                    {photos.begin() + next, photos.begin() + end});
        placeText(project->getPage(page), {0, margin.h - 12, margin.w, 10},
                  wxString::Format("What happened on page %d: <sun> & \"rain\"", page));
        next = end;
    }

    const int left = project->isLeftPage(1) ? 1 : 2;
    if (project->getDocType().canSpanPages() && left < project->getNrPages() && !photos.empty()) {
        OvPicture wide(photos.front(), 120, false);
        wide.setRect({0, 20, 0, 0});
        const int index = project->getPage(left).addObject(wide);
        project->spanObject(left, index, true, false);
    }
    return project;
}

/// The one that speed is measured with: 100 pages and 500 photos.
inline std::unique_ptr<OvDoc> makeLargeProject(const std::vector<wxString>& photos) {
    return makeProject("Photobook", PageFormat(PageFormat::landscape, 2), 100, photos);
}

}  // namespace Ov::samples

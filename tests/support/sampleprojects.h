// Whole projects with photos, texts and frames, for tests, benchmarks and trying things out. The program
// "sample-projects" writes them into a folder.
#pragma once

#include <wx/filename.h>

#include "model/currentdocument.h"
#include "model/doctypes/base.h"
#include "model/ovdoc.h"
#include "model/ovpicture.h"
#include "model/ovtext.h"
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
            wxCopyFile(wxString::Format("%s/photo%03d.jpg", folder, i % different + 1), path);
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
        OvPicture picture(photos[i], OvRect(0, 0, width - 6, height - 12), false, 0);
        picture.setRect({i % columns * width + 3, i / columns * height + 3, 0, 0});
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

/// A project of that product, with the photos spread evenly over its pages and one that goes over two pages.
inline std::unique_ptr<OvDoc> makeProject(const wxString& typeName, const PageFormat& format, int pageCount,
                                          const std::vector<wxString>& photos) {
    auto project = DocType::Base::docType(typeName, format, PhotoSortOrder::none)->createDocument();
    const WorkingDocument working(*project);
    project->setTitle(typeName + " sample");
    if (project->getDocType().canAddPages()) {
        while (project->getNrPages() < pageCount) project->appendEmptyPage();
    }

    const int pages = std::max(1, project->getNrPages());
    size_t next = 0;
    for (int page = std::min(1, project->getNrPages()); page <= project->getNrPages(); ++page) {
        const size_t end = photos.size() * std::max(1, page) / pages;
        const OvRect margin = project->getMarginRect(page, 0);
        placePhotos(project->getPage(page), {0, 0, margin.w, margin.h - 15},
                    {photos.begin() + next, photos.begin() + end});
        placeText(project->getPage(page), {0, margin.h - 12, margin.w, 10},
                  wxString::Format("What happened on page %d: <sun> & \"rain\"", page));
        next = end;
    }

    const int left = project->isLeftPage(1) ? 1 : 2;
    if (project->getDocType().canSpanPages() && left < project->getNrPages() && !photos.empty()) {
        OvPicture wide(photos.front(), OvRect(0, 0, 120, 60), false, 0);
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

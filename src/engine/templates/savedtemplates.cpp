#include "engine/templates/savedtemplates.h"

#include <wx/dir.h>
#include <wx/filename.h>

#include "engine/media/store.h"
#include "engine/model/doctypes/base.h"
#include "engine/model/document/ovdoc.h"
#include "engine/settings/appsettings.h"
#include "engine/templates/store.h"

namespace Ov::Template {

wxString savedTemplatePath(int orientation, int photoPlaces, const wxString& name) {
    return wxString::Format("%s/%s_%02d_%s.qft", AppSettings::getInstance().getTemplateDir(),
                            PageFormat::codeOf(orientation), photoPlaces, name);
}

int countForFileName(const OvPage& page) {
    return page.countPictures(true, true, true) + page.countPhotoSlots(true);
}

SaveOptions lastSaveOptions() {
    const AppSettings& settings = AppSettings::getInstance();
    return {settings.getTemplateLastSavePhotosAsPhotos(), settings.getTemplateLastSaveText(),
            settings.getTemplateLastReplaceTextWithPlaceholder()};
}

std::vector<wxString> listSavedTemplates(int orientation) {
    std::vector<wxString> paths;
    for (const auto& item : Media::Store::instance().getTemplateItems()) {
        const auto* saved = dynamic_cast<const Media::SavedTemplateItem*>(item.get());
        if (!saved) continue;
        const auto doc = getTemplate(*saved);
        if (doc ? doc->pageFormat.orientation == orientation
                : saved->reference().path.StartsWith(PageFormat::codeOf(orientation)))
            paths.push_back(saved->filePath);
    }
    return paths;
}

void saveAllPages(const OvDoc& document) {
    const int orientation = document.getDocType().getPageFormat().orientation;
    for (int index = 1; index <= document.getNrPages(); ++index) {
        const OvPage& page = document.getPage(index);
        Doc doc;
        doc.setFromPage(
            page,
            savedTemplatePath(orientation, countForFileName(page), wxString::Format("%04d", 10 * index)),
            lastSaveOptions(), document.getDocType(), orientation);
        doc.save();
    }
}

void saveReshapedTwins() {
    const wxString folder = AppSettings::getInstance().getTemplateDir();
    wxArrayString paths;
    if (wxDirExists(folder)) wxDir::GetAllFiles(folder, &paths, "LS_*", wxDIR_FILES | wxDIR_HIDDEN);
    for (const wxString& path : paths) {
        Doc landscape(path);
        if (!landscape.load(path) || landscape.pageFormat.orientation != PageFormat::landscape) continue;
        for (const int orientation : {PageFormat::square, PageFormat::portrait}) {
            Doc twin;
            twin.assign(landscape, orientation);
            twin.save();
            if (twin.name.EndsWith(".qft")) Media::Store::instance().addUserTemplate(twin.name);
        }
    }
}

}  // namespace Ov::Template

// sample-projects FOLDER [PHOTOS]: writes a project of every product into the folder, and a large photobook.
// They show the photos of the second folder; without one, made-up photos that are written beside them.
#include <wx/init.h>

#include <iostream>

#include "engine/core/basicexception.h"
#include "engine/media/photofolder.h"
#include "engine/media/store.h"
#include "engine/model/registerpersistfactories.h"
#include "engine/settings/appsettings.h"
#include "support/sampleprojects.h"
#include "support/showcase.h"

namespace {

constexpr int photoCount = 500;

wxString absoluteFolder(const char* argument) {
    return wxFileName::DirName(wxString::FromUTF8(argument)).GetAbsolutePath().BeforeLast('/');
}

/// Where the folder has too few, they come again.
std::vector<wxString> takePhotos(const wxString& folder) {
    const auto paths = Ov::Media::listPhotos(folder).value_or(std::vector<wxString>());
    std::vector<wxString> locations;
    for (int i = 0; i < photoCount && !paths.empty(); ++i) {
        locations.push_back("file://" + paths[i % paths.size()]);
    }
    return locations;
}

}  // namespace

int main(int argc, char** argv) {
    if (argc < 2 || argc > 3) {
        std::cerr << "sample-projects FOLDER [PHOTOS]\n";
        return 2;
    }
    const wxInitializer toolkit;
    Ov::registerPersistFactories();
    Ov::Media::Store::instance().rescanPackages();

    const wxString folder = absoluteFolder(argv[1]);
    if (!wxFileName::Mkdir(folder, wxS_DIR_DEFAULT, wxPATH_MKDIR_FULL)) return 1;
    const std::vector<wxString> photos =
        argc > 2 ? takePhotos(absoluteFolder(argv[2])) : Ov::samples::writePhotos(folder, photoCount);
    if (photos.empty()) {
        std::cerr << argv[2] << " holds no photos\n";
        return 1;
    }
    const std::vector<wxString> few(photos.begin(), photos.begin() + 24);

    int failures = 0;
    const auto save = [&](const wxString& name, const auto& make) {
        try {
            const auto project = make();
            project->setFilePath(folder + "/" + name);
            project->save();
            std::cout << project->getFilePath() << "\n";
        } catch (const Ov::BasicException& failure) {
            std::cerr << name << ": " << failure.message() << "\n";
            ++failures;
        }
    };
    for (wxString product : Ov::AppSettings::getInstance().getProductsList()) {
        const auto make = [&] { return Ov::samples::makeProject(product, PageFormat(), 12, few); };
        wxString name = product;
        name.Replace("::", "-");
        save(name, make);
    }
    save("Showcase", [&] { return Ov::samples::makeShowcase(few); });
    save("Themed", [&] {
        auto project = Ov::samples::makeProject("Photobook", PageFormat(), 12, few);
        project->setThemeId("Linen");  // its pages get that look when they are sorted and laid out anew
        return project;
    });
    save("Large", [&] { return Ov::samples::makeLargeProject(photos); });
    return failures ? 1 : 0;
}

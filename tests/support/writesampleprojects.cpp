// sample-projects FOLDER: writes a project of every product into the folder, a large photobook and the
// photos.
#include <wx/init.h>

#include <iostream>

#include "core/basicexception.h"
#include "media/store.h"
#include "model/doctypes/products.h"
#include "model/registerpersistfactories.h"
#include "settings/appsettings.h"
#include "support/sampleprojects.h"
#include "support/showcase.h"

// Ends with 2 for a wrong call, with 1 when the folder can't be made or a project failed, and with
// 0 otherwise. The packages are scanned before the first project is made.
int main(int argc, char** argv) {
    if (argc != 2) {
        std::cerr << "sample-projects FOLDER\n";
        return 2;
    }
    const wxInitializer toolkit;
    Ov::registerPersistFactories();
    Ov::Media::Store::instance().rescanPackages();

    // GetAbsolutePath of a directory ends in a slash, which BeforeLast takes off: "out" in /tmp
    // becomes "/tmp/out", so names can be joined with "/".
    const wxString folder =
        wxFileName::DirName(wxString::FromUTF8(argv[1])).GetAbsolutePath().BeforeLast('/');
    if (!wxFileName::Mkdir(folder, wxS_DIR_DEFAULT, wxPATH_MKDIR_FULL)) return 1;
    const std::vector<wxString> photos = Ov::samples::writePhotos(folder, 500);
    // Needs at least 24 paths from writePhotos.
    const std::vector<wxString> few(photos.begin(), photos.begin() + 24);

    int failures = 0;
    // A project that throws one of these two types is reported and counted, and the next is still
    // made, so one failure doesn't hide the others.
    const auto save = [&](const wxString& name, const auto& make) {
        try {
            const auto project = make();
            project->setFilePath(folder + "/" + name);
            project->save();
            std::cout << project->getFilePath() << "\n";
        } catch (const Ov::BasicException& failure) {
            std::cerr << name << ": " << failure.message() << "\n";
            ++failures;
        } catch (const wxString& failure) {
            std::cerr << name << ": " << failure << "\n";
            ++failures;
        }
    };
    for (wxString product : Ov::AppSettings::getInstance().getProductsList()) {
        const auto make = [&] { return Ov::samples::makeProject(product, PageFormat(), 12, few); };
        wxString name = product;
        // File names do without the colons: "KVW::WindowedPhotobook" is saved as
        // "KVW-WindowedPhotobook".
        name.Replace("::", "-");
        save(name, make);
    }
    save("Showcase", [&] { return Ov::samples::makeShowcase(few); });
    save("Large", [&] { return Ov::samples::makeLargeProject(photos); });
    return failures ? 1 : 0;
}

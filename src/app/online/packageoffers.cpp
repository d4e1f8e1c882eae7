#include "app/online/packageoffers.h"

#include <wx/filename.h>

#include "app/dialogs/messageboxes.h"
#include "app/online/packagechoicedialog.h"
#include "engine/core/files.h"
#include "engine/core/messagetext.h"
#include "engine/core/textlists.h"
#include "engine/model/progress.h"
#include "engine/online/servers.h"
#include "engine/settings/appsettings.h"
#include "engine/settings/programenvironment.h"
#include "engine/settings/translate.h"

namespace Ov {

namespace {

using MakeDialog = std::function<std::unique_ptr<PackageChoiceDialog>(const std::set<wxString>& names)>;

bool canDownload(const PackageChoiceDialog& dialog) {
    if (dialog.getSelected().empty()) {
        tell(translate("Select the packages that you would like to download."), "Updater", wxICON_WARNING);
        return false;
    }
    if (hasServer(AppSettings::getInstance().getUpdaterDownloadURL())) return true;
    tellNoServer();
    return false;
}

bool offerPackages(const std::set<wxString>& names, const MakeDialog& makeDialog,
                   const InstallStep& install) {
    if (names.empty()) return true;
    removeInstallFiles();  // what an earlier run has left names files that are gone
    auto dialog = makeDialog(names);
    for (;;) {
        const int answer = dialog->ShowModal();
        if (answer != PackageChoiceDialog::downloadId) return answer != wxID_CANCEL;
        if (!canDownload(*dialog)) continue;
        PackageDownloads arrived;
        const auto result = dialog->downloadSelected(arrived);
        if (result == PackageChoiceDialog::downloadCancelled) return false;
        if (result == PackageChoiceDialog::nothingDownloaded) continue;

        const std::set<wxString> installed = install();
        std::set<wxString> lacking = dialog->getSelected();
        std::erase_if(lacking, [&](const wxString& name) { return installed.contains(name + ".qpk"); });
        if (lacking.empty()) return true;
        dialog = makeDialog(lacking);
    }
}

MakeDialog locationDialog(PackageLocationDialog::Mode mode) {
    return [mode](const std::set<wxString>& names) {
        return std::make_unique<PackageLocationDialog>(mode, names);
    };
}

}  // namespace

void runInstaller(PackageInstaller& installer, const std::function<void()>& takeUp) {
    const wxString log = AppSettings::getInstance().getPkgInstallLogPath();
    removeFileIfThere(log);
    const wxString title = translate("Installing packages");
    runWithProgress(title, [&](Progress& progress) { installer.run(progress); });
    if (const wxString older = installer.getOlder(); !older.empty()) {
        const wxString question = translate(
            "The installed version is newer than the downloaded one:\n\n%s\nReplace it with the older one?",
            older);
        if (askYesNo(question, "Updater")) {
            runWithProgress(title, [&](Progress& progress) { installer.installOlder(progress); });
        } else {
            installer.dropOlder();
        }
    }
    const wxString report = InstallLog::describe(log);
    removeFileIfThere(log);
    if (!installer.hasDoneAnything()) return;
    if (takeUp) takeUp();
    tell(report, "Updater", wxICON_WARNING);
}

bool offerMissingPackages(const std::set<wxString>& names, const InstallStep& install) {
    return offerPackages(names, locationDialog(PackageLocationDialog::Mode::project), install);
}

bool offerPackageUpdates(const std::set<wxString>& names, const InstallStep& install) {
    return offerPackages(
        names,
        [](const std::set<wxString>& offered) {
            return std::make_unique<PackageUpdateAdviceDialog>(offered);
        },
        install);
}

void installPreinstalledPackages() {
    const wxString path = ProgramEnvironment::getInstance().makeProgramPath("preinstalled.log");
    if (!wxFileExists(path)) return;
    if (!wxFileName::IsFileReadable(path)) {
        return tell(
            translate("Error:0xbro4 - Updater Installation could not start because you do not have enough "
                      "rights. Please see your administrator."),
            "Updater", wxICON_WARNING);
    }
    std::set<wxString> names;
    readLineSet(names, path);
    names.erase("");
    wxRemoveFile(path);
    if (names.empty()) return;

    tell(wrapMessageText(
             translate("$partnerSoftware has a new more versatile panel interface to access the "
                       "'Packages' of Backgrounds, Frames, Themes or Templates.\nTo access these panels "
                       "you will need to update your installed files.\n\nYou will now be shown a list of "
                       "the packages that you had installed."),
             345),
         "Updater");
    offerPackages(names, locationDialog(PackageLocationDialog::Mode::preinstalled), [] {
        PackageInstaller installer(PackageInstaller::Kind::content);
        runInstaller(installer);
        return installer.getInstalled();
    });
}

}  // namespace Ov

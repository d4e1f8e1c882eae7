/*
 * Starts the program, shows its first project and clears up at the end. OnInit sets up log, locale
 * and message presenters, turns away a second copy, loads the packages behind a splash screen and
 * makes a document, then the window. Offers to the user wait in openFirstProject until that window
 * is shown. Errors that escape from a command, a posted event or idle work meet in
 * OnExceptionInMainLoop, which logs them and lets the program go on unless a crash was asked for.
 * OnExit serves both the normal end and a window that couldn't be made.
 */
#include "app/controller/app.h"

#include <curl/curl.h>
#include <wx/filename.h>
#include <wx/fs_arc.h>
#include <wx/log.h>
#include <wx/scopeguard.h>

#include <clocale>
#include <csignal>
#include <ctime>
#include <utility>

#include "app/controller/autosavefiles.h"
#include "app/controller/commandlineoptions.h"
#include "app/controller/damagedpackage.h"
#include "app/controller/frame.h"
#include "app/controller/masterfiledialog.h"
#include "app/controller/splashscreen.h"
#include "app/dialogs/messageboxes.h"
#include "app/dialogs/notices.h"
#include "app/dialogs/workqueueprogressdialog.h"
#include "app/layout/canvas.h"
#include "app/layout/canvaspanel.h"
#include "app/library/librarypanel.h"
#include "app/online/packageoffers.h"
#include "app/starttab/panel.h"
#include "app/widgets/commandid.h"
#include "app/widgets/hastypresses.h"
#include "app/widgets/tooltips.h"
#include "engine/core/basicexception.h"
#include "engine/core/exceptiontext.h"
#include "engine/core/filestreamlog.h"
#include "engine/core/messagetext.h"
#include "engine/dibrenderer/caches/librarythumbcache.h"
#include "engine/media/damagedpackage.h"
#include "engine/media/photoattributestore.h"
#include "engine/media/store.h"
#include "engine/model/doctypes/photobook.h"
#include "engine/model/document/currentdocument.h"
#include "engine/model/document/ovdoc.h"
#include "engine/model/question.h"
#include "engine/model/registerpersistfactories.h"
#include "engine/online/crashreports.h"
#include "engine/online/urldownloader.h"
#include "engine/platform/crashreporter.h"
#include "engine/platform/fontcatalogue.h"
#include "engine/platform/forcedend.h"
#include "engine/platform/heap.h"
#include "engine/platform/screenfigures.h"
#include "engine/platform/shell.h"
#include "engine/settings/appsettings.h"
#include "engine/settings/brandingconfig.h"
#include "engine/settings/programenvironment.h"
#include "engine/settings/translate.h"
#include "engine/settings/versioninfo.h"
#include "engine/text/textwrapper.h"

namespace Ov {

namespace {

/// The lower floors tell and ask the user through these.
void connectMessages() {
    setNoticePresenter(showNotice);
    setProgressPresenter(runBehindProgressDialog);
    // Only Yes counts as consent. Any other result of the message box is a no.
    setQuestionPresenter([](const wxString& text, const wxString& caption) {
        return showMessage(text, caption, wxYES_NO | wxICON_QUESTION) == wxYES;
    });
    setMessageWrapper([](const wxString& text, int widthPx) {
        std::vector<wxString> lines;
        for (const WrappedLine& line : TextWrapper::wrapInPixels(text, widthPx, Font())) {
            lines.push_back(line.text);
        }
        return lines;
    });
}

}  // namespace

App::App() {
    prepareHeapForStart();
    registerPersistFactories();
    // Stays set through the whole start; openFirstProject takes it back.
    UrlDownloader::setStartingUp(true);
    Bind(wxEVT_MENU, &App::OnCrashMe, this, CommandId::crashMe);
    Bind(wxEVT_MENU, &App::OnCrashThrowUnhandledException, this, CommandId::crashMeWithException);
}

// Returning false ends the program before its event loop begins. The order matters: the presenters
// are connected before folders and packages are touched, and the check for a running copy comes
// before the log file is opened.
bool App::OnInit() {
    // Until there is a log file: the toolkit's own log would hold up the start with message boxes.
    delete wxLog::SetActiveTarget(new FileStreamLog);
    SetAppName(VersionInfo::getProductName());
    initCrashReporter();
    // Where the system lacks it, the toolkit would look long and then complain.
    if (setlocale(LC_ALL, "en_AU.UTF-8")) m_locale.Init(wxLANGUAGE_ENGLISH_AUSTRALIA);
    // Must come after the locale calls above, because they set every category, the one for numbers
    // included.
    setlocale(LC_NUMERIC, "C");  // files and the image library count on the full stop
    FontCatalogue::beginLoading();
    wxFileSystem::AddHandler(new wxArchiveFSHandler);
    wxInitAllImageHandlers();
    connectMessages();
    // Static, so that it goes on working after OnInit has returned.
    static const HastyPresses ignoredFromNowOn;
    letClicksThroughToolTips();
    ScreenFigures::refresh();
    ProgramEnvironment::getInstance().createFolders();
    curl_global_init(CURL_GLOBAL_ALL);

    wxArrayString arguments;
    for (int i = 1; i < argc; i++) arguments.push_back(argv[i]);
    const CommandLineOptions options = CommandLineOptions::parse(arguments);
    // A start as updater has to pass both checks: it ends here if alreadyRunningWait gives false,
    // and on the next line, like any other start, if alreadyRunning gives true.
    if (options.isUpdater && !m_runningCopy.alreadyRunningWait()) return false;
    if (m_runningCopy.alreadyRunning()) return false;
    ProgramEnvironment::getInstance().openLog();
    nameAutoSavesAfter(translate("$partnerSoftware"));
    installPreinstalledPackages();

    const OvRect status = AppSettings::getInstance().getSplashScreenStatusLocation();
    SplashScreen splash(wxRect(int(status.x), int(status.y), int(status.w), int(status.h)));
    // Lets the splash screen paint itself before the loading of the packages keeps this thread
    // busy.
    wxYield();
    std::srand(unsigned(std::time(nullptr)));
    loadPackages();
    if (options.clearCache) LibraryThumbCache::instance().clear();
    if (!createWindow()) {
        OnExit();  // the toolkit doesn't call it when start-up fails
        return false;
    }

    m_frame->Show();
    m_frame->followScreenChanges();
    splash.Hide();
    wxSafeYield(nullptr, false);
    if (m_frame->getActiveTab() == MainTab::start) m_frame->getStartPanel()->holdKeyboard();
    // The desktop takes a moment to place the window, and only then can questions stand in the middle of it.
    // Not before the yield, which lets no page take the keyboard.
    m_frame->callWhenShown([this, file = options.file] { openFirstProject(file); });
    return true;
}

void App::openFirstProject(const wxString& path) {
    keepNoFreedMemory();
    // Runs on every way out of this method, also when a step below throws.
    wxON_BLOCK_EXIT1(UrlDownloader::setStartingUp, false);
    // Done whether or not a file was named, but the result is offered for recovery only when none
    // was.
    const auto untitled = setAsideUntitledAutoSaves();
    m_frame->offerCrashReports();
    m_frame->promptResumeUpload();
    if (path.empty()) {
        m_frame->offerRecovery(untitled);
    } else {
        openCommandLineFile(path);
    }
    m_frame->showInterruptedUpload();  // a project that opens brings its own tabs
    m_frame->allowEnhanceQuestion();
    m_frame->startUpdateCheck();
    m_frame->Update();  // a large folder doesn't hold up the first page
    m_frame->getLibraryPanel()->restoreLastFolder();
    m_frame->allowPageChecks();
    // Bound only now, so activations during the start have no effect. CallAfter puts the work off
    // until the event has been dealt with.
    Bind(wxEVT_ACTIVATE_APP, [this](wxActivateEvent& event) {
        if (event.GetActive() && GetTopWindow() == m_frame) m_frame->CallAfter(&Frame::onAppActivated);
    });
}

/// Without its products the program can do nothing, which shows when it makes its first document. It can do
/// without any other package.
void App::loadPackages() {
    try {
        // When this throws, the start goes on all the same. A damaged package is named to the
        // user, while other errors only reach the log.
        Media::Store::instance().reloadPackageLists(BrandingConfig::getInstance().getSoftwareCode());
    } catch (const Media::DamagedPackage& package) {
        tellDamagedPackage(package.name);
    } catch (const std::exception& error) {
        wxLogError("App: %s", textOf(error));
    }
}

// The document is made before the frame. If either fails, the user is told, the half-made frame is
// deleted and the result is false. A start tab script that can't be loaded is no such failure: the
// user is told, the Layout tab comes up instead and the result is still true.
bool App::createWindow() {
    try {
        setWindowDocument(DocType::Photobook().createDocument());
        windowDocument()->setExportSize(windowDocument()->getExportSize());
        m_frame = new Frame(translate("$partnerSoftware"));
        SetTopWindow(m_frame);
        // Holds `this` and uses m_frame, so it must not outlive them. OnExit replaces it with an
        // empty function.
        beforeForcedEnd([this] { m_frame->saveBeforeForcedEnd(); });
        m_frame->onProjectReplaced(true);
        if (!m_frame->reloadStartTabScript()) {
            // Projects can still be opened, edited and exported.
            tellEssentialFilesMissing();
            m_frame->setActiveTab(MainTab::layout);
        }
        return true;
    } catch (const BasicException& error) {
        wxLogMessage("App: product exception: %s", error.message());
    } catch (const std::exception& error) {
        wxLogError("App: %s", textOf(error));
    }
    tellEssentialFilesMissing();
    // Still null if the document failed first, and deleting null does nothing. Setting it to null
    // afterwards keeps getFrame() from giving out a dead pointer.
    delete m_frame;
    m_frame = nullptr;
    return false;
}

void App::openCommandLineFile(const wxString& path) {
    // Cancelling keeps the project that is open, and the named file is left alone.
    if (m_frame->askSaveChanges(false) == wxCANCEL) return;
    switch (findKindOf(path)) {
        case NamedFile::masterFile:
            // A master file isn't opened as a project. It is uploaded, and only if the dialog is
            // closed with its action button.
            if (MasterFileDialog().ShowModal() == MasterFileDialog::actionId) m_frame->uploadMasterFile(path);
            break;
        case NamedFile::project:
            m_frame->openBook(path, true, false);
            break;
        case NamedFile::missing:
            tell(wrapMessageText(translate("\"%s\" can't be found. It may have been moved or deleted.", path),
                                 480),
                 "Open", wxICON_WARNING);
            break;
        case NamedFile::unknown:
            tell(translate("$partnerSoftware doesn't recognise the file that you have tried to open."),
                 "Error", wxICON_ERROR);
    }
}

void App::OnCrashMe(wxCommandEvent&) {
    wxLogError("Ov::App::OnCrash");
    std::raise(SIGSEGV);
}

void App::OnCrashThrowUnhandledException(wxCommandEvent&) {
    wxLogError("Ov::App::OnCrashThrowUnhandledException");
    // Must be set before the throw: OnExceptionInMainLoop reads it to tell this wanted crash from
    // an error that the program should survive. The thrown bool slips past handlers for
    // std::exception.
    m_isCrashWanted = true;
    throw false;
}

// Describes the exception being handled, so it has to be called from within a catch block, as the
// two overrides below do. True tells the toolkit to keep the main loop running.
bool App::OnExceptionInMainLoop() {
    const wxString error = describeCurrentException();
    wxLogError("An error was not caught: %s", error);
    if (m_isCrashWanted) std::abort();
    CrashReporter::reportSurvivedError(error.utf8_string());
    return true;
}

void App::ProcessPendingEvents() {
    try {
        wxApp::ProcessPendingEvents();
    } catch (...) {
        OnExceptionInMainLoop();
        // The exception cut short the run through the queue. Waking the loop brings it back here,
        // even if no new event arrives.
        wxWakeUpIdle();  // for those that waited behind it
    }
}

bool App::ProcessIdle() {
    try {
        return wxApp::ProcessIdle();
    } catch (...) {
        OnExceptionInMainLoop();
        // False asks for no further idle round, so a handler that fails each time doesn't keep the
        // loop spinning.
        return false;
    }
}

// Also called by OnInit when createWindow has failed, so nothing here may count on m_frame.
int App::OnExit() {
    // Comes first, so that a forced end during the steps below no longer reaches for the frame.
    beforeForcedEnd({});
    LibraryThumbCache::instance().save();
    Media::PhotoAttributeStore::instance().close();
    // A downloaded file is shown, never run: nobody has checked it.
    if (!m_pendingFile.empty()) shellOpen(wxPathOnly(m_pendingFile));
    return wxApp::OnExit();
}

}  // namespace Ov

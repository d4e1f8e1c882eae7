// What a benchmark needs before it can begin. It has one of these classes as the first variable of its main.
#pragma once

#include <wx/app.h>
#include <wx/evtloop.h>
#include <wx/init.h>
#include <wx/log.h>

#include <filesystem>
#include <optional>

#include "app/controller/frame.h"
#include "engine/dibrenderer/caches/canvasimagecache.h"
#include "engine/media/store.h"
#include "engine/model/document/currentdocument.h"
#include "engine/model/registerpersistfactories.h"
#include "engine/settings/appsettings.h"
#include "engine/settings/programenvironment.h"
#include "support/window.h"

namespace Ov::bench {

/// A home folder that is gone afterwards, with all temporary files. The preferences and caches of whoever
/// runs this neither count nor change.
class Home {
public:
    Home() {
        std::string name = std::filesystem::temp_directory_path() / "orvela-bench-XXXXXX";
        if (!mkdtemp(name.data())) std::abort();
        for (const char* variable : {"HOME", "TMPDIR"}) setenv(variable, name.c_str(), 1);
    }
    ~Home() { std::filesystem::remove_all(path()); }

    static std::string path(const std::string& name = "") { return std::getenv("HOME") + ("/" + name); }
};

/// The toolkit in such a home; nothing has asked for settings yet.
class Toolkit {
public:
    explicit Toolkit(wxAppConsole* app = nullptr) {
        wxApp::SetInstance(app);
        if (!m_toolkit.emplace().IsOk()) std::exit(1);
        wxLog::SetLogLevel(wxLOG_FatalError);  // of all threads
    }

private:
    const Home m_home;
    std::optional<wxInitializer> m_toolkit;
};

/// The engine with the shipped packages.
class Engine : Toolkit {
public:
    explicit Engine(wxAppConsole* app = nullptr) : Toolkit(app) {
        registerPersistFactories();
        ProgramEnvironment::getInstance().createFolders();
        Media::Store::instance().reloadPackageLists(AppSettings::getInstance().getSoftwareCode());
    }
};

/// The same with windows, for which it needs a screen: tests/support/desktop.
class Desktop {
public:
    Desktop() {
        wxInitAllImageHandlers();
        wxSetAssertHandler(
            [](const wxString&, int, const wxString& function, const wxString&, const wxString& text) {
                std::fprintf(stderr, "%s: %s\n", function.utf8_str().data(), text.utf8_str().data());
                std::abort();  // nobody would answer the toolkit's dialog
            });
    }
    ~Desktop() {
        CanvasImageCache::instance().shutdown();
        setWindowDocument(nullptr);
    }

private:
    const Engine m_engine{new wxApp};
    wxEventLoop m_loop;
    const wxEventLoopActivator m_active{&m_loop};
};

/// The main window on its Layout tab.
inline std::unique_ptr<Frame> openWindow(std::shared_ptr<OvDoc> project) {
    setWindowDocument(std::move(project));
    auto frame = std::make_unique<Frame>("");
    frame->Show();
    frame->setActiveTab(MainTab::layout);
    settle();
    return frame;
}

/// Lets photos and thumbnails come.
inline void rest(int milliseconds) {
    const wxStopWatch watch;
    waitUntil([&] { return watch.Time() > milliseconds; });
}

}  // namespace Ov::bench

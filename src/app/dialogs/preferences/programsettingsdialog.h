#pragma once

#include <functional>
#include <optional>
#include <vector>

#include "app/dialogs/dialog.h"

class wxNotebook;
class wxTextCtrl;

namespace Ov {

class ProxyGroup;

/// "Preferences". Buttons and the box for monitor colours act at once; what is typed is stored by OK.
class ProgramSettingsDialog : public Dialog {
public:
    enum Id {
        clearCache = 1000,
        cacheSize = 1001,
        monitorColours = 1002,
        undoSteps = 1013,
        locateLogFile = 1014,
        locateCacheFiles = 1015,
        locateCrashDumps = 1016,
        locateAutoSaves = 1017,
        resetWarnings = 1018,
        clearMetaDataCache = 1019,
    };
    /// What the views have to do when a preference has changed.
    struct Views {
        std::function<void()> applyDiskCacheLimit;
        std::function<void()> clearCanvasImages;
        /// Those of the library and of the page strip.
        std::function<void()> makeThumbnailsAnew;
    };

    ProgramSettingsDialog(wxWindow* parent, Views views);

private:
    void buildGeneralPage();
    void buildPhotosPage();
    void buildProxiesPage();
    void buildSupportPage();
    wxSizer* addPage(const char* title);

    // Nothing, and the user knows why, when the field holds no number that can be.
    std::optional<int> validateCacheSize();
    std::optional<int> validateUndoSteps();
    void applyCacheSize(int megabytes);
    void OnOK();
    void OnCacheSizeEnter();
    void OnClearCache();
    void OnClearMetaDataCache();
    void OnMonitorColours(wxCommandEvent& event);
    void OnResetWarnings();
    void locatePath(const wxString& folder);

    const Views m_views;
    wxNotebook* m_notebook;
    wxTextCtrl* m_cacheSize = nullptr;
    wxTextCtrl* m_undoSteps = nullptr;
    std::vector<ProxyGroup*> m_proxies;
};

}  // namespace Ov

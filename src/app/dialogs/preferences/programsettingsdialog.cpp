/*
 * Builds the preferences as a notebook and carries out what its controls ask for. The constructor
 * makes the pages first, then binds the actions by control id on the dialog itself, which events
 * from the nested controls reach by climbing through their parents. Typed values go through the
 * validate methods, and OnOK stores them once all of them pass. Clearing caches, resetting
 * warnings and switching colour correction take effect at once and are not undone by Cancel. Work
 * on the canvas and the thumbnails is left to the callbacks in m_views.
 */
#include "app/dialogs/preferences/programsettingsdialog.h"

#include <wx/button.h>
#include <wx/checkbox.h>
#include <wx/notebook.h>
#include <wx/statbox.h>
#include <wx/stattext.h>
#include <wx/textctrl.h>
#include <wx/utils.h>
#include <wx/valtext.h>

#include "app/dialogs/messageboxes.h"
#include "app/dialogs/preferences/proxygroup.h"
#include "app/widgets/controlevent.h"
#include "engine/core/texts.h"
#include "engine/media/photoattributestore.h"
#include "engine/platform/shell.h"
#include "engine/settings/appsettings.h"
#include "engine/settings/onetimedialogentries.h"
#include "engine/settings/programenvironment.h"
#include "engine/settings/translate.h"

namespace Ov {

namespace {

// The upper limit keeps the size in bytes within 32 bits, as getCacheSizeText needs: 4095 MB are
// 4293918720 bytes, while 4096 MB would be exactly 2^32 and turn into 0 there. The label of the
// field repeats both limits as text, so change them together.
constexpr unsigned smallestCache = 20, largestCache = 4095;  // megabytes
constexpr int mostUndoSteps = 1000;

wxString getCacheSizeText() {
    // The setting is in bytes; the shift by 20 turns it into whole megabytes, so 104857600 shows
    // as 100.
    return wxString() << (uint32_t(AppSettings::getInstance().getDiskCacheSize()) >> 20);
}

wxString getUndoStepsText() {
    return wxString() << AppSettings::getInstance().getHistoryStates();
}

// Both limits count as valid. Text that is no number and a number out of range give the same empty
// result.
std::optional<int> readNumber(const wxTextCtrl& field, int lowest, int highest) {
    int32_t number = 0;
    if (stringToInt(field.GetValue(), number) && number >= lowest && number <= highest) return number;
    return {};
}

/// Puts texts and controls into a sizer, one below the other.
struct Column {
    // Controls become children of this window; in a group that is the static box, not the page.
    wxWindow* parent;
    wxSizer* sizer;

    // Takes windows and sizers alike and hands the item back, so that callers can go on with it in
    // the same expression.
    template <class Item>
    Item* add(Item* item) const {
        sizer->Add(item, wxSizerFlags().Border(wxALL, 6));
        return item;
    }
    void addText(const char* text) const {
        add(new wxStaticText(parent, wxID_ANY, translate(text)))->Wrap(400);
    }
    wxButton* addButton(int id, const char* label) const {
        return add(new wxButton(parent, id, translate(label)));
    }

    // Puts label, field and unit in one row and returns the field, which the caller keeps to read
    // it later.
    wxTextCtrl* addNumber(const char* label, int id, const wxString& value, const char* unit,
                          long style) const {
        auto* row = add(new wxBoxSizer(wxHORIZONTAL));
        row->Add(new wxStaticText(parent, wxID_ANY, translate(label)), wxSizerFlags().CentreVertical());
        auto* field = new wxTextCtrl(parent, id, value, wxDefaultPosition, wxDefaultSize, style);
        field->SetInitialSize(field->GetSizeFromText("00000"));
        row->Add(field, wxSizerFlags().Border(wxLEFT | wxRIGHT, 8));
        row->Add(new wxStaticText(parent, wxID_ANY, translate(unit)), wxSizerFlags().CentreVertical());
        return field;
    }
};

Column addGroup(wxSizer* page, const char* title) {
    // The containing window is known because addPage sets the sizer on its panel before anything
    // is added.
    auto* group = new wxStaticBoxSizer(wxVERTICAL, page->GetContainingWindow(), translate(title));
    page->Add(group, wxSizerFlags().Expand().Border(wxALL, 5));
    return {group->GetStaticBox(), group};
}

}  // namespace

ProgramSettingsDialog::ProgramSettingsDialog(wxWindow* parent, Views views)
    : Dialog(parent, wxID_ANY, translate("Preferences")),
      m_views(std::move(views)),
      m_notebook(new wxNotebook(this, wxID_ANY)) {
    buildGeneralPage();
    buildPhotosPage();
    // Without this page m_proxies stays empty, and OnOK then has no proxy to check or store.
    if (AppSettings::getInstance().getEnableProxySettings()) buildProxiesPage();
    buildSupportPage();
    auto* sizer = new wxBoxSizer(wxVERTICAL);
    sizer->Add(m_notebook, wxSizerFlags().Expand().Border(wxALL, 5));
    sizer->Add(makeOkAndCancel(), wxSizerFlags().Right().Border(wxALL, 10));
    SetSizerAndFit(sizer);
    CentreOnParent();
    // Works once makeOkAndCancel has created the button, so it has to follow it.
    FindWindow(wxID_OK)->SetFocus();

    bindAction(*this, wxEVT_BUTTON, wxID_OK, [this] { OnOK(); });
    bindAction(*this, wxEVT_TEXT_ENTER, cacheSize, [this] { OnCacheSizeEnter(); });
    bindAction(*this, wxEVT_BUTTON, clearCache, [this] { OnClearCache(); });
    bindAction(*this, wxEVT_BUTTON, clearMetaDataCache, [this] { OnClearMetaDataCache(); });
    bindAction(*this, wxEVT_BUTTON, resetWarnings, [this] { OnResetWarnings(); });
    bindAction(*this, wxEVT_BUTTON, locateCacheFiles,
               [this] { locatePath(ProgramEnvironment::getInstance().getCacheDir()); });
    // These three buttons open the same folder, the one for user data; the cache has its own.
    for (const int id : {locateLogFile, locateCrashDumps, locateAutoSaves})
        bindAction(*this, wxEVT_BUTTON, id,
                   [this] { locatePath(ProgramEnvironment::getInstance().getUserDataDir()); });
    Bind(wxEVT_CHECKBOX, &ProgramSettingsDialog::OnMonitorColours, this, monitorColours);
}

// ---- The pages

wxSizer* ProgramSettingsDialog::addPage(const char* title) {
    auto* page = new wxPanel(m_notebook);
    page->SetSizer(new wxBoxSizer(wxVERTICAL));
    m_notebook->AddPage(page, translate(title));
    return page->GetSizer();
}

void ProgramSettingsDialog::buildGeneralPage() {
    const AppSettings& settings = AppSettings::getInstance();
    wxSizer* page = addPage("General");
    const Column cache = addGroup(page, "Cache");
    cache.addText(
        "The cache stores temporary files to make layout creation faster. Increase the cache size to "
        "reduce buffering frequency.");
    // wxTE_PROCESS_ENTER is what makes the field send wxEVT_TEXT_ENTER, on which OnCacheSizeEnter
    // depends.
    m_cacheSize = cache.addNumber("Cache size:", cacheSize, getCacheSizeText(), "MB (20 to 4095 MB)",
                                  wxTE_PROCESS_ENTER);
    cache.addText(
        "Clearing the cache may help if you are having problems opening a particular file or if photos "
        "aren't appearing as expected.");
    cache.addButton(clearCache, "Clear cache...");

    addGroup(page, "Warnings").addButton(resetWarnings, "Reset warnings...");
    m_undoSteps = addGroup(page, "Undo")
                      .addNumber("Maximum number of undo steps", undoSteps, getUndoStepsText(), "", 0);
    // Filters the characters while typing. The range is checked later, in validateUndoSteps.
    m_undoSteps->SetValidator(wxTextValidator(wxFILTER_NUMERIC));
    // Leaves the page here when colour correction is not on offer, so groups that do not depend on
    // it belong above this line.
    if (!settings.getCanEnableCanvasColourCorrection()) return;

    const Column colours = addGroup(page, "Monitor Colours");
    auto* box = new wxCheckBox(colours.parent, monitorColours,
                               translate("Enable colour correction using monitor profile"));
    // SetValue sends no checkbox event, so showing the stored state does not clear the cache.
    box->SetValue(settings.getEnableColourCorrection());
    colours.sizer->Add(box, wxSizerFlags().Border(wxLEFT | wxTOP, 6));
    colours.sizer->Add(
        new wxStaticText(colours.parent, wxID_ANY, translate("(this will require your cache to be cleared)")),
        wxSizerFlags().Border(wxLEFT, 30));
    colours.sizer->AddSpacer(6);
}

void ProgramSettingsDialog::buildPhotosPage() {
    const Column group = addGroup(addPage("Photos"), "Meta Data Cache");
    group.addText(
        "The Meta Data Cache records any rotation you apply in the Photos panel. Clearing this cache may "
        "resolve issues where your photos are rotating incorrectly. Your actual files are never written to.");
    group.addButton(clearMetaDataCache, "Clear Meta Data Cache");
}

void ProgramSettingsDialog::buildProxiesPage() {
    wxSizer* page = addPage("Proxies");
    for (const ProxyGroup::Kind kind : {ProxyGroup::http, ProxyGroup::ftp}) {
        // The page owns the group as its parent; the vector just points to it.
        m_proxies.push_back(new ProxyGroup(page->GetContainingWindow(), kind));
        page->Add(m_proxies.back(), wxSizerFlags().Expand().Border(wxALL, 5));
    }
}

void ProgramSettingsDialog::buildSupportPage() {
    wxSizer* page = addPage("Support");
    // This page has no static box, so the panel itself is the parent of the controls.
    const Column column{page->GetContainingWindow(), new wxBoxSizer(wxVERTICAL)};
    page->Add(column.sizer, wxSizerFlags().Border(wxALL, 10));
    column.addText(
        "These buttons can be used when talking to our customer service team to resolve software issues.");
    constexpr std::pair<int, const char*> buttons[] = {
        {locateLogFile, "Locate log file"},
        {locateCacheFiles, "Locate cache files"},
        {locateAutoSaves, "Locate auto-saved files"},
        {locateCrashDumps, "Locate crash dumps"},
    };
    // One column with 12 pixels between the rows. The cells of a grid sizer are equally large, so
    // expanding makes all four buttons equally wide.
    auto* grid = new wxGridSizer(1, 12, 0);
    column.sizer->Add(grid, wxSizerFlags().Centre().Border(wxTOP, 14));
    for (const auto& [id, label] : buttons)
        grid->Add(new wxButton(column.parent, id, translate(label)), wxSizerFlags().Expand());
}

// ---- What is typed

std::optional<int> ProgramSettingsDialog::validateCacheSize() {
    if (const auto megabytes = readNumber(*m_cacheSize, smallestCache, largestCache)) return megabytes;
    tell(translate("Disk cache size must be between %u MB and %u MB", smallestCache, largestCache),
         "Disk cache size", wxICON_ERROR, this);
    // Puts the stored size back in place of the bad entry. ChangeValue does this without a text
    // event.
    m_cacheSize->ChangeValue(getCacheSizeText());
    return {};
}

std::optional<int> ProgramSettingsDialog::validateUndoSteps() {
    if (const auto steps = readNumber(*m_undoSteps, 1, mostUndoSteps)) return steps;
    // The limit is written out in the text, so it has to change along with mostUndoSteps.
    tell(translate("Maximum number of undo steps must be between 1 and 1000"), "Undo", wxICON_ERROR, this);
    m_undoSteps->ChangeValue(getUndoStepsText());
    return {};
}

void ProgramSettingsDialog::applyCacheSize(int megabytes) {
    // The cast comes before the shift because 2048 MB and more would overflow a 32-bit int. An
    // entry of 100 becomes 104857600 bytes.
    AppSettings::getInstance().setDiskCacheSize(int64_t(megabytes) << 20);
    // The callback gets no size, so the setting is stored before it is called.
    m_views.applyDiskCacheLimit();
}

void ProgramSettingsDialog::OnOK() {
    const auto megabytes = validateCacheSize();
    // Undo steps are checked after the cache size has passed, so the user gets one message at a
    // time. Empty steps therefore also stand for a bad cache size, and testing them alone covers
    // both.
    const auto steps = megabytes ? validateUndoSteps() : std::nullopt;
    // Stops at the first proxy that fails. Nothing has been stored up to here, so a bad entry
    // leaves the settings as they were and the dialog open.
    if (!steps || !std::ranges::all_of(m_proxies, &ProxyGroup::validate)) return;
    applyCacheSize(*megabytes);
    AppSettings::getInstance().setHistoryStates(*steps);
    for (ProxyGroup* proxy : m_proxies) proxy->store();
    EndModal(wxID_OK);
}

// Enter in the field stores the cache size alone and keeps the dialog open. A later Cancel does
// not take it back.
void ProgramSettingsDialog::OnCacheSizeEnter() {
    const auto megabytes = validateCacheSize();
    if (!megabytes) return;
    applyCacheSize(*megabytes);
    tell(translate("Cache size set to %s MB", getCacheSizeText()), "Cache size", wxICON_INFORMATION, this);
}

// ---- What acts at once

void ProgramSettingsDialog::OnClearCache() {
    // Shows the hourglass until the method returns.
    const wxBusyCursor busy;
    m_views.clearCanvasImages();
    m_views.makeThumbnailsAnew();
}

void ProgramSettingsDialog::OnClearMetaDataCache() {
    if (!askYesNo(
            translate("This will reset all the rotations made in the Photos panel for all projects.\n\nDo "
                      "you want to proceed?"),
            "Clear Meta Data Cache", this))
        return;
    // Comes after the question, so that the hourglass does not show while the user is still
    // deciding.
    const wxBusyCursor busy;
    // The rotations go first, so that the thumbnails made next no longer use them.
    Media::PhotoAttributeStore::instance().reset();
    m_views.makeThumbnailsAnew();
}

void ProgramSettingsDialog::OnMonitorColours(wxCommandEvent& event) {
    AppSettings::getInstance().setEnableColourCorrection(event.IsChecked());
    // Cached images were made under the previous setting, so they are dropped as soon as it
    // changes.
    OnClearCache();
}

void ProgramSettingsDialog::OnResetWarnings() {
    if (resetOneTimeDialogs()) {
        tell(translate("All warning messages will now appear again."), "Success", wxICON_INFORMATION, this);
    } else {
        tell(translate("The warning messages could not be reset."), "Error", wxICON_ERROR, this);
    }
}

void ProgramSettingsDialog::locatePath(const wxString& folder) {
    // Any result but noApplication ends here without a message.
    if (shellOpen(folder) != ShellResult::noApplication) return;
    tell(translate("Unable to locate path\n%s", folder), "Error", wxICON_ERROR, this);
}

}  // namespace Ov

// Loading the start script, and the commands by which it makes a project and steers the main window.
#include "app/starttab/panel.h"

#include <wx/tokenzr.h>

#include "app/dialogs/messageboxes.h"
#include "app/dialogs/onetimeremindingdialog.h"
#include "app/dialogs/progressdialog.h"
#include "app/starttab/autofilladvancedoptions.h"
#include "app/starttab/autofillphotofolderlist.h"
#include "app/starttab/autofillregistryoptions.h"
#include "app/starttab/previewbuttons.h"
#include "app/starttab/script/guiengine.h"
#include "app/widgets/commandid.h"
#include "engine/media/packagelist.h"
#include "engine/media/store.h"
#include "engine/model/doctypes/base.h"
#include "engine/model/document/ovdoc.h"
#include "engine/model/document/photolookup.h"
#include "engine/newproject/product.h"
#include "engine/newproject/styles.h"
#include "engine/settings/brandingconfig.h"
#include "engine/settings/translate.h"
#include "engine/templates/quickbook.h"

namespace Ov::StartTab {

namespace {

// Joins the script engine to the main window: the panel registers its handlers under the names
// that the script uses, loads the script from the package store and runs it. The handlers make a
// project, fill it, and ask m_host for what lies outside this tab. A command's handler answers the
// node where the script goes on, or null when there is none, while a statement's handler returns
// nothing.
constexpr wxWindowID layoutPanelId = 30000;

// Lets Product ask and tell by message boxes. Any answer but the button "Proceed" counts as no.
class MessageBoxes : public Product::Questions {
    bool proceed(const wxString& text) override {
        return showMessage(text, "", wxOK | wxCANCEL, nullptr, "Proceed") == wxOK;
    }
    void refuse(const wxString& text, const wxString& title) override {
        showMessage(text, title, wxOK | wxICON_ERROR);
    }
};

}  // namespace

// m_host is declared before m_engine, so at the end the engine goes first; the folder list that it
// creates holds a reference to the host. The commands are registered before a script can run.
Panel::Panel(wxWindow* parent, std::unique_ptr<Host> host)
    : wxPanel(parent),
      m_host(std::move(host)),
      m_engine(std::make_unique<Script::GUIEngine>(this, layoutPanelId)) {
    registerCommands();
    m_engine->onSizePage = [this] { m_host->resetTitle(); };
    SetSizer(new wxBoxSizer(wxVERTICAL));
    GetSizer()->Add(m_engine->getControlHost().getLayoutPanel(), wxSizerFlags(1).Expand());
}

// Here and not in the header, where GUIEngine is only declared and unique_ptr couldn't delete it.
Panel::~Panel() = default;

void Panel::registerCommands() {
    Script::GUIEngine& engine = *m_engine;
    const auto handler = [this](auto operation) { return std::bind_front(operation, this); };
    // std::ref, because bind_front() would otherwise try to copy the engine.
    engine.registerCommand("generate-preview-buttons",
                           std::bind_front(onGeneratePreviewButtons, std::ref(engine)));
    engine.registerStatement("create-doc", handler(&Panel::onCreateDoc));
    engine.registerControl<AutoFillPhotoFolderList>("auto-fill-photo-folder-list", m_host.get());
    engine.registerControl<AutoFillAdvancedOptions>("auto-fill-advanced-options");
    engine.registerControl<AutoFillAdvancedRegistryOptions>("auto-fill-advanced-registry-options");
    engine.registerCommand("layout", handler(&Panel::onLayout));
    engine.registerCommand("switch-tab", handler(&Panel::onSwitchTab));
    engine.registerStatement("set-library-panel-default-photo-list", handler(&Panel::onPhotoFolderList));
    engine.registerStatement("switch-right-panel", handler(&Panel::onSwitchRightPanel));
    engine.registerCommand("switch-software-code", handler(&Panel::onSwitchSoftwareCode));
}

bool Panel::reloadScript(bool run) {
    // Even if no script is found, the folders chosen before are forgotten.
    m_engine->undeclare("photoFolderList");
    const Media::Store& store = Media::Store::instance();
    const auto item = store.getXmlItem("pkg://StartTab/start-script.xml");
    const auto script = item ? item->getDocument() : nullptr;
    if (!script) {
        wxLogMessage("StartTab::Panel::reloadScript: can't find start-script.xml");
        return false;
    }
    bool isLoaded = false;
    m_engine->runGuarded([&] {
        m_engine->setScript(script);
        // Set as soon as the script is in place: if setScript() fails it stays false, but a
        // failure further on doesn't count as a failed load.
        isLoaded = true;
        m_engine->getVariables().setString("releaseDate",
                                           store.getPackageList()->getPackage("StartTab")->releaseDate);
        if (run) m_engine->run();
    });
    return isLoaded;
}

void Panel::rerunScript() {
    m_engine->rerunCurrentPage();
}

bool Panel::restart() {
    // Makes sure that there is a script before asking the user to give up the open project.
    if (!m_engine->hasScript() && !reloadScript(false)) {
        m_host->tellScriptMissing();
        return false;
    }
    if (!m_host->mayDiscardProject()) return false;
    reloadScript(false);  // if it has gone meanwhile, the old one serves
    m_engine->runGuarded([this] { m_engine->run(); });
    return true;
}

void Panel::holdKeyboard() {
    m_engine->getControlHost().getLayoutPanel()->holdKeyboard();
}

bool Panel::isKnownSoftwareCode(const wxString& code) {
    return !code.empty() && std::ranges::count(BrandingConfig::getInstance().getSoftwareCodes(), code) > 0;
}

bool Panel::switchSoftwareCode(const wxString& code) {
    if (!isKnownSoftwareCode(code)) return false;
    const wxBusyCursor busy;
    ProgressDialog progress(nullptr, wxID_ANY, translate("Switching..."), "", 2, false);
    progress.Show();
    // This function keeps the event loop waiting, so each step is painted at once by Update().
    const auto step = [&progress] {
        progress.step();
        progress.Refresh();
        progress.Update();
    };
    // First the partner, then the script, so that reloadScript() looks for the partner's own. Its
    // answer isn't used: true means that the code was known, not that a script was loaded.
    m_host->switchPartner(code);
    step();
    m_engine->getControlHost().clear();
    reloadScript(false);
    step();
    return true;
}

void Panel::onCreateDoc(const NodePtr& element) {
    const auto project = Product::create(*m_engine, *element);
    m_engine->getControlHost().dropCommands();
    m_host->setProject(*project);
    if (!element->getBoolAttributeOrDefault("refresh", true)) return;
    m_host->remindCardTemplates();
    if (!project->getDocType().hasCoverAmongPages()) return;
    OneTimeRemindingDialog(
        translate("Booklet Details"), "/DontRemindOfPageCountNeedToBeMultiple",
        translate(
            "Design your cover on pages 1 and 2.\nPage 1 is the back cover and page 2 is the front cover."))
        .ShowModal();
}

Panel::NodePtr Panel::onLayout(const NodePtr& element) {
    // Once for all that follows, up to the first page that is shown.
    const Media::KnownPhotoFiles known(lookUpPhotosIn(m_engine->getVectorString("photoFolderList", {})));
    MessageBoxes questions;
    // Null ends the script here, so neither the layouts nor the commands that follow come about
    // when the filling was called off.
    if (!Product::autoFill(*m_engine, m_engine->getString("isFillPages", "false") == "true", questions))
        return nullptr;
    // Turned on unless the script says otherwise. When off, the script goes on without layouts,
    // and onSwitchTab() ends it.
    if (m_engine->getBool("switchTabIsTurnedOn", true)) {
        m_engine->getControlHost().dropCommands();
        m_host->createLayouts(*m_engine);
        if (const auto style = findChosenStyle(*m_engine)) m_host->selectPackageInPanels(style->packageTitle);
    }
    return element->nextSibling();
}

Panel::NodePtr Panel::onSwitchTab(const NodePtr& element) {
    const wxString id = element->getAttribute("id");
    if (!m_engine->getBool("switchTabIsTurnedOn", true)) return nullptr;
    // Another id leaves this empty: the first page is then shown behind the present tab, and the
    // left panel isn't switched.
    std::optional<MainTab> tab;
    if (id == "sort-view") tab = MainTab::sort;
    if (id == "layout-view") tab = MainTab::layout;
    if (tab) m_engine->getControlHost().dropCommands();
    m_host->showFirstPage(tab);
    if (tab) m_host->showDefaultLeftPanel();
    return nullptr;
}

void Panel::onPhotoFolderList(const NodePtr&) {
    const auto folders = m_engine->getVectorString("photoFolderList", {});
    // Without folders the library keeps its own; front() needs at least one.
    if (folders.empty()) return;
    m_host->setLibraryFolder(folders.front());
    if (IsShown()) holdKeyboard();  // which the library has taken, though it is out of sight
}

void Panel::onSwitchRightPanel(const NodePtr& element) {
    static const std::map<wxString, int> tabs{{"tools", CommandId::toolsTab},
                                              {"updater", CommandId::updaterTab},
                                              {"uploader", CommandId::uploaderTab},
                                              {"inspiration", CommandId::inspirationTab},
                                              {"help", CommandId::quickHelpTab}};
    if (const auto tab = tabs.find(element->getAttribute("id")); tab != tabs.end())
        m_host->showRightPanel(tab->second);
}

Panel::NodePtr Panel::onSwitchSoftwareCode(const NodePtr& element) {
    m_engine->countJump(*element);
    const wxString codes = element->getAttribute("softwareCode");
    // The first known code wins: of "A,B" with A unknown, A changes nothing and B is switched to.
    // If none is known, the loop ends in the exception below.
    for (const wxString& code : wxStringTokenize(codes, ",")) {
        if (!switchSoftwareCode(code)) continue;
        m_engine->getVariables().clear();
        // switchSoftwareCode() doesn't run the script it loads, so the engine is sent on from
        // here: to the root's first child, or nowhere if there is no root.
        const NodePtr firstPage = m_engine->getRoot();
        return firstPage ? firstPage->firstChild() : nullptr;
    }
    throw Script::Exception("unknown software code '%s'", codes);
}

}  // namespace Ov::StartTab

#pragma once

#include <wx/string.h>

#include <optional>

#include "app/widgets/maintab.h"

class OvDoc;
namespace Ov::Script {
class Engine;
}

namespace Ov::StartTab {

/// What the start tab asks of the main window and its panels.
class Host {
public:
    virtual ~Host() = default;

    virtual void tellScriptMissing() = 0;
    /// Offers to save the open project; false when the user cancels.
    virtual bool mayDiscardProject() = 0;
    /// Puts this one in its place, in all views. The Start tab stays.
    virtual void setProject(const OvDoc& project) = 0;
    /// What those who make a card or a booklet should know first.
    virtual void remindCardTemplates() = 0;
    /// Lays out the current project with the options in the script's variables.
    virtual void createLayouts(const Script::Engine& engine) = 0;
    /// Shows the project's first page, in this tab or else behind the present one.
    virtual void showFirstPage(std::optional<MainTab> tab) = 0;
    /// The name of the program alone.
    virtual void resetTitle() = 0;

    /// The one that the product prefers.
    virtual void showDefaultLeftPanel() = 0;
    /// Lets the left panels show what the package of this title brings.
    virtual void selectPackageInPanels(const wxString& title) = 0;
    virtual void showRightPanel(int tab) = 0;
    virtual wxString getLibraryFolder() const = 0;
    virtual void setLibraryFolder(const wxString& folder) = 0;

    virtual void switchPartner(const wxString& softwareCode) = 0;
};

}  // namespace Ov::StartTab

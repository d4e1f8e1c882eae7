#pragma once

#include <wx/dialog.h>

#include <map>
#include <set>

#include "engine/online/packagedownloadworkitem.h"

class wxCheckBox;

namespace Ov {

/// Lets the user tick the packages to download. It ends with the id of the button, and may be shown again.
class PackageChoiceDialog : public wxDialog {
public:
    enum Id { downloadId = 10352, continueId = 10353, doWithoutId = 10354 };
    enum Result { nothingDownloaded = 10355, downloadCancelled = 10356, downloaded = 10357 };

    std::set<wxString> getSelected() const;
    /// With `downloaded`, the packages stand in the install index.
    Result downloadSelected(PackageDownloads& packages);

protected:
    struct Button {
        int id;
        const char* label;
    };
    PackageChoiceDialog(const char* title, const char* heading, const std::set<wxString>& names,
                        const std::vector<Button>& buttons);

private:
    wxWindow* createList(const std::set<wxString>& names);

    std::map<wxString, wxCheckBox*> m_boxes;
};

class PackageLocationDialog : public PackageChoiceDialog {
public:
    enum class Mode { preinstalled = 0, project = 1 };
    PackageLocationDialog(Mode mode, const std::set<wxString>& names);

private:
    static std::vector<Button> buttonsOf(Mode mode);
};

class PackageUpdateAdviceDialog : public PackageChoiceDialog {
public:
    explicit PackageUpdateAdviceDialog(const std::set<wxString>& names);
};

}  // namespace Ov

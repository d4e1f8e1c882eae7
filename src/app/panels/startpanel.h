#pragma once

#include "app/online/titledpage.h"

namespace Ov {

/// The left panel's page beside the Start tab: for those who come back to open a project or to upload one.
class StartPanel : public TitledPage {
public:
    explicit StartPanel(wxWindow* parent);

private:
    void OnUploadProject(wxCommandEvent& event);
};

}  // namespace Ov

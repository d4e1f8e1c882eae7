#pragma once

#include "app/starttab/script/control.h"
#include "engine/model/doctypes/photosortorder.h"

class wxRadioButton;

namespace Ov::StartTab {

/// Three preferences that govern a filling: the order of the photos, their captions, and enhancing them.
class AutoFillAdvancedRegistryOptions : public Script::Control {
public:
    AutoFillAdvancedRegistryOptions(Script::ControlHost& host, const Script::NodePtr& node);

    void onStatementsDone() override;

private:
    wxSizer* buildSortRow();
    wxSizer* buildCheckRow(const char* label, const char* title, bool on, std::function<void(bool)> store);
    wxSizer* beginRow(const char* label);

    std::vector<std::pair<wxRadioButton*, PhotoSortOrder>> m_sortButtons;
};

}  // namespace Ov::StartTab

// The options of a filling that are preferences of the whole program: each change is stored at once.
#include "app/starttab/autofillregistryoptions.h"

#include <wx/checkbox.h>
#include <wx/radiobut.h>
#include <wx/stattext.h>

#include "app/starttab/script/controlhost.h"
#include "app/starttab/script/guiengine.h"
#include "engine/model/doctypes/photosortorder.h"
#include "engine/settings/appsettings.h"
#include "engine/settings/translate.h"

namespace Ov::StartTab {

namespace {

// Shows three preferences as rows of a label and its choices, set from AppSettings when they are
// built. A click writes straight back to AppSettings, so there is nothing to collect later.
// onStatementsDone() then fits the sort buttons to the script's "isFillPages", without touching
// the stored order. The rows come from beginRow(), and the constructor counts on the label being
// the first item of each.
constexpr int gap = 10;

}  // namespace

AutoFillAdvancedRegistryOptions::AutoFillAdvancedRegistryOptions(Script::ControlHost& host,
                                                                 const Script::NodePtr& node)
    : Control(host, node) {
    auto* panel = own(host.createPanel());
    auto* rows = new wxBoxSizer(wxVERTICAL);
    panel->SetSizer(rows);

    const AppSettings& settings = AppSettings::getInstance();
    rows->Add(buildSortRow());
    rows->Add(buildCheckRow("Photo captions:", "use the filename as the photo captions",
                            settings.getUseFilenameAsCaption(),
                            [](bool on) { AppSettings::getInstance().setUseFilenameAsCaption(on); }),
              wxSizerFlags().Border(wxTOP, gap));
    rows->Add(buildCheckRow("Auto enhance: ", "automatically adjust the colour and exposure of all photos",
                            settings.getACCApplyToNewPhotos(),
                            [](bool on) { AppSettings::getInstance().setACCApplyToNewPhotos(on); }),
              wxSizerFlags().Border(wxTOP, gap));

    // The choices stand below each other.
    wxSize widest;
    // The cast picks the overload by index; a plain 0 could also be a null window or sizer.
    const auto labelOf = [](wxSizerItem* row) { return row->GetSizer()->GetItem(size_t(0))->GetWindow(); };
    // Two passes, as the widest label must be known before any is set. With labels 90, 110 and 100
    // pixels wide, all get 110 and the choices begin at 120, after the gap.
    for (wxSizerItem* row : rows->GetChildren()) widest.IncTo(labelOf(row)->GetBestSize());
    for (wxSizerItem* row : rows->GetChildren()) labelOf(row)->SetMinSize(widest);
}

void AutoFillAdvancedRegistryOptions::onStatementsDone() {
    // One photo on each page: they come by their names.
    const bool fillsPages = m_host.getEngine().getString("isFillPages", "false") == "true";
    // The order by name is only shown: SetValue() sends no event, so the preference isn't
    // overwritten and comes back once "isFillPages" is off.
    const int order =
        fillsPages ? int(PhotoSortOrder::byName) : AppSettings::getInstance().getStartTabSortType();
    for (const auto& [button, itsOrder] : m_sortButtons) {
        if (int(itsOrder) == order) button->SetValue(true);
        button->Enable(!fillsPages);
    }
}

wxSizer* AutoFillAdvancedRegistryOptions::beginRow(const char* label) {
    auto* row = new wxBoxSizer(wxHORIZONTAL);
    row->Add(m_host.getLayoutPanel()->tint(new wxStaticText(getWindow(), wxID_ANY, translate(label))),
             wxSizerFlags().CentreVertical());
    return row;
}

wxSizer* AutoFillAdvancedRegistryOptions::buildSortRow() {
    Script::LayoutPanel* const layout = m_host.getLayoutPanel();
    wxSizer* row = beginRow("Sort photos by:");
    const auto add = [&](const char* title, PhotoSortOrder order, long style) {
        auto* button = new wxRadioButton(getWindow(), m_host.newId(), translate(title), wxDefaultPosition,
                                         wxDefaultSize, style);
        button->SetValue(AppSettings::getInstance().getStartTabSortType() == int(order));
        // The order is copied, because the parameter is gone when the click comes.
        layout->bindCommand(button->GetId(), wxEVT_RADIOBUTTON,
                            [order] { AppSettings::getInstance().setStartTabSortType(int(order)); });
        row->Add(layout->tint(button), wxSizerFlags().Border(wxLEFT, gap));
        m_sortButtons.emplace_back(button, order);
    };
    // wxRB_GROUP begins the group and the next button joins it, so the two must be made one after
    // the other.
    add("Date", PhotoSortOrder::byDate, wxRB_GROUP);
    add("Filename", PhotoSortOrder::byName, 0);
    return row;
}

wxSizer* AutoFillAdvancedRegistryOptions::buildCheckRow(const char* label, const char* title, bool on,
                                                        std::function<void(bool)> store) {
    Script::LayoutPanel* const layout = m_host.getLayoutPanel();
    wxSizer* row = beginRow(label);
    auto* box = new wxCheckBox(getWindow(), m_host.newId(), translate(title));
    box->SetValue(on);
    // The handler outlives this call, so it keeps copies of the pointer and of the function; the
    // box itself belongs to its parent window.
    layout->bindCommand(box->GetId(), wxEVT_CHECKBOX, [box, store] { store(box->GetValue()); });
    row->Add(layout->tint(box), wxSizerFlags().Border(wxLEFT, gap));
    return row;
}

}  // namespace Ov::StartTab

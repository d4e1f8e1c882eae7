/*
 * Turns a list of missing fonts into one line of text each and asks a single question about them
 * together. The two buttons carry the standard ids wxID_OK and wxID_CANCEL, which wxDialog handles
 * by itself, so no handler is bound here.
 */
#include "app/dialogs/checks/missingfontdialog.h"

#include <wx/button.h>
#include <wx/listbox.h>
#include <wx/stattext.h>

#include "engine/export/missingfontlist.h"
#include "engine/model/doctypes/base.h"
#include "engine/model/document/ovdoc.h"
#include "engine/settings/translate.h"

namespace Ov {

namespace {

wxString describeFont(const MissingFontList::value_type& font, const OvDoc& document) {
    constexpr size_t mostPages = 3;
    // The set sorts the pages and counts a page once however many objects on it use the font:
    // objects on pages 5, 2 and 2 give "2, 5" where page names are plain numbers.
    std::set<int> pages;
    for (const auto& [page, object] : font.second) pages.insert(page);
    wxString line = L"\u2022 " + font.first + translate(pages.size() == 1 ? " on page " : " on pages ");
    for (const int page : pages | std::views::take(mostPages))
        line += document.getDocType().getPageName(page) + ", ";
    // Each page name was added with ", " after it. With four pages, three are named and the dots
    // follow the last comma; with up to three, the final two characters are cut off.
    return pages.size() > mostPages ? line + "......" : line.RemoveLast(2);
}

}  // namespace

MissingFontDialog::MissingFontDialog(wxWindow* parent, const MissingFontList& fonts, const OvDoc& document)
    : Dialog(parent, wxID_ANY, translate("Fonts Missing")) {
    const auto row = wxSizerFlags().Expand().Border(wxLEFT | wxRIGHT | wxBOTTOM, 10);
    auto* sizer = new wxBoxSizer(wxVERTICAL);
    sizer->AddSpacer(10);
    sizer->Add(makeLabel("Some fonts used in this project are no longer available"), row);
    auto* list = new wxListBox(this, wxID_ANY, wxDefaultPosition, wxSize(250, 300), 0, nullptr,
                               wxLB_MULTIPLE | wxLB_HSCROLL);
    for (const auto& font : fonts) list->Append(describeFont(font, document));
    sizer->Add(list, row);
    sizer->Add(makeButton(wxID_OK, "Replace all with default font"), row);
    sizer->Add(makeButton(wxID_CANCEL, "Close project without saving"), row);
    SetSizerAndFit(sizer);
    Centre();
}

}  // namespace Ov

#include "engine/settings/shortlist.h"

#include <ranges>

#include "engine/settings/translate.h"

namespace Ov {

wxString listShortly(const std::vector<wxString>& names) {
    constexpr size_t most = 10;
    wxString text;
    for (const wxString& name : names | std::views::take(most)) text += "\n" + name;
    if (names.size() > most) text += "\n" + translate("... and %d more", int(names.size() - most));
    return text;
}

}  // namespace Ov

#pragma once

#include <wx/string.h>

#include <vector>

class OvDoc;

namespace Ov {

/// What the next save takes away because it lies entirely beside its page: a line for each, with its page.
/// The document is the current one.
std::vector<wxString> findLostObjects(const OvDoc& document);
/// Tells the user that they are gone.
void reportLostObjects(const std::vector<wxString>& objects);

}  // namespace Ov

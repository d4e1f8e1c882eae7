#pragma once

#include "engine/newproject/fillplan.h"

namespace Ov::StartTab {

// What the start tab says of a filling, translated.

/// "Result: 100 photos on about 35 pages", and how many of these stay empty or how many photos are left out.
wxString describeResult(const FillPlan& plan, const DocType::Base& product);
/// "photos per page on about 35 pages"
wxString describePages(const FillPlan& plan, const DocType::Base& product);
/// "pages with about 5 photos per page"
wxString describePhotosPerPage(const FillPlan& plan, const DocType::Base& product);

}  // namespace Ov::StartTab

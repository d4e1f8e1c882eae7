#pragma once

#include <wx/string.h>

// What the program tells the partner's web service of itself. Both begin with "?". Any thread.
namespace Ov {

/// For the updater's page and the update check: version, installed packages, customer and system.
wxString buildUpdaterQuery();
/// For the address of a package's file.
wxString buildPackageDownloadQuery(const wxString& collection);

}  // namespace Ov

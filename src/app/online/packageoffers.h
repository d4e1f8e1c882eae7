#pragma once

#include <functional>
#include <set>

#include "engine/online/packageinstaller.h"

// From a list of packages' names to installed packages, with the user's consent.
namespace Ov {

/// Installs what the index lists behind a progress dialog, lets the caller take it up, and tells the user how
/// that went.
void runInstaller(PackageInstaller& installer, const std::function<void()>& takeUp = {});

/// Installs the packages of the index, and answers the file names of those that are in place.
using InstallStep = std::function<std::set<wxString>()>;

// Both offer the packages, download and install the ticked ones, and offer again those that didn't get there.
// False: the user gives up the project.
bool offerMissingPackages(const std::set<wxString>& names, const InstallStep& install);
bool offerPackageUpdates(const std::set<wxString>& names, const InstallStep& install);

/// Offers the packages that "preinstalled.log" of the program's folder names, once. Before packages are
/// loaded.
void installPreinstalledPackages();

}  // namespace Ov

#pragma once

#include <wx/string.h>

#include <map>
#include <memory>

#include "engine/media/package.h"

namespace Ov::Media {

/// The installed packages by name. Immutable once the store has built it.
class PackageList {
public:
    using Packages = std::map<wxString, std::shared_ptr<const Package>>;

    PackageList() = default;
    explicit PackageList(Packages packages) : m_packages(std::move(packages)) {}

    std::shared_ptr<const Package> getPackage(const wxString& name) const;
    Packages::const_iterator begin() const { return m_packages.begin(); }
    Packages::const_iterator end() const { return m_packages.end(); }

    wxString getPackageCopyright(const wxString& name) const;
    /// The package of a whole "pkg://" reference, or the first one that holds an item of that path.
    wxString findPackageName(const wxString& text) const;
    /// "name:version" and a line break for each, those of the start tab first.
    wxString listPackageVersions() const;

private:
    Packages m_packages;
};

/// All packages that were found, in every version.
class FullPackageList {
public:
    static wxString packageKey(const Package& package);

    /// Of two files with the same version of a package the first counts.
    void add(const std::shared_ptr<const Package>& package);
    PackageList::Packages getNewest() const;

private:
    std::map<wxString, std::shared_ptr<const Package>> m_byKey;
};

}  // namespace Ov::Media

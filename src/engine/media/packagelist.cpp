/*
 * Looks packages up by name and picks the newest version of each. FullPackageList gathers them
 * under a key of name and version, and its getNewest makes the map by name that a PackageList is
 * built from. Searches that find nothing answer with a null pointer or an empty string.
 */
#include "engine/media/packagelist.h"

namespace Ov::Media {

std::shared_ptr<const Package> PackageList::getPackage(const wxString& name) const {
    const auto found = m_packages.find(name);
    return found == m_packages.end() ? nullptr : found->second;
}

wxString PackageList::getPackageCopyright(const wxString& name) const {
    const auto package = getPackage(name);
    return package ? package->copyright : wxString();
}

wxString PackageList::findPackageName(const wxString& text) const {
    if (text.StartsWith("pkg://")) {
        const wxString name = ImageReference(text).package;
        return getPackage(name) ? name : wxString();
    }
    // The map is sorted, so where several packages hold this path, the first by name wins.
    for (const auto& [name, package] : m_packages) {
        for (const auto& item : package->items) {
            if (item->reference().path == text) return name;
        }
    }
    return {};
}

wxString PackageList::listPackageVersions() const {
    const wxString first[] = {"StartTab", "StartTabGraphics"};
    wxString lines;
    const auto add = [&lines](const Package& package) {
        lines += wxString::Format("%s:%d\n", package.name, package.version);
    };
    for (const wxString& name : first) {
        if (const auto package = getPackage(name)) add(*package);
    }
    // The two of the start tab are already listed, and "UserTemplates" is left out.
    for (const auto& [name, package] : m_packages) {
        if (name != first[0] && name != first[1] && name != "UserTemplates") add(*package);
    }
    return lines;
}

wxString FullPackageList::packageKey(const Package& package) {
    return wxString::Format("%s-%d", package.name, package.version);
}

void FullPackageList::add(const std::shared_ptr<const Package>& package) {
    // emplace leaves an entry that is already there as it is.
    m_byKey.emplace(packageKey(*package), package);
}

PackageList::Packages FullPackageList::getNewest() const {
    PackageList::Packages packages;
    for (const auto& [key, package] : m_byKey) {
        // A new name starts with a null pointer, so that is tested first. Versions are compared as
        // numbers because the keys sort as text: "A-10" comes before "A-9", and 10 stays.
        auto& newest = packages[package->name];
        if (!newest || newest->version < package->version) newest = package;
    }
    return packages;
}

}  // namespace Ov::Media

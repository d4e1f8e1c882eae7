#pragma once

#include <wx/string.h>

#include <memory>
#include <vector>

#include "engine/media/item.h"
#include "engine/media/packagefile.h"

namespace Ov::Media {

/// One installed file of content, as its "meta.xml" describes it. Immutable but for what its items keep.
class Package {
public:
    /// Reads "meta.xml" only. Throws a BasicException with the reason when the file is no usable package.
    static std::shared_ptr<const Package> load(const wxString& path);

    std::shared_ptr<const PackageFile> file;
    wxString name;
    int version = 0;
    wxString displayName;
    wxString productType;
    wxString copyright;
    wxString releaseDate;
    std::vector<std::shared_ptr<const Item>> items;  // in the package's order
    std::vector<wxString> faults;                    // what else "meta.xml" says, and why it doesn't count
};

}  // namespace Ov::Media

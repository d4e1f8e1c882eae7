#pragma once

#include <wx/string.h>

class PageFormat;

/// Where an image comes from: "file://" and a path, or "pkg://", a package name, "/" and a path inside it.
class ImageReference {
public:
    ImageReference() = default;
    explicit ImageReference(const wxString& location);

    bool operator==(const ImageReference& other) const { return location == other.location; }
    bool operator!=(const ImageReference& other) const { return !(*this == other); }

    /// True when the photo is about twice as wide as a page of this format, so that it may fill two.
    bool isPanoramaFor(const PageFormat& format) const;

    bool isFile() const { return scheme == "file"; }
    bool isPackage() const { return scheme == "pkg"; }

    bool valid = false;
    wxString location;
    wxString scheme;
    wxString package;
    wxString path;
    wxString directory;
    wxString name;
    wxString extension;
    wxString baseName;
};

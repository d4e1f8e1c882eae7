#pragma once

#include <wx/string.h>

/// How a photo is turned: what its camera noted and what the user added, in degrees.
struct PhotoAttributes {
    wxString path;  // the whole location, such as "file:///home/a/b.jpg"
    double exifRotation = 0;
    double userRotation = 0;

    void setUserRotation(double degrees) { userRotation = degrees; }
};

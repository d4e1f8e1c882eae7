#pragma once

#include <wx/string.h>

#include <vector>

namespace Ov {

/// The fonts of this computer, gathered once per process. Any thread.
/// A well-known face that can't be had freely counts as installed when the face that stands in for it is.
class FontCatalogue {
public:
    struct Variant {
        wxString name;  ///< as the font calls it, such as "Bold Italic"
        int weight = 400;
        bool italic = false;
    };

    /// The system finds its fonts on a thread of its own, and the first text waits for that. This lets it
    /// begin. On the window's thread, once the locale is set, and before the toolkit writes anything: its
    /// fonts are the same files as those of all other threads.
    static void beginLoading();

    /// The names to offer to the user, sorted.
    static std::vector<wxString> faces();
    /// The face's variants, the plain one first; none when the face isn't installed.
    static std::vector<Variant> variants(const wxString& face);
    static bool isInstalled(const wxString& face);
    /// The installed family that draws the face: itself, its stand-in, or else any sans family.
    static wxString familyFor(const wxString& face);
};

}  // namespace Ov

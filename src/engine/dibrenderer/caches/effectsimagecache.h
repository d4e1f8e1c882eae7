#pragma once

#include <wx/string.h>

#include <map>
#include <memory>
#include <set>

class OvPicture;

namespace Ov {

class Image;

/// Pictures with their effects applied, kept as long as they are drawn: applying effects takes longer than
/// drawing. It belongs to another cache, whose lock guards it.
class EffectsImageCache {
public:
    /// Whoever draws, by its address. Several may draw, each in passes of its own.
    using Viewer = const void*;

    std::shared_ptr<const Image> find(const OvPicture& picture, Viewer viewer);
    void insert(const OvPicture& picture, std::shared_ptr<const Image> image, Viewer viewer);

    /// With the picture's present effects and correction.
    void remove(const OvPicture& picture);
    /// All of its photo's.
    void removePhoto(const OvPicture& picture);
    void clear();

    void beginPass(Viewer viewer) { m_used[viewer].clear(); }
    /// Drops what nobody has used in his last pass.
    void evictStale();
    void forget(Viewer viewer);

private:
    static wxString keyOf(const OvPicture& picture);

    struct Entry {
        wxString photo;
        std::shared_ptr<const Image> image;
    };
    std::map<wxString, Entry> m_entries;
    std::map<Viewer, std::set<wxString>> m_used;
};

}  // namespace Ov

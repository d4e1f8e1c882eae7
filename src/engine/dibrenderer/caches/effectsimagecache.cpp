/*
 * Keeps finished pictures under a key made of photo, correction, screen colours and effects, and
 * notes for each viewer the keys it has found or inserted. A pass runs from beginPass, which
 * empties that viewer's notes, through find and insert to evictStale, which keeps an entry while
 * at least one viewer's notes name it.
 */
#include "engine/dibrenderer/caches/effectsimagecache.h"

#include <algorithm>

#include "engine/dibrenderer/caches/imagecachekey.h"
#include "engine/model/objects/ovpicture.h"

namespace Ov {

wxString EffectsImageCache::keyOf(const OvPicture& picture) {
    ImageEffects colours = picture.imageEffects;
    // Pictures that differ in opacity alone thus share one entry.
    colours.opacity = ImageEffects().opacity;  // that comes with the drawing
    return makeImageCacheKey(picture) + colours.getCacheKey();
}

std::shared_ptr<const Image> EffectsImageCache::find(const OvPicture& picture, Viewer viewer) {
    const auto found = m_entries.find(keyOf(picture));
    if (found == m_entries.end()) return nullptr;
    m_used[viewer].insert(found->first);
    return found->second.image;
}

void EffectsImageCache::insert(const OvPicture& picture, std::shared_ptr<const Image> image, Viewer viewer) {
    const wxString key = keyOf(picture);
    m_entries[key] = {picture.getImageReference().location, std::move(image)};
    m_used[viewer].insert(key);
}

void EffectsImageCache::remove(const OvPicture& picture) {
    // The key may stay in m_used: evictStale goes through the entries, not through the notes.
    m_entries.erase(keyOf(picture));
}

void EffectsImageCache::removePhoto(const OvPicture& picture) {
    const wxString& photo = picture.getImageReference().location;
    // One photo can have entries under several keys, one for each set of effects, so the location
    // is compared instead.
    std::erase_if(m_entries, [&](const auto& entry) { return entry.second.photo == photo; });
}

void EffectsImageCache::clear() {
    m_entries.clear();
    m_used.clear();
}

void EffectsImageCache::evictStale() {
    std::erase_if(m_entries, [this](const auto& entry) {
        return std::ranges::none_of(m_used,
                                    [&](const auto& used) { return used.second.contains(entry.first); });
    });
}

void EffectsImageCache::forget(Viewer viewer) {
    m_used.erase(viewer);
    evictStale();
}

}  // namespace Ov

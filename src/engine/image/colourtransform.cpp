/*
 * Makes Little CMS transforms from the bytes of two profiles and keeps the last used ones in a
 * list that all threads share. ColourTransform::get looks there first, makes a transform without
 * holding the mutex if there is none, and looks again before it adds its own. The list is ordered
 * by last use, so the entry at its end is the one to drop.
 */
#include "engine/image/colourtransform.h"

#include <lcms2.h>

#include <list>
#include <mutex>

namespace Ov {
namespace {

struct Entry {
    std::vector<uint8_t> source;
    std::vector<uint8_t> destination;
    ColourTransform::Source kind;
    bool blackPointCompensation;
    std::shared_ptr<const ColourTransform> transform;
};

constexpr size_t maxEntries = 8;  // an album has photos of a few cameras
std::mutex mutex;
std::list<Entry> entries;  // the last used first

using Profile = std::unique_ptr<void, decltype(&cmsCloseProfile)>;

Profile open(const std::vector<uint8_t>& data) {
    return Profile(cmsOpenProfileFromMem(data.data(), cmsUInt32Number(data.size())), cmsCloseProfile);
}

cmsHTRANSFORM make(const std::vector<uint8_t>& source, const std::vector<uint8_t>& destination,
                   ColourTransform::Source kind, bool blackPointCompensation) {
    // One byte of grey, then three that are skipped: a grey pixel takes four bytes, as one of the
    // result does.
    constexpr cmsUInt32Number greyFirst = COLORSPACE_SH(PT_GRAY) | EXTRA_SH(3) | CHANNELS_SH(1) | BYTES_SH(1);
    // Both are closed on return; Little CMS doesn't need them once the transform is made.
    const Profile from = open(source);
    const Profile to = open(destination);
    if (!from || !to || cmsGetColorSpace(to.get()) != cmsSigRgbData) return nullptr;
    cmsUInt32Number format = TYPE_BGRA_8;
    cmsColorSpaceSignature colours = cmsSigRgbData;
    if (kind == ColourTransform::Source::grey) format = greyFirst, colours = cmsSigGrayData;
    if (kind == ColourTransform::Source::cmyk) format = TYPE_CMYK_8, colours = cmsSigCmykData;
    if (cmsGetColorSpace(from.get()) != colours) return nullptr;
    // Without its cache of the last pixel a transform holds nothing that changes in use, so
    // threads may share it.
    const cmsUInt32Number flags =
        cmsFLAGS_NOCACHE | (blackPointCompensation ? cmsFLAGS_BLACKPOINTCOMPENSATION : 0);
    return cmsCreateTransform(from.get(), format, to.get(), TYPE_BGRA_8, INTENT_PERCEPTUAL, flags);
}

}  // namespace

std::shared_ptr<const ColourTransform> ColourTransform::get(const std::vector<uint8_t>& source,
                                                            const std::vector<uint8_t>& destination,
                                                            Source kind, bool blackPointCompensation) {
    // The mutex must be held. Comparing kind and flag first can spare comparing whole profiles. A
    // hit moves to the front, which splice does without copying the entry.
    const auto find = [&]() -> std::shared_ptr<const ColourTransform> {
        for (auto entry = entries.begin(); entry != entries.end(); ++entry) {
            if (entry->kind != kind || entry->blackPointCompensation != blackPointCompensation ||
                entry->source != source || entry->destination != destination) {
                continue;
            }
            entries.splice(entries.begin(), entries, entry);
            return entry->transform;
        }
        return nullptr;
    };
    {
        const std::lock_guard lock(mutex);
        if (auto transform = find()) return transform;
    }
    cmsHTRANSFORM handle = make(source, destination, kind, blackPointCompensation);
    if (!handle) return nullptr;
    const std::shared_ptr<const ColourTransform> made(new ColourTransform(handle));
    const std::lock_guard lock(mutex);
    // Another thread may have made the same one meanwhile; then that one is used and ours is
    // freed.
    if (auto transform = find()) return transform;
    entries.push_front({source, destination, kind, blackPointCompensation, made});
    // Whoever still uses the dropped transform holds a share of it, so it is deleted after its
    // last use.
    if (entries.size() > maxEntries) entries.pop_back();
    return made;
}

ColourTransform::~ColourTransform() {
    cmsDeleteTransform(m_handle);
}

void ColourTransform::convert(const uint32_t* from, uint32_t* to, size_t count) const {
    cmsDoTransform(m_handle, from, to, cmsUInt32Number(count));
}

}  // namespace Ov

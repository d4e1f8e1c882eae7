#include "engine/model/objects/printquality.h"

#include <map>
#include <mutex>

#include "engine/media/photoheader.h"
#include "engine/model/objects/ovpicture.h"
#include "engine/values/printmeasures.h"

namespace Ov {
namespace {

constexpr double rounding = 0.01;  // small photos are scaled to exactly the least that is good

bool isCutShort(const OvPicture& picture) {
    static std::mutex mutex;
    static std::map<std::pair<wxString, time_t>, bool> known;
    const ImageReference& photo = picture.getImageReference();
    if (!photo.isFile()) return false;
    const wxDateTime& changed = picture.getTimestamp();
    const time_t time = changed.IsValid() ? changed.GetTicks() : 0;
    const std::pair key(photo.path, time);
    {
        const std::lock_guard lock(mutex);
        if (const auto found = known.find(key); found != known.end()) return found->second;
    }
    const bool isCut = Media::isPhotoCutShort(photo.path);
    constexpr time_t coarse = 2;  // one that young may still be copied without getting another time
    if (std::abs(wxDateTime::GetTimeNow() - time) <= coarse) return isCut;
    const std::lock_guard lock(mutex);
    return known[key] = isCut;
}

}  // namespace

PrintQuality getPrintQuality(const OvPicture& picture) {
    const double dpi = picture.getCachedDpi();
    if (dpi <= 0) return PrintQuality::good;  // a photo that can't be read has other signs
    if (isCutShort(picture)) return PrintQuality::cutShort;
    return dpi < lowestGoodDpi - rounding ? PrintQuality::fewPixels : PrintQuality::good;
}

}  // namespace Ov

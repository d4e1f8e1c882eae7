/*
 * Settles how many photos go on each page with `shareOver`, and which ones with `shareOut`, which
 * takes such a list of counts.
 */
#include "engine/model/doctypes/photoshares.h"

#include <algorithm>

#include "engine/values/randomsource.h"

namespace Ov::DocType {

std::vector<int> shareOver(int pages, int photos, int fewest, int most) {
    const bool isLastOnlySparse = fewest == most && photos > (pages - 1) * most;
    // The counts may promise more than there is: 9 photos on 3 pages of 4 give 4, 4, 4, and
    // `shareOut` then puts one on the last page.
    if (isLastOnlySparse || photos / most >= pages) return std::vector<int>(pages, most);
    const int first = std::clamp(photos / pages, 1, fewest);
    std::vector<int> counts(pages);
    // With fewer photos than pages, the first pages get 1, the others 0, and the loop below
    // doesn't run.
    std::fill_n(counts.begin(), std::min(pages, photos), first);
    std::vector<int> open(pages);  // those that can take more
    for (int i = 0; i < pages; ++i) open[i] = i;
    std::erase_if(open, [&](int page) { return counts[page] >= most; });
    const RandomSource random = randomFrom(unsigned(photos));
    for (int left = photos - pages * first; left > 0; --left) {
        // A page that gets full gives its slot to the last open one. `open` can't run empty, since
        // `photos` is less than `pages * most` here.
        int& page = open[random() % open.size()];
        if (++counts[page] < most) continue;
        page = open.back();
        open.pop_back();
    }
    return counts;
}

PhotoShares shareOut(const std::vector<wxString>& photos, const std::vector<int>& counts) {
    PhotoShares shares;
    auto next = photos.begin();
    for (const int count : counts) {
        const auto end = next + std::min<ptrdiff_t>(count, photos.end() - next);
        shares.emplace_back(next, end);
        next = end;
    }
    return shares;
}

}  // namespace Ov::DocType

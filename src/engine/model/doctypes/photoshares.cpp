#include "engine/model/doctypes/photoshares.h"

#include <algorithm>
#include <cstdlib>

namespace Ov::DocType {

std::vector<int> shareEvenly(int photos, int room, int perPage) {
    return std::vector<int>(std::min((photos + perPage - 1) / perPage, room), perPage);
}

std::vector<int> shareByLimits(int photos, int room, int minimum, int maximum) {
    std::vector<int> counts;
    if (photos / maximum >= room) return std::vector<int>(room, maximum);
    for (size_t page = 0; photos > 0; ++page) {
        if (page == size_t(room)) page = 0;
        if (page == counts.size()) counts.push_back(0);
        const int wanted = minimum + std::rand() % (maximum - minimum + 1);
        const int added = std::min({wanted, photos, maximum - counts[page]});
        counts[page] += added;
        photos -= added;
    }
    return counts;
}

std::vector<int> shareByPages(int photos, int pages, int maximum) {
    std::vector<int> counts(pages);
    if (photos / maximum >= pages) return std::vector<int>(pages, maximum);
    std::fill_n(counts.begin(), std::min(pages, photos), 1);
    std::vector<int> open(pages);  // those that can take more
    for (int i = 0; i < pages; ++i) open[i] = i;
    for (int left = photos - pages; left > 0; --left) {
        int& page = open[std::rand() % open.size()];
        if (++counts[page] < maximum) continue;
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

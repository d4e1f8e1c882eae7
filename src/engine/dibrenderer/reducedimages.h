#pragma once

#include <map>
#include <memory>
#include <vector>

namespace Ov {

class Image;

/// Halved copies of pictures that are drawn again and again. One thread at a time.
class ReducedImages {
public:
    /// The picture itself or a copy of it, still as wide as it is drawn.
    std::shared_ptr<const Image> get(const std::shared_ptr<const Image>& image, double drawnWidth);
    /// Forgets the copies that weren't asked for since the last call.
    void forgetUnused();

    /// The same for a picture that is drawn once; null when it needs no copy.
    static std::unique_ptr<Image> reduce(const Image& image, double drawnWidth);

private:
    struct Copies {
        std::vector<std::shared_ptr<const Image>> halves;  // each half as large as the one before
        bool used = true;
    };
    std::map<std::weak_ptr<const Image>, Copies, std::owner_less<>> m_copies;
};

}  // namespace Ov

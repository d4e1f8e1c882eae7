/*
 * Makes previews of photos that fit a given room, either of a whole file or of what a picture's
 * frame shows. Both ways go through readScaled, which reads the whole photo at a reduced size, and
 * turn the result afterwards. For a picture, colour correction, cut, turn, effects and opacity
 * follow in that order. A photo that can't be read gives an empty Image.
 */
#include "engine/library/photopreview.h"

#include "engine/dibrenderer/screenpicture.h"
#include "engine/image/magickimage.h"
#include "engine/image/resample.h"
#include "engine/media/readpicture.h"
#include "engine/media/store.h"
#include "engine/model/objects/ovpicture.h"
#include "engine/values/ovcolour.h"

namespace Ov {

namespace {

/// The whole photo, so small that this share of its width and height has room after the turn.
Image readScaled(const wxString& location, const OvRect& share, int rotation, wxSize room) {
    const auto item = Media::Store::instance().getImageItem(location);
    const auto pixels = item ? item->getPixelSize(Media::Resolution::print) : std::nullopt;
    if (!pixels || pixels->width <= 0 || pixels->height <= 0) return {};
    // The room is meant for the turned photo, so at 90 or 270 degrees its sides change places
    // before they are compared with the unturned one.
    if (rotation % 180 != 0) std::swap(room.x, room.y);
    // For 4000 x 3000 pixels, half of each side shown and a room of 1000 x 900, the limits are 0.5
    // and 0.6. The whole photo becomes 2000 x 1500, its cut 1000 x 750.
    const double scale =
        std::min({1.0, room.x / (pixels->width * share.w), room.y / (pixels->height * share.h)});
    // The small addition keeps a product just below a whole number from losing a pixel.
    const wxSize size(std::max(1, int(pixels->width * scale + 1e-6)),
                      std::max(1, int(pixels->height * scale + 1e-6)));

    MagickImage photo;
    photo.setTargetSize(size);
    if (!item->readImage(photo, Media::Resolution::print)) return {};
    const std::unique_ptr<Image> image = Media::makeScreenImage(location, photo);
    if (!image) return {};
    return scale < 1 ? resample(*image, size.x, size.y) : std::move(*image);
}

Image cut(const Image& image, const OvRect& share) {
    // Stopping at the last column leaves at least one to copy, which also keeps the bounds of the
    // clamps below in order. The image must not be empty.
    const int left = std::clamp(int(image.width() * share.x), 0, image.width() - 1);
    const int top = std::clamp(int(image.height() * share.y), 0, image.height() - 1);
    Image part(std::clamp(int(image.width() * share.w), 1, image.width() - left),
               std::clamp(int(image.height() * share.h), 1, image.height() - top));
    for (int y = 0; y < part.height(); ++y) std::copy_n(image.row(top + y) + left, part.width(), part.row(y));
    return part;
}

int quarterTurn(double degrees) {
    // Adding 4 brings negative remainders into range: -90 gives -1, then 3, so 270.
    return (int(std::lround(degrees / 90)) % 4 + 4) % 4 * 90;
}

}  // namespace

Image readPhotoPreview(const wxString& location, int rotation, const wxSize& room) {
    Image image = readScaled(location, {0, 0, 1, 1}, rotation, room);
    if (!image.isOk()) return {};
    image.rotate(quarterTurn(rotation));
    return image;
}

Image readPhotoPreview(const OvPicture& picture, const wxSize& room) {
    const OvRect whole = picture.getStoredRect();
    const OvRect crop = picture.getLocalRect();
    // Guards the divisions here and in readScaled against zero.
    if (whole.w <= 0 || whole.h <= 0 || crop.w <= 0 || crop.h <= 0) return {};
    const OvRect share(crop.x / whole.w, crop.y / whole.h, crop.w / whole.w, crop.h / whole.h);
    const int rotation = quarterTurn(picture.getSnappedRotation());

    const wxString& location = picture.getImageReference().location;
    Image photo = readScaled(location, share, rotation, room);
    if (!photo.isOk()) return {};
    // Before the cut, since the correction decides from the whole photo, as on the page.
    const auto item = Media::Store::instance().getImageItem(location);
    if (item && picture.getAutoColourCorrection()) correctPicture(photo, *item);
    Image image = cut(photo, share);
    image.rotate(rotation);
    image.applyEffects(picture.imageEffects);
    if (const int opacity = picture.imageEffects.opacity; opacity < 256) {
        image.multiplyAlpha(float(std::max(opacity, 0)) / 256);
        image.flattenOnColour(OvColour(255, 255, 255));  // as on paper
    }
    return image;
}

}  // namespace Ov

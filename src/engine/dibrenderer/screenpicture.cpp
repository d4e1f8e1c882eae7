/*
 * Decodes photos for the canvas and for thumbnails, and applies automatic colour correction where
 * the picture asks for it. Both ways set a target size before reading, shrink what was read,
 * convert it for display and only then make the image. The correction comes last and works on the
 * finished pixels. A single shared image stands for unreadable photos and is recognised by its
 * address.
 */
#include "engine/dibrenderer/screenpicture.h"

#include <algorithm>
#include <cmath>
#include <mutex>

#include "engine/image/colourcount.h"
#include "engine/image/image.h"
#include "engine/image/magickimage.h"
#include "engine/media/imageitem.h"
#include "engine/media/readpicture.h"
#include "engine/model/objects/ovpicture.h"
#include "engine/settings/appsettings.h"

namespace Ov {
namespace {

using Media::Resolution;

// Called by ImageMagick while it reads; the last argument points to the caller's function, and
// MagickFalse makes it stop.
MagickCore::MagickBooleanType askWhetherToGoOn(const char*, MagickCore::MagickOffsetType,
                                               MagickCore::MagickSizeType, void* goOn) {
    return (*static_cast<const std::function<bool()>*>(goOn))() ? MagickCore::MagickTrue
                                                                : MagickCore::MagickFalse;
}

/// A thumbnail has lost most colours of its photo with the pixels: it is held to no more than the greys.
bool hasFewColours(const Image& image, double scale) {
    constexpr int greys = 256;
    const bool isThumbnail = scale < 1 && std::max(image.width(), image.height()) <= Media::previewSide;
    const int limit = AppSettings::getInstance().getAccEnableMinimumColours();
    // A small thumbnail is tested against 256 colours at most, even if the setting is higher; a
    // lower setting still holds.
    ColourCount colours(isThumbnail ? std::min(limit, greys) : limit);
    colours.add({image.pixels(), size_t(image.width()) * image.height()});
    return colours.isFew();
}

std::shared_ptr<const Image> decodeSmall(const Media::ImageItem& item) {
    MagickImage photo;
    if (const auto size = item.getPixelSize(Resolution::canvas)) {
        const Media::PixelSize target = Media::previewSize(*size);
        photo.setTargetSize({target.width, target.height});
    }
    if (!item.readImage(photo, Resolution::canvas)) return nullptr;
    // Stays null unless the steps below run through to the end.
    std::shared_ptr<const Image> image;
    Media::readPicture(item.reference().location, [&] {
        Media::shrinkToPreview(photo);
        photo.convertForDisplay();
        image = std::make_shared<Image>(photo);
    });
    return image;
}

}  // namespace

void correctPicture(Image& image, const Media::ImageItem& item) {
    const auto photo = item.getPixelSize(Resolution::canvas);
    // The share of the photo's width that is left: 200 pixels of 4000 give 0.05. An unknown or
    // zero width counts as full size, which also avoids a division by zero.
    const double scale = photo && photo->width > 0 ? double(image.width()) / photo->width : 1;
    if (!hasFewColours(image, scale)) image.applyAutoColourCorrection(scale);
}

std::shared_ptr<Image> readForCanvas(const OvPicture& picture, const Media::ImageItem& item,
                                     const std::function<bool()>& goOn) {
    // Without a resolution of its own for the canvas, the photo is read large and has to be fitted
    // to the screen.
    const bool isShrunk = !item.hasResolution(Resolution::canvas);
    MagickImage photo;
    // The monitor keeps a bare pointer to `goOn`, which is valid because `photo` doesn't outlive
    // this call. The cast only fits the C interface, as the callback reads it as const.
    photo.setProgressMonitor(askWhetherToGoOn, const_cast<std::function<bool()>*>(&goOn));
    if (const auto size = isShrunk ? item.getPixelSize(Resolution::canvas) : std::nullopt)
        photo.setTargetSize(MagickImage::sizeOnScreen({size->width, size->height}));
    // Asked once more after reading, so that no time goes into converting a photo nobody wants
    // now.
    if (!item.readImage(photo, Resolution::canvas) || !goOn()) return nullptr;
    std::shared_ptr<Image> image;
    Media::readPicture(item.reference().location, [&] {
        if (isShrunk) photo.fitToScreen();
        photo.convertForDisplay();
        image = std::make_shared<Image>(photo);
        if (picture.getAutoColourCorrection()) correctPicture(*image, item);
    });
    // If the work was called off during conversion, the finished image is dropped as well.
    return goOn() ? image : nullptr;
}

bool suitsCanvas(const Image& image, const Media::ImageItem& item) {
    const auto photo = item.getPixelSize(Resolution::canvas);
    // With an unknown photo size there is nothing to compare, and a photo with a canvas resolution
    // is never shrunk to the screen, so both pass.
    if (!photo || item.hasResolution(Resolution::canvas)) return true;
    constexpr int rounding = 2;
    const double scale =
        double(std::max(image.width(), image.height())) / std::max(photo->width, photo->height);
    // Wide enough for this screen, and in the photo's proportions to within 2 pixels. For a photo
    // of 6000 x 4000, an image of 3000 x 2000 has scale 0.5 and fits the proportions; 3000 x 1000
    // fails, as 2000 rows are expected.
    return image.width() >= MagickImage::sizeOnScreen({photo->width, photo->height}).x - rounding &&
           std::abs(image.width() - photo->width * scale) <= rounding &&
           std::abs(image.height() - photo->height * scale) <= rounding;
}

std::shared_ptr<const Image> readForThumbnail(const OvPicture& picture, const Media::ImageItem& item) {
    std::shared_ptr<const Image> image = item.getImage(Resolution::preview);
    if (!image) image = decodeSmall(item);
    if (!image || !picture.getAutoColourCorrection()) return image;
    // The preview may be shared with others, so the correction goes into a copy.
    const auto corrected = std::make_shared<Image>(*image);
    correctPicture(*corrected, item);
    return corrected;
}

namespace {

/// Read when it is first wanted, which it isn't in most projects.
const auto signForUnreadable = std::make_shared<Image>();

}  // namespace

std::shared_ptr<const Image> incompatiblePicture() {
    static std::once_flag read;
    // Several threads may ask at once: one fills the image while the others wait, and nobody gets
    // it half done.
    std::call_once(read, [] { signForUnreadable->setIncompatible(); });
    return signForUnreadable;
}

bool isIncompatiblePicture(const std::shared_ptr<const Image>& image) {
    // Compares addresses, so a copy of the sign isn't recognised, and asking doesn't cause it to
    // be read.
    return image == signForUnreadable;
}

}  // namespace Ov

// What the library knows of a photo, and how its thumbnail is made.
#include "engine/library/thumb.h"

#include <ctime>

#include "engine/dibrenderer/caches/librarythumbcache.h"
#include "engine/image/magickimage.h"
#include "engine/media/photoattributestore.h"
#include "engine/media/photofolder.h"
#include "engine/media/photoheaderstore.h"
#include "engine/media/readpicture.h"
#include "engine/media/store.h"
#include "engine/values/ovcolour.h"

namespace Ov {

namespace {

using Media::Resolution;

/// In the form and on the clock of a camera's dates, so that both can be sorted together.
int64_t asCameraDate(time_t seconds) {
    tm time{};
    localtime_r(&seconds, &time);
    int64_t date = time.tm_year + 1900;
    for (const int part : {time.tm_mon + 1, time.tm_mday, time.tm_hour, time.tm_min, time.tm_sec})
        date = date * 100 + part;
    return date;
}

wxSize thumbSize(int width, int height, int side) {
    if (width < height) return {std::max(1, width * side / height), side};
    return {side, std::max(1, height * side / width)};
}

bool readSmall(const Media::ImageItem& item, int side, MagickImage& photo) {
    if (item.readImage(photo, Resolution::preview)) {
        // Most previews have 160 pixels, too few for a screen of double scale.
        if (side == Thumb::side || int(std::max(photo.columns(), photo.rows())) >= side) return true;
    }
    photo = MagickImage();
    if (const auto size = item.getPixelSize(Resolution::canvas); size && size->height > 0)
        photo.setTargetSize(thumbSize(size->width, size->height, side));
    return item.readImage(photo, Resolution::canvas) ||
           (item.hasResolution(Resolution::canvas) && item.readImage(photo, Resolution::print));
}

/// A photo that the user once turned has a record, and another program may have turned the file since.
void followFileTurn(const Media::ImageItem& item) {
    const int rotation = item.getExifRotation();
    const auto known = item.getPhotoAttributes();
    if (known.exifRotation == rotation) return;
    // PNG files passed for upright once: who saw one lie there has turned it by hand.
    if (known.userRotation != 0 && item.reference().extension.IsSameAs("png", false)) {
        const int left = int(known.userRotation + known.exifRotation) - rotation;
        return item.setPhotoAttributes({known.path, double(rotation), double((left + 720) % 360)});
    }
    Media::PhotoAttributeStore::instance().setExifRotation(item.reference().location, rotation);
}

std::optional<Image> makeThumbnail(const Media::ImageItem& item, int side) {
    followFileTurn(item);
    MagickImage photo;
    if (!readSmall(item, side, photo) || photo.columns() == 0 || photo.rows() == 0) return {};
    Image image;
    const bool isScaled = Media::readPicture(item.reference().location, [&] {
        const wxSize size = thumbSize(int(photo.columns()), int(photo.rows()), side);
        Magick::Geometry geometry(size.x, size.y);
        geometry.aspect(true);
        photo.filterType(Magick::BoxFilter);
        photo.resize(geometry);
        photo.convertForDisplay();
        image.fromMagickImage(photo);
    });
    if (!isScaled || !image.isOk()) return {};
    image.flattenOnColour(OvColour(255, 255, 255));  // the cache keeps nothing transparent
    return image;
}

}  // namespace

std::optional<std::vector<Thumb>> scanFolder(const wxString& folder) {
    auto found = Media::readPhotoFolder(folder);
    if (!found) return {};
    const Media::KnownPhotoFiles known(std::move(found->files));
    const std::vector<wxString>& paths = found->paths;
    const std::vector<Media::PhotoHeader> headers = Media::PhotoHeaderStore::instance().getAll(paths);
    std::vector<Thumb> thumbs;
    thumbs.reserve(paths.size());
    for (size_t i = 0; i < paths.size(); ++i) {
        const Media::PhotoFile file = Media::findPhotoFile(paths[i]);
        const int64_t date = headers[i].dateTaken ? headers[i].dateTaken : asCameraDate(file.seconds());
        thumbs.push_back({ImageReference("file://" + paths[i]), date, file.seconds(), file.size});
    }
    return thumbs;
}

int getUserRotation(const ImageReference& photo) {
    // The window asks this while it draws, so the photo itself, perhaps on a slow disk, stays closed.
    const auto stored = Media::PhotoAttributeStore::instance().getAttributes(photo.location);
    return stored ? int(stored->userRotation) : 0;
}

void storeUserRotation(const ImageReference& photo, int degrees) {
    const auto item = Media::Store::instance().getImageItem(photo.location);
    if (!item) return;
    item->setPhotoAttributes({photo.location, double(item->getExifRotation()), double(degrees)});
}

std::optional<Image> getThumbImage(const ImageReference& photo, bool loadIfMissing, int scale) {
    const int side = Thumb::side * scale;
    LibraryThumbCache& cache = LibraryThumbCache::instance();
    if (auto cached = photo.isFile() ? cache.getThumbnail(photo) : std::nullopt) {
        const int cachedSide = std::max(cached->width(), cached->height());
        if (cachedSide > side) cached->scaleToFit(side, side);
        if (cachedSide >= side) return cached;
    }
    const auto item = loadIfMissing ? Media::Store::instance().getImageItem(photo.location) : nullptr;
    if (!item) return {};
    const wxDateTime timeBefore = item->getModificationTime();
    std::optional<Image> image = makeThumbnail(*item, side);
    if (image && photo.isFile()) cache.putThumbnail(photo, *image, timeBefore);
    return image;
}

}  // namespace Ov

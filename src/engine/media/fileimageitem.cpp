/*
 * Reads a photo or its embedded preview and brings it upright, and answers questions about it from
 * the file's header. The item keeps only the reference and asks for file and header in each call.
 * `readImage` makes sure that the file is there before it asks for the header, whose orientation
 * decides the turn. A preview is used only when its shape shows how it lies; otherwise the answer
 * is false.
 */
#include "engine/media/fileimageitem.h"

#include <wx/log.h>

#include "engine/image/image.h"
#include "engine/image/magickimage.h"
#include "engine/media/exifturn.h"
#include "engine/media/photofiles.h"
#include "engine/media/photoheaderstore.h"
#include "engine/media/readpicture.h"

namespace Ov::Media {

namespace {

/// Programs don't agree on which way up the preview of a turned photo is. Only its shape can tell.
bool liesAsThePhoto(const MagickImage& preview, double proportion, const ExifTurn& turn) {
    constexpr double similar = 0.2;
    const double shape = double(preview.columns()) / double(preview.rows());
    // Some programs edit a photo and leave the old preview in it.
    if (std::abs(proportion - shape) > similar) return false;
    // A 3:2 photo turned by 90 degrees accepts a preview of shape 1.5, as 1 / 1.5 = 0.67 is far
    // from it. At 1.05 the two shapes are only 0.1 apart and tell nothing, so the preview is
    // refused.
    return turn.rotation == 0 || std::abs(1 / proportion - shape) > similar;
}

/// Cameras put the previews of wider photos between black bars. Rounded down, nothing of them is left.
void cutToProportion(MagickImage& preview, double proportion) {
    const size_t columns = preview.columns(), rows = preview.rows();
    // For a 3:2 photo with a preview of 160 x 120, the width of 180 is held at 160 and the height
    // of 106.67 becomes 106, so 7 rows go at the top and 7 at the bottom.
    const size_t width = std::clamp<size_t>(size_t(double(rows) * proportion), 1, columns);
    const size_t height = std::clamp<size_t>(size_t(double(columns) / proportion), 1, rows);
    if (width == columns && height == rows) return;
    preview.crop(Magick::Geometry(width, height, (columns - width) / 2, (rows - height) / 2));
    // A crop remembers its offset in the old canvas; this forgets it.
    preview.page(Magick::Geometry());
}

void standUpright(MagickImage& image, const ExifTurn& turn) {
    if (turn.isMirrored) image.flop();
    if (turn.rotation != 0) image.rotate(turn.rotation);
}

}  // namespace

FileImageItem::FileImageItem(const ImageReference& reference) : ImageItem(Kind::photo, ItemInfo(reference)) {}

bool FileImageItem::readImage(MagickImage& image, Resolution resolution) const {
    const wxString& path = reference().path;
    if (!findPhotoFile(path).isThere) {  // perhaps on a disk that hangs
        wxLogMessage("%s: the file isn't there", path);
        return false;
    }
    const PhotoHeader header = PhotoHeaderStore::instance().get(path);
    const ExifTurn turn = ExifTurn::of(header.orientation);
    if (resolution != Resolution::preview) {
        return readPicture(path, [&] {
            // Must come before the read, because the picture is turned only after it.
            if (turn.liesAcross()) image.turnTargetSize();
            image.read(path);
            standUpright(image, turn);
        });
    }
    // A preview that is upside down or mirrored has the same shape as an upright one, so
    // `liesAsThePhoto` couldn't tell them apart.
    if (header.width <= 0 || turn.rotation == 180 || turn.isMirrored) return false;
    const auto preview = readEmbeddedPreview(path, header);
    if (preview.empty() || !readPicture(path, [&] { image.readBlob(preview); })) return false;
    const double proportion = double(header.width) / header.height;
    if (!liesAsThePhoto(image, proportion, turn)) return false;
    return readPicture(path, [&] {
        cutToProportion(image, proportion);
        standUpright(image, turn);
    });
}

std::optional<PixelSize> FileImageItem::getPixelSize(Resolution resolution) const {
    if (resolution == Resolution::preview) {
        const auto preview = getImage(resolution);
        if (!preview) return {};
        return PixelSize{preview->width(), preview->height()};
    }
    const PhotoHeader header = PhotoHeaderStore::instance().get(reference().path);
    if (header.width <= 0) return {};
    return header.getSize();
}

// Print is promised even when the file is missing; whether there is a preview is found out by
// loading it.
bool FileImageItem::hasResolution(Resolution resolution) const {
    return resolution == Resolution::print || (resolution == Resolution::preview && getImage(resolution));
}

// An invalid date when the file isn't there.
wxDateTime FileImageItem::getModificationTime() const {
    const PhotoFile file = findPhotoFile(reference().path);
    return file.isThere ? wxDateTime(time_t(file.seconds())) : wxDateTime();
}

// Falls back from the header's date to the file's time and then to the epoch, so that the date is
// always valid.
wxDateTime FileImageItem::getDateTaken() const {
    const wxDateTime taken = PhotoHeaderStore::instance().get(reference().path).getDateTaken();
    if (taken.IsValid()) return taken;
    const wxDateTime changed = getModificationTime();
    return changed.IsValid() ? changed : wxDateTime(time_t(0));
}

int FileImageItem::getExifOrientation() const {
    return PhotoHeaderStore::instance().get(reference().path).orientation;
}

int FileImageItem::getColourSpace() const {
    return PhotoHeaderStore::instance().get(reference().path).isCmyk ? 1 : 0;
}

}  // namespace Ov::Media

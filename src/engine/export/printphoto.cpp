/*
 * Reads a photo, scales the wanted part to its size in print and hands it out row by row in the
 * export's colours. JPEG files go through a decoder that delivers rows and can shrink while it
 * reads; where that gives nothing, the image library reads the whole photo. Without colour
 * correction, rows pass from the scaler through finishRows() straight to the caller. With it, the
 * scaled pixels and a small overview of the whole photo are kept, corrected by enhance(), and only
 * then sent through finishRows().
 */
#include "engine/export/printphoto.h"

#include "engine/export/layers.h"
#include "engine/export/renderfailure.h"
#include "engine/image/colourcount.h"
#include "engine/image/colourprofilestore.h"
#include "engine/image/colourtransform.h"
#include "engine/image/jpegreader.h"
#include "engine/image/magickimage.h"
#include "engine/image/magickpixels.h"
#include "engine/image/photocorrection.h"
#include "engine/image/pixeleffects.h"
#include "engine/media/exifturn.h"
#include "engine/media/photoheaderstore.h"
#include "engine/media/store.h"
#include "engine/model/objects/ovpicture.h"
#include "engine/settings/appsettings.h"

namespace Ov::Export {
namespace {

// Holds references only, so all that it refers to must outlive it. For a photo that lies turned in
// its file, readRgbJpeg() makes a second one in the file's own directions.
struct Request {
    ExportContext& context;
    const OvPicture& picture;
    OvRect place;
    wxRect wanted;
    const WriteRow& write;
};

/// A photo that has been read. Only one that is enhanced is kept, at its size in print and still in the
/// colours that the screen works on; others have passed through row by row.
struct ScaledPhoto {
    // Empty when the rows have been written already; readRgbJpeg() tells the two cases apart by
    // this.
    Image pixels;
    Image overview;  // of the whole photo
    bool hasFewColours = false;
    // Width in print over width of the photo: below 1 it is shrunk, above 1 enlarged.
    double scale = 1;
    std::vector<uint8_t> profile;  // empty: sRGB
    wxString description;          // for the log
};

const ColourProfile& sRGB() {
    return *ColourProfileStore::instance().getSharedProfile(ColourProfileStore::sRGB);
}

/// Keeps every so-manieth pixel of the rows that pass by, and counts the colours of all in those rows.
class Overview {
public:
    // The step is rounded down and the size up, so the longer side can exceed 512: 6000 by 4000
    // pixels give step 11 and an overview of 546 by 364. Photos smaller than that keep every
    // pixel, with step 1.
    Overview(PixelArea photo, const RowOf& row)
        : m_row(row),
          m_width(size_t(photo.width)),
          m_step(std::max(1, std::max(photo.width, photo.height) / side)) {
        m_image = Image((photo.width + m_step - 1) / m_step, (photo.height + m_step - 1) / m_step);
    }

    // Goes on where the last call stopped, so each row is taken and counted once, in rising order.
    void readUpTo(int last) {
        for (; m_next < m_image.height() && m_next * m_step <= last; ++m_next) {
            const uint32_t* pixels = m_row(m_next * m_step);
            m_colours.add({pixels, m_width});
            for (int x = 0; x < m_image.width(); ++x) m_image.row(m_next)[x] = pixels[x * m_step];
        }
    }
    Image finish() {
        // The scaler needs no rows below a crop, but the overview is of the whole photo, so the
        // rest is read here. The bound lies past the last row, and the loop ends at the image's
        // height.
        readUpTo(m_image.height() * m_step);
        return std::move(m_image);
    }
    bool hasFewColours() const { return m_colours.isFew(); }

private:
    static constexpr int side = 512;
    const RowOf& m_row;
    const size_t m_width;
    const int m_step;
    ColourCount m_colours{AppSettings::getInstance().getAccEnableMinimumColours()};
    Image m_image;
    int m_next = 0;
};

/// None where the numbers are right already. A profile that doesn't fit its photo counts as none.
std::shared_ptr<const ColourTransform> findTransform(const std::vector<uint8_t>& profile,
                                                     const ColourProfile& target) {
    if (!profile.empty()) {
        const ColourProfile own(profile);
        if ((own.isSRGB && target.isSRGB) || (own.isAdobeRGB && target.isAdobeRGB)) return nullptr;
        // If no transform can be made from this profile, the last line takes the numbers for sRGB.
        if (auto transform = ColourTransform::get(profile, target.profileData)) return transform;
    }
    return target.isSRGB ? nullptr : ColourTransform::get(sRGB().profileData, target.profileData);
}

/// What comes last to every row, in the screen's order: the effects, and only then the export's profile.
WriteRow finishRows(const Request& request, const ScaledPhoto& photo) {
    // The function returned owns the transform and one row buffer, but refers to the request,
    // which must outlive it. The profile is looked up now, so photo.profile must be set before
    // this call.
    return
        [&request, transform = findTransform(photo.profile, request.context.getExportProfile()),
         row = std::vector<uint32_t>(size_t(request.wanted.width))](int y, const uint32_t* pixels) mutable {
            request.context.checkCancel();
            const ImageEffects& effects = request.picture.imageEffects;
            // The source row is read-only, so all changes are made in a copy.
            std::copy_n(pixels, row.size(), row.data());
            if (effects.isActive()) applyColourEffects(row.data(), row.size(), effects);
            if (transform) transform->convert(row.data(), row.data(), row.size());
            // From 256 up the alpha stays as it is, and negative opacities count as 0.
            if (effects.opacity < 256) multiplyAlpha(row.data(), row.size(), std::max(effects.opacity, 0));
            request.write(y, row.data());
        };
}

/// The rows are whole ones.
void scaleWholeRows(const Request& request, PixelArea size, const RowOf& row, ScaledPhoto& photo) {
    const ScaledWindow window(size, request.place, request.wanted);
    std::optional<Overview> overview;
    const RowOf sourceRow = [&](int y) {
        request.context.checkCancel();
        // Must come before row(y): readWithLibrary() uses one buffer for all its rows, so a later
        // read would overwrite the row that is handed out here.
        if (overview) overview->readUpTo(y);
        // The scaler expects its pointer at the first column of its source window, while these
        // rows begin at the photo's left edge.
        return row(y) + window.source().x;
    };
    if (!request.picture.getAutoColourCorrection())
        return window.scale(sourceRow, finishRows(request, photo));
    overview.emplace(size, row);
    // Without a writer the scaler returns the pixels as an image, still in the photo's own
    // colours, which is what the correction works on.
    photo.pixels = window.scale(sourceRow);
    photo.overview = overview->finish();
    photo.hasFewColours = overview->hasFewColours();
}

wxString describeProfile(const std::vector<uint8_t>& profile) {
    return profile.empty() ? wxString(", no embedded ICC profile")
                           : ", ICC profile " + ColourProfile(profile).description;
}

/// What the image library would report if it converted an RGB photo with this header.
wxString describeConversion(const MagickImage& header, const ColourProfile& target) {
    // Converting a single pixel that carries the photo's profile and EXIF colour space gives the
    // same report without decoding the photo.
    MagickImage pixel(Image(1, 1));
    pixel.iccProfile(ColourProfile(header.getIccProfile()));
    pixel.attribute("EXIF:ColorSpace", header.getAttribute("EXIF:ColorSpace").utf8_string());
    return describeProfile(header.getIccProfile()) + ", " + pixel.convertColourSpace(&target);
}

/// Nothing for any other file, and for one that fails: the image library then has its say.
std::optional<ScaledPhoto> readRows(const Request& request) try {
    const ImageReference& reference = request.picture.getImageReference();
    JpegReader jpeg(reference.path, [&] { return request.context.keepGoing(); });
    MagickImage header;
    header.ping(reference.path);
    ScaledPhoto photo;
    // Must come before shrinkTowards(), after which size() stands for the smaller rows that the
    // decoder delivers.
    photo.scale = request.place.w / jpeg.size().width;
    photo.profile = header.getIccProfile();
    photo.description = describeConversion(header, request.context.getExportProfile());

    // With twice the pixels left, the decoder's simple way of shrinking doesn't show.
    jpeg.shrinkTowards(2 * request.place.w, 2 * request.place.h);
    const RowOf row = [&](int y) { return jpeg.row(y); };
    if (request.picture.getAutoColourCorrection()) {
        // The overview needs full rows, even when only a part of the photo is wanted.
        jpeg.start(0, jpeg.size().width);
        scaleWholeRows(request, jpeg.size(), row, photo);
    } else {
        const ScaledWindow window(jpeg.size(), request.place, request.wanted);
        // Only the needed columns are decoded. The rows then begin at source().x already, so
        // unlike in scaleWholeRows() no offset is added.
        jpeg.start(window.source().x, window.source().width);
        window.scale(row, finishRows(request, photo));
    }
    return photo;
} catch (const std::runtime_error&) {
    return {};
} catch (const Magick::Exception&) {
    return {};
}

/// Turned about the origin, by quarters counterclockwise.
OvRect turnedBack(const OvRect& rect, int degrees) {
    // {10, 20, 30, 40} becomes {20, -40, 40, 30} for 90 degrees. Negative places do no harm, as
    // place and wanted are turned alike and only their position to each other counts. The last
    // line serves 270 degrees; the caller has dealt with 0.
    if (degrees == 90) return {rect.y, -rect.x - rect.w, rect.h, rect.w};
    if (degrees == 180) return {-rect.x - rect.w, -rect.y - rect.h, rect.w, rect.h};
    return {-rect.y - rect.h, rect.x, rect.h, rect.w};
}

std::optional<ScaledPhoto> readRgbJpeg(const Request& request) {
    const ImageReference& reference = request.picture.getImageReference();
    if (!reference.isFile()) return {};
    const auto turn =
        Media::ExifTurn::of(Media::PhotoHeaderStore::instance().get(reference.path).orientation);
    // Mirrored photos are left to the image library, as only quarter turns are undone below.
    if (turn.isMirrored) return {};
    if (turn.rotation == 0) return readRows(request);

    const wxRect& wanted = request.wanted;
    const wxRect inFile =
        roundToPixels(turnedBack(OvRect(wanted.x, wanted.y, wanted.width, wanted.height), turn.rotation));
    // Rows in the file are columns in print for a quarter turn, so the part is collected whole
    // before it can be turned and written.
    Image part(inFile.width, inFile.height);
    const WriteRow keep = [&part](int y, const uint32_t* pixels) {
        std::copy_n(pixels, part.width(), part.row(y));
    };
    const Request lying{request.context, request.picture, turnedBack(request.place, turn.rotation), inFile,
                        keep};
    std::optional<ScaledPhoto> photo = readRows(lying);
    // Nothing has reached request.write yet, so the image library can start afresh.
    if (!photo) return {};
    // Pixels are here only if they still await correction. They are turned to match
    // request.wanted, and loadPicture() writes them later.
    if (photo->pixels.isOk()) {
        photo->pixels.rotate(turn.rotation);
        photo->overview.rotate(turn.rotation);
        return photo;
    }
    // These rows have been through finishRows() already and only need turning. The photo goes back
    // without pixels, for its description.
    part.rotate(turn.rotation);
    for (int y = 0; y < part.height(); ++y) request.write(y, part.row(y));
    return photo;
}

// The image library calls this during long work and breaks off when it returns false.
MagickCore::MagickBooleanType askWhetherToGoOn(const char*, MagickCore::MagickOffsetType,
                                               MagickCore::MagickSizeType, void* context) {
    return static_cast<ExportContext*>(context)->keepGoing() ? MagickCore::MagickTrue
                                                             : MagickCore::MagickFalse;
}

ScaledPhoto readWithLibrary(const Request& request) {
    ExportContext& context = request.context;
    const ImageReference& reference = request.picture.getImageReference();
    const auto item = Media::Store::instance().getImageItem(reference.location);
    MagickImage image;
    image.setProgressMonitor(askWhetherToGoOn, &context);
    context.checkCancel();
    const bool isRead = item && item->readImage(image, Media::Resolution::print);
    // Must come before the test of isRead: a cancelled read fails too, and would be reported as an
    // unreadable photo.
    context.checkCancel();
    if (!isRead) throw unreadablePhotos("\n\n" + (reference.isFile() ? reference.path : reference.location));

    ScaledPhoto photo;
    // RGB numbers stay as they are for now, since finishRows() converts them after the effects.
    if (image.colorSpace() == Magick::sRGBColorspace || image.colorSpace() == Magick::RGBColorspace) {
        photo.description = describeConversion(image, context.getExportProfile());
    } else {
        // Inks and greys have no numbers that effects could work on: the screen takes them to sRGB for that.
        const bool isChanged =
            request.picture.imageEffects.isActive() || request.picture.getAutoColourCorrection();
        photo.description = describeProfile(image.getIccProfile()) + ", ";
        photo.description += image.convertColourSpace(isChanged ? &sRGB() : &context.getExportProfile());
    }
    // Read after any conversion above, so that findTransform() goes by the profile the image has
    // now and not by that of the file.
    photo.profile = image.getIccProfile();
    photo.scale = request.place.w / double(image.columns());

    const Magick::Image plain = withPlainColours(image);
    std::vector<uint32_t> pixels(plain.columns());
    const RowOf row = [&](int y) {
        readRow(plain, y, pixels.data());
        return pixels.data();
    };
    scaleWholeRows(request, {int(plain.columns()), int(plain.rows())}, row, photo);
    return photo;
}

void enhance(ScaledPhoto& photo, ExportContext& context, const wxString& logLine) {
    const int fewest = AppSettings::getInstance().getAccEnableMinimumColours();
    // The pixels stay as they are, and the caller still finishes and writes them.
    if (photo.hasFewColours) {
        return context.appendLogLine(
            logLine + wxString::Format(
                          " ACC flag set but ACC not applied due to small number of colours (< %d)", fewest));
    }
    AutoCorrectSettings settings = AppSettings::getInstance().getPerfectlyClearParams();
    // Changes a copy of the shared settings. A photo printed at a quarter of its size gets a
    // quarter of the ratio; one that is enlarged keeps it, as the scale is capped at 1.
    settings.fImageRatio *= float(std::min(photo.scale, 1.0));
    correctPhoto(photo.pixels, photo.overview, settings);
}

wxString describeSpan(const SpanRecord& span) {
    if (span.direction == SpanRecord::none) return {};
    return span.direction == SpanRecord::left ? ", spanned left" : ", spanned right";
}

}  // namespace

void loadPicture(ExportContext& context, int page, const OvPicture& picture, const OvRect& place,
                 const wxRect& wanted, const WriteRow& write) {
    const Request request{context, picture, place, wanted, write};
    std::optional<ScaledPhoto> photo = readRgbJpeg(request);
    // Throws if this fails too, so from here on there is a photo.
    if (!photo) photo = readWithLibrary(request);
    const wxString logLine = wxString::Format("page %d pic %s", page, picture.getImageReference().path);
    context.appendLogLine(logLine + photo->description + describeSpan(picture.getSpan()));

    const bool isEnhanced = picture.getAutoColourCorrection();
    if (isEnhanced) {
        enhance(*photo, context, logLine);
        const WriteRow finish = finishRows(request, *photo);
        // The kept pixels are exactly the size of wanted, so its rows are counted from 0 as well.
        for (int y = 0; y < wanted.height; ++y) finish(y, photo->pixels.row(y));
    }
    context.appendLogLine(logLine + (isEnhanced ? "" : " NOT") + " enhanced by PerfectlyClear.");
}

}  // namespace Ov::Export

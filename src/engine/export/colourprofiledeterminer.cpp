/*
 * Settles the colour profile when the export begins and puts it into the context, with a line of
 * metadata. A definite choice in the settings wins. Otherwise the photos of all pages vote by the
 * profiles in their headers, and a tie falls back on a second setting.
 */
#include "engine/export/colourprofiledeterminer.h"

#include "engine/export/askphotos.h"
#include "engine/image/colourprofilestore.h"
#include "engine/image/magickimage.h"
#include "engine/media/readpicture.h"
#include "engine/media/store.h"
#include "engine/model/document/ovdoc.h"
#include "engine/model/objects/exactclass.h"
#include "engine/model/objects/ovpicture.h"
#include "engine/settings/appsettings.h"

namespace Ov::Export {
namespace {

using Store = ColourProfileStore;

bool readHeader(const ImageReference& reference, MagickImage& header) {
    if (reference.isFile()) return Media::readPicture(reference.path, [&] { header.ping(reference.path); });
    // The smallest picture of a package's item has the profile of the largest.
    const auto item = Media::Store::instance().getImageItem(reference.location);
    return item && item->readImage(header, Media::Resolution::preview);
}

/// 1 for Adobe RGB, -1 for sRGB, 0 for anything else.
int voteOf(const ImageReference& reference) {
    MagickImage header;
    if (!readHeader(reference, header)) return 0;
    // Pictures in other colour spaces, such as CMYK, abstain whatever their profile is.
    if (header.colorSpace() != Magick::sRGBColorspace && header.colorSpace() != Magick::RGBColorspace)
        return 0;
    // An RGB picture without a profile counts as sRGB.
    if (!header.hasIccProfile()) return -1;
    const ColourProfile profile(header.getIccProfile());
    return profile.isAdobeRGB - profile.isSRGB;
}

}  // namespace

int ColourProfileDeterminer::chooseByPhotos() const {
    std::vector<const ImageReference*> photos;
    for (const OvPage& page : m_context.document.getPages()) {
        for (const OvPageObject& object : page.objects()) {
            const OvPicture* picture = asExactly<OvPicture>(object);
            if (picture && !picture->isEmbellishment() && !picture->isPlaceholder())
                photos.push_back(&picture->getImageReference());
        }
    }
    const auto voteByPhoto = askPhotos(m_context, photos, voteOf);
    int votes = 0;
    // The list still holds repeated photos, so one that is placed three times has three votes,
    // though it was read once. Three votes for Adobe RGB and two for sRGB give 3 - 2 = 1, and so
    // Adobe RGB. The lookup can't fail, as photos from absent folders also have an entry, with 0.
    for (const ImageReference* photo : photos) votes += voteByPhoto.at(photo->location);
    // Also reached when the document has no photos.
    if (votes == 0) return AppSettings::getInstance().getExporterDominantColourProfile();
    return votes > 0 ? Store::exportAdobeRGB : Store::exportSRGB;
}

PageProcessor::Answer ColourProfileDeterminer::begin() {
    int kind = AppSettings::getInstance().getExporterColourProfile();
    if (kind != Store::exportSRGB && kind != Store::exportAdobeRGB) kind = chooseByPhotos();
    // The context has made sure of both.
    const bool isSRGB = kind == Store::exportSRGB;
    m_context.setExportProfile(*Store::instance().getSharedProfile(isSRGB ? Store::sRGB : Store::adobeRGB));
    m_context.appendMetaLine(isSRGB ? "ExportColourProfile = sRGB" : "ExportColourProfile = AdobeRGB");
    return Answer::Continue;
}

}  // namespace Ov::Export

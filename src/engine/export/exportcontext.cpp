/*
 * Holds what the parts of one export have in common: resolution, colour profiles, temporary
 * images, the archive and the text of two logs. The constructor fixes the settings and fails early
 * if a profile is missing. One mutex guards the making of the archive and both texts, and the stop
 * flag is atomic, but the export profile is a plain pointer without a lock, so it must not change
 * while workers convert colours. Images go out through saveImageFile and come back through
 * readImageFile, which refuses a damaged one.
 */
#include "engine/export/exportcontext.h"

#include <wx/wfstream.h>

#include <random>

#include "engine/core/experr.h"
#include "engine/export/exportpaths.h"
#include "engine/image/brandingimage.h"
#include "engine/image/colourprofilestore.h"
#include "engine/image/colourtransform.h"
#include "engine/image/magickimage.h"
#include "engine/model/document/ovdoc.h"
#include "engine/settings/appsettings.h"
#include "engine/settings/fixedkeys.h"
#include "engine/settings/translate.h"

namespace Ov::Export {
namespace {

constexpr double quickProofDpi = 75;

// A quick proof ignores the setting. Otherwise 50 becomes 72, 300 stays and 2400 becomes 1200.
double chooseDpi(bool quick) {
    return quick ? quickProofDpi : std::clamp(AppSettings::getInstance().getExportResolution(), 72u, 1200u);
}

// Takes the first three characters that aren't blanks, fills up with X and adds four random
// digits: "My dog" with 42 gives "MYD0042", "A" gives "AXX0042". Two exports may still draw the
// same digits.
wxString makeUniqueId(const wxString& title) {
    constexpr size_t letters = 3;
    wxString id;
    for (const wxUniChar character : title.Upper()) {
        if (id.length() < letters && !wxString("\t\n\r ").Contains(character)) id += character;
    }
    id.Pad(letters - id.length(), 'X');
    return id + wxString::Format("%04u", std::random_device()() % 10000);
}

// A JPEG begins with the bytes FF D8 and ends with FF D9, so a file cut short is noticed without
// decoding it. The size is tested first, as the indexes would be out of range for an empty one.
bool isWholeJpeg(const std::vector<uint8_t>& bytes) {
    const size_t size = bytes.size();
    return size > 4 && bytes[0] == 0xff && bytes[1] == 0xd8 && bytes[size - 2] == 0xff &&
           bytes[size - 1] == 0xd9;
}

}  // namespace

ExportContext::ExportContext(const OvDoc& document, ExportObserver& observer, bool quick)
    : document(document),
      product(document.getDocType()),
      observer(observer),
      progress(document, observer),
      quick(quick),
      dpi(chooseDpi(quick)),
      jpegQuality(std::clamp(AppSettings::getInstance().getDynamicLifter(), 1, 100)),
      tempFiles("exc", true),
      masterFile(getMasterFilePath(document.getFilePath())),
      proofFile(getProofPath(document.getFilePath())),
      m_uniqueId(makeUniqueId(document.bookTitle)) {
    using Store = ColourProfileStore;
    for (const int index : {Store::sRGB, Store::adobeRGB, Store::cmykPress}) {
        // All three must be there, whichever the export will use, so that it fails here and not
        // halfway.
        if (!Store::instance().hasProfile(index))
            throw ExpErr(82, 1, 0, translate("A colour profile is missing."));
    }
    Store::instance().getProfile(Store::adobeRGB, m_designProfile);
    // Until setExportProfile is called both profiles are the same, and colours pass unchanged.
    m_exportProfile = m_designProfile;
}

ExportContext::~ExportContext() {
    tempFiles.removeAll();
}

OvRect ExportContext::getExportPageRect(int page) const {
    const OvRect trim = document.getCoverCentredRect(page);
    // The margin is added on both sides: with a bleed of 3, a page 200 wide gets a sheet of 200 +
    // 2 * 5 = 210.
    return {trim.x, trim.y, trim.w + 2 * sheetMargin, trim.h + 2 * sheetMargin};
}

void ExportContext::checkCancel() const {
    if (!keepGoing()) throw Stopped();
}

OvColour ExportContext::convertColour(const OvColour& colour) const {
    // Bare paper stays bare, whatever the profiles' rounding makes of it.
    if (m_exportProfile->isAdobeRGB || colour == OvColour(255, 255, 255)) return colour;
    return m_designProfile->convertColour(colour, *m_exportProfile);
}

void ExportContext::convertPixels(std::span<uint32_t> pixels) const {
    using Store = ColourProfileStore;
    if (m_exportProfile->isSRGB) return;
    // Converts in place, from sRGB and not from the design profile as convertColour does. Without
    // a transform the pixels stay as they are.
    const auto transform = ColourTransform::get(Store::instance().getSharedProfile(Store::sRGB)->profileData,
                                                m_exportProfile->profileData);
    if (transform) transform->convert(pixels.data(), pixels.data(), pixels.size());
}

OvColour ExportContext::getCoverColour() const {
    return convertColour(document.coverColour);
}

Image ExportContext::loadBrandingPicture(const wxString& name) const {
    MagickImage picture;
    if (!loadBrandingImage(name, picture)) return {};
    picture.convertColourSpace(m_exportProfile);
    return Image(picture);
}

std::shared_ptr<const PrintFrame> ExportContext::getFrameImage(const wxString& path) {
    return m_frames.get(path, *m_exportProfile);
}

ExportArchive& ExportContext::getArchive() {
    // The lock lets one thread make the archive while others wait. The reference is used after the
    // lock is released, which works because the archive stays until the context goes and has a
    // lock of its own. If making it throws, the next call tries again.
    const std::lock_guard lock(m_mutex);
    if (!m_archive)
        m_archive = std::make_unique<ExportArchive>(masterFile.getDraftPath(), masterFile.getPath());
    return *m_archive;
}

ImageFile ExportContext::saveImageFile(std::span<const uint8_t> jpeg, bool scrambled) {
    const ImageFile saved{tempFiles.newTempFile(), scrambled};
    try {
        auto file = std::make_unique<OutputFile>(saved.path);
        if (scrambled) {
            // The key must be the one that readImageFile uses, and the flag in the result tells it
            // whether to use it.
            QBFOutputStream stream(std::move(file), getFixedKey(FixedKey::PrintTempFile));
            stream.write(jpeg);
            stream.finish();
        } else {
            file->write(jpeg);
            file->close();
        }
    } catch (const FileFailure& failure) {
        throw ExpErr(126, 2, 0, translate("RenderedPage::saveScrambled error <%s>", failure.text()));
    }
    return saved;
}

std::vector<uint8_t> ExportContext::readImageFile(const ImageFile& file) const {
    const wxLogNull quiet;
    wxFileInputStream stream{wxString(file.path)};
    if (!stream.IsOk()) throw ExpErr(149, 1, 0, file.path);
    std::vector<uint8_t> bytes;
    if (file.scrambled) {
        bytes = QBFInputStream(stream, getFixedKey(FixedKey::PrintTempFile)).readAll();
    } else {
        bytes.resize(stream.GetSize());
        // Cuts the buffer to what was really read. Otherwise zeros would fill the end; either way
        // a short read lacks the end mark and is refused below.
        bytes.resize(stream.Read(bytes.data(), bytes.size()).LastRead());
    }
    if (!isWholeJpeg(bytes)) throw ExpErr(151, 2, 0, file.path);
    return bytes;
}

void ExportContext::appendMetaLine(const wxString& line) {
    const std::lock_guard lock(m_mutex);
    m_metaText << line << "\n";
}

void ExportContext::appendLogLine(const wxString& line) {
    const std::lock_guard lock(m_mutex);
    m_exportLogText << line << "\n";
}

wxString ExportContext::getMetaText() const {
    const std::lock_guard lock(m_mutex);
    // The copy is made before the lock is released, so no other thread can append during it.
    return m_metaText;
}

wxString ExportContext::getExportLogText() const {
    const std::lock_guard lock(m_mutex);
    return m_exportLogText;
}

}  // namespace Ov::Export

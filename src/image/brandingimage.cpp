/*
 * Loads branding pictures by name as a MagickImage, an Image or a wx picture, each form built on
 * the one before. Small unpadded results stay in a cache shared by the whole process and tied to
 * the branding's revision: after a change the old ones count as missing, and they are dropped when
 * the next picture is kept.
 */
#include "image/brandingimage.h"

#include <wx/log.h>

#include <map>
#include <mutex>
#include <string>

#include "image/image.h"
#include "image/magickimage.h"
#include "settings/brandingconfig.h"

namespace Ov {

namespace {

/// A button asks for the same small picture once for each of its looks. Kept until the branding changes.
class IconCache {
public:
    static IconCache& instance() {
        static IconCache cache;
        return cache;
    }

    bool find(const wxString& name, Image& image) {
        const std::lock_guard lock(m_mutex);
        if (m_revision != BrandingConfig::getInstance().getRevision()) return false;
        const auto found = m_icons.find(name.utf8_string());
        if (found == m_icons.end()) return false;
        image = found->second;
        return true;
    }

    // The limit is 10000 pixels in total: 200 by 50 is kept, 101 by 100 is not.
    void keep(const wxString& name, const Image& image, uint32_t revision) {
        constexpr int largest = 100 * 100;
        if (image.width() * image.height() > largest) return;
        const std::lock_guard lock(m_mutex);
        if (revision != m_revision) m_icons.clear();
        m_revision = revision;
        m_icons.insert_or_assign(name.utf8_string(), image);
    }

private:
    std::mutex m_mutex;
    std::map<std::string, Image> m_icons;
    uint32_t m_revision = 0;  // of the branding that they come from
};

}  // namespace

bool loadBrandingImage(const wxString& name, MagickImage& image) {
    return BrandingConfig::getInstance().findFile(name, [&](const std::vector<uint8_t>& bytes) {
        try {
            // Decoding goes into a local picture, so a failure leaves the caller's image as it
            // was.
            MagickImage read;
            read.readBlob(bytes);
            image = read;
            return true;
        } catch (const std::exception& e) {
            wxLogMessage("Branding picture %s can't be read: %s", name, wxString::FromUTF8(e.what()));
            return false;
        }
    });
}

bool loadBrandingImage(const wxString& name, Image& image, bool pad) {
    // The cache's key is the name alone, so padded pictures must neither be looked up nor kept.
    if (!pad && IconCache::instance().find(name, image)) return true;
    // Read before loading: if the branding changes meanwhile, the picture is filed under the old
    // revision and find won't return it.
    const uint32_t revision = BrandingConfig::getInstance().getRevision();
    MagickImage read;
    if (!loadBrandingImage(name, read)) return false;
    image.fromMagickImage(read, pad);
    if (!pad) IconCache::instance().keep(name, image, revision);
    return true;
}

// A picture that is missing or can't be read gives an invalid wxImage, to be tested with IsOk.
wxImage getBrandingWxImage(const wxString& name) {
    Image image;
    return loadBrandingImage(name, image) ? image.toWxImage(true) : wxImage();
}

wxBitmap getBrandingBitmap(const wxString& name) {
    Image image;
    return loadBrandingImage(name, image) ? image.toBitmap(true) : wxBitmap();
}

}  // namespace Ov

/*
 * Answers per product what the partner has set, with rules that go beyond a single lookup: a
 * fallback from a narrow key to a wider one, words turned into numbers, and built-in tables that
 * the branding may override. Most answers are read anew on each call. Margins are the exception:
 * their parsed tables are kept in a map under a mutex and dropped as soon as the branding's
 * revision number differs.
 */
#include "engine/settings/productkeys.h"

namespace Ov {

namespace {

struct BuiltInMask {
    const char* key;
    double x, y, w, h;
};

const BuiltInMask builtInMasks[] = {
    {"KVW::WindowedPhotobook.mask.A4LS.0", 71, 50, 155, 109},
    {"KVW::WindowedPhotobook.mask.A4PT.0", 50, 71, 109, 155},
    {"KVW::WindowedPhotobook.mask.A4SQ.0", 49, 50, 112, 110},
    {"KVW::WindowedPhotobook.mask.A5LS.0", 71, 50, 155, 109},
    {"KVW::WindowedPhotobook.mask.A5PT.0", 50, 71, 109, 155},
    {"KVW::WindowedPhotobook.mask.A5SQ.0", 49, 50, 112, 110},
    {"KVW::WindowedPhotobook.mask.A3LS.0", 71, 50, 155, 109},
    {"KVW::WindowedPhotobook.mask.A3PT.0", 50, 71, 109, 155},
    {"KVW::WindowedPhotobook.mask.A3SQ.0", 49, 50, 112, 110},
    {"FlushMount.mask.A3SQ.0", 105, 55, 107, 82},
    {"FlushMount.mask.A4SQ.0", 108, 96, 100, 100},
    {"FlushMount.mask.A3LS.0", 96, 86, 105, 105},
    {"FlushMount.mask.A4LS.0", 52, 47, 105, 105},
};

/// 0 is the cover; inner pages differ only in the side they lie on.
int marginIndex(int pageIndex) {
    // Pages 1, 3 and 5 give 1, pages 2, 4 and 6 give 2; a negative index counts as the cover.
    if (pageIndex <= 0) return 0;
    return pageIndex % 2 == 1 ? 1 : 2;
}

}  // namespace

// The narrowest key wins: for "Photobook" and "PLC" it is "Photobook.exportSpineText.PLC", then
// "Photobook.exportSpineText", then false. An explicit false for the cover part also ends the
// search.
bool ProductKeys::getExportSpineText(const wxString& type, const wxString& coverPart) const {
    const wxString key = type + ".exportSpineText";
    const auto value = BrandingConfig::getInstance().findBool(key + "." + coverPart);
    return value ? *value : brandingValue(key, false);
}

int32_t ProductKeys::getExportPLCBarcodePosition(const wxString& type) const {
    return productValue(type, "exportPLCBarcodePosition", "topLeft") == "flushBottom" ? 1 : 0;
}

int32_t ProductKeys::getPageOneLocation(const wxString& type) const {
    return productValue(type, "pageOneLocation", "right") == "right" ? 0 : 1;
}

int32_t ProductKeys::getMaskType(const wxString& type) const {
    const wxString mask = productValue(type, "maskType", "nomask");
    return mask == "permanent" ? 1 : mask == "dynamic" ? 2 : 0;
}

MaskSpec ProductKeys::getMask(int index, const wxString& type, const PageFormat& format,
                              const wxString& sizeName) const {
    wxString key = type;
    // Indexes above 0 share the ending ".1". The built-in keys all end in ".0", so such an index
    // gets the empty mask.
    key << ".mask." << sizeName << format.getCode() << "." << std::min(index, 1);
    for (const BuiltInMask& mask : builtInMasks) {
        if (key != mask.key) continue;
        return BrandingConfig::getInstance().getMaskSpec(
            key, MaskSpec(OvRect(mask.x, mask.y, mask.w, mask.h), ""));
    }
    return {};
}

std::shared_ptr<const MarginTable> ProductKeys::getMargins(const wxString& type, int pageIndex,
                                                           const PageFormat& format) const {
    const int index = marginIndex(pageIndex);
    // Only references, so a lookup copies no strings; the map's std::less<> allows that. A real
    // key is built when a table is stored.
    const auto page = std::tie(type, format.orientation, format.size, index);
    const BrandingConfig& branding = BrandingConfig::getInstance();

    const std::lock_guard lock(m_marginsMutex);
    if (const uint32_t revision = branding.getRevision(); revision != m_marginsRevision) {
        // Tables already handed out stay alive through their shared pointers.
        m_margins.clear();
        m_marginsRevision = revision;
    }
    if (const auto found = m_margins.find(page); found != m_margins.end()) return found->second;

    wxString key = "margin.";
    key << format.getCode() << "." << format.getSizeName() << "." << index;
    wxString text = branding.getString(type + "." + key, "");
    // The product's own margins come first, then those for all products. An empty text counts as
    // not set.
    if (text.empty()) text = branding.getString(key, "");
    // A table is stored even for an empty text, so missing margins aren't looked up again on each
    // call.
    return m_margins[page] = std::make_shared<const MarginTable>(text);
}

bool ProductKeys::getSoftSpineConfigValues(double& base, double& perPage) const {
    std::vector<double> values = brandingValue("softSpineConfigValues", std::vector<double>());
    // One value alone isn't combined with a default: {0.6} gives 0.5 and 0.075. Values after the
    // second are ignored.
    if (values.size() < 2) values = {0.5, 0.075};
    base = values[0];
    perPage = values[1];
    return true;
}

std::vector<wxString> ProductKeys::getProductsList() const {
    static const std::vector<wxString> builtIn{
        "Photobook",
        "GiftCard::LandscapeTopBound",
        "GiftCard::PortraitLeftBound",
        "GiftCard::SquareTopBound",
        "GiftCard::SquareLeftBound",
        "Calendar::MonthPerPage",
        "Calendar::DesktopCalendar",
        "Diary",
        "FirstPageOnTheLeftPhotobook",
        "Generic::MouseMat",
        "Generic::PromoCard",
        "CoverOnly::StationeryCoverOnly",
    };
    return brandingValue("productsList", builtIn);
}

bool ProductKeys::hasGiftCardProducts() const {
    const std::set<wxString> cards{"GiftCard::LandscapeTopBound", "GiftCard::PortraitLeftBound",
                                   "GiftCard::SquareTopBound", "GiftCard::SquareLeftBound"};
    // Uses the partner's list where there is one, so the answer follows the branding and not the
    // built-in products.
    const std::vector<wxString> products = getProductsList();
    return std::any_of(products.begin(), products.end(),
                       [&](const wxString& type) { return cards.count(type); });
}

}  // namespace Ov

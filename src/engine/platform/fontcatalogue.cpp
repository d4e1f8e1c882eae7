#include "engine/platform/fontcatalogue.h"

#include <fontconfig/fontconfig.h>
#include <pango/pangocairo.h>

#include <algorithm>
#include <cstdlib>
#include <map>
#include <memory>
#include <tuple>

#include "engine/platform/openfonts.h"

namespace Ov {
namespace {

struct StandIn {
    const char* face;
    const char* family;
    bool offered = true;  // not a name that only means "the font of dialogs"
};

// Free faces of the same mood and width for faces that texts and styles name. The first of several that is
// installed serves; packages.txt brings one for each.
constexpr StandIn standIns[] = {
    {"Arial", "Liberation Sans"},
    {"Helvetica", "Liberation Sans"},
    {"Times New Roman", "Liberation Serif"},
    {"Times", "Liberation Serif"},
    {"Courier New", "Liberation Mono"},
    {"Courier", "Liberation Mono"},
    {"Calibri", "Carlito"},
    {"Cambria", "Caladea"},
    {"Tahoma", "DejaVu Sans Condensed"},
    {"Tahoma", "DejaVu Sans"},
    {"Verdana", "DejaVu Sans"},
    {"MS Shell Dlg", "DejaVu Sans Condensed", false},
    {"MS Shell Dlg 2", "DejaVu Sans Condensed", false},
    {"Georgia", "Vollkorn"},
    {"Trebuchet MS", "Cabin"},
    {"Impact", "Open Sans Condensed"},
    {"Comic Sans MS", "Comic Neue"},
    {"HandmadeTypewriter", "GNUTypewriter"},
    {"MonaKo", "Radis Sans"},
    {"Sansumi", "Quicksand"},
    {"Barnard", "Lobster Two"},
    {"Gulim", "Baekmuk Gulim"},
    {"Gulim", "Noto Sans CJK KR"},
    {"Gulim", "WenQuanYi Micro Hei"},
};

// The width is needed only for sorting and is dropped when `collect` copies the variants out.
struct FoundVariant {
    FontCatalogue::Variant variant;
    int distanceFromNormalWidth = 0;

    // Upright before italic, then the nearest to 400, the lighter of two that are equally near.
    // Weights 300, 400, 500 and 700 come out as 400, 300, 500, 700. The width comes last, so that
    // cuts of the same style lie side by side, as `std::unique` needs them.
    auto order() const {
        return std::tuple(variant.italic, std::abs(variant.weight - 400), variant.weight,
                          distanceFromNormalWidth);
    }
    bool sameStyle(const FoundVariant& other) const {
        return variant.italic == other.variant.italic && variant.weight == other.variant.weight;
    }
};

struct Family {
    wxString name;  // as the fonts spell it
    bool offered = false;
    // Filled by `add` and emptied at the end of `collect`; queries read `variants`.
    std::vector<FoundVariant> found;
    std::vector<FontCatalogue::Variant> variants;
};

// Empty when the font has no such value at this index, which is how `add` notices the end of the
// names. The pattern owns the text, so it is copied.
wxString textOf(const FcPattern* font, const char* key, int index) {
    FcChar8* text = nullptr;
    if (FcPatternGetString(font, key, index, &text) != FcResultMatch) return {};
    return wxString::FromUTF8(reinterpret_cast<const char*>(text));
}

class Catalogue {
public:
    // The first caller builds the catalogue, and threads that come meanwhile wait for it.
    static const Catalogue& instance() {
        static const Catalogue catalogue;
        return catalogue;
    }

    const Family* find(const wxString& face) const {
        const wxString key = face.Lower();
        if (const auto own = families_.find(key); own != families_.end()) return &own->second;
        const auto standIn = standIns_.find(key);
        return standIn == standIns_.end() ? nullptr : standIn->second;
    }

    const std::vector<wxString>& faces() const { return faces_; }
    const wxString& lastResort() const { return lastResort_; }

private:
    Catalogue() {
        collect();
        for (auto& [key, family] : families_) {
            if (family.offered) faces_.push_back(family.name);
        }
        for (const auto& [face, family, offered] : standIns) {
            const auto found = families_.find(wxString(family).Lower());
            const wxString key = wxString(face).Lower();
            if (found == families_.end() || families_.count(key)) continue;
            // `emplace` keeps the first entry, so the order of the table decides: with both DejaVu
            // families there, Tahoma gets the condensed one, and its second row neither replaces
            // that nor offers the name twice.
            if (standIns_.emplace(key, &found->second).second && offered) faces_.push_back(face);
        }
        std::sort(faces_.begin(), faces_.end(),
                  [](const wxString& a, const wxString& b) { return a.CmpNoCase(b) < 0; });
        lastResort_ = matchSans();
    }

    void collect() {
        // A pattern without properties matches every font.
        const std::unique_ptr<FcPattern, void (*)(FcPattern*)> any(FcPatternCreate(), FcPatternDestroy);
        const std::unique_ptr<FcObjectSet, void (*)(FcObjectSet*)> keys(
            FcObjectSetBuild(FC_FAMILY, FC_STYLE, FC_WEIGHT, FC_SLANT, FC_WIDTH, FC_SCALABLE, FC_COLOR,
                             nullptr),
            FcObjectSetDestroy);
        const std::unique_ptr<FcFontSet, void (*)(FcFontSet*)> fonts(
            FcFontList(nullptr, any.get(), keys.get()), FcFontSetDestroy);
        // Without a list the catalogue stays empty, and `familyFor` answers with the last resort.
        if (!fonts) return;
        for (int i = 0; i < fonts->nfont; ++i) add(fonts->fonts[i]);
        for (auto& [key, family] : families_) {
            auto& found = family.found;
            std::stable_sort(found.begin(), found.end(),
                             [](const auto& a, const auto& b) { return a.order() < b.order(); });
            // A condensed cut has a family name of its own; under the common name the normal width serves.
            const auto end = std::unique(found.begin(), found.end(),
                                         [](const auto& a, const auto& b) { return a.sameStyle(b); });
            // Of an upright 400 in widths 100 and 75, the distances are 0 and 25, so the first is
            // kept. What lies behind `end` is left over and must not be read.
            for (auto it = found.begin(); it != end; ++it) family.variants.push_back(it->variant);
            found.clear();
        }
    }

    // Enters the font under each of its family names. A slant or width that the font doesn't tell
    // keeps the default set here, and a font that doesn't say it is scalable is left out.
    void add(const FcPattern* font) {
        FcBool scalable = FcFalse;
        FcBool hasColours = FcFalse;
        int weight = 0;
        int slant = FC_SLANT_ROMAN;
        int width = FC_WIDTH_NORMAL;
        FcPatternGetBool(font, FC_SCALABLE, 0, &scalable);
        FcPatternGetBool(font, FC_COLOR, 0, &hasColours);
        // The file of a variable font answers with a range; its named cuts are listed one by one.
        if (!scalable || FcPatternGetInteger(font, FC_WEIGHT, 0, &weight) != FcResultMatch) return;
        FcPatternGetInteger(font, FC_SLANT, 0, &slant);
        FcPatternGetInteger(font, FC_WIDTH, 0, &width);

        FoundVariant found;
        found.variant.name = textOf(font, FC_STYLE, 0);
        // Fontconfig has its own scale: its 80 is a regular 400, its 200 a bold 700.
        found.variant.weight = FcWeightToOpenType(weight);
        // Oblique counts as italic, too.
        found.variant.italic = slant != FC_SLANT_ROMAN;
        found.distanceFromNormalWidth = std::abs(width - FC_WIDTH_NORMAL);
        for (int i = 0;; ++i) {
            const wxString name = textOf(font, FC_FAMILY, i);
            if (name.empty()) break;
            // The key ignores case, while the name keeps the spelling of the first font that
            // brought it.
            Family& family = families_[name.Lower()];
            if (family.name.empty()) family.name = name;
            // "Open Sans Light" is a variant of "Open Sans"; a condensed cut can only be had by its own name.
            // Emoji are found in every text, and their font has no letters to write with.
            if ((i == 0 || width != FC_WIDTH_NORMAL) && !hasColours) family.offered = true;
            family.found.push_back(found);
        }
    }

    // Fontconfig wants both substitutions done before a match: the first applies the user's rules
    // for the generic name, the second fills in what is still open.
    static wxString matchSans() {
        const std::unique_ptr<FcPattern, void (*)(FcPattern*)> wanted(
            FcNameParse(reinterpret_cast<const FcChar8*>("sans-serif")), FcPatternDestroy);
        FcConfigSubstitute(nullptr, wanted.get(), FcMatchPattern);
        FcDefaultSubstitute(wanted.get());
        FcResult result = FcResultNoMatch;
        const std::unique_ptr<FcPattern, void (*)(FcPattern*)> match(
            FcFontMatch(nullptr, wanted.get(), &result), FcPatternDestroy);
        const wxString family = match ? textOf(match.get(), FC_FAMILY, 0) : wxString();
        return family.empty() ? wxString("Sans") : family;
    }

    std::map<wxString, Family> families_;  // by lower-case name
    // By lower-case name, too. The values point into `families_`, so that map must not lose an
    // entry once these are made.
    std::map<wxString, const Family*> standIns_;
    std::vector<wxString> faces_;
    wxString lastResort_;
};

}  // namespace

void FontCatalogue::beginLoading() {
    // Pango's default map belongs to the calling thread, so this doesn't cover the maps of others.
    keepFontsOpen(pango_cairo_font_map_get_default());
}

std::vector<wxString> FontCatalogue::faces() {
    return Catalogue::instance().faces();
}

std::vector<FontCatalogue::Variant> FontCatalogue::variants(const wxString& face) {
    const Family* family = Catalogue::instance().find(face);
    return family ? family->variants : std::vector<Variant>();
}

bool FontCatalogue::isInstalled(const wxString& face) {
    return Catalogue::instance().find(face) != nullptr;
}

// "open sans" gives "Open Sans", as the font spells it; "Arial" gives "Liberation Sans" where only
// that is installed.
wxString FontCatalogue::familyFor(const wxString& face) {
    const Family* family = Catalogue::instance().find(face);
    return family ? family->name : Catalogue::instance().lastResort();
}

}  // namespace Ov

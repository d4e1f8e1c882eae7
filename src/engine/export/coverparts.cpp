/*
 * Knows the kinds of cover parts and picks those that an export has to print. One table gives each
 * kind its name, label, code letter and family. The choice first lists what is on offer in
 * printing order, then strikes out what the product's codes don't ask for. The codes already
 * matter for the first step, because they decide whether a spiral binding is split into front and
 * back.
 */
#include "engine/export/coverparts.h"

#include "engine/settings/appsettings.h"

namespace Ov::Export {
namespace {

using enum CoverPartType;
using enum CoverSize;

// The letter and the digit of the size make up the export code. Kinds without a family have
// neither letter nor label.
struct Kind {
    const char* name;
    const char* label;
    const char* letter;
    CoverFamily family;
};

/// In the order of CoverPartType.
constexpr Kind kinds[] = {
    {"DustJacket", " DUSTJACKET", "A", CoverFamily::dustJacket},
    {"DustJacket1", " DUSTJACKET1", "C", CoverFamily::dustJacket},
    {"DustJacket2", " DUSTJACKET2", "D", CoverFamily::dustJacket},
    {"DustJacket3", " DUSTJACKET3", "E", CoverFamily::dustJacket},
    {"DustJacket4", "", "", CoverFamily::none},
    {"PLC", " PLC", "L", CoverFamily::hard},
    {"PLC1", " PLC1", "M", CoverFamily::hard},
    {"PLC2", " PLC2", "N", CoverFamily::hard},
    {"PLC3", " PLC3", "O", CoverFamily::hard},
    {"PLC4", "", "", CoverFamily::none},
    {"SoftCover", " SOFT COVER", "S", CoverFamily::soft},
    {"Spiral", " SPIRAL", "P", CoverFamily::spiral},
    {"SpiralFront", " SPIRAL FRONT", "F", CoverFamily::spiralFront},
    {"SpiralBack", " SPIRAL BACK", "B", CoverFamily::spiralBack},
    {"SpiralTopBottom", " SPIRAL", "P", CoverFamily::spiralTopBottom},
};

// The enum's number is the index into the table, so a new type needs its row at the same position.
const Kind& kindOf(CoverPartType type) {
    return kinds[int(type)];
}

// A6 is 0 and gives 6, A3 is 3 and gives 3. This relies on the order of CoverSize.
int digitOf(CoverSize size) {
    return 6 - int(size);
}

// The numbered kinds belong to further papers and are on offer only if the settings have thickness
// values for them.
bool hasPaperFor(CoverPartType type) {
    const AppSettings& settings = AppSettings::getInstance();
    if (type == DustJacket1 || type == PLC1) return !settings.getPageThicknessValues1().empty();
    if (type == DustJacket2 || type == PLC2) return !settings.getPageThicknessValues2().empty();
    if (type == DustJacket3 || type == PLC3) return !settings.getPageThicknessValues3().empty();
    return true;
}

std::vector<CoverPartSpec> partsOnOffer(const std::set<wxString>& codes, const PageFormat& format) {
    std::vector<CoverPartSpec> parts;
    for (const CoverPartType type :
         {DustJacket, DustJacket1, DustJacket2, DustJacket3, PLC, PLC1, PLC2, PLC3, SoftCover}) {
        if (!hasPaperFor(type)) continue;
        for (const CoverSize size : {A3, A4, A5, A6}) parts.push_back({type, size});
    }

    // Some partners print the front and the back of a spiral binding apart in every size, others only what
    // has no code for both on one sheet.
    const std::set<wxString> printingApart{"KVW", "ORV", "ORP", "NZV", "NZR"};
    const bool isApart = printingApart.contains(AppSettings::getInstance().getPartnerShortCode());
    for (const CoverSize size : {A3, A4, A5, A6}) {
        // Landscape and square books in A4 have front and back above each other; both variants
        // share the letter P, so their codes don't tell them apart.
        const bool turnsOver = size == A4 && format.orientation != PageFormat::portrait;
        const CoverPartSpec both{turnsOver ? SpiralTopBottom : Spiral, size};
        // If the codes hold P5, A5 stays one part. If they hold F5 and B5 instead, P5 is not found
        // and the two are offered apart. A3 is split in any case.
        if (isApart || size == A3 || !codes.contains(both.getExportCode())) {
            parts.push_back({SpiralFront, size});
            parts.push_back({SpiralBack, size});
        } else {
            parts.push_back(both);
        }
    }
    return parts;
}

}  // namespace

CoverFamily familyOf(CoverPartType type) {
    return kindOf(type).family;
}

wxString coverPartName(CoverPartType type) {
    return kindOf(type).name;
}

// The reverse of coverPartName. It compares the case too, and an unknown name gives no type.
std::optional<CoverPartType> coverPartType(const wxString& name) {
    for (const Kind& kind : kinds) {
        if (name == kind.name) return CoverPartType(&kind - kinds);
    }
    return {};
}

wxString CoverPartSpec::getSizeLabel() const {
    return wxString::Format("A%d%s", digitOf(size), kindOf(type).label);
}

wxString CoverPartSpec::getExportCode() const {
    return wxString::Format("%s%d", kindOf(type).letter, digitOf(size));
}

std::vector<CoverPartSpec> chooseCoverParts(const std::set<wxString>& codes, const PageFormat& format) {
    std::vector<CoverPartSpec> parts = partsOnOffer(codes, format);
    // Erasing keeps the order of the rest. A3 parts remain only for formats of size 1, even if
    // their code is asked for.
    std::erase_if(parts, [&](const CoverPartSpec& part) {
        return !codes.contains(part.getExportCode()) || (part.size == A3 && format.size != 1);
    });
    return parts;
}

}  // namespace Ov::Export

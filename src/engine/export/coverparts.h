// The kinds and sizes of covers that the lab makes, and the codes by which products ask for them.
#pragma once

#include <wx/string.h>

#include <optional>
#include <set>
#include <vector>

class PageFormat;

namespace Ov::Export {

/// A PLC is a hard cover. The numbers are the kinds that DocType::Base::getSpineWidth takes.
enum class CoverPartType {
    DustJacket,
    DustJacket1,
    DustJacket2,
    DustJacket3,
    DustJacket4,
    PLC,
    PLC1,
    PLC2,
    PLC3,
    PLC4,
    SoftCover,
    Spiral,
    SpiralFront,
    SpiralBack,
    SpiralTopBottom
};
enum class CoverSize { A6, A5, A4, A3 };

/// Kinds of one family differ in the paper of the book, and so in their spine alone.
enum class CoverFamily { none, dustJacket, hard, soft, spiral, spiralFront, spiralBack, spiralTopBottom };
CoverFamily familyOf(CoverPartType type);

wxString coverPartName(CoverPartType type);
std::optional<CoverPartType> coverPartType(const wxString& name);

struct CoverPartSpec {
    CoverPartType type;
    CoverSize size;

    /// "A4 DUSTJACKET"
    wxString getSizeLabel() const;
    /// "L4"
    wxString getExportCode() const;
};

/// The parts of these codes that the partner offers for the format, in the order in which they are printed.
std::vector<CoverPartSpec> chooseCoverParts(const std::set<wxString>& codes, const PageFormat& format);

}  // namespace Ov::Export

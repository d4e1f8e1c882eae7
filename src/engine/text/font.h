#pragma once

#include "engine/platform/textlayout.h"

class wxFont;

namespace Ov {

/// A font as plain values: free to copy, measure and draw with on any thread, and turned into a toolkit font
/// where a widget needs one.
class Font : public FontSpec {
public:
    Font() = default;
    explicit Font(FontSpec spec) : FontSpec(std::move(spec)) {}
    /// Window thread only, like every use of a toolkit font.
    explicit Font(const wxFont& font);
    wxFont toWxFont() const;

    /// The height of a line and the part of it above the baseline, in points.
    double getHeight() const;
    double getAscent() const;
};

}  // namespace Ov

/*
 * Declares the kind of TextStyleBase that carries a whole style by value, so each clone can be
 * changed without touching the one it came from.
 */
#pragma once

#include "engine/text/textstylebase.h"

namespace Ov {

/// Owns its style, whatever the document's sheet says.
class TextStyleCustom : public TextStyleBase {
public:
    TextStyleCustom() = default;
    explicit TextStyleCustom(const TextStyleDef& style) : style_(style) {}

    // Refers into this object, so it must not be kept longer than the object.
    const TextStyleDef& getStyle() const override { return style_; }
    std::unique_ptr<TextStyleBase> clone() const override;
    void serialize(persist::ArchiveCursor& archive) override;
    void replaceFace(const std::map<wxString, wxString>& newNames) override;
    void collectFonts(std::set<wxString>& faces) const override { faces.insert(style_.face); }
    bool isCustom() const override { return true; }

private:
    TextStyleDef style_;
};

}  // namespace Ov

#pragma once

#include "engine/text/textstylebase.h"

namespace Ov {

/// Names a style of the current document's sheet, looked up anew every time.
class TextStyleId : public TextStyleBase {
public:
    TextStyleId() = default;
    explicit TextStyleId(const wxString& id) : styleID(id) {}

    const TextStyleDef& getStyle() const override;
    std::unique_ptr<TextStyleBase> clone() const override;
    void serialize(persist::ArchiveCursor& archive) override;
    void replaceFace(const std::map<wxString, wxString>&) override {}
    void collectFonts(std::set<wxString>&) const override {}

    wxString styleID;
};

}  // namespace Ov

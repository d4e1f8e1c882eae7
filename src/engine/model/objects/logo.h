#pragma once

#include "engine/model/objects/ovpicture.h"

namespace Ov::PageObjects {

/// The partner's logo on a cover.
class Logo : public OvPicture {
public:
    Logo() = default;
    /// In one of nine places of the target, as OvPicture numbers them, at 300 pixels an inch times the scale.
    Logo(const wxString& location, const OvRect& target, double scale, int position, ObjectType objectType,
         bool editable)
        : OvPicture(location, target, position, 300, scale, true, objectType), m_isEditable(editable) {}
    std::unique_ptr<OvPageObject> clone() const override { return std::make_unique<Logo>(*this); }

    bool isProductStamp() const override { return true; }
    int getItemKind() const override { return 7; }
    int getAceFlag() const override { return 1; }
    bool canChangeLayer() const override { return false; }
    bool canAddOrDeleteFrame() const override { return false; }
    bool canApplyEffects() const override { return false; }
    bool checksPageEdge() const override { return m_isEditable; }
    wxString dump() const override { return wxString::Format("Logo %d", m_isEditable); }

private:
    bool m_isEditable = false;  // the branding lets users move it; not stored
};

}  // namespace Ov::PageObjects

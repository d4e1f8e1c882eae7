#pragma once

#include <wx/string.h>

#include <cstdint>
#include <memory>
#include <vector>

#include "engine/values/ovcolour.h"

namespace Ov {

/// The bytes of an ICC profile and what it says of itself. Never changed once built: any thread may use it.
class ColourProfile {
public:
    explicit ColourProfile(std::vector<uint8_t> data);
    virtual ~ColourProfile() = default;

    virtual bool isNull() const { return false; }

    /// With this profile as the source; opaque. Unchanged when either profile is no use.
    OvColour convertColour(const OvColour& colour, const ColourProfile& destination) const;

    bool loaded = false;
    std::vector<uint8_t> profileData;
    wxString description;
    wxString manufacturer;
    wxString model;
    wxString rightsNotice;
    bool isSRGB = false;
    bool isAdobeRGB = false;
};

/// No profile: colours stay as they are.
class NullColourProfile : public ColourProfile {
public:
    NullColourProfile() : ColourProfile({}) {}
    bool isNull() const override { return true; }
};

}  // namespace Ov

/*
 * Pins a picture down as a product stamp: the overrides return constants, so whatever the object's
 * lock flags say, it refuses layer changes, frames and effects, and its clone stays a Barcode.
 */
#pragma once

#include "engine/model/objects/ovpicture.h"

namespace Ov::PageObjects {

/// The barcode that comes with a product's cover.
class Barcode : public OvPicture {
public:
    std::unique_ptr<OvPageObject> clone() const override { return std::make_unique<Barcode>(*this); }

    bool isProductStamp() const override { return true; }
    int getItemKind() const override { return 7; }
    int getAceFlag() const override { return 1; }
    bool canChangeLayer() const override { return false; }
    bool canAddOrDeleteFrame() const override { return false; }
    bool canApplyEffects() const override { return false; }
};

}  // namespace Ov::PageObjects

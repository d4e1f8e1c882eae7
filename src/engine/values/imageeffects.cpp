/*
 * Compares, names and archives a picture's effects. The three functions go through the same six
 * fields, so a new field belongs in each of them: missing from the key, it would let differently
 * treated pictures share a cache entry.
 */
#include "engine/values/imageeffects.h"

#include "engine/persist/archivecursor.h"

bool ImageEffects::differs(const ImageEffects& other) const {
    return greyIndex != other.greyIndex || hue != other.hue || saturation != other.saturation ||
           opacity != other.opacity || duotoneClr1 != other.duotoneClr1 || duotoneClr2 != other.duotoneClr2;
}

wxString ImageEffects::getCacheKey() const {
    // The opacity and both colours are part of the key even when isActive is false. For the
    // default values it begins with "_gi0_hue0_sat0_op256".
    return wxString::Format("_gi%d_hue%d_sat%d_op%d_dtc1%s_dtc2%s", greyIndex, hue, saturation, opacity,
                            duotoneClr1.toHex(), duotoneClr2.toHex());
}

void ImageEffects::serialize(persist::ArchiveCursor& archive) {
    if (archive.loading()) {
        archive.read("greyIndex", greyIndex);
        archive.read("hue", hue);
        archive.read("saturation", saturation);
        archive.read("opacity", opacity);
        archive.readObject("duotoneClr1", duotoneClr1);
        archive.readObject("duotoneClr2", duotoneClr2);
    } else {
        archive.write("greyIndex", greyIndex);
        archive.write("hue", hue);
        archive.write("saturation", saturation);
        archive.write("opacity", opacity);
        archive.writeObject("duotoneClr1", duotoneClr1);
        archive.writeObject("duotoneClr2", duotoneClr2);
    }
}

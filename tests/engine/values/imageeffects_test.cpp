/*
 * Checks which settings of an image count as an effect, that a difference is noticed even where
 * there is no effect, and that stored settings come back.
 */
#include "engine/values/imageeffects.h"

#include "engine/persist/archivefixture.h"

using ImageEffectsTest = ArchiveTest;

TEST_F(ImageEffectsTest, AnOpacityIsADifferenceButNoEffect) {
    const ImageEffects plain;
    // Each name is followed directly by its value, so dtc1000000 is dtc1 with the colour 000000.
    EXPECT_EQ(plain.getCacheKey(), "_gi0_hue0_sat0_op256_dtc1000000_dtc2ffffff");
    EXPECT_FALSE(plain.isActive());
    // A first value of -1 is no effect, while -3 as the third value is one.
    const struct {
        ImageEffects effects;
        bool active;
    } cases[] = {{{0, 0, 0, 100}, false},
                 {{-1, 0, 0, 256}, false},
                 {{1, 0, 0, 256}, true},
                 {{0, 5, 0, 256}, true},
                 {{0, 0, -3, 256}, true}};
    for (const auto& c : cases) {
        EXPECT_EQ(c.effects.isActive(), c.active) << c.effects.getCacheKey();
        EXPECT_TRUE(c.effects.differs(plain)) << c.effects.getCacheKey();
    }
}

TEST_F(ImageEffectsTest, ComeBackAsTheyWereStored) {
    ImageEffects effects(3, 20, -5, 128);
    // Set apart from the constructor's four values, to see that it is stored too.
    effects.duotoneClr2 = {1, 2, 3};
    store([&](persist::ArchiveCursor& archive) { archive.writeObject("imageEffects", effects); });
    ImageEffects back;
    load([&](persist::ArchiveCursor& archive) { archive.readObject("imageEffects", back); });
    EXPECT_FALSE(back.differs(effects));
}

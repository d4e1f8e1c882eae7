// Writes the two colour profiles that photos and exports use. Their descriptions are fixed: printers and the
// program itself tell the profiles apart by them.
#include <lcms2.h>

#include <cstdio>
#include <memory>

namespace {

using Profile = std::unique_ptr<void, decltype(&cmsCloseProfile)>;
using Curve = std::unique_ptr<cmsToneCurve, decltype(&cmsFreeToneCurve)>;
using Text = std::unique_ptr<cmsMLU, decltype(&cmsMLUfree)>;

bool write(const char* path, const cmsCIExyYTRIPLE& primaries, cmsToneCurve* curve, const char* description) {
    const cmsCIExyY d65{0.3127, 0.3290, 1.0};
    cmsToneCurve* const curves[] = {curve, curve, curve};
    const Profile profile(cmsCreateRGBProfile(&d65, &primaries, curves), cmsCloseProfile);
    const Text text(cmsMLUalloc(nullptr, 1), cmsMLUfree);
    if (!profile || !text || !cmsMLUsetASCII(text.get(), "en", "US", description)) return false;
    // The second version is what every printer's software reads.
    cmsSetProfileVersion(profile.get(), 2.1);
    return cmsWriteTag(profile.get(), cmsSigProfileDescriptionTag, text.get()) &&
           cmsSaveProfileToFile(profile.get(), path);
}

}  // namespace

int main(int argc, char** argv) {
    if (argc != 3) {
        std::fprintf(stderr, "usage: %s SRGB-FILE ADOBE-RGB-FILE\n", argv[0]);
        return 2;
    }
    const cmsCIExyYTRIPLE rec709{{0.64, 0.33, 1}, {0.30, 0.60, 1}, {0.15, 0.06, 1}};
    const cmsCIExyYTRIPLE adobe{{0.64, 0.33, 1}, {0.21, 0.71, 1}, {0.15, 0.06, 1}};
    // A power curve with a straight start, as IEC 61966-2.1 has it.
    const double parameters[] = {2.4, 1 / 1.055, 0.055 / 1.055, 1 / 12.92, 0.04045};
    const Curve srgbCurve(cmsBuildParametricToneCurve(nullptr, 4, parameters), cmsFreeToneCurve);
    const Curve adobeCurve(cmsBuildGamma(nullptr, 563.0 / 256), cmsFreeToneCurve);
    const bool written =
        write(argv[1], rec709, srgbCurve.get(), "IEC 61966-2.1 Default RGB colour space - sRGB") &&
        write(argv[2], adobe, adobeCurve.get(), "Adobe RGB (1998)");
    if (!written) std::fprintf(stderr, "%s: can't write the profiles\n", argv[0]);
    return written ? 0 : 1;
}

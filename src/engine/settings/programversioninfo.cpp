#include "engine/settings/programversioninfo.h"

#include "engine/settings/versioninfo.h"

namespace Ov {

const VersionNumber& ProgramVersionInfo::getInstance() {
    static const VersionNumber version = [] {
        VersionNumber own(VersionInfo::getProductVersion());
        own.productName = VersionInfo::getProductName();
        return own;
    }();
    return version;
}

}  // namespace Ov

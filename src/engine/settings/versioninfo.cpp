#include "engine/settings/versioninfo.h"

#include "engine/core/textlists.h"
#include "engine/platform/systeminfo.h"

wxString VersionInfo::getProductName() {
    return "Orvela";
}

wxString VersionInfo::getProductVersion() {
    // The build's version has three parts or four.
    const wxString version = ORVELA_VERSION;
    return version.Freq('.') < 3 ? version + ".0" : version;
}

uint64_t VersionInfo::getTotalPhysicalMemory() {
    return Ov::getMemoryStatus().physicalTotal;
}

wxString VersionInfo::loadResourceString(int number) {
    switch (number) {
        case crashServerAddress:
            return "https://crash.orvela.example/report";
        case crashAttachments:
            return "~/Orvela.log|~/exception.log";
        default:
            return {};
    }
}

std::vector<wxString> VersionInfo::loadResourceStringList(int number) {
    return Ov::splitText(loadResourceString(number), "|");
}

#include "engine/model/document/osversioninfo.h"

#include "engine/persist/archivecursor.h"
#include "engine/platform/systeminfo.h"

// Every project of this edition carries this name, whatever the edition runs on: it is part of the file
// format.
static constexpr const char* platformName = "win";

OSVersionInfo::OSVersionInfo() : osVersion(Ov::getOsVersionText()) {}

void OSVersionInfo::serialize(persist::ArchiveCursor& archive) {
    if (archive.loading()) {
        wxString platform;
        archive.read("OS", platform, 0, false);
        samePlatform = platform == platformName;
        archive.read("OSVersion", osVersion, 0, false);
    } else {
        archive.write("OS", platformName);
        archive.write("OSVersion", osVersion);
    }
}

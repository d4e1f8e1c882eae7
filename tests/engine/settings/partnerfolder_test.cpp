// Makes the program folder before any test asks for settings.
#include "partnerfolder.h"
#include "engine/settings/uservarswx.h"

namespace {

class PartnerFolder : public testing::Environment {
public:
    // The order matters. The folder of the build's archive must be noted before setDir replaces
    // it, and the archives must exist before anything reads the branding from the new folder.
    void SetUp() override {
        using Ov::ProgramEnvironment;
        ProgramEnvironment& environment = ProgramEnvironment::getInstance();
        builtFolder() = environment.getDataDir();
        programFolder().write("res.zip", {{"config.dat", "softwareCode = \"ONE\"\n"},
                                          {"tx.dat", "Cancel\tStop\nTwo\\nlines\ta\\tb\\q\nBare\n"},
                                          {"strings.dat", "$partnerCompanyShort = \"Bookish\"\n"},
                                          {"defaults.dat",
                                           "/Canvas/TidyPageEpsilon = \"300\"\n/Edit/ReplaceMode = \"yes\"\n"
                                           "/HistoryStates = \"12 or so\"\n"}});
        // Differs from "ONE" in its text for "Cancel" and in creatorMode, by which tests tell the
        // two apart, and has no strings.dat.
        programFolder().write("res-two.zip",
                              {{"config.dat", "softwareCode = \"TWO\"\ncreatorMode = \"true\"\n"},
                               {"tx.dat", "Cancel\tLeave\n"}});
        environment.setDir(ProgramEnvironment::Folder::Data, programFolder().path);
        Ov::UserVarsWx::getInstance();  // reads "defaults.dat" of the code that is current now
    }
};

// Registered while static objects are set up, thus before the tests run. Googletest owns the
// environment and deletes it.
const testing::Environment* const partnerFolder = testing::AddGlobalTestEnvironment(new PartnerFolder);

}  // namespace

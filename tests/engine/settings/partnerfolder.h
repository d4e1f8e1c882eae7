// A program folder with branding archives of the tests' own, and ways to change what they say.
#pragma once

#include <gtest/gtest.h>
#include <wx/filename.h>

#include <cstdio>
#include <cstdlib>
#include <map>
#include <string>

#include "engine/settings/brandingconfig.h"
#include "engine/settings/programenvironment.h"
#include "support/files.h"

/// An empty folder that goes when the test ends.
class TestFolder {
public:
    TestFolder() {
        char name[] = "/tmp/orvela-settings-XXXXXX";
        path = wxString::FromUTF8(mkdtemp(name));
    }
    ~TestFolder() { wxFileName::Rmdir(path, wxPATH_RMDIR_RECURSIVE); }
    TestFolder(const TestFolder&) = delete;

    void write(const wxString& name, const std::map<wxString, std::string>& entries) const {
        writeZip(path + "/" + name + ".new", entries);
        ASSERT_TRUE(wxRenameFile(path + "/" + name + ".new", path + "/" + name));
    }

    wxString path;
};

/// The folder in which the settings of this test program look. Its archives have the codes "ONE" and "TWO".
inline const TestFolder& programFolder() {
    static const TestFolder folder;
    return folder;
}

/// The folder with the archive that the build has made.
inline wxString& builtFolder() {
    static wxString path;
    return path;
}

/// Lays keys over those of the code "ONE" and takes earlier ones away.
inline void setBrandingKeys(const std::map<std::string, std::string>& keys) {
    std::string config;
    for (const auto& [key, value] : keys) config += key + " = \"" + value + "\"\n";
    programFolder().write("res0.zip", {{"config.dat", config}});
    Ov::BrandingConfig& branding = Ov::BrandingConfig::getInstance();
    branding.switchSoftwareCode("TWO");
    branding.reloadCustomArchive();
    branding.switchSoftwareCode("ONE");
}

/*
 * Builds a program folder in the temporary directory, from a link to the built packages, a copy of
 * res.zip and two archives written here, and makes it the data folder. The built folder has to be
 * looked up before setDir() replaces it.
 */
#pragma once

#include <gtest/gtest.h>

#include <filesystem>

#include "engine/settings/programenvironment.h"
#include "support/files.h"

/// A program folder with a second partner, whose code is "TWO". Made before any test asks for settings.
class SecondPartner : public testing::Environment {
public:
    void SetUp() override {
        using Ov::ProgramEnvironment;
        namespace fs = std::filesystem;
        ProgramEnvironment& environment = ProgramEnvironment::getInstance();
        const fs::path built = environment.getDataDir().utf8_string();
        m_folder = environment.getTempDir().utf8_string() + "/program";
        fs::create_directory(m_folder);
        // A link spares copying the packages, and remove_all() in TearDown() deletes the link
        // without following it.
        fs::create_directory_symlink(built / "Packages", m_folder / "Packages");
        fs::copy(built / "res.zip", m_folder);
        writeConfig("res-two.zip", "softwareCode = \"TWO\"\n", "$partnerSoftware = \"Bookish\"\n");
        writeConfig("res0.zip",
                    "validQBKSoftwareCodes = \"^(TWO|GONE)$\"\n"
                    "softwareSwitchingCodes = \"ORV,TWO,TWO|ORV,GONE,GONE\"\n"
                    "showPackageLoadingInfoOnSplash = \"true\"\n");
        environment.setDir(ProgramEnvironment::Folder::Data, m_folder.string());
    }
    void TearDown() override { std::filesystem::remove_all(m_folder); }

private:
    void writeConfig(const char* archive, const std::string& text, const std::string& strings = {}) const {
        std::map<wxString, std::string> files{{"config.dat", text}};
        // Only an archive with such texts gets a strings.dat: res-two.zip has one, res0.zip holds
        // config.dat alone.
        if (!strings.empty()) files["strings.dat"] = strings;
        writeZip((m_folder / archive).string(), files);
    }

    std::filesystem::path m_folder;
};

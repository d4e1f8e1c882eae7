#pragma once

#include <gtest/gtest.h>
#include <wx/wfstream.h>
#include <wx/zipstrm.h>

#include <filesystem>

#include "engine/settings/programenvironment.h"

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
        wxFFileOutputStream file((m_folder / archive).string());
        wxZipOutputStream zip(file);
        zip.PutNextEntry("config.dat");
        zip.Write(text.data(), text.size());
        if (strings.empty()) return;
        zip.PutNextEntry("strings.dat");
        zip.Write(strings.data(), strings.size());
    }

    std::filesystem::path m_folder;
};

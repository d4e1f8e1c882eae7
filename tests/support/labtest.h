/*
 * Gives tests a print lab and settings to start from. The environment makes the lab before the
 * first test and removes it after the last; in between, the constructor of each test resets it and
 * switches both proxies off. So a test that calls useProxy need not undo it for the next.
 */
#pragma once

#include <gmock/gmock.h>

#include "engine/settings/appsettings.h"
#include "support/printlab.h"

/// One lab for all tests of a program, which each finds as new.
class LabTest : public testing::Test {
public:
    class Environment : public testing::Environment {
        void SetUp() override { s_lab = std::make_unique<PrintLab>(); }
        void TearDown() override { s_lab.reset(); }
    };

protected:
    LabTest() {
        lab.reset();
        settings.clearUploaderState();
        for (const int kind : {0, 1})
            settings.getProxySettings(kind).set(false, "http", "", 0, false, "", "");
    }

    /// For web requests and for the file.
    void useProxy(bool withLogin, const wxString& password = "keeper") {
        const int port = std::stoi(lab.tell("proxy"));
        settings.getProxySettings(0).set(true, "http", "127.0.0.1", port, withLogin, "gate", password);
        settings.getProxySettings(1).set(true, "ftp", "127.0.0.1", port, withLogin, "gate", password);
    }
    static wxString scratch(const wxString& name) {
        return Ov::ProgramEnvironment::getInstance().getTempDir() + "/" + name;
    }

    // Bound before the constructor's body runs, so no test may be made before SetUp has made the
    // lab.
    PrintLab& lab = *s_lab;
    Ov::AppSettings& settings = Ov::AppSettings::getInstance();

private:
    static inline std::unique_ptr<PrintLab> s_lab;
};

// Inline, so the environment is added once however many files include this; the test library
// deletes it.
inline const auto* const labEnvironment = testing::AddGlobalTestEnvironment(new LabTest::Environment);

using testing::AllOf;
using testing::Not;

/// For the toolkit's texts as well as ours.
MATCHER_P(Says, part, "") {
    *result_listener << "in \"" << wxString(arg).utf8_string() << "\"";
    return wxString(arg).Contains(part);
}

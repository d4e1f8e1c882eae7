/*
 * Writes files to upload and packages to install, and runs a script that stands in for the
 * servers. PrintLab copies parts of the data folder into one of its own, makes that the data
 * folder and starts the script, whose first line tells its two ports. Commands and answers then go
 * through two pipes, one line each way. The branding in res0.zip is written from m_keys and leads
 * to these ports, so the script has to run before reset().
 */
#pragma once

#include <glib.h>
#include <sys/wait.h>
#include <wx/wfstream.h>
#include <wx/zipstrm.h>

#include <cstdio>
#include <filesystem>
#include <map>
#include <random>
#include <sstream>
#include <stdexcept>

#include "engine/core/texts.h"
#include "engine/export/signedmeta.h"
#include "engine/media/packagewriter.h"
#include "engine/settings/brandingconfig.h"
#include "engine/settings/programenvironment.h"
#include "support/files.h"

/// As much of one as an upload looks at. No two of its megabytes are the same.
inline wxString writeMasterFile(const wxString& path, int megabytes, unsigned seed = 1) {
    wxFFileOutputStream file(path);
    // Level 0 stores the data without packing it, so the file gets as large as asked. Being
    // declared after the file, the zip is closed first and can still write its directory.
    wxZipOutputStream zip(file, 0);
    zip.PutNextEntry("pages.qbp");
    std::vector<uint32_t> block(1 << 18);
    std::ranges::generate(block, std::minstd_rand(seed));
    // A block is 262144 numbers of 4 bytes, one megabyte. Only its first number grows from one
    // write to the next: with seed 1 it is 48271, then 48272, then 48273.
    for (int i = 0; i < megabytes; ++i, ++block[0]) zip.Write(block.data(), block.size() * 4);
    zip.PutNextEntry("meta.txt");
    const std::string meta = Ov::Export::signMetaText(
                                 "Version = 8.0.0.0\nDocType = Photobook\nEmail = ann&bo@home.test\n"
                                 "SoftwareCode = ORV\nOperatingSystem = linux\n")
                                 .utf8_string();
    zip.Write(meta.data(), meta.size());
    return path;
}

/// With one background, "pkg://NAME/paper.jpg".
inline wxString writePackage(const wxString& path, const std::string& name, int version = 1,
                             const std::vector<uint8_t>& picture = std::vector<uint8_t>(5000, 7)) {
    Ov::Media::PackageWriter writer(path);
    const std::string meta =
        "<package><name>" + Ov::xmlEscape(name).utf8_string() + "</name><version>" + std::to_string(version) +
        "</version><items><background path=\"paper.jpg\" name=\"Paper\"/></items></package>";
    writer.add("meta.xml", {meta.begin(), meta.end()});
    writer.add("paper.jpg", picture);
    writer.finish();
    return path;
}

/// Runs the script "printlab", and gives the program a folder of its own whose branding leads there. To be
/// made before anything asks for settings.
class PrintLab {
public:
    static constexpr const char* password = "correct horse battery";

    PrintLab() {
        Ov::ProgramEnvironment& environment = Ov::ProgramEnvironment::getInstance();
        // Comes first, as programFolder() builds on it. The old data folder is read before
        // setDir() replaces it, because the destructor puts it back.
        m_folder = environment.getTempDir() + "/lab";
        m_built = environment.getDataDir();
        copyProgramFolder(m_built.utf8_string());
        environment.setDir(Ov::ProgramEnvironment::Folder::Data, programFolder());
        environment.createFolders();
        start();
        for (const char* name :
             {"http_proxy", "https_proxy", "ftp_proxy", "all_proxy", "HTTPS_PROXY", "FTP_PROXY", "ALL_PROXY"})
            unsetenv(name);
        reset();
    }
    ~PrintLab() {
        // Closing the commands gives the script the end of its input. waitpid() then blocks until
        // it has ended, so that it no longer uses the folder when that is deleted.
        std::fclose(m_commands);
        std::fclose(m_answers);
        waitpid(m_process, nullptr, 0);
        // The next test of the program may want a lab, too.
        Ov::ProgramEnvironment::getInstance().setDir(Ov::ProgramEnvironment::Folder::Data, m_built);
        std::filesystem::remove_all(m_folder.utf8_string());
    }

    /// See the script for the commands.
    std::string tell(wxString command) {
        // A line break would end the command early, so it travels as a backslash and an n;
        // readAnswer() does the reverse for answers. Without the flush below, the command could
        // stay in the buffer while both sides wait.
        command.Replace("\n", "\\n");
        std::fputs((command + "\n").utf8_str(), m_commands);
        std::fflush(m_commands);
        return readAnswer();
    }
    /// Lab, branding and packages are as at the start.
    void reset() {
        tell("reset");
        removeInstalledPackages();
        setenv("SSL_CERT_FILE", path("lab.pem").utf8_str(), 1);
        // Replacing the whole map drops what a test has configured. configure() then writes these
        // five keys together with the timeout.
        m_keys = {{"uploaderStartURL", https("upload")},
                  {"updaterStartURL", http("updater.html")},
                  {"updaterDownloadURL", http("package")},
                  {"versionCheckURL", http("version")},
                  {"crashReportURL", https("crash")}};
        configure("httpResponseTimeout", "90");
    }
    void configure(const wxString& key, const wxString& value) {
        // Keys set earlier stay, as the whole archive is written anew from the map. The value goes
        // between quotes as it stands, so it must not hold one itself.
        m_keys[key] = value;
        wxString text;
        for (const auto& [name, set] : m_keys) text << name << " = \"" << set << "\"\n";
        writeZip(programFolder() + "/res0.zip", {{"config.dat", text.utf8_string()}});
        Ov::BrandingConfig::getInstance().reloadCustomArchive();
    }

    wxString http(const wxString& name) const {
        return wxString::Format("http://127.0.0.1:%d/%s", m_http, name);
    }
    wxString https(const wxString& name) const {
        return wxString::Format("https://127.0.0.1:%d/%s", m_https, name);
    }
    /// In the lab's folder: "www/…" is served, "received/…" has been uploaded.
    wxString path(const wxString& name) const { return m_folder + "/" + name; }
    wxString programFolder() const { return path("program"); }
    /// Puts the program there, too. Answers where.
    wxString installProgram() const {
        namespace fs = std::filesystem;
        // The folder of the running program. Packages that the lab has already are skipped below,
        // where a plain copy would throw.
        const fs::path built = fs::read_symlink("/proc/self/exe").parent_path();
        const fs::path own = programFolder().utf8_string();
        for (const char* name : {"orvela", "policy.xml", "Packages"})
            fs::copy(built / name, own / name, fs::copy_options::recursive | fs::copy_options::skip_existing);
        return programFolder() + "/orvela";
    }

private:
    void copyProgramFolder(const std::filesystem::path& built) const {
        namespace fs = std::filesystem;
        const fs::path own = programFolder().utf8_string();
        fs::create_directories(own / "Packages");
        for (const char* name : {"res.zip", "help", "Packages/ProductDb.qpk", "Packages/StartTab.qpk",
                                 "Packages/StartTabGraphics.qpk"}) {
            if (fs::exists(built / name)) fs::copy(built / name, own / name);
        }
    }
    void removeInstalledPackages() const {
        namespace fs = std::filesystem;
        const fs::path built = m_built.utf8_string(), own = programFolder().utf8_string();
        // Only names are compared: a package that the built folder lacks is removed, while one
        // that it has stays, even if a test has overwritten it.
        for (const auto& package : fs::directory_iterator(own / "Packages"))
            if (!fs::exists(built / "Packages" / package.path().filename())) fs::remove(package);
    }
    void start() {
        std::string script = ORVELA_TEST_SUPPORT "/printlab", folder = m_folder.utf8_string();
        char* arguments[] = {script.data(), folder.data(), nullptr};
        int input = -1, output = -1;
        // GLib must not reap the child, as the destructor waits for it. The pipes are closed in
        // programs started later; one that inherited the writing end would keep the script from
        // seeing the end of its input.
        if (!g_spawn_async_with_pipes(nullptr, arguments, nullptr,
                                      GSpawnFlags(G_SPAWN_DO_NOT_REAP_CHILD | G_SPAWN_CLOEXEC_PIPES), nullptr,
                                      nullptr, &m_process, &input, &output, nullptr, nullptr)) {
            throw std::runtime_error("the print lab doesn't start");
        }
        m_commands = fdopen(input, "w");
        m_answers = fdopen(output, "r");
        // Blocks until the script has written its ports: a line "40001 40002" makes 40001 the http
        // port and 40002 the https one.
        std::istringstream(readAnswer()) >> m_http >> m_https;
    }
    std::string readAnswer() {
        std::string line;
        for (int sign; (sign = std::fgetc(m_answers)) != '\n'; line += char(sign)) {
            if (sign == EOF) throw std::runtime_error("the print lab has ended");
        }
        wxString answer = wxString::FromUTF8(line);
        answer.Replace("\\n", "\n");
        return answer.utf8_string();
    }

    wxString m_folder, m_built;
    GPid m_process = 0;
    FILE* m_commands = nullptr;
    FILE* m_answers = nullptr;
    int m_http = 0;
    int m_https = 0;
    std::map<wxString, wxString> m_keys;
};

/*
 * Gives each export test a home of its own and reads the results back with command-line tools. A
 * global environment first builds a program folder; the fixture then makes the folders, installs
 * the products and sets 72 dpi. A test calls start(), which holds the project, then
 * exportProject() or mustExport(), and only then masterFile(), proof(), entry() or part(), whose
 * paths follow from the project's file. The free functions turn a PDF into text, sizes or pixels
 * through runTool(). Branding, packages, products and settings belong to the whole process, so
 * TearDown() resets them.
 */
#include "engine/export/exporting.h"

#include <regex>

#include "engine/core/texts.h"
#include "engine/export/exportpaths.h"
#include "engine/media/packagewriter.h"
#include "engine/media/store.h"
#include "engine/model/registerpersistfactories.h"
#include "engine/platform/utf8.h"
#include "engine/settings/appsettings.h"
#include "engine/settings/fixedkeys.h"
#include "engine/settings/programenvironment.h"
#include "engine/settings/uservarswx.h"
#include "support/shippedproducts.h"

namespace fs = std::filesystem;

namespace Ov::Export {
namespace {

/// A program folder that tests may change, made before any of them asks for settings.
class OwnProgramFolder : public testing::Environment {
    void SetUp() override {
        ProgramEnvironment& environment = ProgramEnvironment::getInstance();
        const fs::path built = environment.getDataDir().utf8_string();
        const fs::path own = wxGetHomeDir().utf8_string() + "/program";
        fs::create_directories(own / "Packages");
        for (const auto& package : fs::directory_iterator(built / "Packages"))
            fs::create_symlink(package, own / "Packages" / package.path().filename());
        fs::copy(built / "res.zip", own);
        writeZip((own / "res-two.zip").string(), {{"config.dat", "softwareCode = \"TWO\"\n"}});
        environment.setDir(ProgramEnvironment::Folder::Data, own.string());
        environment.createFolders();
        registerPersistFactories();
        Media::Store::instance().rescanPackages();
    }
};
const auto* const programFolder = testing::AddGlobalTestEnvironment(new OwnProgramFolder);

std::string onePage(const wxString& pdf, int page) {
    return " -f " + std::to_string(page) + " -l " + std::to_string(page) + " " + quoted(pdf);
}

// %n stores how many characters were read and is not counted in sscanf's result, hence the 2. One
// whitespace byte ends the header: after "P6\n20 10\n255\n" start is 12 and the first sample is at
// offset 13.
Image parsePpm(const std::string& bytes) {
    int width = 0, height = 0, start = 0;
    if (std::sscanf(bytes.c_str(), "P6 %d %d 255%n", &width, &height, &start) != 2) return Image(1, 1);
    Image image(width, height);
    const auto* sample = reinterpret_cast<const uint8_t*>(bytes.data()) + start + 1;
    for (int i = 0; i < width * height; ++i, sample += 3)
        image.pixels()[i] = makePixel(sample[0], sample[1], sample[2], 255);
    return image;
}

}  // namespace

std::string runTool(const std::string& command) {
    std::string output;
    FILE* pipe = popen(command.c_str(), "re");
    char piece[1 << 16];
    while (const size_t count = std::fread(piece, 1, sizeof piece, pipe)) output.append(piece, count);
    // pclose() gives the shell's exit status, which for a pipeline is that of its last command. A
    // failure marks the test as failed but still returns what was printed.
    EXPECT_EQ(pclose(pipe), 0) << command << "\n" << output.substr(0, 500);
    return output;
}

// Inside single quotes the shell takes everything literally but the quote itself, so each one
// closes the string, adds an escaped quote and opens it again: it's becomes 'it'\''s'.
std::string quoted(const wxString& path) {
    wxString inner = path;
    inner.Replace("'", "'\\''");
    return "'" + toUtf8(inner) + "'";
}

int countPages(const wxString& pdf) {
    return std::atoi(runTool("qpdf --show-npages " + quoted(pdf)).c_str());
}

OvRect sheetOf(const wxString& pdf, int page) {
    const std::string info = runTool("pdfinfo" + onePage(pdf, page));
    std::smatch size;
    // pdfinfo tells points, 72 to an inch: 841.89 x 595.28 pts becomes about 297 x 210 mm. No
    // match gives an empty rectangle.
    if (!std::regex_search(info, size, std::regex("size: +([0-9.]+) x ([0-9.]+) pts"))) return {};
    return {0, 0, std::stod(size[1]) * 25.4 / 72, std::stod(size[2]) * 25.4 / 72};
}

std::string textOf(const wxString& pdf, int page) {
    return runTool("pdftotext" + onePage(pdf, page) + " -");
}

Image drawPdf(const wxString& pdf, int page, const OvRect& region, const wxSize& size) {
    // Pixels per millimetre: 100 mm drawn 200 pixels high give 4, which is 101.6 dpi. The region's
    // width is not used, so size must have the region's proportions.
    const double zoom =
        2 * size.y / region.h;  // twice as fine, so that rounding to its pixels matters little
    const wxString area = wxString::Format(" -x %d -y %d -W %d -H %d", roundHalfUp(region.x * zoom),
                                           roundHalfUp(region.y * zoom), 2 * size.x, 2 * size.y);
    const std::string resolution = doubleToString(zoom * 25.4, 4).utf8_string();
    return resample(parsePpm(runTool("pdftoppm -r " + resolution + area.utf8_string() + onePage(pdf, page))),
                    size.x, size.y);
}

OvColour colourAt(const wxString& pdf, int page, const Point& point) {
    // 127 dpi is 5 pixels to the millimetre, so one pixel covers 0.2 mm. With -aaVector no, a thin
    // line keeps its own colour and is not blended with the ground beside it.
    constexpr double zoom = 5;
    const wxString area =
        wxString::Format(" -x %d -y %d -W 1 -H 1", int(point.x * zoom), int(point.y * zoom));
    const uint32_t pixel =
        parsePpm(runTool("pdftoppm -aaVector no -r 127" + area.utf8_string() + onePage(pdf, page))).row(0)[0];
    return {uint8_t(redOf(pixel)), uint8_t(greenOf(pixel)), uint8_t(blueOf(pixel))};
}

std::string readBarcodes(const wxString& pdf, int page) {
    const std::string picture = quoted(pdf + ".pgm");
    // zbarimg fails when it finds no code; the closing true turns that into an empty answer, not a
    // failed command.
    return runTool("pdftoppm -gray -r 300" + onePage(pdf, page) + " > " + picture +
                   "; zbarimg --nodbus -q -Sdisable -Scode39.enable " + picture + "; true");
}

void Exporting::SetUp() {
    wxLog::SetLogLevel(wxLOG_Warning);
    m_scratch = wxGetHomeDir() + "/scratch";
    m_folder = wxGetHomeDir() + "/projects";
    for (const wxString& folder : {m_scratch, m_folder}) fs::create_directory(folder.utf8_string());
    m_photos = samples::writePhotos(m_scratch, 4);
    ProductDatabase::install(shippedProducts());
    setResolution(72);
}

void Exporting::TearDown() {
    m_working.reset();
    brand("");
    // remove() is true only if a test had installed a package, and only then must the store look
    // again.
    if (fs::remove(programFile("Packages/Test.qpk").utf8_string())) Media::Store::instance().rescanPackages();
    ProductDatabase::reset();
    for (const char* key : {"/SlopeCoefficient", "/DynamicLifter", "/Exporter/NrThreads", "/ResellerID"})
        UserVarsWx::getInstance().deleteEntry(key);
    for (const wxString& folder : {m_scratch, m_folder}) fs::remove_all(folder.utf8_string());
}

wxString Exporting::programFile(const wxString& name) {
    return ProgramEnvironment::getInstance().makeProgramPath(name);
}

void Exporting::brand(const std::string& config, Files files) {
    files["config.dat"] = config;
    writeZip(programFile("res0.zip"), files);
    BrandingConfig& branding = BrandingConfig::getInstance();
    branding.reloadCustomArchive();
    // Only a switch forgets the keys of the archive before.
    for (const char* code : {"TWO", "ORV"}) branding.switchSoftwareCode(code);
}

void Exporting::installPackage(const std::string& kind, const Files& files) {
    Media::PackageWriter package(programFile("Packages/Test.qpk"));
    std::string meta =
        "<package><name>Test</name><version>1</version><displayName>Test</displayName>"
        "<copyright>Drawn by the testers</copyright><items>";
    // Names go into the XML as they are, so they must hold no quotes or ampersands.
    for (const auto& [name, content] : files) {
        meta += "<" + kind + " path=\"" + name.utf8_string() + "\"/>";
        package.add(name, {content.begin(), content.end()});
    }
    meta += "</items></package>";
    package.add("meta.xml", {meta.begin(), meta.end()});
    package.finish();
    Media::Store::instance().rescanPackages();
}

void Exporting::changeProducts(const wxString& from, const wxString& to) {
    wxString text = wxString::FromUTF8(readFile(ORVELA_CONTENT "/packages/ProductDb/product-db.xml"));
    EXPECT_GT(text.Replace(from, to), 0u);
    const auto products = std::make_shared<XmlDocument>();
    products->parse(text);
    ProductDatabase::install(products);
}

void Exporting::setResolution(int dpi) {
    // The setting holds a scaled number: 72 becomes 134.2, cut to 134.
    UserVarsWx::getInstance().setInt("/SlopeCoefficient", int(dpi * 1.85 + 1));
}

OvDoc& Exporting::start(const wxString& product, const PageFormat& format, int pages) {
    m_working.reset();
    return start(samples::makeProject(product, format, pages, m_photos));
}

OvDoc& Exporting::start(std::unique_ptr<OvDoc> project) {
    // m_working was built on the old project, which the next line destroys, so it must end first.
    m_working.reset();
    m_project = std::move(project);
    m_working.emplace(*m_project);
    return *m_project;
}

ExportResult Exporting::exportProject(bool quick, ExportObserver* observer) {
    // Only the first export of a project saves it here; later changes need a save of their own to
    // reach the file.
    if (!m_project->fileExists()) m_project->saveAs(m_folder + "/Trip.qbk");
    ExportObserver nobody;
    return Exporter(*m_project, quick, m_customer ? &*m_customer : nullptr)
        .run(observer ? *observer : nobody);
}

void Exporting::mustExport(bool quick) {
    const ExportResult result = exportProject(quick);
    // An ASSERT would leave only this helper; an exception ends the calling test as well.
    if (result.outcome != ExportResult::done)
        throw std::runtime_error("not exported: " + result.errorText.utf8_string());
}

wxString Exporting::masterFile() const {
    return getMasterFilePath(m_project->getFilePath());
}

wxString Exporting::proof() const {
    return getProofPath(m_project->getFilePath());
}

std::string Exporting::entry(const std::string& name) const {
    return runTool("unzip -p " + quoted(masterFile()) + " " + name);
}

wxString Exporting::part(const std::string& name) const {
    const wxString pdf = m_scratch + "/" + name + ".pdf";
    const std::string stream = quoted(pdf + ".qbp");
    // Blowfish is in OpenSSL 3's legacy provider, and naming one provider turns off the automatic
    // default, so both are named.
    const std::string decipher = " | openssl enc -d -provider legacy -provider default -K " +
                                 toHex(getFixedKey(FixedKey::PrintFilePart)).utf8_string();
    // The stream starts with four bytes of mark, then the vector as one enciphered 8-byte block,
    // then the CBC data from byte 13. The vector is deciphered alone, without padding, and written
    // as hex for -iv. The steps hang together by &&, so a wrong mark fails the command.
    runTool("unzip -p " + quoted(masterFile()) + " " + name + ".qbp > " + stream + " && test $(head -c 4 " +
            stream + ") = QBF6 && vector=$(head -c 12 " + stream + " | tail -c 8" + decipher +
            " -bf-ecb -nopad | od -An -tx1 | tr -d ' ') && tail -c +13 " + stream + decipher +
            " -bf-cbc -iv $vector > " + quoted(pdf));
    return pdf;
}

}  // namespace Ov::Export

// Exports projects in a folder of their own, and opens the results as a lab would: with public tools.
#pragma once

#include <gmock/gmock.h>

#include <filesystem>
#include <map>

#include "engine/export/exporter.h"
#include "engine/image/image.h"
#include "support/files.h"
#include "support/sampleprojects.h"

namespace Ov::Export {

/// What the command prints; it must succeed.
std::string runTool(const std::string& command);
std::string quoted(const wxString& path);

int countPages(const wxString& pdf);
/// Millimetres. Pages count from 1.
OvRect sheetOf(const wxString& pdf, int page);
std::string textOf(const wxString& pdf, int page);
/// A region of a page, in millimetres, as a picture of that size.
Image drawPdf(const wxString& pdf, int page, const OvRect& region, const wxSize& size);
OvColour colourAt(const wxString& pdf, int page, const Point& point);
std::string readBarcodes(const wxString& pdf, int page);

MATCHER_P2(IsColourNear, colour, tolerance, "is near #" + colour.toHex().utf8_string()) {
    *result_listener << "#" << arg.toHex().utf8_string();
    return std::max({std::abs(arg.r - colour.r), std::abs(arg.g - colour.g), std::abs(arg.b - colour.b)}) <=
           tolerance;
}

class Exporting : public testing::Test {
protected:
    using Files = std::map<wxString, std::string>;

    void SetUp() override;
    void TearDown() override;

    /// Keys and files of a partner's, over ours.
    static void brand(const std::string& config, Files files = {});
    /// As "pkg://Test/NAME", each an item of that kind: "xml", "background".
    static void installPackage(const std::string& kind, const Files& files);
    /// Our product database with one text replaced wherever it stands.
    static void changeProducts(const wxString& from, const wxString& to);
    static void setResolution(int dpi);
    static wxString programFile(const wxString& name);

    /// A sample with so many pages, where the product allows that.
    OvDoc& start(const wxString& product, const PageFormat& format = {}, int pages = 2);
    OvDoc& start(std::unique_ptr<OvDoc> project);
    /// Saves the project first, unless it has a file.
    ExportResult exportProject(bool quick = false, ExportObserver* observer = nullptr);
    void mustExport(bool quick = false);

    wxString masterFile() const;
    wxString proof() const;
    std::string entry(const std::string& name) const;
    /// Deciphered, as a file: "pages" or "cover".
    wxString part(const std::string& name) const;

    wxString m_folder;  // of the project
    wxString m_scratch;
    std::vector<wxString> m_photos;
    std::unique_ptr<OvDoc> m_project;
    std::optional<WorkingDocument> m_working;
    std::optional<UserInfo> m_customer;
};

}  // namespace Ov::Export

// export-project [--quick] PROJECT...: writes the Master File and the proof beside each project, or a quick
// proof alone. Prints what failed, and then ends with 1.
#include <wx/filename.h>
#include <wx/init.h>
#include <wx/log.h>

#include <iostream>

#include "engine/core/exceptiontext.h"
#include "engine/export/exporter.h"
#include "engine/media/store.h"
#include "engine/model/doctypes/base.h"
#include "engine/model/document/currentdocument.h"
#include "engine/model/document/ovdoc.h"
#include "engine/model/registerpersistfactories.h"
#include "engine/platform/utf8.h"

using namespace Ov;
using namespace Ov::Export;

namespace {

/// Says Yes to every question.
struct Refusals : ExportObserver {
    void refuse(const wxString& text, const wxString&) override { last = text; }
    wxString last;
};

/// Answers why it failed; nothing when it didn't.
std::optional<wxString> exportProject(const wxString& path, bool quick) {
    OvDoc document(DocType::Base::docType("Photobook", PageFormat(), PhotoSortOrder::none));
    const WorkingDocument working(document);
    try {
        document.load(path);
        document.upgradeFromVersion();  // older ones don't tell how photos lie in their files
        document.checkPhotoDimensions(nullptr);
    } catch (const std::exception& error) {
        return textOf(error);
    }
    Refusals refusals;
    const ExportResult result = Exporter(document, quick).run(refusals);
    if (result.outcome == ExportResult::done) return {};
    return result.outcome == ExportResult::failed ? result.errorText : refusals.last;
}

}  // namespace

int main(int argc, char** argv) {
    const bool quick = argc > 1 && std::string(argv[1]) == "--quick";
    const int first = quick ? 2 : 1;
    if (argc <= first) {
        std::cerr << "export-project [--quick] PROJECT...\n";
        return 2;
    }
    requireUtf8Locale();
    const wxInitializer toolkit;
    wxLog::SetLogLevel(wxLOG_Warning);
    registerPersistFactories();
    Media::Store::instance().rescanPackages();

    int status = 0;
    for (int i = first; i < argc; ++i) {
        if (const auto failure =
                exportProject(wxFileName(wxString::FromUTF8(argv[i])).GetAbsolutePath(), quick)) {
            std::cerr << argv[i] << ": " << failure->utf8_string() << "\n";
            status = 1;
        }
    }
    return status;
}

#pragma once

#include <wx/gdicmn.h>
#include <wx/string.h>

#include <memory>
#include <optional>

#include "engine/export/exportobserver.h"
#include "engine/settings/userinfo.h"

class OvDoc;

namespace Ov::Export {

struct ExportResult {
    enum Outcome {
        done,     ///< the files of exportpaths.h are in place
        stopped,  ///< by Cancel, by a No, or after ExportObserver::refuse: the user knows why
        failed
    };
    Outcome outcome = done;
    wxString errorText;        ///< of a failure: translated, not wrapped
    bool lacksPhotos = false;  ///< which is why it has failed
};

/// One export of a project: the Master File and the proof beside its file, or a quick proof alone, which
/// takes their place. Unless it is done, the files of an earlier export stay as they are and nothing is left
/// behind. One export at a time.
class Exporter {
public:
    /// Copies the document and the details, so it belongs on the thread that owns them. The project must have
    /// a file, and a full export stores that file as it was saved.
    Exporter(const OvDoc& document, bool quick, const UserInfo* customerDetails = nullptr);
    ~Exporter();

    bool isQuickExport() const { return m_quick; }
    /// Pixels of the pages that ExportObserver::showPreview gets.
    wxSize getPreviewSize() const;

    /// Returns when all is over, so a window calls it on a worker; it starts more threads of its own. Throws
    /// nothing.
    ExportResult run(ExportObserver& observer);

private:
    const std::shared_ptr<OvDoc> m_document;
    const bool m_quick;
    std::optional<UserInfo> m_customerDetails;
};

}  // namespace Ov::Export

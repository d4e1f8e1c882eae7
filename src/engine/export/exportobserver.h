#pragma once

#include <wx/string.h>

namespace Ov {
class Image;
}

namespace Ov::Export {

/// Whoever watches an export: a progress dialog, a tool, a test. All calls come on the export's threads, some
/// at the same time, and none after Exporter::run has returned. Texts come translated.
class ExportObserver {
public:
    virtual ~ExportObserver() = default;

    /// Asked many times a second; once true it stays true.
    virtual bool isCancelled() const { return false; }

    /// The steps done never fall and never exceed the total, which stays the same. One call at a time.
    virtual void showProgress(int /*done*/, int /*total*/) {}
    /// The names of the pages in work, or "Finalising export". One call at a time.
    virtual void showPagesInProgress(const wxString& /*text*/) {}
    /// A page that has just been rendered, in sRGB, and a text such as "4 of 20". Pages are as large as
    /// Exporter::getPreviewSize says; a cover all around is larger.
    virtual void showPreview(const Image& /*page*/, const wxString& /*text*/) {}

    // The export waits for these two, which come before any page, on the thread that called Exporter::run.
    // Their texts are wrapped already.

    /// Yes or No, with the warning icon.
    virtual bool ask(const wxString& /*text*/, const wxString& /*caption*/) { return true; }
    /// Why the export doesn't begin, with the error icon. It then ends as stopped.
    virtual void refuse(const wxString& /*text*/, const wxString& /*caption*/) {}
};

}  // namespace Ov::Export

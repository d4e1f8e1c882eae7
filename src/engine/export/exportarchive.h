#pragma once

#include <wx/string.h>

#include <functional>
#include <memory>
#include <mutex>
#include <span>

#include "engine/export/qbfstreams.h"

class OvDoc;
class wxZipOutputStream;

namespace Ov::Export {

inline constexpr char pagesEntry[] = "pages.qbp";
inline constexpr char coverEntry[] = "cover.qbp";

/// Writes the Master File, a zip file. Any thread may add to it; failures throw ExpErr, and the file is of no
/// use after them.
class ExportArchive {
public:
    /// Failures name the second path.
    ExportArchive(const wxString& path, const wxString& shownPath);
    ~ExportArchive();

    /// As UTF-8.
    void addText(const wxString& name, const wxString& text);
    void addImage(const wxString& name, std::span<const uint8_t> encoded);
    /// The function is called again and again meanwhile, and may throw to stop a long copy.
    void addFile(const wxString& path, const wxString& name, const std::function<void()>& checkCancel = {});
    void close();

    /// For a PDF that is added as a file when it is finished.
    static std::unique_ptr<QBFOutputStream> createPartStream(const wxString& path);

    /// The name of a part that the product needs and that isn't in the file whole; empty when all is well.
    static wxString findMissingPart(const wxString& path, const OvDoc& document);

private:
    class FileStream;
    void addEntry(const wxString& name, int64_t size, bool deflated, const std::function<void()>& write);
    void check(bool succeeded) const;

    std::mutex m_mutex;  // held for a whole entry
    std::unique_ptr<FileStream> m_file;
    std::unique_ptr<wxZipOutputStream> m_zip;
};

}  // namespace Ov::Export

#pragma once

#include <atomic>
#include <span>

#include "engine/core/tempfileset.h"
#include "engine/export/exportarchive.h"
#include "engine/export/exportprogress.h"
#include "engine/export/printframes.h"
#include "engine/export/stagedfile.h"
#include "engine/values/ovcolour.h"
#include "engine/values/printmeasures.h"

namespace Ov::DocType {
class Base;
}

namespace Ov::Export {

// Millimetres: the sheet reaches over the bleed of its page by the slug.
inline constexpr double slug = 2;
inline constexpr double sheetMargin = bleed + slug;
inline constexpr double mmPerInch = 25.4;

/// Leaves whatever is at work when the export has been cancelled, or has failed elsewhere.
struct Stopped {};

/// A JPEG among the export's temporary files. Without a path it stands for no image.
struct ImageFile {
    wxString path;
    bool scrambled = false;
};

/// What the steps and workers of one export share. Any thread; the document is only read.
class ExportContext {
public:
    /// Throws ExpErr when a colour profile or the temporary folder is missing.
    ExportContext(const OvDoc& document, ExportObserver& observer, bool quick);
    /// Deletes the temporary files, and the new Master File and proof unless they have been put in place.
    ~ExportContext();

    const OvDoc& document;
    const DocType::Base& product;
    ExportObserver& observer;
    ExportProgress progress;
    const bool quick;
    const double dpi;
    const int jpegQuality;
    TempFileSet tempFiles;
    const StagedFile masterFile;
    const StagedFile proofFile;

    double pixelsPerMm() const { return dpi / mmPerInch; }
    /// The sheet that a page is printed on; of its place only the size has changed.
    OvRect getExportPageRect(int page) const;
    /// Three letters of the title and four digits, by which the lab finds what belongs together.
    const wxString& getUniqueId() const { return m_uniqueId; }

    bool keepGoing() const { return !m_stopped && !observer.isCancelled(); }
    /// Throws Stopped unless the export keeps going.
    void checkCancel() const;
    void stop() { m_stopped = true; }

    // ---- Colours. The profile is chosen before any worker starts.

    const ColourProfile& getExportProfile() const { return *m_exportProfile; }
    void setExportProfile(const ColourProfile& profile) { m_exportProfile = &profile; }
    /// A colour of the document in the export profile.
    OvColour convertColour(const OvColour& colour) const;
    /// Pixels in sRGB.
    void convertPixels(std::span<uint32_t> pixels) const;
    OvColour getCoverColour() const;
    /// In the export profile; empty when the branding has no such picture.
    Image loadBrandingPicture(const wxString& name) const;
    std::shared_ptr<const PrintFrame> getFrameImage(const wxString& path);

    // ---- Files

    /// Made at the first call.
    ExportArchive& getArchive();
    /// What would print without a watermark is scrambled. Failures throw ExpErr.
    ImageFile saveImageFile(std::span<const uint8_t> jpeg, bool scrambled);
    std::vector<uint8_t> readImageFile(const ImageFile& file) const;

    // ---- Lines for "meta.txt" and "exportlog.txt"

    void appendMetaLine(const wxString& line);
    void appendLogLine(const wxString& line);
    wxString getMetaText() const;
    wxString getExportLogText() const;

private:
    const wxString m_uniqueId;
    std::atomic<bool> m_stopped = false;
    const ColourProfile* m_designProfile = nullptr;  // in which the document's colours are meant
    const ColourProfile* m_exportProfile = nullptr;
    PrintFrames m_frames;

    mutable std::mutex m_mutex;  // guards the next three
    std::unique_ptr<ExportArchive> m_archive;
    wxString m_metaText;
    wxString m_exportLogText;
};

}  // namespace Ov::Export

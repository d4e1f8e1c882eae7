/*
 * Compares a rough estimate of the space an export takes with what is free, before anything else
 * is spent on it. The estimate adds up the user's data folder, the temporary folder and the
 * document's folder by file system. The first one that falls short is reported and ends the
 * export.
 */
#include "engine/export/diskspacecheck.h"

#include <wx/filename.h>

#include "engine/core/messagetext.h"
#include "engine/core/privatetempfolder.h"
#include "engine/model/doctypes/base.h"
#include "engine/model/document/ovdoc.h"
#include "engine/platform/systeminfo.h"
#include "engine/settings/programenvironment.h"
#include "engine/settings/translate.h"

namespace Ov::Export {
namespace {

constexpr uint64_t kilobyte = 1024, megabyte = 1024 * kilobyte, gigabyte = 1024 * megabyte;

}  // namespace

std::map<wxString, uint64_t> DiskSpaceCheck::estimate(const OvDoc& document) {
    const uint64_t pages = uint64_t(document.getNrPages());
    // Doubles the image sizes for all formats but those of size 2.
    const uint64_t size = document.getDocType().getPageFormat().size == 2 ? 1 : 2;
    constexpr uint64_t pageImage = 750 * kilobyte, proofPage = 800 * kilobyte, printPage = 1829 * kilobyte;

    std::map<wxString, uint64_t> needed;
    // Added rather than assigned, since several folders may share a file system and then need
    // their room together.
    needed[findMountPoint(ProgramEnvironment::getInstance().getUserDataDir())] +=
        400 * megabyte + 9'000'000 * uint64_t(document.countFrameImages());
    // Ten pages at the double size need 50 KB + 2 * (15000 + 2048 + 800) KB = 35746 KB.
    needed[findMountPoint(privateTempFolder())] +=
        5 * kilobyte * pages + size * (2 * pageImage * pages + 2 * megabyte + proofPage);
    needed[findMountPoint(wxFileName(document.getFilePath()).GetPath())] +=
        size * pages * (printPage + proofPage);
    return needed;
}

wxString DiskSpaceCheck::formatSize(uint64_t bytes) {
    const auto number = [](uint64_t value) { return wxString(std::to_string(value)); };
    // Division rounds down, and a limit itself still counts as the smaller unit: exactly 1 GB is
    // shown as 1024 MB.
    if (bytes > gigabyte) return translate("%s GB", number(bytes / gigabyte));
    if (bytes > megabyte) return translate("%s MB", number(bytes / megabyte));
    return translate("%s bytes", number(bytes));
}

PageProcessor::Answer DiskSpaceCheck::begin() {
    for (const auto& [drive, needed] : estimate(m_context.document)) {
        const int64_t free = getFreeSpace(drive);
        // A negative amount of free space lets the drive pass. After this line free is less than
        // needed, so the subtraction can't wrap around.
        if (free < 0 || uint64_t(free) >= needed) continue;
        const wxString shortfall =
            translate("You need %s more free on drive %s", formatSize(needed - uint64_t(free)), drive);
        m_context.observer.refuse(translate("Not enough free space:\n\n") + wrapMessageText(shortfall, 302),
                                  translate("Export warning"));
        return Answer::Abort;
    }
    return Answer::Continue;
}

}  // namespace Ov::Export

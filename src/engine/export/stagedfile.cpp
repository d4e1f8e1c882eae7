/*
 * Replaces a group of files together by way of hidden neighbours: drafts wait as ".new", and
 * former files step aside as ".old" while the drafts move in. If a move fails, the files already
 * replaced go back. Construction and destruction both delete the two hidden files, so drafts have
 * to be written in between and put in place before the object dies.
 */
#include "engine/export/stagedfile.h"

#include <unistd.h>
#include <wx/filename.h>

#include <cerrno>

#include "engine/export/outputfile.h"
#include "engine/platform/utf8.h"
#include "engine/platform/wholefile.h"

namespace Ov::Export {
namespace {

// "/a/b.pdf" with ".new" gives "/a/.b.pdf.new". It stays in the same folder, so that moving it is
// a mere renaming.
wxString hiddenBeside(const wxString& path, const char* ending) {
    const wxFileName file(path);
    return file.GetPathWithSep() + "." + file.GetFullName() + ending;
}

void removeFile(const wxString& path) {
    unlink(toUtf8(path).c_str());
}

}  // namespace

StagedFile::StagedFile(const wxString& path)
    : m_path(path), m_draftPath(hiddenBeside(path, ".new")), m_formerPath(hiddenBeside(path, ".old")) {
    discard();
}

void StagedFile::discard() const {
    removeFile(m_draftPath);
    removeFile(m_formerPath);
}

void StagedFile::putInPlace(const std::vector<const StagedFile*>& files) {
    for (size_t next = 0; next < files.size(); ++next) {
        const StagedFile& file = *files[next];
        // The last one needs no way back.
        if (next + 1 < files.size() && wxFileExists(file.m_path)) moveFile(file.m_path, file.m_formerPath);
        if (moveFile(file.m_draftPath, file.m_path)) continue;

        // Made before the way back, whose own calls may overwrite errno.
        const FileFailure failure(file.m_path, errno);
        // Earlier files without a former one were new, so they are deleted. The file that failed
        // is exempt: its place may still hold the old file.
        for (size_t moved = 0; moved <= next; ++moved) {
            if (!moveFile(files[moved]->m_formerPath, files[moved]->m_path) && moved < next)
                removeFile(files[moved]->m_path);
        }
        throw failure;
    }
    for (const StagedFile* file : files) flushFolderOf(file->m_path);
}

}  // namespace Ov::Export

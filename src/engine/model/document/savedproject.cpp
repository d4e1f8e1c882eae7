// Opening and saving projects. A save touches the good file only when the new one has been written, flushed
// to the disk and read back.
#include <wx/cmdproc.h>
#include <wx/file.h>
#include <wx/filename.h>
#include <wx/log.h>

#include <filesystem>
#include <utility>

#include "engine/core/exceptiontext.h"
#include "engine/core/files.h"
#include "engine/core/textexception.h"
#include "engine/model/doctypes/base.h"
#include "engine/model/document/currentdocument.h"
#include "engine/model/document/docsaveexception.h"
#include "engine/model/document/ovdoc.h"
#include "engine/model/objects/clonedpageobject.h"
#include "engine/model/objects/ovpicture.h"
#include "engine/persist/ovexception.h"
#include "engine/persist/xmlarchive.h"
#include "engine/platform/wholefile.h"
#include "engine/settings/appsettings.h"
#include "engine/settings/fixedkeys.h"

using Ov::AppSettings;
using Ov::DocSaveException;

namespace fs = std::filesystem;

namespace {

constexpr uint32_t versionWithBaseRotation = 18;
constexpr int backPage = 4;

fs::path toPath(const wxString& path) {
    return fs::path(path.fn_str().data());
}

void openProject(persist::XmlArchive& archive, const wxString& path, bool store) {
    const std::vector<uint8_t> key = Ov::getFixedKey(Ov::FixedKey::Project);
    archive.open(path, store, key.data(), static_cast<int>(key.size()));
}

void removeQuietly(const fs::path& path) {
    std::error_code ignored;
    if (!fs::is_directory(path, ignored)) fs::remove(path, ignored);
}

/// A project's name may be as long as the disk allows, which leaves no room for another ending.
wxString nameBeside(const wxString& path, const char* ending) {
    wxString name = path.AfterLast('/');
    const wxString folder = path.Left(path.length() - name.length());
    while (!name.empty() && Ov::isNameTooLong(name + ending)) name.RemoveLast();
    return folder + name + ending;
}

/// A file that stands under this name until the object ends, unless it was moved on.
class FileBeside {
public:
    FileBeside(const wxString& path, const char* ending) : name(nameBeside(path, ending)) {
        removeQuietly(toPath(name));  // what a killed program has left may not be writable
    }
    ~FileBeside() { removeQuietly(toPath(name)); }
    FileBeside(const FileBeside&) = delete;

    const wxString name;
};

/// A link stays one, and the project that it leads to is saved.
wxString resolveLink(const wxString& path) {
    std::error_code error;
    if (!fs::is_symlink(toPath(path), error)) return path;
    const fs::path target = fs::canonical(toPath(path), error);
    return error ? path : wxString(target.c_str(), *wxConvFileName);
}

/// Who may read the project and who may change it is the user's choice, not that of a save.
void copyPermissions(const fs::path& from, const fs::path& to) {
    std::error_code error;
    const fs::file_status status = fs::status(from, error);
    if (fs::is_regular_file(status)) fs::permissions(to, status.permissions(), error);
}

/// The user gets the numbers to quote; the log knows the reason.
[[noreturn]] void failAt(int step, const fs::path& path, const std::error_code& error) {
    wxLogError("%s: %s", wxString(path.c_str(), *wxConvFileName), error.message());
    throw DocSaveException(1, step);
}

/// Puts the new file in the project's place and the project in its backup's. When any step fails, all three
/// stand where they stood.
void rotate(const fs::path& written, const fs::path& project, const fs::path& backup) {
    const std::error_code isFolder = std::make_error_code(std::errc::is_a_directory);
    std::error_code error;
    if (!fs::exists(project, error)) {
        fs::rename(written, project, error);
        if (error) failAt(2, project, error);
        return;
    }
    if (fs::is_directory(project, error)) failAt(2, project, isFolder);

    const fs::path oldBackup = toPath(nameBeside(wxString(backup.c_str(), *wxConvFileName), ".old"));
    const bool hadBackup = fs::exists(backup, error);
    if (fs::is_directory(backup, error)) failAt(1, backup, isFolder);
    error.clear();
    if (hadBackup) fs::rename(backup, oldBackup, error);
    if (error) failAt(1, backup, error);

    // A second name for the project, so that it is never missing; where there are none, it moves.
    fs::create_hard_link(project, backup, error);
    if (error) fs::rename(project, backup, error);
    if (!error) fs::rename(written, project, error);
    if (error) {
        std::error_code ignored;
        if (fs::exists(project, ignored)) {
            removeQuietly(backup);
        } else {
            fs::rename(backup, project, ignored);
        }
        if (hadBackup) fs::rename(oldBackup, backup, ignored);
        failAt(2, project, error);
    }
    removeQuietly(oldBackup);
}

}  // namespace

void OvDoc::setFilePath(const wxString& path) {
    m_filePath = path;
    if (!path.empty() && wxFileName(path).GetExt() != "qbk") m_filePath += ".qbk";
}

bool OvDoc::fileExists() const {
    return wxFileName::FileExists(m_filePath);
}

bool OvDoc::isReadOnly() const {
    return fileExists() && !wxFileName::IsFileWritable(m_filePath);
}

// ---- Opening

bool OvDoc::load(const wxString& path) {
    m_pages.clear();
    m_filePath = path;
    {
        persist::XmlArchive archive;
        openProject(archive, path, false);
        serialize(archive);
    }
    completeOldFile();
    m_commandProcessor->ClearCommands();
    return true;
}

bool OvDoc::loadFromStream(wxInputStream& stream) {
    m_pages.clear();
    m_filePath.clear();
    persist::XmlArchive archive;
    const std::vector<uint8_t> key = Ov::getFixedKey(Ov::FixedKey::Project);
    archive.loadFromStream(stream, key.data(), static_cast<int>(key.size()));
    serialize(archive);
    m_modified = m_changedSinceAutoSave = false;
    m_commandProcessor->ClearCommands();
    return true;
}

void OvDoc::completeOldFile() {
    const Ov::WorkingDocument working(*this);
    const bool replacesLogos = AppSettings::getInstance().getReplaceLogos();
    if (m_docType->getFirstPageNumber() == -1) {
        if (!m_sysPicsOnPage) {
            trimCoverObjects(0);
            m_docType->decorateCover(getPage(0), *this, false);
            m_sysPicsOnPage = true;
        } else if (replacesLogos) {
            m_docType->resetCoverLogos(getPage(0));
        }
    }
    if (m_docType->hasBackPage()) {
        if (getNrPages() == backPage - 1) {
            appendEmptyPage();
            m_docType->decorateBackPage(getPage(backPage));
        } else if (replacesLogos && getNrPages() >= backPage) {
            m_docType->redecorateBackPage(getPage(backPage));
        }
    }
    if (fileVersion >= versionWithBaseRotation) return;
    for (OvPage& page : m_pages) {
        for (OvPageObject& object : page.objects()) {
            if (auto* picture = dynamic_cast<OvPicture*>(&object)) picture->upgradeRotationPre18();
        }
    }
}

// ---- Saving

void OvDoc::write(const wxString& path) const {
    // The style of the page numbers may still have to be looked up, in this document's sheet.
    const Ov::WorkingDocument working(const_cast<OvDoc&>(*this));
    persist::XmlArchive archive;
    openProject(archive, path, true);
    storeMembers(archive);
    archive.close();
    // Renaming may reach the disk before the content does.
    wxFile file(path, wxFile::read_write);
    if (!file.IsOpened() || !file.Flush()) throw OvException("model\\doc", 0, 0);
}

void OvDoc::writeAndReadBack(const wxString& path) const {
    try {
        write(path);
    } catch (const std::exception& error) {
        wxLogError("%s: %s", path, Ov::textOf(error));
        throw DocSaveException(2, 1);
    }
    try {
        OvDoc check(m_docType->clone());
        persist::XmlArchive archive;
        openProject(archive, path, false);
        check.serialize(archive);
    } catch (const std::exception& error) {
        wxLogError("%s: %s", path, Ov::textOf(error));
        throw DocSaveException(3, 1);
    }
}

void OvDoc::save() {
    try {
        repairAndFlag();
    } catch (const std::exception& error) {
        wxLogError("%s: %s", m_filePath, Ov::textOf(error));
        throw DocSaveException(2, 1);
    }
    const wxString project = resolveLink(m_filePath);
    const FileBeside written(project, ".saving");
    writeAndReadBack(written.name);
    copyPermissions(toPath(project), toPath(written.name));
    wxFileName backup(project);
    backup.SetExt("bak");
    rotate(toPath(written.name), toPath(project), toPath(backup.GetFullPath()));
    Ov::flushFolderOf(project);

    m_sysPicsOnPage |= m_docType->getFirstPageNumber() == -1;
    m_modified = m_changedSinceAutoSave = false;
    m_commandProcessor->ClearCommands();
}

void OvDoc::saveAs(const wxString& path) {
    const wxString before = std::exchange(m_filePath, path);
    try {
        save();
    } catch (...) {
        m_filePath = before;
        throw;
    }
}

bool OvDoc::saveCopy(const wxString& path) const {
    const FileBeside written(path, ".saving");
    try {
        writeAndReadBack(written.name);
    } catch (const DocSaveException&) {
        return false;
    }
    std::error_code error;
    fs::rename(toPath(written.name), toPath(path), error);
    if (error) wxLogError("%s: %s", path, error.message());
    return !error;
}

bool OvDoc::saveCopyPerFormat() const {
    for (int orientation : {PageFormat::landscape, PageFormat::square, PageFormat::portrait}) {
        if (orientation == m_docType->getPageFormat().orientation) continue;
        OvDoc copy(*this);
        try {
            copy.changeOrientation(orientation);
        } catch (const Ov::TextException&) {
            throw;  // a frame can't be loaded, which isn't the shape's fault
        } catch (const std::exception&) {
            continue;  // the product doesn't come in this shape
        }
        wxFileName name(m_filePath);
        name.SetName(name.GetName() + "_" + PageFormat::codeOf(orientation));
        copy.setFilePath(name.GetFullPath());
        copy.save();
    }
    return true;
}

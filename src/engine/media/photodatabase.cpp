#include "engine/media/photodatabase.h"

#include <sqlite3.h>
#include <wx/filename.h>
#include <wx/log.h>

#include "engine/core/files.h"
#include "engine/settings/programenvironment.h"

namespace Ov::Media {

namespace {

constexpr int version = 3;

// Turns stay when their photo is gone: it may lie on a disk that is not plugged in.
const char schema[] =
    "BEGIN;"
    "CREATE TABLE photos (path TEXT PRIMARY KEY, exifRotation REAL, userRotation REAL);"
    "CREATE TABLE headers (path TEXT PRIMARY KEY, fileTime INTEGER, fileSize INTEGER, width INTEGER,"
    " height INTEGER, orientation INTEGER, dateTaken INTEGER, previewAt INTEGER, previewSize INTEGER,"
    " isCmyk INTEGER) WITHOUT ROWID;"
    "PRAGMA user_version = 3;"
    "COMMIT";

// The photos that it knows are read again, for their colours. Those that are away keep their turns.
const char upgradeFrom1[] =
    "BEGIN;"
    "ALTER TABLE headers ADD COLUMN isCmyk INTEGER;"
    "UPDATE headers SET fileTime = -1;"
    "PRAGMA user_version = 3;"
    "COMMIT";

// PNG files are read again, for the turns that some of them ask for.
const char upgradeFrom2[] =
    "BEGIN;"
    "UPDATE headers SET fileTime = -1 WHERE path LIKE '%.png';"
    "PRAGMA user_version = 3;"
    "COMMIT";

/// A full disk or another program's lock says nothing against the file, which holds the user's turns.
bool isPassing(const wxSQLite3Exception& error) {
    const int code = error.GetErrorCode();
    return code == SQLITE_FULL || code == SQLITE_IOERR || code == SQLITE_BUSY || code == SQLITE_LOCKED;
}

}  // namespace

PhotoDatabase& PhotoDatabase::instance() {
    // Never destroyed: a worker may still ask while the program ends.
    static auto* database =
        new PhotoDatabase(ProgramEnvironment::getInstance().getUserDataDir() + "/photo.db");
    return *database;
}

PhotoDatabase::PhotoDatabase(const wxString& path) : m_path(path) {
    wxFileName::Mkdir(wxPathOnly(path), wxS_DIR_DEFAULT, wxPATH_MKDIR_FULL);
    if (open()) return;
    discard();
    open();
}

bool PhotoDatabase::open() {
    try {
        m_database.Open(m_path);
        m_database.SetBusyTimeout(1000);
        m_database.ExecuteUpdate("PRAGMA journal_mode = WAL");
        const int found = m_database.ExecuteScalar("PRAGMA user_version");
        if (found == 0) m_database.ExecuteUpdate(schema);
        if (found == 1) m_database.ExecuteUpdate(upgradeFrom1);
        if (found == 2) m_database.ExecuteUpdate(upgradeFrom2);
        if (m_database.ExecuteScalar("PRAGMA user_version") != version) return false;
        // Asks both tables, so that a damaged file is noticed now and not at the first photo.
        m_database.ExecuteScalar("SELECT COUNT(*) FROM photos WHERE exifRotation IS NULL");
        m_database.ExecuteScalar("SELECT COUNT(*) FROM headers WHERE fileTime IS NULL");
        return true;
    } catch (const wxSQLite3Exception& error) {
        wxLogError("%s: %s", m_path, error.GetMessage());
        return isPassing(error);
    }
}

void PhotoDatabase::discard() {
    try {
        if (m_database.IsOpen()) m_database.Close();
    } catch (const wxSQLite3Exception& error) {
        wxLogError("%s: %s", m_path, error.GetMessage());
    }
    for (const char* ending : {"", "-wal", "-shm"}) {
        removeFileIfThere(m_path + ending);
    }
}

bool PhotoDatabase::use(const std::function<void(wxSQLite3Database& database)>& work) {
    std::lock_guard lock(m_mutex);
    if (m_closed || !m_database.IsOpen()) return false;
    try {
        work(m_database);
        return true;
    } catch (const wxSQLite3Exception& error) {
        wxLogError("%s: %s", m_path, error.GetMessage());
        try {
            if (!m_database.GetAutoCommit()) m_database.Rollback();
            m_database.ExecuteUpdate("PRAGMA synchronous = FULL");  // what failed may have lowered it
        } catch (const wxSQLite3Exception&) {
            // the transaction is gone either way
        }
        return false;
    }
}

void PhotoDatabase::reset() {
    std::lock_guard lock(m_mutex);
    if (m_closed) return;
    discard();
    open();
}

void PhotoDatabase::close() {
    std::lock_guard lock(m_mutex);
    m_closed = true;
    try {
        if (m_database.IsOpen()) m_database.Close();
    } catch (const wxSQLite3Exception& error) {
        wxLogError("%s: %s", m_path, error.GetMessage());
    }
}

}  // namespace Ov::Media

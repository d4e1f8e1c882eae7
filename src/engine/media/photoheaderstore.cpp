/*
 * Keeps photo headers in memory and in a database, so that a photo is opened only when nothing is
 * known of it or its file's time or size has changed. getAll loads the stored rows of each folder
 * it meets, compares the stamps, reads the remaining photos in parallel and queues the readable
 * ones for flush. The lock is released during database work as well as while photos are read, so
 * other threads may add entries in between.
 */
#include "engine/media/photoheaderstore.h"

#include "engine/media/photodatabase.h"
#include "engine/media/photofiles.h"
#include "engine/work/parallel.h"

namespace Ov::Media {

namespace {

// Each transaction waits for the disk, so single photos are stored together.
constexpr size_t flushCount = 64;

// Keeps the slash: "a/b.jpg" gives "a/". Without a slash rfind gives npos, which wraps to 0 when 1
// is added, and the folder is empty.
std::string folderOf(const std::string& path) {
    return path.substr(0, path.rfind('/') + 1);
}

}  // namespace

PhotoHeaderStore& PhotoHeaderStore::instance() {
    static auto* store = new PhotoHeaderStore(PhotoDatabase::instance());  // as long-lived as its database
    return *store;
}

void PhotoHeaderStore::loadFolder(const std::string& folder) {
    {
        std::lock_guard lock(m_mutex);
        // Marked before its rows are there, so a second thread doesn't wait for them: it may find
        // nothing yet and read the photo itself. The folder isn't loaded again, even if the
        // database fails.
        if (!m_folders.insert(folder).second) return;
    }
    std::unordered_map<std::string, Entry> found;
    m_database.use([&](wxSQLite3Database& database) {
        // All that begins with the folder; "0" follows "/" in the order of characters.
        auto statement = database.PrepareStatement("SELECT * FROM headers WHERE path >= ?1 AND path < ?2");
        // For "a/" the range runs from "a/" up to, but without, "a0". It takes in the subfolders,
        // too; when one of them is loaded later, merge leaves the entries that are already there.
        const std::string end = folder.empty() ? "0" : folder.substr(0, folder.size() - 1) + "0";
        statement.Bind(1, folder.c_str());
        statement.Bind(2, end.c_str());
        auto rows = statement.ExecuteQuery();
        while (rows.NextRow()) {
            Entry entry{rows.GetInt64(1).GetValue(), rows.GetInt64(2).GetValue(), {}};
            // These follow the order of PhotoHeader's members, and flush binds them in the same
            // order, so all three must change together. Columns count from 0 here, parameters from
            // 1 there.
            entry.header = {rows.GetInt(3),
                            rows.GetInt(4),
                            rows.GetInt(5),
                            rows.GetInt64(6).GetValue(),
                            rows.GetInt64(7).GetValue(),
                            rows.GetInt64(8).GetValue(),
                            rows.GetBool(9)};
            found.emplace(rows.GetString(0).utf8_string(), entry);
        }
    });
    std::lock_guard lock(m_mutex);
    m_entries.merge(found);  // what was read since then is newer and stays
}

const PhotoHeaderStore::Entry* PhotoHeaderStore::find(const std::string& path, const Entry& stamp) const {
    const auto found = m_entries.find(path);
    if (found == m_entries.end()) return nullptr;
    const Entry& entry = found->second;
    // Any difference counts as a change, even an older time, as when a file is replaced by an
    // earlier copy. The pointer leads into m_entries, so its content must be copied before the
    // lock is released.
    return entry.fileTime == stamp.fileTime && entry.fileSize == stamp.fileSize ? &entry : nullptr;
}

PhotoHeader PhotoHeaderStore::get(const wxString& path) {
    return getAll({path}).front();
}

std::vector<PhotoHeader> PhotoHeaderStore::getAll(const std::vector<wxString>& paths) {
    std::vector<std::string> names(paths.size());
    std::vector<Entry> entries(paths.size());
    std::vector<size_t> unknown;
    const PhotoFiles files = findPhotoFiles(paths);
    std::string folder;
    for (size_t i = 0; i < paths.size(); i++) {
        names[i] = paths[i].utf8_string();
        // loadFolder takes the lock itself, so it has to come before the lock below. The first
        // path needs its own condition, since its folder may be empty like the initial value.
        if (const std::string its = folderOf(names[i]); i == 0 || its != folder) loadFolder(folder = its);
        const PhotoFile& file = files.at(paths[i]);
        std::lock_guard lock(m_mutex);
        if (!file.isThere) {
            // When its disk is there again, the photo will still lie as it did.
            if (const auto known = m_entries.find(names[i]); known != m_entries.end())
                entries[i].header.orientation = known->second.header.orientation;
            continue;
        }
        entries[i].fileTime = file.time;
        entries[i].fileSize = file.size;
        if (const Entry* known = find(names[i], entries[i]))
            entries[i].header = known->header;
        else
            unknown.push_back(i);
    }

    // Each call writes only its own element, and the vector doesn't grow meanwhile, so this needs
    // no lock.
    forEachWaiting(unknown.size(), [&](size_t index) {
        const size_t i = unknown[index];
        entries[i].header = readPhotoHeader(paths[i]);
    });

    // Several paths are stored at once, even if only one of them was new; a single one waits until
    // 64 names are queued.
    bool isEnough = paths.size() > 1;
    {
        std::lock_guard lock(m_mutex);
        for (size_t i : unknown) {
            // An unreadable photo is remembered here as well, with its stamp, so it isn't tried
            // again until its file changes.
            m_entries[names[i]] = entries[i];
            // A photo that can't be read today may be readable when the program starts again.
            if (entries[i].header.width > 0) m_unsaved.push_back(names[i]);
        }
        isEnough = !m_unsaved.empty() && (isEnough || m_unsaved.size() >= flushCount);
    }
    if (isEnough) flush();

    std::vector<PhotoHeader> headers;
    for (const Entry& entry : entries) headers.push_back(entry.header);
    return headers;
}

void PhotoHeaderStore::flush() {
    std::vector<std::pair<std::string, Entry>> rows;
    {
        std::lock_guard lock(m_mutex);
        // A name may be queued twice if its file changed in between; both rows then carry the
        // newest entry. The copies let other threads go on while the database writes.
        for (const std::string& path : m_unsaved) rows.emplace_back(path, m_entries[path]);
        m_unsaved.clear();
    }
    if (rows.empty()) return;
    m_database.use([&](wxSQLite3Database& database) {
        // Headers can be read again after a power cut, so nobody waits for the disk.
        database.ExecuteUpdate("PRAGMA synchronous = NORMAL");
        database.Begin();
        auto statement =
            database.PrepareStatement("INSERT OR REPLACE INTO headers VALUES (?, ?, ?, ?, ?, ?, ?, ?, ?, ?)");
        for (const auto& [path, entry] : rows) {
            const PhotoHeader& header = entry.header;
            const int64_t numbers[] = {entry.fileTime,   entry.fileSize,     header.width,
                                       header.height,    header.orientation, header.dateTaken,
                                       header.previewAt, header.previewSize, header.isCmyk};
            statement.Bind(1, path.c_str());
            // Parameter 1 is the path, so numbers[0] goes to 2 and numbers[8] to 10.
            for (int i = 0; i < 9; i++) statement.Bind(i + 2, wxLongLong(numbers[i]));
            statement.ExecuteUpdate();
            statement.Reset();
        }
        // SQLite changes the synchronous level only outside a transaction, so it is set before
        // Begin and set back after Commit. It belongs to the connection, which others use as well.
        database.Commit();
        database.ExecuteUpdate("PRAGMA synchronous = FULL");
    });
}

}  // namespace Ov::Media

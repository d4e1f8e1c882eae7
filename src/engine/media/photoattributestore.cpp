/*
 * Reads and writes the turns of photos in the "photos" table, one row for each path. Each query
 * runs inside PhotoDatabase::use, which holds the database's lock, logs SQLite errors and returns
 * false instead of throwing them. The results of use are ignored here, so a failed read gives what
 * was gathered until then, at first nothing, and a failed write is dropped.
 */
#include "engine/media/photoattributestore.h"

#include "engine/media/photodatabase.h"
#include "engine/media/photoheaderstore.h"

namespace Ov::Media {

PhotoAttributeStore& PhotoAttributeStore::instance() {
    static PhotoAttributeStore store(PhotoDatabase::instance());
    return store;
}

std::optional<PhotoAttributes> PhotoAttributeStore::getAttributes(const wxString& path) {
    std::optional<PhotoAttributes> found;
    m_database.use([&](wxSQLite3Database& database) {
        auto statement =
            database.PrepareStatement("SELECT exifRotation, userRotation FROM photos WHERE path = ?");
        statement.Bind(1, path);
        auto rows = statement.ExecuteQuery();
        if (rows.NextRow()) found = PhotoAttributes{path, rows.GetDouble(0), rows.GetDouble(1)};
    });
    return found;
}

std::map<wxString, double> PhotoAttributeStore::getUserRotations() {
    std::map<wxString, double> turns;
    m_database.use([&](wxSQLite3Database& database) {
        // Photos missing from the map have no turn by the user or no row.
        auto rows = database.ExecuteQuery("SELECT path, userRotation FROM photos WHERE userRotation != 0");
        while (rows.NextRow()) turns[rows.GetString(0)] = rows.GetDouble(1);
    });
    return turns;
}

void PhotoAttributeStore::setAttributes(const PhotoAttributes& attributes) {
    m_database.use([&](wxSQLite3Database& database) {
        // Replaces the whole row, so both turns in "attributes" have to be current.
        auto statement = database.PrepareStatement("INSERT OR REPLACE INTO photos VALUES (?, ?, ?)");
        statement.Bind(1, attributes.path);
        statement.Bind(2, attributes.exifRotation);
        statement.Bind(3, attributes.userRotation);
        statement.ExecuteUpdate();
    });
}

void PhotoAttributeStore::setExifRotation(const wxString& path, double degrees) {
    m_database.use([&](wxSQLite3Database& database) {
        // Writing costs the disk a moment, so a row that says so already stays untouched.
        auto statement = database.PrepareStatement(
            "INSERT INTO photos VALUES (?1, ?2, 0) ON CONFLICT (path) DO UPDATE SET exifRotation = ?2"
            " WHERE exifRotation IS NOT ?2");
        // A new row starts with a user's turn of 0. A row with 90 and 180 that is given 0 becomes
        // 0 and 180. IS NOT also holds for a NULL in the row, where != would leave it unchanged.
        statement.Bind(1, path);
        statement.Bind(2, degrees);
        statement.ExecuteUpdate();
    });
}

void PhotoAttributeStore::reset() {
    m_database.reset();
}

void PhotoAttributeStore::close() {
    // This has to come first: once the database is closed, use returns without running its work.
    PhotoHeaderStore::instance().flush();
    m_database.close();
}

}  // namespace Ov::Media

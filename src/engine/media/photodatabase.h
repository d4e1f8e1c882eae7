#pragma once

#include <wx/string.h>
#include <wx/wxsqlite3.h>

#include <functional>
#include <mutex>

namespace Ov::Media {

/// "photo.db" in the user's data folder, with one connection under one lock. It never throws: a file that
/// can't be used is begun anew, and failing that nothing is stored and nothing is found.
class PhotoDatabase {
public:
    static PhotoDatabase& instance();
    explicit PhotoDatabase(const wxString& path);

    /// False when the database can't do it; the log says why.
    bool use(const std::function<void(wxSQLite3Database& database)>& work);
    void reset();
    /// For good: from then on nothing is stored or found.
    void close();

private:
    /// With the lock held, like the next. False when the file is damaged.
    bool open();
    void discard();

    const wxString m_path;
    std::mutex m_mutex;
    wxSQLite3Database m_database;
    bool m_closed = false;
};

}  // namespace Ov::Media

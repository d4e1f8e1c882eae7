#pragma once

#include <map>
#include <optional>

#include "engine/media/photoattributes.h"

namespace Ov::Media {

class PhotoDatabase;

/// The turns of every photo. Any thread; it never throws: failing all else it answers as if it were empty.
class PhotoAttributeStore {
public:
    /// Opens "photo.db" at its first use.
    static PhotoAttributeStore& instance();
    explicit PhotoAttributeStore(PhotoDatabase& database) : m_database(database) {}

    std::optional<PhotoAttributes> getAttributes(const wxString& path);
    /// Of all photos that the user has turned, by path: quicker than asking for many one by one.
    std::map<wxString, double> getUserRotations();
    void setAttributes(const PhotoAttributes& attributes);
    /// Sets the camera's turn alone and leaves the user's, which may change at the same time.
    void setExifRotation(const wxString& path, double degrees);
    void reset();
    /// At exit: from then on reads answer none and writes do nothing.
    void close();

private:
    PhotoDatabase& m_database;
};

}  // namespace Ov::Media

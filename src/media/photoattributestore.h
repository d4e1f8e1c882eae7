#pragma once

#include <memory>
#include <optional>

#include "media/photoattributes.h"

namespace Ov::Media {

/// The turns of every photo, kept in "photo.db" of the user's data folder. Any thread; it never throws: a
/// file that can't be used is begun anew, and failing that the store answers as if it were empty.
class PhotoAttributeStore {
public:
    static PhotoAttributeStore& instance();

    std::optional<PhotoAttributes> getAttributes(const wxString& path);
    void setAttributes(const PhotoAttributes& attributes);
    /// Sets the camera's turn alone and leaves the user's, which may change at the same time.
    void setExifRotation(const wxString& path, double degrees);
    void reset();
    /// At exit: from then on reads answer none and writes do nothing.
    void close();

private:
    PhotoAttributeStore();
    ~PhotoAttributeStore();
    struct Database;
    std::unique_ptr<Database> m_database;
};

}  // namespace Ov::Media

#pragma once

#include <wx/string.h>

#include <cstdint>
#include <map>
#include <optional>
#include <vector>

namespace Ov::Media {

/// What a disk says of a photo's file.
struct PhotoFile {
    bool isThere = false;
    int64_t time = 0;  ///< nanoseconds
    int64_t size = 0;

    int64_t seconds() const { return time / 1'000'000'000; }
};

/// From the disk, unless the thread knows it. On a disk that hangs it isn't there. Any thread.
PhotoFile findPhotoFile(const wxString& path);

using PhotoFiles = std::map<wxString, PhotoFile>;
/// For many photos at once: a network folder takes long for each answer, but gives several at a time.
PhotoFiles findPhotoFiles(const std::vector<wxString>& paths);

/// Of each folder the photos that lie in it.
using PhotoLists = std::map<wxString, std::vector<wxString>>;

/// While it stands, its thread knows these files and folders and doesn't ask the disk again. What the window
/// thread knows all others know, too, since they work for it. Made for one operation that looks at the same
/// photos several times; what it sees is the moment at which they were found.
class KnownPhotoFiles {
public:
    explicit KnownPhotoFiles(PhotoFiles files, PhotoLists lists = {});
    ~KnownPhotoFiles();
    KnownPhotoFiles(const KnownPhotoFiles&) = delete;
    KnownPhotoFiles& operator=(const KnownPhotoFiles&) = delete;

    /// Nothing when the thread doesn't know it.
    static std::optional<PhotoFile> find(const wxString& path);
    static std::optional<std::vector<wxString>> findList(const wxString& folder);

private:
    template <class Value>
    using Member = const std::map<wxString, Value> KnownPhotoFiles::*;

    static void stand(const KnownPhotoFiles* scope);
    template <class Value>
    static std::optional<Value> findIn(Member<Value> member, const wxString& path);
    template <class Value>
    static const Value* findFrom(const KnownPhotoFiles* scope, Member<Value> member, const wxString& path);

    const PhotoFiles m_files;
    const PhotoLists m_lists;
    const KnownPhotoFiles* const m_outer;
};

}  // namespace Ov::Media

#pragma once

#include <wx/filename.h>

#include <filesystem>

#include "engine/model/document/ovdoc.h"
#include "engine/model/objects/exactclass.h"
#include "engine/model/objects/ovpicture.h"
#include "support/photos.h"

/// A folder of small photos, every third one upright.
struct PhotosInFolder {
    /// They are tiny unless it matters how sharp they print.
    explicit PhotosInFolder(int count, int shortSide = 60) : path(wxFileName::CreateTempFileName("")) {
        wxRemoveFile(path);
        wxMkdir(path);
        const int longSide = shortSide * 3 / 2;
        const auto wide = Ov::photos::makeJpeg({.width = longSide, .height = shortSide});
        const auto upright = Ov::photos::makeJpeg({.width = shortSide, .height = longSide});
        for (int i = 0; i < count; ++i)
            Ov::photos::save(wxString::Format("%s/%04d.jpg", path, i), i % 3 == 2 ? upright : wide);
    }
    ~PhotosInFolder() { remove(); }
    /// Photos without a date are sorted by that of their files, and a second may begin while they are
    /// written.
    void giveOneDate() const {
        if (!wxDirExists(path)) return;
        const auto now = std::filesystem::file_time_type::clock::now();
        for (const auto& file : std::filesystem::directory_iterator(path.utf8_string()))
            std::filesystem::last_write_time(file, now);
    }
    void remove() const {
        if (wxDirExists(path)) wxFileName::Rmdir(path, wxPATH_RMDIR_RECURSIVE);
    }

    const wxString path;
};

/// The files of the user's photos on these pages.
inline std::vector<wxString> photosOn(const OvDoc& document, int first, int last) {
    std::vector<wxString> files;
    for (int page = first; page <= last; ++page) {
        for (const OvPageObject& object : document.getPage(page).objects()) {
            const auto* photo = Ov::asExactly<OvPicture>(object);
            if (photo && !photo->isPackageImage()) files.push_back(photo->getImageReference().path);
        }
    }
    return files;
}

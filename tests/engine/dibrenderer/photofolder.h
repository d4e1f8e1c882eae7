#pragma once

#include <gtest/gtest.h>
#include <wx/log.h>

#include <chrono>
#include <filesystem>

#include "engine/model/objects/ovpicture.h"
#include "support/photos.h"

namespace Ov {

/// A folder for photos and one for a cache.
class PhotoFolder : public testing::Test {
protected:
    PhotoFolder() { std::filesystem::create_directories(m_folder / "cache"); }
    ~PhotoFolder() override { std::filesystem::remove_all(m_folder); }

    wxString pathOf(const std::string& name) const { return wxString((m_folder / name).string()); }
    wxString cacheFolder() const { return pathOf("cache"); }

    /// Files as young as these aren't cached, so it makes them older.
    void save(const std::string& name, const std::vector<uint8_t>& bytes, int hoursAgo = 1) const {
        photos::save(pathOf(name), bytes);
        const auto now = std::filesystem::file_time_type::clock::now();
        std::filesystem::last_write_time(m_folder / name, now - std::chrono::hours(hoursAgo));
    }

    /// On a page; the photo need not exist.
    OvPicture place(const std::string& name, bool corrected = false) const {
        OvPicture picture("file://" + pathOf(name), OvRect(0, 0, 90, 60), false);
        picture.setAutoColourCorrection(corrected);
        return picture;
    }

    static Image plain(int width, int height, const OvColour& colour) {
        Image image(width, height);
        image.fill(colour);
        return image;
    }

private:
    const std::filesystem::path m_folder = std::filesystem::temp_directory_path() /
                                           testing::UnitTest::GetInstance()->current_test_info()->name();
    const wxLogNull m_quiet;
};

}  // namespace Ov

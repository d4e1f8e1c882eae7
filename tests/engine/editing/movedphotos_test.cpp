/*
 * Asks findMovedPhoto for one photo of a small folder tree after parts of the tree were moved. The
 * fixture writes four JPEGs and puts them into a book; a test then renames folders or rewrites
 * files. findBens tells the search where Anna's first photo went and returns the result relative
 * to the test folder, or an empty text when nothing was found.
 */
#include "engine/editing/movedphotos.h"

#include <filesystem>

#include "engine/editing/editedbook.h"
#include "support/photos.h"

using namespace Ov;
namespace fs = std::filesystem;

namespace {

/// The folders of two cameras, copied together, with the same names in them. The book has both.
class MovedPhotos : public testing::Test {
protected:
    // Leaves page 1 with Anna's photos at index 0 and 1 and Ben's at 2 and 3; the tests delete by
    // these numbers. Remains of an earlier run are removed first, as they could be found by the
    // search.
    MovedPhotos() {
        fs::remove_all(m_folder);
        for (const char* camera : {"anna", "ben"}) {
            for (const char* name : {"1.jpg", "2.jpg"}) {
                const wxString path = write(wxString("trip/") + camera + "/" + name);
                m_book->getPage(1).addObject(OvPicture("file://" + path, 100, false));
            }
        }
    }
    ~MovedPhotos() override { fs::remove_all(m_folder); }

    // All files get the same time unless seconds says otherwise. Writing to an existing name lets
    // a test change the shape or time of a photo in place.
    wxString write(const wxString& name, int height = 40, int seconds = 0) const {
        const fs::path path = m_folder / name.utf8_string();
        fs::create_directories(path.parent_path());
        photos::save(path.string(), photos::makeJpeg({.width = 60, .height = height}));
        fs::last_write_time(path, m_time + std::chrono::seconds(seconds));
        return path.string();
    }
    wxString at(const wxString& name) const { return "file://" + m_folder.string() + "/" + name; }
    void move(const char* from, const char* to) const {
        fs::create_directories((m_folder / to).parent_path());
        fs::rename(m_folder / from, m_folder / to);
    }
    /// Where the second photo of Ben's is found, once Anna's first has been located.
    wxString findBens(const wxString& annas) const {
        const LocatedFolders folders{
            {at("trip/anna"), describeFolder(*m_book, at("trip/anna/1.jpg"), annas)}};
        wxString found = findMovedPhoto(*m_book, at("trip/ben/2.jpg"), folders).value_or("");
        found.Replace(at(""), "");
        return found;
    }

    const fs::path m_folder = fs::temp_directory_path() / "movedphotos";
    const fs::file_time_type m_time = fs::file_time_type::clock::now() - std::chrono::hours(1000);
    const std::unique_ptr<OvDoc> m_book = makeBook(2);
};

}  // namespace

TEST_F(MovedPhotos, AreFoundBesideThoseThatMovedAlong) {
    move("trip", "2024/rome");
    EXPECT_EQ(findBens(at("2024/rome/anna/1.jpg")), "2024/rome/ben/2.jpg");
    // Also when copying has given all of them new times
    for (const char* name : {"anna/1.jpg", "anna/2.jpg", "ben/1.jpg", "ben/2.jpg"})
        write(wxString("2024/rome/") + name, 40, 5000);
    EXPECT_EQ(findBens(at("2024/rome/anna/1.jpg")), "2024/rome/ben/2.jpg");
}

TEST_F(MovedPhotos, AreNeverThoseOfAnotherCamera) {
    move("trip/ben", "elsewhere");
    move("trip/anna", "2024/anna");
    EXPECT_EQ(findBens(at("2024/anna/1.jpg")), "") << "Anna's second photo is still missing";
    OvPicture annas(at("2024/anna/2.jpg"), 100, false);
    // Replaces Anna's second photo, still listed under its old path, by the same one at its new
    // path. The file is then no longer missing but in use.
    m_book->getPage(1).deleteObject(1);
    m_book->getPage(2).addObject(annas);
    EXPECT_EQ(findBens(at("2024/anna/1.jpg")), "") << "it is in the book";
}

TEST_F(MovedPhotos, AreNotKnownByATimeThatAllOfThemHave) {
    move("trip/anna", "anna 2024");
    move("trip/ben", "ben 2024");
    m_book->getPage(1).deleteObject(1);  // Anna's second
    // Nothing in the book claims Anna's second file now, but its time is the same as that of the
    // others and proves nothing.
    EXPECT_EQ(findBens(at("anna 2024/1.jpg")), "");
}

TEST_F(MovedPhotos, AreFoundAmongOthersByTimeAndShape) {
    m_book->getPage(1).deleteObject(3);
    // The file is written, ten seconds later than the others, before the picture is made from it.
    // Appending puts Ben's second back at index 3, so index 1 is still Anna's second.
    m_book->getPage(1).addObject(OvPicture("file://" + write("trip/ben/2.jpg", 40, 10), 100, false));
    move("trip/anna/1.jpg", "all/1.jpg");
    move("trip/ben/2.jpg", "all/2.jpg");
    fs::remove_all(m_folder / "trip");
    m_book->getPage(1).deleteObject(1);  // Anna's second
    EXPECT_EQ(findBens(at("all/1.jpg")), "all/2.jpg");
    // The name and time still match, but 60 by 60 pixels are not 60 by 40. After that the shape is
    // right again and the time is off, by 60 seconds where 10 are expected.
    write("all/2.jpg", 60, 10);
    EXPECT_EQ(findBens(at("all/1.jpg")), "");
    write("all/2.jpg", 40, 60);
    EXPECT_EQ(findBens(at("all/1.jpg")), "");
}

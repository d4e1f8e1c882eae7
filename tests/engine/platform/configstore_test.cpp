/*
 * Checks that settings survive being written to a file and read by another store, and that
 * failures leave usable data behind. Each test works in a temporary folder of its own, removed
 * afterwards. Most tests change values through one store and open a second on the same path,
 * because the first could answer from memory alone.
 */
#include "engine/platform/configstore.h"

#include <gtest/gtest.h>
#include <sys/stat.h>
#include <wx/file.h>
#include <wx/filename.h>
#include <wx/log.h>

#include <cstdlib>

using Ov::ConfigStore;

namespace {

class ConfigStoreTest : public testing::Test {
protected:
    ConfigStoreTest() {
        // An array and not a pointer to a literal, since mkdtemp writes the final name over the X
        // characters.
        char name[] = "/tmp/orvela-test-XXXXXX";
        folder = mkdtemp(name);
        // The folder "new" doesn't exist yet, so the store has to make it before its first save
        // can succeed.
        path = folder + "/new/preferences";
    }
    ~ConfigStoreTest() override { wxFileName::Rmdir(folder, wxPATH_RMDIR_RECURSIVE); }

    wxString folder;
    wxString path;
};

TEST_F(ConfigStoreTest, keepsEveryValueAsItIs) {
    // Each text holds something a line-based file could lose or change: outer blanks, quotes, line
    // breaks, variables, or a backslash before an n. The last literal is split because the e would
    // otherwise be read as part of the hex escape.
    const wxString texts[] = {"",
                              "plain",
                              " blanks ",
                              "\"quoted\"",
                              "two\nlines\tand a tab",
                              "$HOME and ${HOME}",
                              "=",
                              "C:\\new",
                              wxString::FromUTF8("Gr\xc3\xbc\xc3\x9f"
                                                 "e \xf0\x9f\x93\xb7")};
    {
        ConfigStore store(path);
        for (size_t i = 0; i < std::size(texts); ++i)
            store.setString(wxString::Format("/Texts/%zu", i), texts[i]);
        // The sum isn't exactly 0.3, so it comes back equal only if enough digits are stored.
        store.setDouble("/Canvas/Zoom", 0.1 + 0.2);
        // Too large for 32 bits.
        store.setInt("/Canvas/DiskCacheSize", 5'000'000'000);
        store.setBool("/Edit/Mode", true);
        store.setString("/TopLevel", "1.5");
    }
    ConfigStore store(path);
    for (size_t i = 0; i < std::size(texts); ++i) {
        EXPECT_EQ(store.getString(wxString::Format("/Texts/%zu", i)), texts[i]);
    }
    EXPECT_EQ(store.getDouble("/Canvas/Zoom"), 0.1 + 0.2);
    EXPECT_EQ(store.getInt("/Canvas/DiskCacheSize"), 5'000'000'000);
    EXPECT_EQ(store.getBool("/Edit/Mode"), true);
    EXPECT_EQ(store.getDouble("/TopLevel"), 1.5);
}

TEST_F(ConfigStoreTest, answersNothingForMissingAndMalformedValues) {
    ConfigStore store(path);
    // The number in front doesn't count: a value must be numeric as a whole.
    store.setString("/Text", "12 pages");
    EXPECT_EQ(store.getInt("/Text"), std::nullopt);
    EXPECT_EQ(store.getBool("/Text"), std::nullopt);
    EXPECT_EQ(store.getDouble("/Text"), std::nullopt);
    EXPECT_EQ(store.getString("/Missing"), std::nullopt);
    EXPECT_FALSE(store.hasEntry("/Missing"));
}

TEST_F(ConfigStoreTest, deletesAWholeGroupOnly) {
    {
        ConfigStore store(path);
        store.setInt("/Uploader/Size", 1);
        store.setInt("/Uploader/Last/Size", 1);
        // Shares the first letters of the group's name but lies outside it, so comparing prefixes
        // without the slash would delete it too.
        store.setInt("/UploaderName", 1);
        EXPECT_TRUE(store.deleteGroup("/Uploader"));
        EXPECT_FALSE(store.deleteGroup("/Uploader"));
        EXPECT_FALSE(store.hasEntry("/Uploader/Last/Size"));
    }
    const ConfigStore store(path);
    EXPECT_FALSE(store.hasEntry("/Uploader/Size"));
    EXPECT_TRUE(store.hasEntry("/UploaderName"));
}

TEST_F(ConfigStoreTest, isReadableByTheUserAlone) {
    ConfigStore(path).setInt("/Number", 1);
    struct stat status;
    ASSERT_EQ(stat(path.fn_str(), &status), 0);
    EXPECT_EQ(status.st_mode & 0777, 0600u);
}

TEST_F(ConfigStoreTest, leavesTheOldFileWhenItCantWrite) {
    ConfigStore store(path);
    ASSERT_TRUE(store.setInt("/Number", 1));
    // Even root can't write beside a file whose folder has gone.
    ASSERT_EQ(rename((folder + "/new").fn_str(), (folder + "/moved").fn_str()), 0);
    const wxLogNull quiet;
    EXPECT_FALSE(store.setInt("/Number", 2));
    // The store keeps the new value in memory although saving failed, so only the result of setInt
    // tells that the file is behind.
    EXPECT_EQ(store.getInt("/Number"), 2);
    EXPECT_EQ(ConfigStore(folder + "/moved/preferences").getInt("/Number"), 1);
}

TEST_F(ConfigStoreTest, keepsWhatCanBeReadOfADamagedFile) {
    // Makes the folder that holds the file, because wxFile doesn't create folders.
    wxFileName(path).Mkdir();
    // Two lines aren't valid UTF-8, a value and a group header. The entries around them must
    // survive.
    const std::string damaged = "Top=1\nBad=\xff\n[Group]\nNext=2\n[\xfe]\nStray=3\n[Last]\nNumber=4\n";
    ASSERT_TRUE(wxFile(path, wxFile::write).Write(damaged.data(), damaged.size()));
    const wxLogNull quiet;
    ASSERT_TRUE(ConfigStore(path).setInt("/New", 5));
    const ConfigStore store(path);
    for (const auto& [key, value] :
         {std::pair("/Top", 1), {"/Group/Next", 2}, {"/Last/Number", 4}, {"/New", 5}})
        EXPECT_EQ(store.getInt(key), value) << key;
    // Stray follows the unreadable header and must not fall into the group before it.
    EXPECT_FALSE(store.hasEntry("/Group/Stray"));
    wxString copy;
    // Latin-1 turns each byte into one character, so the lengths can be compared even though the
    // content isn't UTF-8.
    ASSERT_TRUE(wxFile(path + ".damaged").ReadAll(&copy, wxConvISO8859_1));
    EXPECT_EQ(copy.length(), damaged.length());
}

}  // namespace

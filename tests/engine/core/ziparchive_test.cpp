/*
 * Checks reading zip entries from several threads at once, after the file was replaced, and when
 * they unpack to very much. The tests write an archive to /tmp and open it with ZipArchive.
 * readEntry gives bytes or nothing, so an empty entry differs from a refused one.
 */
#include "engine/core/ziparchive.h"

#include <gtest/gtest.h>
#include <wx/filename.h>
#include <wx/wfstream.h>
#include <wx/zipstrm.h>

#include <atomic>
#include <string>
#include <thread>

#include "engine/platform/wholefile.h"
#include "support/files.h"

namespace Ov {
namespace {

TEST(ZipArchive, ManyThreadsReadTheSameEntry) {
    const wxString path = wxFileName::CreateTempFileName("/tmp/orvela-zip-");
    const std::string text(1000, 'x');
    {
        wxFFileOutputStream file(path);
        wxZipOutputStream zip(file);
        // PutNextEntry takes ownership of the entry, so nothing here deletes it.
        auto* packed = new wxZipEntry("packed");
        // Other tools add such data, here a time, and the toolkit's copies of an entry share it.
        packed->SetExtra("UT\5\0\1\0\0\0\0", 9);
        zip.PutNextEntry(packed);
        zip.Write(text.data(), text.size());
        zip.PutNextEntry("empty");
        // Closing the zip writes its directory into the file, so it must come first.
        ASSERT_TRUE(zip.Close() && file.Close());
    }
    const ZipArchive archive(path);
    ASSERT_TRUE(archive.hasEntry("empty"));
    EXPECT_EQ(archive.readEntry("empty"), std::vector<uint8_t>());

    std::atomic<int> whole = 0;
    std::vector<std::thread> threads;
    for (int i = 0; i < 8; ++i) {
        threads.emplace_back([&] {
            for (int n = 0; n < 1000; ++n) {
                const auto bytes = archive.readEntry("packed");
                // Adds 1 for a complete read and 0 for a missing or damaged one; 8 threads with
                // 1000 reads make 8000.
                whole += bytes && std::string(bytes->begin(), bytes->end()) == text;
            }
        });
    }
    for (std::thread& thread : threads) thread.join();
    EXPECT_EQ(whole, 8000);
    wxRemoveFile(path);
}

TEST(ZipArchive, WhatItHeldIsReadAlsoAfterTheFileWasReplaced) {
    const wxString path = wxFileName::CreateTempFileName("/tmp/orvela-zip-");
    writeZip(path, {{"frame", "old"}});
    const ZipArchive archive(path);
    // The extra entry in front moves "frame" to another offset, so reading the new file with the
    // old offsets would not give its bytes.
    writeZip(path + ".new", {{"a new one", "that comes first"}, {"frame", "new"}});
    ASSERT_TRUE(moveFile(path + ".new", path));
    EXPECT_EQ(archive.readEntry("frame"), (std::vector<uint8_t>{'o', 'l', 'd'}));
    EXPECT_EQ(ZipArchive(path).readEntry("frame"), (std::vector<uint8_t>{'n', 'e', 'w'}));
    wxRemoveFile(path);
}

TEST(ZipArchive, ASmallFileDoesNotFillTheMemory) {
    const wxString path = wxFileName::CreateTempFileName("/tmp/orvela-zip-");
    {
        wxFFileOutputStream file(path);
        wxZipOutputStream zip(file, 1);
        // Zeros pack to very little, so the file stays small while its entries unpack to 10 and
        // 100 MiB, in one write and ten.
        const std::string nothing(10 << 20, '\0');
        for (const int megabytes : {10, 100}) {
            zip.PutNextEntry(std::to_string(megabytes));
            for (int i = 0; i < megabytes; i += 10) zip.Write(nothing.data(), nothing.size());
        }
        ASSERT_TRUE(zip.Close() && file.Close());
    }
    const ZipArchive archive(path);
    EXPECT_TRUE(archive.readEntry("10"));
    // Too large an entry gives no value rather than a shortened one.
    EXPECT_FALSE(archive.readEntry("100"));
    wxRemoveFile(path);
}

}  // namespace
}  // namespace Ov

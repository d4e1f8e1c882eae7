#pragma once

#include <gtest/gtest.h>
#include <sys/resource.h>
#include <wx/filename.h>
#include <wx/utils.h>

#include <csignal>
#include <string>

#include "engine/core/texts.h"
#include "engine/persist/ovexception.h"
#include "engine/persist/xmlarchive.h"
#include "engine/platform/cipher.h"
#include "support/files.h"

/// No file may grow beyond the size for as long as it lives.
class FullDisk {
public:
    explicit FullDisk(rlim_t size) {
        getrlimit(RLIMIT_FSIZE, &m_before);
        const rlimit limit{size, m_before.rlim_max};
        setrlimit(RLIMIT_FSIZE, &limit);
        m_handler = std::signal(SIGXFSZ, SIG_IGN);
    }
    ~FullDisk() {
        setrlimit(RLIMIT_FSIZE, &m_before);
        std::signal(SIGXFSZ, m_handler);
    }

private:
    rlimit m_before;
    void (*m_handler)(int);
};

/// An archive file of its own for each test, and its text in the clear.
class ArchiveTest : public testing::Test {
protected:
    static constexpr char key[] = "0123456789abcdef";
    static constexpr int keyLength = 16;
    const wxString path = wxGetHomeDir() + "/test.qbk";

    void TearDown() override {
        if (wxFileExists(path)) wxRemoveFile(path);
    }

    template <class Store>
    void store(const Store& content) const {
        persist::XmlArchive archive;
        archive.open(path, true, key, keyLength);
        content(archive);
        archive.close();
    }

    template <class Load>
    void load(const Load& content) const {
        persist::XmlArchive archive;
        archive.open(path, false, key, keyLength);
        content(archive);
    }

    /// Deciphers the file by the book, without the classes under test.
    wxString storedText() const {
        const std::string file = readFile(path);
        EXPECT_EQ(file.substr(0, 4), "OVO2");
        const Ov::Cipher cipher(key, keyLength);
        Ov::Cipher::Block vector;
        std::copy_n(file.begin() + 8, 8, vector.begin());
        std::u16string text((file.size() - 16) / 2, u'\0');
        std::copy(file.begin() + 16, file.end(), Ov::writableBytesOf(text).begin());
        const auto message = cipher.decipherInPlace(cipher.decipherBlock(vector), Ov::writableBytesOf(text));
        EXPECT_TRUE(message.complete);
        uint32_t count = 0;
        for (int i = 3; i >= 0; --i) count = count << 8 | uint8_t(file[4 + size_t(i)]);
        EXPECT_EQ(count, message.size);
        return Ov::fromUtf16(std::u16string_view(text).substr(0, message.size / 2));
    }

    /// Members between the lines that every archive has.
    static wxString archiveOf(const wxString& content) {
        return "<?xml version=\"1.0\"?>\n<archive version=\"4.0\" sub=\"beta1\">\n" + content +
               "</archive>\n";
    }

    /// A crafted archive, in the form that needs no cipher.
    void craft(const wxString& content) const { writeFile(path, archiveOf(content).utf8_string()); }
};

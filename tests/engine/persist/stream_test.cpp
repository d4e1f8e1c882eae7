/*
 * Checks the enciphered text streams on real files: what enc_ostream writes must come back from
 * enc_istream, and cut, foreign or older files must fail or read in a fixed way. Several tests
 * write a file through the fixture, change its bytes and read it again. They rely on a layout of a
 * 4-byte mark, a byte count in 4 bytes with the lowest first, 8 bytes of enciphered vector, and a
 * body in blocks of 8. The text is UTF-16, so the count is twice the number of units.
 */
#include <wx/mstream.h>

#include "engine/core/textexception.h"
#include "engine/core/translation.h"
#include "engine/persist/archivefixture.h"
#include "engine/persist/enc_istream.h"
#include "engine/persist/enc_ostream.h"

namespace {

using persist::enc_istream;
using persist::enc_ostream;

class StreamTest : public ArchiveTest {
protected:
    void write(const wxString& text) const {
        enc_ostream stream;
        stream.create(path);
        stream.setKey(key, keyLength);
        stream.write(text);
        // A failed write is told here by an exception; the destructor keeps quiet about it, so
        // without this call it would go unnoticed.
        stream.finish();
    }

    wxString read() const {
        enc_istream stream;
        stream.setKey(key, keyLength);
        stream.openFile(path);
        std::u16string text;
        while (!stream.atEnd()) text += stream.nextChar();
        return Ov::fromUtf16(text);
    }

    /// Line and code of the failure to read the file.
    std::pair<int, int> failure() const {
        try {
            read();
        } catch (const OvException& error) {
            return {error.line, error.code};
        }
        // A read that succeeds gives {0, 0}, which differs from each pair the tests expect.
        return {};
    }
};

using Failure = std::pair<int, int>;

}  // namespace

TEST_F(StreamTest, TextsComeBackWithTheSizesOfTheFormat) {
    // D83D is the first half of a surrogate pair without its second and must still come back
    // unchanged. The last text fills 400,000 bytes.
    const wxString texts[] = {
        "",
        "<a>",
        "four",
        wxString::FromUTF8("é € 😀 ") + wxString(wchar_t(0xD83D)) + " alone",
        wxString('x', 200'000),
    };
    for (const wxString& text : texts) {
        write(text);
        const size_t size = 2 * Ov::toUtf16(text).size();
        // A completion of 1 to 8 bytes follows the text. Three characters are 6 bytes and give 16
        // + 8 = 24, but four are 8 bytes, a full block, and give 16 + 16 = 32.
        EXPECT_EQ(readFile(path).size(), 16 + 8 * (size / 8 + 1));
        // A mistake that both streams share would pass the read below, so the file is first
        // deciphered independently.
        EXPECT_EQ(storedText(), text);
        EXPECT_EQ(read(), text);
    }
}

TEST_F(StreamTest, EveryFileIsEncipheredAnew) {
    write("the same text");
    const std::string first = readFile(path);
    write("the same text");
    // These 16 bytes are the stored vector and the first block of the body; with a repeated vector
    // they would be equal for equal texts.
    EXPECT_NE(readFile(path).substr(8, 16), first.substr(8, 16));
}

TEST_F(StreamTest, AFileCutAnywhereIsRefused) {
    write("a text of 24 characters.");  // 48 bytes, so the last block is completion only
    const std::string whole = readFile(path);
    ASSERT_EQ(whole.size(), 72u);
    for (size_t length = 0; length < whole.size(); ++length) {
        writeFile(path, whole.substr(0, length));
        // Below 4 bytes the mark is incomplete, below 8 the count and below 16 the vector. From
        // there on the header is whole and the body runs short.
        const Failure expected = length < 4    ? Failure(54, 2)
                                 : length < 8  ? Failure(63, 5)
                                 : length < 16 ? Failure(139, 0)
                                               : Failure(203, 23);
        // Without the last byte the text itself is still whole, and so it is in a file cut right after it.
        if (length > 64) {
            EXPECT_EQ(read(), "a text of 24 characters.") << length;
        } else {
            EXPECT_EQ(failure(), expected) << length;
        }
    }
}

TEST_F(StreamTest, AHugeByteCountIsTooMuchNotNegative) {
    write("short");
    std::string file = readFile(path);
    // Read as a signed 32-bit number this count would be -1 and slip past a test for being larger
    // than the body.
    file.replace(4, 4, "\xFF\xFF\xFF\xFF");
    writeFile(path, file);
    EXPECT_EQ(failure(), Failure(203, 23));
}

TEST_F(StreamTest, BytesBeyondTheCountAreIgnored) {
    write("12345678");
    std::string file = readFile(path);
    // The count was 16, so changing its lowest byte is enough. Six bytes are three UTF-16 units.
    file[4] = 6;
    writeFile(path, file);
    EXPECT_EQ(read(), "123");
}

TEST_F(StreamTest, OlderFormsAreRead) {
    const std::string text = "<?xml version=\"1.0\"?><archive><name>caf\xE9</name></archive>";
    const wxString expected = wxString(text.c_str(), wxConvISO8859_1);
    writeFile(path, text);
    EXPECT_EQ(read(), expected);

    const Ov::Cipher cipher(key, keyLength);
    const Ov::Cipher::Block vector{1, 2, 3, 4, 5, 6, 7, 8};
    const auto body = cipher.encipher(vector, {reinterpret_cast<const uint8_t*>(text.data()), text.size()});
    // Counts the text without its completion. Its 57 bytes fit in the lowest byte, so the other
    // three stay zero.
    const std::string count = {char(text.size()), 0, 0, 0};
    const auto stored = cipher.encipherBlock(vector);
    const std::string bodyText(body.begin(), body.end());
    writeFile(path, "OVO1" + count + std::string(stored.begin(), stored.end()) + bodyText);
    EXPECT_EQ(read(), expected);
    // Nobody knows the vector of this form any more.
    writeFile(path, "OV0O" + count + bodyText);
    // In block chaining a wrong vector spoils only the first block, so the reader has to restore
    // the first 8 characters by other means.
    EXPECT_EQ(read(), expected);
}

TEST_F(StreamTest, AnotherKindOfFileIsRefusedInTheUsersWords) {
    Ov::setTranslator([](const wxString& text, bool isFormat) {
        EXPECT_FALSE(isFormat);
        wxString result = text;
        result.Replace("$partnerSoftware", "Albums");
        return result;
    });
    writeFile(path, "\x89PNG and so on");
    try {
        read();
        ADD_FAILURE();
    } catch (const Ov::TextException& error) {
        EXPECT_TRUE(error.message().StartsWith("This is not a valid Albums file.\n\n")) << error.what();
    }
    // The translator outlives the test unless it is taken away, and would then change the messages
    // that later tests see.
    Ov::setTranslator({});
}

TEST_F(StreamTest, AStreamNeedNotSeek) {
    write("in a container");
    const std::string file = readFile(path);
    // Gives at most one byte for each request and knows neither length nor position, so the reader
    // must repeat short reads and can't measure the source beforehand.
    class OneByteAtATime : public wxMemoryInputStream {
    public:
        using wxMemoryInputStream::wxMemoryInputStream;
        bool IsSeekable() const override { return false; }
        wxFileOffset GetLength() const override { return wxInvalidOffset; }

    protected:
        wxFileOffset OnSysSeek(wxFileOffset, wxSeekMode) override { return wxInvalidOffset; }
        size_t OnSysRead(void* buffer, size_t size) override {
            return wxMemoryInputStream::OnSysRead(buffer, std::min<size_t>(size, 1));
        }
    };
    OneByteAtATime source(file.data(), file.size());
    enc_istream stream;
    stream.setKey(key, keyLength);
    stream.readFrom(source);
    EXPECT_EQ(stream.nextChar(), u'i');
}

TEST_F(StreamTest, AFileThatCantBeMadeIsToldAtOnce) {
    enc_ostream stream;
    EXPECT_THROW(stream.create("/nonexistent/folder/file"), OvException);
    // This device opens without trouble and refuses the first write, so create has to push
    // something out to notice.
    EXPECT_THROW(stream.create("/dev/full"), OvException);
    EXPECT_NO_THROW(stream.finish());
}

TEST_F(StreamTest, AFullDiskIsToldByFinishAndNeverByTheDestructor) {
    // The text alone needs 2000 bytes, twice the limit, while the 16 bytes of the header still
    // fit.
    const FullDisk disk(1000);
    for (const bool ask : {true, false}) {
        enc_ostream stream;
        stream.create(path);
        stream.setKey(key, keyLength);
        stream.write(wxString('x', 1000));
        // In the second round the stream is destroyed with its failure untold; an exception from
        // the destructor would end the whole test program.
        if (ask) {
            EXPECT_THROW(stream.finish(), OvException);
        }
    }
}

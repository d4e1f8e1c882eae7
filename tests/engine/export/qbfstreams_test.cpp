/*
 * Sends generated bytes through the output stream into a file and back through the input stream
 * with the same key, so that neither the length of the content nor the size of the pieces may show
 * in the result.
 */
#include "engine/export/qbfstreams.h"

#include <wx/mstream.h>

#include "engine/core/experr.h"
#include "engine/export/exporting.h"

using namespace Ov::Export;

namespace {

const std::vector<uint8_t> key(16, 7);

std::string written(const std::vector<uint8_t>& content, size_t piece) {
    const wxString path = wxGetHomeDir() + "/stream";
    QBFOutputStream stream(std::make_unique<OutputFile>(path), key);
    for (size_t start = 0; start < content.size(); start += piece)
        stream.write(std::span(content).subspan(start, std::min(piece, content.size() - start)));
    // Counts the content alone, without the header in front of it or the padding behind it.
    EXPECT_EQ(stream.bytesWritten(), content.size());
    // The stream is still alive when the file is read back, so this call must bring the last block
    // and anything buffered into it.
    stream.finish();
    return readFile(path);
}

std::vector<uint8_t> read(const std::string& bytes) {
    wxMemoryInputStream stream(bytes.data(), bytes.size());
    return QBFInputStream(stream, key).readAll();
}

}  // namespace

TEST(QbfStreams, GiveBackWhatWasWrittenInAnyPieces) {
    for (const size_t size : {0, 7, 8, 16384, 40001}) {
        std::vector<uint8_t> content(size);
        std::generate(content.begin(), content.end(), std::minstd_rand());
        for (const size_t piece : {1, 5000, 50000}) {
            const std::string bytes = written(content, piece);
            // Padding fills the last block of 8 and takes a whole block if the content ends on
            // one: 7 bytes give 20, 8 give 28.
            EXPECT_EQ(bytes.size(), 12 + size / 8 * 8 + 8);
            EXPECT_TRUE(read(bytes) == content) << size << " in pieces of " << piece;
        }
    }
}

TEST(QbfStreams, DamagedOnesAreRefusedWithTheirCode) {
    const std::string whole = written(std::vector<uint8_t>(100), 100);
    // The whole has 116 bytes. A cut at 60 leaves six full blocks but not the last; one at 61
    // leaves a broken block.
    const std::pair<std::string, const char*> cases[] = {{"QBF", "149-01"},
                                                         {"QBF5" + whole.substr(4), "149-02"},
                                                         {whole.substr(0, 10), "150-01"},
                                                         {whole.substr(0, 12), "151-02"},
                                                         {whole.substr(0, 60), "151-02"},
                                                         {whole.substr(0, 61), "151-02"}};
    for (const auto& damaged : cases)
        EXPECT_THAT([&] { read(damaged.first); },
                    testing::ThrowsMessage<ExpErr>(testing::HasSubstr(damaged.second)));
}

// Storing and opening an archive, beside enciphering and deciphering the same bytes alone. The ratio matters:
// an archive may take at most three times as long.
#include <benchmark/benchmark.h>
#include <wx/filename.h>

#include "engine/persist/xmlarchive.h"
#include "engine/platform/cipher.h"

namespace {

constexpr char key[] = "0123456789abcdef";
// The 16 characters without the terminating zero, which sizeof(key) would count as a seventeenth.
constexpr int keyLength = 16;
constexpr int members = 200'000;
// How much the ciphers alone work on: 100 bytes for each of the 200,000 members, whose text takes
// 31 of them. If the MB that store reports moves away from 20, this number must follow, or the
// ratio compares unequal amounts.
constexpr size_t size = 20'000'000;

class File {
public:
    // The call also creates the file, so the name is taken from then on; each store writes to this
    // same path.
    File() : path(wxFileName::CreateTempFileName("orvela-bench-")) {}
    ~File() { wxRemoveFile(path); }

    void store() const {
        persist::XmlArchive archive;
        archive.open(path, true, key, keyLength);
        for (int i = 0; i < members; ++i)
            archive.write("member", wxString("a text of thirty-odd characters"));
        archive.close();
    }

    const wxString path;
};

void store(benchmark::State& state) {
    const File file;
    for (auto _ : state) file.store();
    state.counters["MB"] = double(wxFileName::GetSize(file.path).ToULong()) / 1e6;
}

void open(benchmark::State& state) {
    const File file;
    // Once and before the loop, so that only reading is timed.
    file.store();
    for (auto _ : state) {
        persist::XmlArchive archive;
        archive.open(file.path, false, key, keyLength);
        wxString text;
        // All members bear the same name, so the index alone tells them apart. If each lookup
        // counted from the first member, the loop would take some 20,000 million steps.
        for (size_t i = 0; i < members; ++i) archive.read("member", text, i);
    }
}

void encipherAlone(benchmark::State& state) {
    const Ov::Cipher cipher(key, keyLength);
    const std::vector<uint8_t> bytes(size);
    for (auto _ : state) benchmark::DoNotOptimize(cipher.encipher({}, bytes));
}

void decipherAlone(benchmark::State& state) {
    const Ov::Cipher cipher(key, keyLength);
    const std::vector<uint8_t> bytes(size);
    for (auto _ : state) benchmark::DoNotOptimize(cipher.decipher({}, bytes));
}

}  // namespace

BENCHMARK(encipherAlone)->Unit(benchmark::kMillisecond);
BENCHMARK(store)->Unit(benchmark::kMillisecond);
BENCHMARK(decipherAlone)->Unit(benchmark::kMillisecond);
BENCHMARK(open)->Unit(benchmark::kMillisecond);
BENCHMARK_MAIN();

// Opening, saving and copying a photobook of 100 pages and 500 photos, beside deciphering and enciphering its
// bytes alone. Compare the CPU times, for a save also waits for the disk. Opening may take 3 times as long as
// deciphering, saving with its check 5 times as long as enciphering, copying all pages a tenth of
// deciphering.
#include <benchmark/benchmark.h>
#include <wx/filename.h>

#include "engine/platform/cipher.h"
#include "engine/settings/fixedkeys.h"
#include "setup.h"
#include "support/sampleprojects.h"

namespace {

std::unique_ptr<OvDoc> project;
wxString path;

size_t fileSize() {
    return wxFileName::GetSize(path).ToULong();
}

const Ov::Cipher& cipher() {
    static const std::vector<uint8_t> key = Ov::getFixedKey(Ov::FixedKey::Project);
    static const Ov::Cipher cipher(key.data(), key.size());
    return cipher;
}

void decipherAlone(benchmark::State& state) {
    const std::vector<uint8_t> bytes(fileSize() / Ov::Cipher::blockSize * Ov::Cipher::blockSize);
    for (auto _ : state) benchmark::DoNotOptimize(cipher().decipher({}, bytes));
    state.counters["MB"] = double(bytes.size()) / 1e6;
}
BENCHMARK(decipherAlone)->Unit(benchmark::kMillisecond);

void open(benchmark::State& state) {
    for (auto _ : state) {
        OvDoc opened(project->getDocType().clone());
        opened.load(path);
    }
}
BENCHMARK(open)->Unit(benchmark::kMillisecond);

void copyAllPages(benchmark::State& state) {
    for (auto _ : state) benchmark::DoNotOptimize(PageList(project->getPages()));
}
BENCHMARK(copyAllPages)->Unit(benchmark::kMillisecond);

void encipherAlone(benchmark::State& state) {
    const std::vector<uint8_t> bytes(fileSize());
    for (auto _ : state) benchmark::DoNotOptimize(cipher().encipher({}, bytes));
}
BENCHMARK(encipherAlone)->Unit(benchmark::kMillisecond);

void save(benchmark::State& state) {
    for (auto _ : state) project->save();
}
BENCHMARK(save)->Unit(benchmark::kMillisecond);

}  // namespace

int main(int argc, char** argv) {
    const Ov::bench::Engine engine;
    benchmark::Initialize(&argc, argv);

    const wxString folder = wxGetHomeDir();
    project = Ov::samples::makeLargeProject(Ov::samples::writePhotos(folder, 500));
    project->setFilePath(folder + "/Large.qbk");
    project->save();
    path = project->getFilePath();
    benchmark::RunSpecifiedBenchmarks();
    project.reset();
    return 0;
}

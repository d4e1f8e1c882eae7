// orvela-pack FOLDER FILE.qpk: seals the files of a folder and packs them into a content package.
#include <wx/dir.h>
#include <wx/filename.h>
#include <wx/init.h>

#include <cstdio>

#include "engine/core/exceptiontext.h"
#include "engine/core/textexception.h"
#include "engine/media/packagewriter.h"

namespace {

std::vector<uint8_t> readFile(const wxString& path) {
    wxFFile file(path, "rb");
    if (!file.IsOpened()) throw Ov::TextException("can't read " + path);
    std::vector<uint8_t> bytes(size_t(file.Length()));
    // A short read counts as a failure, so that no file is packed cut off.
    if (file.Read(bytes.data(), bytes.size()) != bytes.size()) throw Ov::TextException("can't read " + path);
    return bytes;
}

void pack(const wxString& folder, const wxString& target) {
    // Checked before the writer is made, so a wrong folder doesn't touch the target.
    if (!wxFileExists(folder + "/meta.xml")) throw Ov::TextException("there is no meta.xml");
    wxArrayString paths;
    wxDir::GetAllFiles(folder, &paths);
    // The order of a folder's listing depends on the file system. Sorted, the same files go in in
    // the same order.
    paths.Sort();
    Ov::Media::PackageWriter package(target);
    // With the folder /a/set, the file /a/set/art/x.png is added as art/x.png.
    for (const wxString& path : paths) package.add(path.Mid(folder.length() + 1), readFile(path));
    package.finishChecked();
}

}  // namespace

int main(int argc, char** argv) {
    wxInitializer toolkit;
    if (argc != 3) {
        std::fputs("usage: orvela-pack FOLDER FILE.qpk\n", stderr);
        return 2;
    }
    try {
        // GetPath leaves off the last separator, and pack() counts on that when it shortens the
        // paths: "set" and "set/" both arrive as "set".
        pack(wxFileName::DirName(wxString::FromUTF8(argv[1])).GetPath(), wxString::FromUTF8(argv[2]));
        return 0;
    } catch (const std::exception& error) {
        std::fprintf(stderr, "orvela-pack: %s: %s\n", argv[1], Ov::textOf(error).utf8_str().data());
        return 1;
    }
}

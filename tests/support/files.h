/*
 * Writes and reads whole files and writes zip archives, each in one call and with the bytes
 * unchanged.
 */
#pragma once

#include <wx/string.h>
#include <wx/wfstream.h>
#include <wx/zipstrm.h>

#include <fstream>
#include <map>
#include <sstream>
#include <stdexcept>
#include <string>
#include <string_view>

inline void writeFile(const wxString& path, std::string_view bytes) {
    std::ofstream(path.utf8_string(), std::ios::binary) << bytes;
}

/// Empty when there is none.
inline std::string readFile(const wxString& path) {
    std::ostringstream bytes;
    bytes << std::ifstream(path.utf8_string(), std::ios::binary).rdbuf();
    return bytes.str();
}

inline void writeZip(const wxString& path, const std::map<wxString, std::string>& entries) {
    wxFFileOutputStream file(path);
    wxZipOutputStream zip(file);
    for (const auto& [name, bytes] : entries) {
        zip.PutNextEntry(name);
        zip.Write(bytes.data(), bytes.size());
    }
    // The zip writes its directory when it is closed, so it must close before the file does; a
    // failure of either throws.
    if (!zip.Close() || !file.Close()) throw std::runtime_error("can't write " + path.utf8_string());
}

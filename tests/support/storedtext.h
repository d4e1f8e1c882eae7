#pragma once

#include <wx/filefn.h>

#include "engine/core/texts.h"
#include "engine/persist/xmlarchive.h"
#include "engine/settings/fixedkeys.h"
#include "support/files.h"

/// What a project file says, deciphered. One that holds such a text in the clear can be opened as well.
inline wxString readStoredText(const wxString& path) {
    const auto key = Ov::getFixedKey(Ov::FixedKey::Project);
    persist::XmlArchive().open(path, false, key.data(), int(key.size()), true);
    const std::string stored = readFile(path + ".txt");
    wxRemoveFile(path + ".txt");
    return Ov::fromUtf16({reinterpret_cast<const char16_t*>(stored.data()), stored.size() / 2});
}

/*
 * Gives each project path a file name in one cache folder and remembers the pairs in an index file
 * there. The first instance() makes the folder, loads the index and then clears out files that no
 * entry names, so loading has to come before clearing. Later getCacheFileName() answers from
 * m_byPath or adds an entry and saves at once. m_entries is what gets written and m_byPath is for
 * lookup; both must change together.
 */
#include "app/pagethumb/pagethumbcacheindex.h"

#include <wx/filename.h>
#include <wx/log.h>

#include <iterator>
#include <set>

#include "engine/core/exceptiontext.h"
#include "engine/core/md5.h"
#include "engine/core/textexception.h"
#include "engine/core/texts.h"
#include "engine/dibrenderer/caches/cachefolder.h"
#include "engine/persist/xmlarchive.h"
#include "engine/settings/fixedkeys.h"
#include "engine/settings/programenvironment.h"
#include "engine/settings/translate.h"

namespace Ov {

namespace {

// Raising this number discards the pictures kept so far: load() then takes no entries, and the
// constructor clears out their files.
constexpr int32_t indexVersion = 2;  // the first has none: pages with photos of phones were drawn wrong

void openIndex(persist::XmlArchive& archive, const wxString& path, bool store) {
    const auto key = getFixedKey(FixedKey::ThumbCacheIndex);
    archive.open(path, store, key.data(), int(key.size()));
}

}  // namespace

// Both branches must use the same names, or a written index can't be read back.
void PageThumbCacheEntry::serialize(persist::ArchiveCursor& archive) {
    if (archive.loading()) {
        archive.readObject("key", key);
        archive.readObject("path", path);
    } else {
        archive.writeObject("key", key);
        archive.writeObject("path", path);
    }
}

PageThumbCacheIndex& PageThumbCacheIndex::instance() {
    static PageThumbCacheIndex index;  // a constructor that threw is tried again
    return index;
}

PageThumbCacheIndex::PageThumbCacheIndex()
    : m_folder(ProgramEnvironment::getInstance().getCacheDir() + "/ThumbCache"),
      m_indexFile(m_folder + "/dir.txt") {
    // With wxPATH_MKDIR_FULL missing parents are made too, and a folder that exists is no error.
    if (!wxFileName::Mkdir(m_folder, wxS_DIR_DEFAULT, wxPATH_MKDIR_FULL))
        throw TextException(translate("Can't create image cache directory"));
    if (wxFileExists(m_indexFile)) load();
    // The index has no entry of its own, so it is named here to survive.
    std::set<wxString> known{"dir.txt"};
    for (const PageThumbCacheEntry& entry : m_entries) known.insert(entry.key.AfterLast('/'));
    deleteFilesExcept(m_folder, known);
}

void PageThumbCacheIndex::load() {
    std::vector<PageThumbCacheEntry> entries;
    try {
        persist::XmlArchive archive;
        openIndex(archive, m_indexFile, false);
        int32_t version = 0;
        if (!archive.read("fileVersion", version, 0, false) || version != indexVersion) return;
        persist::xml_serialize(archive, "entries", std::back_inserter(entries));
    } catch (const std::exception& error) {
        wxLogMessage("The index of the page pictures can't be read: %s", textOf(error));
    }
    // Runs after a failed read too, for the entries that arrived before it. The key contains
    // m_folder, so entries made for a different folder drop out here.
    for (const PageThumbCacheEntry& entry : entries) {
        // The file will be written to: it must be one of ours.
        if (entry.key != makeFileName(entry.path)) continue;
        m_entries.push_back(entry);
        m_byPath[entry.path] = entry.key;
    }
}

// The same path gives the same name in each run, which load() relies on. The length is in bytes:
// two UTF-16 units count as 4.
wxString PageThumbCacheIndex::makeFileName(const wxString& projectPath) const {
    const std::u16string text = toUtf16(projectPath);
    return m_folder + "/" + toHex(md5(text.data(), bytesOf(text).size()));
}

wxString PageThumbCacheIndex::getCacheFileName(const wxString& projectPath) {
    if (const auto known = m_byPath.find(projectPath); known != m_byPath.end()) return known->second;
    const wxString name = makeFileName(projectPath);
    m_entries.push_back({name, projectPath});
    m_byPath[projectPath] = name;
    save();
    return name;
}

// A failure is only logged, so getCacheFileName() still returns a usable name.
void PageThumbCacheIndex::save() const {
    try {
        persist::XmlArchive archive;
        openIndex(archive, m_indexFile, true);
        archive.write("fileVersion", indexVersion);
        persist::xml_serialize(archive, "entries", m_entries.begin(), m_entries.end());
        archive.close();
    } catch (const std::exception& error) {
        wxLogMessage("The index of the page pictures can't be written: %s", textOf(error));
    }
}

}  // namespace Ov

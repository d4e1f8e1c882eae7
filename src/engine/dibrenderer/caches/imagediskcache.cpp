/*
 * Stores decoded pictures as raw pixel files and lists them in an index file, which the
 * constructor reads back. In memory a list holds the entries in order of use and a map finds them
 * by key; both change together, along with the sum of bytes, under m_mutex. Pixels are read and
 * written without that lock, so get checks what it has read and put lists a file once it is
 * complete. After each put the index is written anew, so that the next start doesn't delete the
 * new file as unknown.
 */
#include "engine/dibrenderer/caches/imagediskcache.h"

#include <wx/filename.h>
#include <wx/log.h>

#include <set>
#include <vector>

#include "engine/core/exceptiontext.h"
#include "engine/dibrenderer/caches/cachefolder.h"
#include "engine/dibrenderer/caches/imagecachekey.h"
#include "engine/image/colourprofilestore.h"
#include "engine/image/image.h"
#include "engine/model/objects/ovpicture.h"
#include "engine/persist/xmlarchive.h"
#include "engine/platform/guithread.h"
#include "engine/platform/systeminfo.h"
#include "engine/platform/wholefile.h"
#include "engine/settings/fixedkeys.h"
#include "engine/settings/translate.h"

namespace Ov {
namespace {

const char indexName[] = "dir.txt";
constexpr int32_t indexVersion = 5;  // goes up whenever the same photo gives other pixels

// Reading and writing must use the same key, so both come through here.
void openIndex(persist::XmlArchive& archive, const wxString& path, bool store) {
    const std::vector<uint8_t> key = getFixedKey(FixedKey::ImageCacheIndex);
    archive.open(path, store, key.data(), int(key.size()));
}

}  // namespace

void ImageDiskCache::Entry::serialize(persist::ArchiveCursor& archive) {
    if (archive.loading()) {
        archive.readObject("source", source);
        archive.readObject("cache", fileName);
        archive.read("mod", seconds);
        archive.read("width", width);
        archive.read("height", height);
        int32_t flag = 0;
        archive.read("acc", flag, 0, false);
        corrected = flag != 0;
        archive.readObject("display", display);
    } else {
        archive.writeObject("source", source);
        archive.writeObject("cache", fileName);
        archive.write("mod", seconds);
        archive.write("width", width);
        archive.write("height", height);
        archive.write("acc", int32_t(corrected));
        archive.writeObject("display", display);
    }
}

ImageDiskCache::ImageDiskCache(const wxString& folder, int64_t maxBytes)
    : m_folder(folder), m_maxBytes(maxBytes) {
    try {
        if (wxFileExists(m_folder + "/" + indexName)) loadIndex();
    } catch (const std::exception& error) {
        // whatever is wrong with it, the cache can begin anew
        wxLogMessage("The index of the image cache can't be read: %s", textOf(error));
        m_entries.clear();
        m_byKey.clear();
        m_bytes = 0;
    }
    // Files whose entries were refused, or that were written but never listed, go here. After an
    // unreadable index that means all but the index itself.
    std::set<wxString> known{indexName};
    for (const Entry& entry : m_entries) known.insert(entry.fileName);
    deleteFilesExcept(m_folder, known);
    // The limit may be lower, or the disk fuller, than when the index was written.
    trim(0);
}

void ImageDiskCache::loadIndex() {
    persist::XmlArchive archive;
    openIndex(archive, m_folder + "/" + indexName, false);
    int32_t version = 0;
    // An index of another version leaves the cache empty, and the constructor then deletes its
    // picture files.
    if (!archive.read("fileVersion", version, 0, false) || version != indexVersion) return;
    std::vector<Entry> entries;
    std::vector<wxString> order;
    persist::xml_serialize(archive, "entries", std::back_inserter(entries));
    persist::xml_serialize(archive, "lru", std::back_inserter(order));

    std::map<wxString, const Entry*> usable;
    for (const Entry& entry : entries) {
        // An entry counts if its file has the name that its key gives and exactly the length that
        // its size demands: 100 by 50 pixels need 20,000 bytes. This also leaves out files cut
        // short by a crash.
        if (entry.fileName == makeCacheFileName(entry.key()) && entry.width > 0 && entry.height > 0 &&
            lengthOf(pathOf(entry)) == entry.bytes())
            usable[entry.key()] = &entry;
    }
    for (const wxString& key : order) {
        // Taking the entry out of the map means that a key listed twice is added once. Entries
        // that the order doesn't mention are not added, and their files are deleted afterwards.
        const auto entry = usable.extract(key);
        if (!entry.empty()) add(m_entries.end(), *entry.mapped());
    }
}

bool ImageDiskCache::saveIndex() {
    // This lock is taken before m_mutex and held to the end, so a later index can't be overtaken
    // by an earlier one. The caller must not hold m_mutex, which is locked again below.
    const std::lock_guard writing(m_indexMutex);
    std::vector<Entry> entries;
    std::vector<wxString> order;
    {
        // Both lists are copied under one lock, so that they agree; the slow writing then keeps
        // nobody waiting for pictures.
        const std::lock_guard lock(m_mutex);
        for (const auto& [key, entry] : m_byKey) entries.push_back(*entry);
        for (const Entry& entry : m_entries) order.push_back(entry.key());
    }
    const wxString path = m_folder + "/" + indexName;
    // The new index is written beside the old one and moved over it when complete, so a failure
    // halfway leaves the old one readable.
    const wxString written = path + ".new";
    try {
        persist::XmlArchive archive;
        openIndex(archive, written, true);
        archive.write("fileVersion", indexVersion);
        persist::xml_serialize(archive, "entries", entries.begin(), entries.end());
        persist::xml_serialize(archive, "lru", order.begin(), order.end());
        archive.close();
        if (moveFile(written, path)) return true;
    } catch (const std::exception& error) {
        wxLogMessage("%s", textOf(error));
    }
    wxLogMessage("The index of the image cache can't be written");
    return false;
}

void ImageDiskCache::close() {
    // Without a folder there are no pictures to list, so that is no error.
    if (!wxDirExists(m_folder) || saveIndex()) return;
    clear();
    postNotice(translate("Error saving image disk cache\n\nError code 1"), translate("Error"),
               NoticeKind::error);
}

std::shared_ptr<Image> ImageDiskCache::get(const OvPicture& picture, const wxDateTime& photoTime) {
    const auto seconds = toCacheSeconds(picture.getImageReference(), photoTime);
    if (!seconds) return nullptr;
    Entry entry;
    {
        const std::lock_guard lock(m_mutex);
        const auto found = m_byKey.find(makeImageCacheKey(picture));
        if (found == m_byKey.end()) return nullptr;
        // A copy, because another thread may drop the entry once the lock is released.
        entry = *found->second;
        if (entry.seconds != *seconds) {
            drop(found->second);
            return nullptr;
        }
        // Moving the node within the list keeps the iterator in m_byKey valid.
        m_entries.splice(m_entries.begin(), m_entries, found->second);
    }
    const auto image = std::make_shared<Image>();
    // The file may have been deleted or replaced since the lock was released. Whatever doesn't fit
    // the entry counts as missing, and the entry goes, so that the picture is decoded and stored
    // again.
    if (lengthOf(pathOf(entry)) == entry.bytes() && image->loadRaw(entry.width, entry.height, pathOf(entry)))
        return image;
    remove(picture);
    return nullptr;
}

void ImageDiskCache::put(const OvPicture& picture, const Image& image, const wxDateTime& photoTime) {
    const auto seconds = toCacheSeconds(picture.getImageReference(), photoTime);
    if (!seconds || !image.isOk()) return;
    const wxString key = makeImageCacheKey(picture);
    const Entry entry{picture.getImageReference().location,
                      makeCacheFileName(key),
                      *seconds,
                      image.width(),
                      image.height(),
                      picture.getAutoColourCorrection(),
                      ColourProfileStore::instance().getDisplayKey()};
    wxFileName::Mkdir(m_folder, wxS_DIR_DEFAULT, wxPATH_MKDIR_FULL);
    // The file comes before its entry: when writing fails, nothing new is listed.
    if (!image.saveRaw(pathOf(entry))) return;
    {
        const std::lock_guard lock(m_mutex);
        // Not drop: the same key gives the same file name, so that would delete the file just
        // written.
        if (const auto old = m_byKey.find(key); old != m_byKey.end()) forget(old->second);
        add(m_entries.begin(), entry);
        // The new picture stays even when it alone exceeds the limit.
        trim(1);
    }
    saveIndex();  // at once, because a file that no index lists is lost
}

void ImageDiskCache::remove(const OvPicture& picture) {
    const std::lock_guard lock(m_mutex);
    const auto found = m_byKey.find(makeImageCacheKey(picture));
    if (found != m_byKey.end()) drop(found->second);
}

void ImageDiskCache::clear() {
    // Only what is known: a worker may be writing another file right now.
    const std::lock_guard lock(m_mutex);
    while (!m_entries.empty()) drop(m_entries.begin());
}

void ImageDiskCache::setMaxBytes(int64_t bytes) {
    const std::lock_guard lock(m_mutex);
    m_maxBytes = bytes;
    trim(0);
}

// The key must not be in the map yet, or its old list node would remain and be counted twice. That
// is why put forgets the old entry first.
void ImageDiskCache::add(Entries::iterator before, const Entry& entry) {
    m_byKey[entry.key()] = m_entries.insert(before, entry);
    m_bytes += entry.bytes();
}

void ImageDiskCache::forget(Entries::iterator entry) {
    m_bytes -= entry->bytes();
    // The key is built from the entry, so the list node has to go last.
    m_byKey.erase(entry->key());
    m_entries.erase(entry);
}

void ImageDiskCache::drop(Entries::iterator entry) {
    deleteFile(pathOf(*entry));
    forget(entry);
}

// Deletes from the least recently used end, but leaves `keep` entries in any case. With 300 MB
// stored, a limit of 500 MB and 100 MB free, room is the smaller of 500 and 300 + 100 - 200, so
// pictures go until 200 MB are left.
void ImageDiskCache::trim(size_t keep) {
    if (m_entries.size() <= keep) return;    // there may be no folder yet
    constexpr int64_t leftFree = 200 << 20;  // to save the project
    // Asked once: some file systems tell only later that a file has gone.
    const int64_t room = std::min(m_maxBytes, m_bytes + getFreeSpace(m_folder) - leftFree);
    while (m_bytes > room && m_entries.size() > keep) drop(std::prev(m_entries.end()));
}

}  // namespace Ov

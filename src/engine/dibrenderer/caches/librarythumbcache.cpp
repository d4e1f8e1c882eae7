/*
 * Keeps thumbnails as JPEGs, one after another in a data file for each folder of photos, with an
 * index of time, offset and length beside it. A further index lists the folders, and loadBuckets
 * reads it at the start; a folder's own index is read when open first needs it. open also moves
 * the folder to the front of the list, which find, getThumbnail and trim rely on. New thumbnails
 * reach the data file at once but the index in batches, so save has to run at the end. One lock
 * guards it all, while encoding and decoding happen outside it.
 */
#include "engine/dibrenderer/caches/librarythumbcache.h"

#include <wx/file.h>
#include <wx/filename.h>
#include <wx/log.h>
#include <wx/tokenzr.h>

#include <algorithm>
#include <cstdlib>
#include <set>
#include <utility>
#include <vector>

#include "engine/core/files.h"
#include "engine/dibrenderer/caches/cachefolder.h"
#include "engine/image/colourprofilestore.h"
#include "engine/image/image.h"
#include "engine/image/jpegwriter.h"
#include "engine/image/magickimage.h"
#include "engine/media/imageitem.h"
#include "engine/media/imagereference.h"
#include "engine/media/readpicture.h"
#include "engine/media/store.h"
#include "engine/platform/guithread.h"
#include "engine/platform/wholefile.h"
#include "engine/settings/programenvironment.h"
#include "engine/settings/translate.h"

namespace Ov {
namespace {

const char indexName[] = "dir.ind";

/// Thumbnails in the colours of another screen are made anew. The number goes up whenever the same photo
/// gives other pixels.
wxString indexTitle() {
    return "ThumbCache6" + ColourProfileStore::instance().getDisplayKey();
}

using Fields = std::vector<wxString>;

/// The lines with so many fields, which tabs divide.
std::vector<Fields> parseLines(const wxString& text, size_t fieldCount) {
    std::vector<Fields> lines;
    // This mode skips empty tokens, so "\r\n" makes no empty line between two others. For the same
    // reason a line with an empty field comes out too short and is left out.
    for (const wxString& line : wxStringTokenize(text, "\r\n", wxTOKEN_STRTOK)) {
        const wxArrayString fields = wxStringTokenize(line, "\t", wxTOKEN_STRTOK);
        if (fields.size() == fieldCount) lines.emplace_back(fields.begin(), fields.end());
    }
    return lines;
}

bool replaceText(const wxString& path, const wxString& text) {
    const std::string bytes = text.utf8_string();
    if (writeWholeFile(path, bytes.data(), bytes.size(), FileUse::cache)) return true;
    wxLogMessage("Can't open %s for writing", path);
    return false;
}

int64_t toNumber(const wxString& text) {
    // Text without a number gives 0, and loadThumbnails refuses a thumbnail of 0 bytes.
    return std::strtoll(text.utf8_string().c_str(), nullptr, 10);
}

}  // namespace

LibraryThumbCache& LibraryThumbCache::instance() {
    static auto* cache = new LibraryThumbCache(ProgramEnvironment::getInstance().getCacheDir() + "/Thumbs");
    return *cache;
}

LibraryThumbCache::LibraryThumbCache(const wxString& folder) : m_folder(folder) {
    if (!wxFileName::Mkdir(m_folder, wxS_DIR_DEFAULT, wxPATH_MKDIR_FULL)) {
        postNotice(
            translate("Can't create thumbnail cache directory '%s', no thumbnails will be cached", m_folder),
            translate("Error creating thumbnail cache directory"));
    }
    loadBuckets();
}

LibraryThumbCache::~LibraryThumbCache() {
    save();
}

void LibraryThumbCache::save() {
    const std::lock_guard lock(m_mutex);
    for (Bucket& bucket : m_buckets) saveThumbnails(bucket);
    saveBuckets();
}

// ---- Thumbnails

std::optional<Image> LibraryThumbCache::getThumbnail(const ImageReference& photo) {
    const auto item = Media::Store::instance().getImageItem(photo.location);
    // isCurrent takes the lock itself, so it must not be held yet.
    if (!item || !isCurrent(photo, item->getModificationTime())) return {};
    std::vector<uint8_t> jpeg;
    {
        const std::lock_guard lock(m_mutex);
        // Looked up again, because the folder may have been trimmed or cleared since isCurrent
        // released the lock.
        const Thumbnail* thumbnail = find(photo);
        if (!thumbnail) return {};
        jpeg.resize(size_t(thumbnail->bytes));
        // find has just opened the photo's folder, so it is the first in the list.
        wxFile file(pathOf(m_buckets.front(), ".dat"));
        const bool isRead = file.IsOpened() && file.Seek(thumbnail->offset) == thumbnail->offset &&
                            file.Read(jpeg.data(), jpeg.size()) == thumbnail->bytes;
        if (!isRead) return {};
    }
    MagickImage picture;
    if (!Media::readPicture(photo.location, [&] { picture.readBlob(jpeg); })) return {};
    return Image(picture);
}

bool LibraryThumbCache::hasThumbnail(const ImageReference& photo) {
    const std::lock_guard lock(m_mutex);
    return find(photo) != nullptr;
}

bool LibraryThumbCache::isCurrent(const ImageReference& photo, const wxDateTime& photoTime) {
    const auto seconds = toCacheSeconds(photo, photoTime);
    const std::lock_guard lock(m_mutex);
    const Thumbnail* thumbnail = find(photo);
    if (!seconds || !thumbnail) return false;
    // Former versions left out the size. A photo that passed for changed would lose the user's turn.
    return thumbnail->seconds == *seconds || thumbnail->seconds == toCacheSeconds({}, photoTime);
}

// Even a mere question opens the folder and so changes the order in which folders are trimmed. The
// pointer holds only as long as the lock does.
const LibraryThumbCache::Thumbnail* LibraryThumbCache::find(const ImageReference& photo) {
    const Bucket* bucket = open(photo.directory);
    if (!bucket) return nullptr;
    const auto found = bucket->thumbnails.find(photo.name);
    return found == bucket->thumbnails.end() ? nullptr : &found->second;
}

void LibraryThumbCache::putThumbnail(const ImageReference& photo, const Image& image,
                                     const wxDateTime& photoTime) {
    const auto seconds = toCacheSeconds(photo, photoTime);
    if (!seconds || !image.isOk()) return;
    constexpr int quality = 90;
    // Encoded before the lock is taken, so that others needn't wait for it.
    const std::vector<uint8_t> jpeg = encodeJpeg(image, quality);
    const std::lock_guard lock(m_mutex);
    Bucket* bucket = open(photo.directory);
    if (!bucket) bucket = create(photo.directory);
    if (!bucket) return;

    // By default the new pixels go to the end of the data file. If the old thumbnail had 5,000
    // bytes at offset 12,000, a new one of 4,000 takes that place, while one of 6,000 is appended
    // and the old bytes stay unused.
    Thumbnail thumbnail{*seconds, bucket->bytes, int64_t(jpeg.size())};
    if (const auto old = bucket->thumbnails.extract(photo.name); !old.empty()) {
        // The old place will do, but no index may take the new pixels for the old ones after a crash.
        if (old.mapped().bytes >= thumbnail.bytes) thumbnail.offset = old.mapped().offset;
        // Counted as a change, since saveThumbnails does nothing when none is pending. The index
        // is thus written without this photo before its pixels are touched.
        ++bucket->unsaved;
        saveThumbnails(*bucket);
    }
    wxFile file(pathOf(*bucket, ".dat"), wxFile::read_write);
    const bool isWritten = file.IsOpened() && file.Seek(thumbnail.offset) == thumbnail.offset &&
                           file.Write(jpeg.data(), jpeg.size()) == jpeg.size();
    // The photo then has no thumbnail, as its old entry has already been taken out.
    if (!isWritten) return;
    // Reusing an old place doesn't lengthen the file, hence the maximum.
    bucket->bytes = std::max(bucket->bytes, thumbnail.offset + thumbnail.bytes);
    bucket->thumbnails[photo.name] = thumbnail;

    // Often enough to lose little in a crash, and seldom enough for a folder of thousands.
    constexpr size_t part = 16;
    // With about 100 thumbnails, six unsaved ones can wait, since 6 * 16 is 96, and the seventh
    // has the index written. In a folder of up to 15 each new one does.
    if (++bucket->unsaved * part > bucket->thumbnails.size()) saveThumbnails(*bucket);
    trim();
}

void LibraryThumbCache::loadThumbnails(Bucket& bucket) const {
    for (const Fields& fields : parseLines(readFileText(pathOf(bucket, ".ind")).value_or(""), 4)) {
        const Thumbnail thumbnail{uint32_t(toNumber(fields[1])), toNumber(fields[2]), toNumber(fields[3])};
        // An index may be older than its data file or damaged, so each place must lie within the
        // file. Subtracting, rather than adding offset and length, can't overflow with huge
        // numbers.
        const bool isInFile = thumbnail.offset >= 0 && thumbnail.bytes > 0 &&
                              thumbnail.offset <= bucket.bytes - thumbnail.bytes;
        if (isInFile) bucket.thumbnails[fields[0]] = thumbnail;
    }
    // Also without a readable index: the folder then starts with no thumbnails, and new ones are
    // appended behind the bytes already there.
    bucket.isLoaded = true;
}

void LibraryThumbCache::saveThumbnails(Bucket& bucket) {
    if (!bucket.unsaved) return;
    wxString text;
    for (const auto& [photo, thumbnail] : bucket.thumbnails) {
        text << photo << '\t' << thumbnail.seconds << '\t' << thumbnail.offset << '\t' << thumbnail.bytes
             << "\r\n";
    }
    const wxString path = pathOf(bucket, ".ind");
    if (replaceText(path, text)) {
        // After a failure the count stays, so that the next call tries again.
        bucket.unsaved = 0;
    } else if (!std::exchange(m_hasComplained, true)) {
        // Not with the lock held: the library paints behind the box.
        runOnGuiThreadLater([path] {
            postNotice(translate("Can't open %s for writing", path),
                       translate("Error creating thumbnail cache file"));
        });
    }
}

// ---- Folders

LibraryThumbCache::Bucket* LibraryThumbCache::open(const wxString& key) {
    const auto found = std::ranges::find(m_buckets, key, &Bucket::key);
    if (found == m_buckets.end()) return nullptr;
    if (found != m_buckets.begin()) {
        // The folder that loses the first place writes what is pending. The splice moves the node
        // itself, so `found` and pointers to the folder stay valid.
        saveThumbnails(m_buckets.front());
        m_buckets.splice(m_buckets.begin(), m_buckets, found);
    }
    if (!found->isLoaded) loadThumbnails(*found);
    return &*found;
}

LibraryThumbCache::Bucket* LibraryThumbCache::create(const wxString& key) {
    // Marked as loaded, so that open won't read an index left from an earlier folder of this name.
    Bucket bucket{.key = key, .isLoaded = true};
    // An existing data file is emptied, in keeping with the bucket's 0 bytes.
    if (!wxFile().Create(pathOf(bucket, ".dat"), true)) return nullptr;
    m_buckets.push_front(bucket);
    // Listed at once, since the next start deletes files of folders that the index lacks.
    saveBuckets();
    return &m_buckets.front();
}

wxString LibraryThumbCache::pathOf(const Bucket& bucket, const char* ending) const {
    return m_folder + "/" + makeCacheFileName(bucket.key) + ending;
}

void LibraryThumbCache::loadBuckets() {
    const wxString text = readFileText(m_folder + "/" + indexName).value_or("");
    std::set<wxString> known{indexName};
    // With another title no folder is taken over, and all files but the index are deleted below.
    if (text.BeforeFirst('\r') == indexTitle()) {
        for (const Fields& fields : parseLines(text, 3)) {
            Bucket bucket{.key = fields[0]};
            const wxString name = makeCacheFileName(bucket.key);
            // The length is asked of the file, not taken from the third field: thumbnails may have
            // been added after this index was written.
            bucket.bytes = lengthOf(pathOf(bucket, ".dat"));
            // The insertion fails for a folder listed twice, so the first line, the one used more
            // recently, wins.
            if (fields[1] != name || bucket.bytes < 0 || !known.insert(name + ".dat").second) continue;
            known.insert(name + ".ind");
            m_buckets.push_back(bucket);
        }
    }
    deleteFilesExcept(m_folder, known);
}

void LibraryThumbCache::saveBuckets() const {
    wxString text = indexTitle() + "\r\n";
    for (const Bucket& bucket : m_buckets)
        text << bucket.key << '\t' << makeCacheFileName(bucket.key) << '\t' << bucket.bytes << "\r\n";
    replaceText(m_folder + "/" + indexName, text);
}

void LibraryThumbCache::setMaxBytes(int64_t bytes) {
    const std::lock_guard lock(m_mutex);
    m_maxBytes = bytes;
    trim();
}

void LibraryThumbCache::trim() {
    int64_t total = 0;
    for (const Bucket& bucket : m_buckets) total += bucket.bytes;
    if (total <= m_maxBytes || m_buckets.size() < 2) return;
    // With folders of 500, 400 and 300 KB and a limit of 800, the last two go, which leaves 500.
    // The first stays whatever its size, so putThumbnail can trim right after writing to it.
    while (total > m_maxBytes && m_buckets.size() > 1) {
        total -= m_buckets.back().bytes;
        for (const char* ending : {".dat", ".ind"}) deleteFile(pathOf(m_buckets.back(), ending));
        m_buckets.pop_back();
    }
    saveBuckets();
}

void LibraryThumbCache::clear() {
    const std::lock_guard lock(m_mutex);
    m_buckets.clear();
    // The indexes go as well; create makes a folder's files anew when the next thumbnail comes.
    deleteFilesExcept(m_folder, {});
}

}  // namespace Ov

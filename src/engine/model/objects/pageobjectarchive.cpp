// How page objects are stored and loaded.

#include <cmath>

#include "engine/model/objects/ovpageobject.h"
#include "engine/persist/archivecursor.h"
#include "engine/text/textstyleid.h"
#include "engine/values/rects.h"

namespace {

// Ties a key in the archive to the flag it stands for, so that loading and storing run over the
// same table and can't disagree about a name.
struct LockKey {
    const char* key;
    bool PageObjectLocks::*flag;
};

constexpr LockKey commonLocks[] = {
    {"lockSelect", &PageObjectLocks::lockSelect}, {"lockCopy", &PageObjectLocks::lockCopy},
    {"lockDelete", &PageObjectLocks::lockDelete}, {"lockMove", &PageObjectLocks::lockMove},
    {"lockResize", &PageObjectLocks::lockResize}, {"lockText", &PageObjectLocks::lockText},
    {"lockFont", &PageObjectLocks::lockFont},
};

// These are not part of serialize below; they are read and written only through loadPictureLocks
// and storePictureLocks.
constexpr LockKey pictureLocks[] = {
    {"lockCrop", &PageObjectLocks::lockCrop},
    {"lockMovingCroppedArea", &PageObjectLocks::lockMovingCroppedArea},
    {"lockRotate", &PageObjectLocks::lockRotate},
    {"lockEffects", &PageObjectLocks::lockEffects},
    {"lockLayers", &PageObjectLocks::lockLayers},
    {"lockSpanPages", &PageObjectLocks::lockSpanPages},
    {"lockSetOrClearBackground", &PageObjectLocks::lockSetOrClearBackground},
    {"lockAddOrDeleteFrame", &PageObjectLocks::lockAddOrDeleteFrame},
    {"lockReplaceMode", &PageObjectLocks::lockReplaceMode},
    {"neverDeletePlaceholder", &PageObjectLocks::neverDeletePlaceholder},
    {"lockDeletePlaceholder", &PageObjectLocks::lockDeletePlaceholder},
};

template <size_t count>
void loadLocks(persist::ArchiveCursor& archive, PageObjectLocks& locks, const LockKey (&keys)[count]) {
    for (const auto& [key, flag] : keys) {
        // Cleared first because storeLocks writes no key for an open lock. Without this, an object
        // loaded over an earlier state would keep its old locks.
        locks.*flag = false;
        archive.read(key, locks.*flag, 0, false);
    }
}

template <size_t count>
void storeLocks(persist::ArchiveCursor& archive, const PageObjectLocks& locks, const LockKey (&keys)[count]) {
    for (const auto& [key, flag] : keys) {
        if (locks.*flag) archive.write(key, int32_t{1});
    }
}

}  // namespace

void OvPageObject::loadPictureLocks(persist::ArchiveCursor& archive) {
    loadLocks(archive, *this, pictureLocks);
}

void OvPageObject::storePictureLocks(persist::ArchiveCursor& archive) const {
    storeLocks(archive, *this, pictureLocks);
}

// The rectangle is a parameter, so a caller can store another one than m_rect under the same key;
// serialize passes m_rect.
void OvPageObject::store(persist::ArchiveCursor& archive, const OvRect& rect) const {
    archive.writeObject("scaleRect", rect);
    archive.writeObject("text", getText());
    archive.writeObject("textAlignment", m_textAlignment);
    archive.write("needsLayout", needsLayout);
    archive.writePointer("styleBase", m_textStyle);
    archive.writePointer("tagTable", &m_tagTable);
    archive.write("isEmbellishment", m_isEmbellishment);
    archive.write("isMovable", m_isMovable);
    storeLocks(archive, *this, commonLocks);
}

void OvPageObject::serialize(persist::ArchiveCursor& archive) {
    if (!archive.loading()) return store(archive, m_rect);

    std::shared_ptr<Ov::TextStyleBase> style;
    // A file without a style object holds only a style name. The flag remembers this after
    // loading, and the name is wrapped in a TextStyleId.
    hasLegacyTextStyle = !archive.readPointer("styleBase", style, 0, false);
    if (hasLegacyTextStyle) {
        wxString name;
        archive.readObject("textStyle", name);
        style = std::make_shared<Ov::TextStyleId>(name);
    }
    m_textStyle = std::move(style);

    std::unique_ptr<Ov::TagTable> tags;
    archive.readPointer("tagTable", tags, 0, false);
    // Without a stored table the object gets an empty one, so no tags from before the loading
    // remain.
    m_tagTable = tags ? std::move(*tags) : Ov::TagTable();

    archive.readObject("scaleRect", m_rect);
    // One infinite or undefined number discards the whole rectangle, since the others mean little
    // without it.
    if (!Ov::isFinite(m_rect)) m_rect = {};
    wxString text;
    archive.readObject("text", text);
    setText(text);
    archive.readObject("textAlignment", m_textAlignment);
    archive.read("needsLayout", needsLayout);
    m_isEmbellishment = false;
    archive.read("isEmbellishment", m_isEmbellishment, 0, false);
    // The default differs from the flags around it: an object whose file doesn't mention this is
    // movable.
    m_isMovable = true;
    archive.read("isMovable", m_isMovable, 0, false);
    loadLocks(archive, *this, commonLocks);
}

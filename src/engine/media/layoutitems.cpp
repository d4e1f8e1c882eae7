/*
 * Gives layout items their stored bytes, from an entry of their package or, for a saved template,
 * straight from its file on disk. releaseCache() drops what madeOnce() kept, so the next request
 * makes it again from the bytes.
 */
#include "engine/media/layoutitems.h"

#include <wx/filename.h>

#include "engine/core/files.h"
#include "engine/media/packagefile.h"
#include "engine/values/pageformat.h"

namespace Ov::Media {

namespace {

ItemInfo infoOfSavedTemplate(const wxString& filePath) {
    ItemInfo info(ImageReference(wxString("pkg://") + SavedTemplateItem::packageName + "/" +
                                 wxFileName(filePath).GetFullName()));
    // With all bits set, hasOrientation() is true for every mask but 0.
    info.orientationMask = ~0;  // only the file tells
    return info;
}

}  // namespace

LayoutItem::LayoutItem(Kind kind, ItemInfo info, std::shared_ptr<const PackageFile> file,
                       const wxString& docTypeName)
    : Item(kind, std::move(info)), m_file(std::move(file)), m_docTypeName(docTypeName) {}

bool LayoutItem::hasOrientation(int orientation) const {
    return info().orientationMask & PageFormat::getOrientationMask(orientation);
}

std::optional<std::vector<uint8_t>> LayoutItem::readBytes() const {
    return m_file->readEntry(reference().path);
}

void LayoutItem::releaseCache() const {
    // madeOnce() holds this mutex while it runs `make`, so `make` must not release the same item.
    const std::scoped_lock lock(m_mutex);
    m_made.reset();
}

// There is no package file here, so readBytes() has to be overridden: the inherited one would
// follow a null pointer.
SavedTemplateItem::SavedTemplateItem(const wxString& filePath)
    : StreamTemplateItem(infoOfSavedTemplate(filePath), nullptr, {}), filePath(filePath) {}

std::optional<std::vector<uint8_t>> SavedTemplateItem::readBytes() const {
    return readFileBytes(filePath);
}

void StreamThemeItem::releaseCache() const {
    for (const auto& item : templates) item->releaseCache();
}

}  // namespace Ov::Media

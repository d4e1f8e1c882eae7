#pragma once

#include <cstdint>
#include <mutex>
#include <optional>
#include <vector>

#include "engine/media/item.h"

namespace Ov::Media {

class PackageFile;

// The items that bring ready pages. They hold what their package says of them and their bytes; what makes
// pages of these stands in templates/.

class LayoutItem : public Item {
public:
    /// The product that the pages were drawn for; empty when only the file itself tells.
    const wxString& docTypeName() const { return m_docTypeName; }
    bool hasOrientation(int orientation) const;
    /// The stored file; nothing when it can't be read.
    virtual std::optional<std::vector<uint8_t>> readBytes() const;

    /// What `make` makes of the bytes, made once and kept until the caches are released.
    template <class Made, class Make>
    std::shared_ptr<const Made> madeOnce(Make make) const {
        const std::scoped_lock lock(m_mutex);
        if (!m_made) m_made = std::shared_ptr<const Made>(make());
        return std::static_pointer_cast<const Made>(*m_made);
    }
    void releaseCache() const override;

protected:
    LayoutItem(Kind kind, ItemInfo info, std::shared_ptr<const PackageFile> file,
               const wxString& docTypeName);

private:
    const std::shared_ptr<const PackageFile> m_file;
    const wxString m_docTypeName;
    mutable std::mutex m_mutex;
    mutable std::optional<std::shared_ptr<const void>> m_made;  // holds null for a damaged file
};

/// A file with one template or many: Template::getTemplates reads it.
class StreamTemplateItem : public LayoutItem {
public:
    StreamTemplateItem(ItemInfo info, std::shared_ptr<const PackageFile> file, const wxString& docTypeName)
        : LayoutItem(Kind::template_, std::move(info), std::move(file), docTypeName) {}
    bool isTemplate() const override { return true; }
    /// One that the user saved.
    virtual bool isSaved() const { return false; }

    bool useForAuto = true;
    bool quickPage = false;
};

/// A template in the user's own folder: an item of the package "UserTemplates".
class SavedTemplateItem : public StreamTemplateItem {
public:
    explicit SavedTemplateItem(const wxString& filePath);
    bool isSaved() const override { return true; }
    std::optional<std::vector<uint8_t>> readBytes() const override;

    static constexpr char packageName[] = "UserTemplates";
    const wxString filePath;
};

/// A style for a whole book: QuickBook::of reads it, QuickBook::isForDocType tells who may use it.
class StreamQuickBookItem : public LayoutItem {
public:
    StreamQuickBookItem(ItemInfo info, std::shared_ptr<const PackageFile> file, const wxString& docTypeName)
        : LayoutItem(Kind::quickBook, std::move(info), std::move(file), docTypeName) {}

    wxString label;
    wxString labelStyle;    // the name of a text style of the start script
    wxString previewImage;  // the whole reference of a graphic
    bool enableBestTemplateFit = false;
    bool skipAutoFill = false;
};

/// Backgrounds and templates that belong together. A package holds one at most, and lends it its name.
class StreamThemeItem : public Item {
public:
    explicit StreamThemeItem(ItemInfo info) : Item(Kind::theme, std::move(info)) {}

    bool autoMirrorEvenPages = false;
    std::vector<ItemInfo> backgrounds;  // reference and orientations of each
    std::vector<std::shared_ptr<const StreamTemplateItem>> templates;

    void releaseCache() const override;
};

}  // namespace Ov::Media

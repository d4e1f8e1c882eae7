#pragma once

#include <mutex>

#include "engine/media/frameitem.h"
#include "engine/media/imageitem.h"
#include "engine/media/packagefile.h"
#include "engine/media/xmlitem.h"

namespace Ov::Media {

// The items that read their content from a package.

class StreamImageItem : public ImageItem {
public:
    StreamImageItem(Kind kind, ItemInfo info, std::shared_ptr<const PackageFile> file,
                    bool canApplyImageEffects);

    bool readImage(MagickImage& image, Resolution resolution) const override;
    std::optional<PixelSize> getPixelSize(Resolution resolution) const override;
    bool hasResolution(Resolution resolution) const override;
    wxDateTime getModificationTime() const override { return m_file->getModificationTime(); }
    bool canApplyImageEffects() const override { return m_canApplyImageEffects; }

protected:
    const std::shared_ptr<const PackageFile> m_file;

private:
    bool readEntryImage(MagickImage& image, const wxString& entry) const;
    /// The entry to read for a resolution: its own, else the next larger one.
    wxString findEntry(Resolution resolution) const;

    const bool m_canApplyImageEffects;
    mutable std::mutex m_mutex;
    mutable std::map<wxString, PixelSize> m_sizes;  // by entry
};

/// A picture that the program shows of itself, such as on the start tab; it can be placed as well.
class StreamGraphicItem : public StreamImageItem {
public:
    using StreamImageItem::StreamImageItem;
    /// With alpha; none when it can't be read.
    std::unique_ptr<Image> loadImage() const;
};

class StreamFrameItem : public FrameItem {
public:
    StreamFrameItem(ItemInfo info, const OvRect& inner, const OvRect& outer, const FrameMiddle& middle,
                    bool under, bool kritter, std::shared_ptr<const PackageFile> file)
        : FrameItem(std::move(info), inner, outer, middle, under, kritter), m_file(std::move(file)) {}

    std::unique_ptr<Image> loadFrameImage(int kind) const override;
    std::unique_ptr<ImageMask> loadFrameMask(int kind) const override;
    /// At full size and in its own colours, not in the screen's; false when there is none.
    bool readForPrint(MagickImage& image) const { return readPicture(image, "frame", full); }
    // Whether the package holds them, also when they can't be read.
    bool hasFrameImage() const { return m_file->hasEntry(reference().path + "/frame"); }
    bool hasFrameMask() const { return m_file->hasEntry(reference().path + "/mask"); }

private:
    /// The picture of that kind, or the full-size one made as small; false when there is none.
    bool readPicture(MagickImage& image, const wxString& name, int kind) const;

    const std::shared_ptr<const PackageFile> m_file;
};

class StreamXmlItem : public XmlItem {
public:
    StreamXmlItem(ItemInfo info, std::shared_ptr<const PackageFile> file)
        : XmlItem(Kind::xml, std::move(info)), m_file(std::move(file)) {}

    std::shared_ptr<const XmlDocument> getDocument() const override;

private:
    const std::shared_ptr<const PackageFile> m_file;
    mutable std::mutex m_mutex;
    mutable std::shared_ptr<const XmlDocument> m_document;
};

}  // namespace Ov::Media

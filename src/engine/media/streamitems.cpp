#include "engine/media/streamitems.h"

#include <wx/log.h>

#include "engine/core/xmldocument.h"
#include "engine/image/image.h"
#include "engine/image/imagemask.h"
#include "engine/image/magickimage.h"
#include "engine/image/pngreader.h"
#include "engine/media/photoheader.h"
#include "engine/media/readpicture.h"
#include "engine/settings/appsettings.h"

namespace Ov::Media {

namespace {

const wxString canvasSuffix = "@canvas";
const wxString previewSuffix = "@preview";

}  // namespace

StreamImageItem::StreamImageItem(Kind kind, ItemInfo info, std::shared_ptr<const PackageFile> file,
                                 bool canApplyImageEffects)
    : ImageItem(kind, std::move(info)),
      m_file(std::move(file)),
      m_canApplyImageEffects(canApplyImageEffects) {}

wxString StreamImageItem::findEntry(Resolution resolution) const {
    const wxString& path = reference().path;
    if (resolution == Resolution::preview && m_file->hasEntry(path + previewSuffix))
        return path + previewSuffix;
    const bool small = resolution == Resolution::preview || resolution == Resolution::canvas;
    return small && m_file->hasEntry(path + canvasSuffix) ? path + canvasSuffix : path;
}

bool StreamImageItem::hasResolution(Resolution resolution) const {
    const wxString& path = reference().path;
    switch (resolution) {
        case Resolution::canvas:
            return m_file->hasEntry(path + canvasSuffix);
        case Resolution::preview:
            return m_file->hasEntry(path + previewSuffix);
        default:
            return m_file->hasEntry(path);
    }
}

bool StreamImageItem::readEntryImage(MagickImage& image, const wxString& entry) const {
    const auto bytes = m_file->readEntry(entry);
    return bytes && readPicture(reference().location, [&] { image.readBlob(*bytes); });
}

bool StreamImageItem::readImage(MagickImage& image, Resolution resolution) const {
    const wxString entry = findEntry(resolution);
    const bool shrink = resolution == Resolution::preview && !entry.EndsWith(previewSuffix);
    if (shrink) image.setTargetSize({previewSide, previewSide});
    if (!readEntryImage(image, entry)) return false;
    return !shrink || readPicture(reference().location, [&] { shrinkToPreview(image); });
}

std::optional<PixelSize> StreamImageItem::getPixelSize(Resolution resolution) const {
    const wxString entry = findEntry(resolution);
    std::lock_guard lock(m_mutex);
    auto found = m_sizes.find(entry);
    if (found == m_sizes.end()) {
        const auto bytes = m_file->readEntry(entry);
        if (!bytes) return {};
        const PhotoHeader header = readPhotoHeader(reference().location, *bytes);
        if (header.width <= 0) return {};
        found = m_sizes.emplace(entry, PixelSize{header.width, header.height}).first;
    }
    const PixelSize size = found->second;
    return resolution == Resolution::preview ? previewSize(size) : size;
}

std::unique_ptr<Image> StreamGraphicItem::loadImage() const {
    if (!AppSettings::getInstance().getEnableColourCorrection()) {
        const auto bytes = m_file->readEntry(reference().path);
        if (auto png = bytes ? readSmallPng(*bytes) : std::nullopt)
            return std::make_unique<Image>(std::move(*png));
    }
    MagickImage picture;
    if (!readImage(picture, Resolution::print)) return nullptr;
    return makeScreenImage(reference().location, picture);
}

bool StreamFrameItem::readPicture(MagickImage& image, const wxString& name, int kind) const {
    const wxString full = reference().path + "/" + name;
    const wxString reduced = kind == FrameItem::full ? full : wxString::Format("%s-%d", full, kind);
    const bool scale = !m_file->hasEntry(reduced);
    const auto bytes = m_file->readEntry(scale ? full : reduced);
    if (!bytes) return false;
    return Media::readPicture(reference().location, [&] {
        image.readBlob(*bytes);
        if (!scale || kind == FrameItem::full) return;
        const int divisor = kind == sixth ? 6 : 15;
        Magick::Geometry size(std::max<size_t>(1, image.columns() / divisor),
                              std::max<size_t>(1, image.rows() / divisor));
        size.aspect(true);
        image.resize(size);
    });
}

std::unique_ptr<Image> StreamFrameItem::loadFrameImage(int kind) const {
    MagickImage picture;
    if (!readPicture(picture, "frame", kind)) return nullptr;
    return makeScreenImage(reference().location, picture);
}

std::unique_ptr<ImageMask> StreamFrameItem::loadFrameMask(int kind) const {
    MagickImage picture;
    if (!readPicture(picture, "mask", kind)) return nullptr;
    std::unique_ptr<ImageMask> mask;
    Media::readPicture(reference().location, [&] { mask = std::make_unique<ImageMask>(picture); });
    return mask;
}

std::shared_ptr<const XmlDocument> StreamXmlItem::getDocument() const {
    std::lock_guard lock(m_mutex);
    if (m_document) return m_document;
    const auto bytes = m_file->readEntry(reference().path);
    if (!bytes) return nullptr;
    try {
        auto document = std::make_shared<XmlDocument>();
        document->parse(wxString::FromUTF8(reinterpret_cast<const char*>(bytes->data()), bytes->size()));
        m_document = std::move(document);
    } catch (const BasicException& error) {
        wxLogError("%s: %s", reference().location, error.message());
    }
    return m_document;
}

}  // namespace Ov::Media

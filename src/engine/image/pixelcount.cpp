/*
 * Recognises the format from the first bytes, has ImageMagick ping the data as just that format,
 * and adds up columns times rows over the list of frames.
 */
#include "engine/image/pixelcount.h"

#include <Magick++.h>

#include <cstring>
#include <string_view>

#include "engine/core/files.h"

namespace Ov {

namespace {

/// Named, because the library would take anything that it knows.
const char* findFormat(std::string_view content) {
    if (content.starts_with("\xFF\xD8\xFF")) return "JPEG";
    if (content.starts_with("\x89PNG\r\n\x1A\n")) return "PNG";
    return content.starts_with("GIF8") ? "GIF" : nullptr;
}

}  // namespace

int64_t countPixels(const wxString& path) {
    const auto content = readFileBytes(path);
    if (!content) return 0;
    const char* format = findFormat({reinterpret_cast<const char*>(content->data()), content->size()});
    if (!format) return 0;
    MagickCore::ImageInfo* info = MagickCore::CloneImageInfo(nullptr);
    MagickCore::ExceptionInfo* problem = MagickCore::AcquireExceptionInfo();
    std::strcpy(info->magick, format);
    MagickCore::Image* frames = MagickCore::PingBlob(info, content->data(), content->size(), problem);
    int64_t pixels = 0;
    // A film arrives as a linked list with one image for each frame: ten frames of 100 by 50 make
    // 50000.
    for (const MagickCore::Image* frame = frames; frame; frame = MagickCore::GetNextImageInList(frame))
        pixels += int64_t(frame->columns) * int64_t(frame->rows);
    // A mere warning is less severe and keeps the sum; an error discards it even if some frames
    // were counted.
    if (problem->severity >= MagickCore::ErrorException) pixels = 0;
    // The list belongs to this function and is null when nothing could be read.
    if (frames) MagickCore::DestroyImageList(frames);
    MagickCore::DestroyExceptionInfo(problem);
    MagickCore::DestroyImageInfo(info);
    return pixels;
}

}  // namespace Ov

#pragma once

#include <wx/string.h>

#include <functional>

#include "engine/media/imageitem.h"

namespace Ov::Media {

/// Side of the box that the smallest pictures of the panels fill.
constexpr int previewSide = 200;

/// Runs the reading of one picture; a failure is logged with its place and answers false.
bool readPicture(const wxString& location, const std::function<void()>& read);

/// What was read, as the screen shows it; none when it can't be converted.
std::unique_ptr<Image> makeScreenImage(const wxString& location, MagickImage& picture);

/// At most as large as the preview box, keeping the proportions.
PixelSize previewSize(PixelSize size);
void shrinkToPreview(MagickImage& image);

}  // namespace Ov::Media

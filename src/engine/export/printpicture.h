#pragma once

#include "engine/export/exportcontext.h"

class OvPicture;

namespace Ov::Export {

/// Draws a picture with its frame into the image of a page; `rect` is its visible part there, in pixels and
/// before it is turned. Only what can reach the page is decoded and scaled. False when nothing of it shows.
bool printPicture(ExportContext& context, int pageIndex, const OvPicture& picture, const OvRect& rect,
                  Image& page);

}  // namespace Ov::Export

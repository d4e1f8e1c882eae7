#pragma once

#include "engine/image/magickimage.h"

class OvDoc;

// Small pictures of pages, for the tiles of styles and for contact sheets. Each photo is read only once.

Ov::MagickImage drawPage(OvDoc& project, int page, int height);
/// This left page and the next one, with the shadow of the binding.
Ov::MagickImage drawSpread(OvDoc& project, int leftPage, int height);

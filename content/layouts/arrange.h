#pragma once

#include "design.h"
#include "engine/model/document/pagearea.h"

/// A photo place or a text of a design, by its name, in millimetres.
struct Part {
    wxString name;
    OvRect rect;
};

/// Throws a wxString when the design doesn't work on such a page.
std::vector<Part> arrange(const Design& design, const Ov::PageArea& page);

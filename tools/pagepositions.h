#pragma once

#include <wx/string.h>

class OvDoc;

/// Writes what lies where on every page, a line for each object, so that `diff` tells what a change of the
/// layout has done to whole books.
void writePagePositions(const wxString& path, const OvDoc& book);

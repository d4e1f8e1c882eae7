#pragma once

#include <wx/string.h>

#include <functional>
#include <unordered_map>
#include <vector>

class ImageReference;

namespace Ov::Export {

class ExportContext;

/// What the question answers for every photo, by its location. It is asked once for each, and for many at a
/// time: a slow disk would hold up the export for minutes. A photo whose folder is away answers 0. Throws
/// what the question throws, and Stopped.
std::unordered_map<wxString, int> askPhotos(const ExportContext& context,
                                            const std::vector<const ImageReference*>& photos,
                                            const std::function<int(const ImageReference& photo)>& question);

}  // namespace Ov::Export

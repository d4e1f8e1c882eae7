#pragma once

#include "engine/core/experr.h"

class OvDoc;

namespace Ov::Export {

/// A line for such a text. Covers have no number, but a name.
wxString pageLine(const OvDoc& document, int page);

/// For `catch (...)`: throws what has gone wrong on a page as an ExpErr that names page and photo. An ExpErr
/// and Stopped pass as they are.
[[noreturn]] void rethrowAsRenderFailure(int page, const wxString& photoPath);

/// The paths begin with blank lines.
ExpErr unreadablePhotos(const wxString& paths);

/// For the user, where no page is to blame.
wxString describeLackOfMemory();

}  // namespace Ov::Export

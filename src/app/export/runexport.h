#pragma once

class wxWindow;

namespace Ov {
class UserInfo;
}

namespace Ov::Export {

/// Exports the window's project, which must have a file, behind the progress dialog, and tells the user how
/// it went. True only when they then want to upload the Master File.
bool runExport(wxWindow* parent, bool quick, const UserInfo* customerDetails);

}  // namespace Ov::Export

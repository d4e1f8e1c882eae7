#pragma once

#include <wx/dialog.h>

#include "engine/online/updatecheck.h"

namespace Ov {

/// Shows the page with which the service offers an update.
class UpdateCheckDialog : public wxDialog {
public:
    enum Id { updateNowId = 10247, updateLaterId = 10248 };

    explicit UpdateCheckDialog(const UpdateCheckResult& result);
};

/// The check that the user asks for, behind a box that can be cancelled; then it counts as skipped.
UpdateCheckResult checkForUpdatesBehindBox();

}  // namespace Ov

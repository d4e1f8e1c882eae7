#pragma once

#include "app/dialogs/dialog.h"

namespace Ov {

/// Tells how many photo files are gone and offers one way out for all. Ends with the id of its button;
/// with wxID_CANCEL the photos stay as they are.
class PhotoLocationDialog : public Dialog {
public:
    enum Answer { locate = wxID_OK, usePlaceholders = 21000, removeAll = 21001, closeProject = 21002 };

    PhotoLocationDialog(wxWindow* parent, int count, bool withClose);
};

}  // namespace Ov

#pragma once

#include "app/dialogs/dialog.h"

namespace Ov {

/// Asks whether a photo that is to fill the page becomes its background. It stores the answer when the user
/// wants it for good.
class FillPageDialog : public Dialog {
public:
    enum Result { fillPage = 900, setAsBackground = 901 };

    explicit FillPageDialog(wxWindow* parent);
};

}  // namespace Ov

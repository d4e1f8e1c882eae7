#pragma once

#include "app/dialogs/dialog.h"

namespace Ov {

/// The partner's logo and words, and the versions of the program and its packages.
class AboutBox : public Dialog {
public:
    explicit AboutBox(wxWindow* parent);
};

}  // namespace Ov

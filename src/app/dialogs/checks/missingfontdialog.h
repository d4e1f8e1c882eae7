#pragma once

#include "app/dialogs/dialog.h"

class OvDoc;

namespace Ov {

class MissingFontList;

/// Lists the fonts that aren't installed. wxID_OK: replace them; wxID_CANCEL: close the project.
class MissingFontDialog : public Dialog {
public:
    MissingFontDialog(wxWindow* parent, const MissingFontList& fonts, const OvDoc& document);
};

}  // namespace Ov

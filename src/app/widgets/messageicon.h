#pragma once

class wxWindow;

namespace Ov {

enum class MessageIcon { information, question, warning, error, done };

/// The sign beside a dialog's message. It is the branding's: the desktop's own are blurred at double scale.
wxWindow* makeMessageIcon(wxWindow* dialog, MessageIcon icon);

}  // namespace Ov

/*
 * Shows the branding's picture for a kind of message as a child of the dialog.
 */
#include "app/widgets/messageicon.h"

#include <wx/statbmp.h>

#include "engine/image/brandingimage.h"

namespace Ov {

wxWindow* makeMessageIcon(wxWindow* dialog, MessageIcon icon) {
    // In the order of MessageIcon, whose value is the index.
    constexpr const char* files[] = {"message-information.png", "message-question.png", "message-warning.png",
                                     "message-error.png", "message-done.png"};
    return new wxStaticBitmap(dialog, wxID_ANY, forEveryScreen(getBrandingBitmap(files[int(icon)])));
}

}  // namespace Ov

/*
 * Runs work on its own thread while the window thread waits, at first silently and then in the
 * event loop of a modal dialog.
 */
#include "app/dialogs/longwork.h"

#include <wx/utils.h>

#include <future>

#include "app/dialogs/progressdialog.h"
#include "engine/platform/crashreporter.h"

namespace Ov {

void runBehindProgressDialog(const wxString& title, const LongWork& work) {
    constexpr int range = 10;   // until the work knows better
    constexpr int width = 340;  // room for the title between the desktop's buttons
    ProgressDialog dialog(nullptr, wxID_ANY, title, "", range, false, width);
    runBehindDialog(dialog, [&] { work(dialog); });
}

void runBehindDialog(wxDialog& dialog, const std::function<void()>& work) {
    constexpr auto unnoticed = std::chrono::milliseconds(200);
    const wxBusyCursor busy;
    std::future<void> done = std::async(std::launch::async, [&] {
        CrashReporter::prepareThread();
        // The destructor asks for the closing, so that this also happens when the work throws.
        struct Closer {
            wxDialog& dialog;
            ~Closer() {
                dialog.CallAfter([&dialog = dialog] {
                    // Work that was quick enough never had its dialog shown, and EndModal needs a
                    // modal one.
                    if (dialog.IsModal()) dialog.EndModal(wxID_OK);
                });
            }
        } const closer{dialog};
        work();
    });
    // If the work ends between this check and ShowModal, the queued call runs in the modal loop
    // and closes the dialog then.
    if (done.wait_for(unnoticed) != std::future_status::ready) dialog.ShowModal();
    // Throws here, on the calling thread, what the work threw.
    done.get();
}

}  // namespace Ov

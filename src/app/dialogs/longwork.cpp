#include "app/dialogs/longwork.h"

#include <wx/utils.h>

#include <future>

#include "app/dialogs/progressdialog.h"

namespace Ov {

void runBehindProgressDialog(const wxString& title, const LongWork& work) {
    constexpr auto unnoticed = std::chrono::milliseconds(200);
    constexpr int range = 10;  // until the work knows better
    const wxBusyCursor busy;
    ProgressDialog dialog(nullptr, wxID_ANY, title, "", range, false);
    std::future<void> done = std::async(std::launch::async, [&] {
        struct Closer {
            ProgressDialog& dialog;
            ~Closer() {
                dialog.CallAfter([&dialog = dialog] {
                    if (dialog.IsModal()) dialog.EndModal(wxID_OK);
                });
            }
        } const closer{dialog};
        work(dialog);
    });
    if (done.wait_for(unnoticed) != std::future_status::ready) dialog.ShowModal();
    done.get();
}

}  // namespace Ov

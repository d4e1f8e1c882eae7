#pragma once

#include <wx/dialog.h>

namespace Ov::Uploader {

/// Says that the lab has the file, and leads to its order page.
class UploadSuccessDialog : public wxDialog {
public:
    static constexpr int orderId = 10254;

    UploadSuccessDialog(const wxString& path, const wxString& launchURL);

private:
    void order(const wxString& address);
};

}  // namespace Ov::Uploader

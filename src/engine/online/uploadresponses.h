#pragma once

#include <wx/string.h>

#include <memory>

// What the lab answers.
namespace Ov::Uploader {

/// A reply of any kind: what its kind doesn't say is empty or 0.
struct Response {
    enum class Kind { accessDenied, error, login, logout, upload, resume, success };

    bool isAccessDenied() const { return kind == Kind::accessDenied; }

    Kind kind = Kind::error;
    int errorCode = 0;
    wxString errorString;

    // to an upload or resume request
    wxString uploadID;
    wxString transferURL;  ///< holds the login of the file server
    wxString successURL;
    wxString cancelURL;
    int64_t currentFileSize = 0;

    // to the success report
    wxString launchURL;
};

class ResponseParser {
public:
    /// Throws UploadErr for a text that is no known reply, or lacks what its kind must have.
    static std::unique_ptr<Response> parse(const wxString& reply);
};

}  // namespace Ov::Uploader

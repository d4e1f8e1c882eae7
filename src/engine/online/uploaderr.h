#pragma once

#include "engine/core/basicexception.h"

namespace Ov::Uploader {

/// Why a run of an upload ended early.
class UploadErr : public BasicException {
public:
    enum Code {
        refused = 50,
        requestFailed = 51,
        invalidResponse = 52,
        transferFailed = 53,
        loginFailed = 54
    };

    UploadErr(Code code, int value, const wxString& text) : code(code), value(value), text(text) {}
    static UploadErr ofInvalidResponse();

    wxString message() const override { return text; }
    /// With a heading and the numbers.
    wxString userMessage() const;

    Code code;
    int subcode = 1;
    int value;
    wxString text;
};

}  // namespace Ov::Uploader

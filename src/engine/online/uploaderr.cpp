#include "engine/online/uploaderr.h"

#include "engine/settings/partnertextvariables.h"

namespace Ov::Uploader {

UploadErr UploadErr::ofInvalidResponse() {
    return {invalidResponse, 0, PartnerTextVariables::translate("Invalid Response from server")};
}

wxString UploadErr::userMessage() const {
    return PartnerTextVariables::format("Upload failure:\n\n%s\n\ncode %02d-%02d-%d",
                                        PartnerTextVariables::translate(text), int(code), subcode, value);
}

}  // namespace Ov::Uploader

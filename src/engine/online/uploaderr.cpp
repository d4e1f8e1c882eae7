/*
 * Builds the errors of an upload run and their user text, in which code 52, subcode 1 and value 0
 * read 52-01-0.
 */
#include "engine/online/uploaderr.h"

#include "engine/settings/translate.h"

namespace Ov::Uploader {

UploadErr UploadErr::ofInvalidResponse() {
    return {invalidResponse, 0, translate("Invalid Response from server")};
}

wxString UploadErr::userMessage() const {
    return translate("Upload failure:\n\n%s\n\ncode %02d-%02d-%d", translate(text), int(code), subcode,
                     value);
}

}  // namespace Ov::Uploader

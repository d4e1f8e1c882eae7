/*
 * Reads an XML reply into a Response. The parser walks a table that pairs each root element with a
 * kind and a reader function, and the reader fills in what that kind holds. Readers build on each
 * other: a resume reply is read as an upload reply plus a size, a success reply as an error reply
 * plus an address. A required text that is missing or blank ends the parse with an UploadErr.
 */
#include "engine/online/uploadresponses.h"

#include "engine/core/texts.h"
#include "engine/core/xmldocument.h"
#include "engine/core/xmlexception.h"
#include "engine/online/address.h"
#include "engine/online/uploaderr.h"

namespace Ov::Uploader {

namespace {

/// To the letter: a file's name may begin with a blank.
wxString exactText(const TiXmlElement& parent, const char* name) {
    const TiXmlElement* child = parent.FirstChildElement(name);
    // GetText answers null for an element without text, so that case gives an empty string, just
    // like a missing element.
    return child && child->GetText() ? wxString::FromUTF8(child->GetText()) : wxString();
}

wxString optionalText(const TiXmlElement& parent, const char* name) {
    return exactText(parent, name).Trim(false).Trim();
}

wxString requiredText(const TiXmlElement& parent, const char* name) {
    const wxString text = optionalText(parent, name);
    if (text.empty()) throw UploadErr::ofInvalidResponse();
    return text;
}

void readError(const TiXmlElement& element, Response& response) {
    constexpr int unreadableCode = -1;
    const wxString code = optionalText(element, "errorCode");
    // Without a code the 0 of a new Response stays; a text that is no number gives -1, so that it
    // can't pass for 0.
    if (!code.empty() && !stringToInt(code, response.errorCode)) response.errorCode = unreadableCode;
    response.errorString = optionalText(element, "errorString");
}

void readSuccess(const TiXmlElement& element, Response& response) {
    readError(element, response);
    response.launchURL = optionalText(element, "launchURL");
}

void readUpload(const TiXmlElement& element, Response& response) {
    // The value is dropped: the call is there to throw when the element is missing or blank.
    requiredText(element, "protocol");
    response.uploadID = requiredText(element, "uploadID");
    response.successURL = requiredText(element, "successURL");
    response.cancelURL = requiredText(element, "cancelURL");
    const auto part = [&](const char* name, const char* kept) {
        return escapeAddressPart(exactText(element, name), kept);
    };
    // The parts are read untrimmed, and a missing one leaves its place empty instead of throwing.
    // Directory "in" and file "a" make the address end in "/in/a".
    response.transferURL = "ftp://" + part("username", "") + ":" + part("password", "") + "@" +
                           part("host", ":[]") + "/" + part("uploadDirectory", "/") + "/" +
                           part("uploadFilename", "/");
}

void readResume(const TiXmlElement& element, Response& response) {
    constexpr double largerThanAnyFile = 1e18;
    readUpload(element, response);
    double size = 0;
    // The cap comes before the cast, because converting a double beyond the range of int64_t is
    // undefined; 1e18 lies within it. A missing, unreadable or negative size leaves 0.
    if (stringToDouble(optionalText(element, "currentFileSize"), size) && size > 0)
        response.currentFileSize = int64_t(std::min(size, largerThanAnyFile));
}

struct Reader {
    const char* root;
    Response::Kind kind;
    void (*read)(const TiXmlElement& element, Response& response);
};

// The first that is found decides.
constexpr Reader readers[] = {
    {"accessDeniedResponse", Response::Kind::accessDenied, readError},
    {"errorResponse", Response::Kind::error, readError},
    {"loginResponse", Response::Kind::login, readError},
    {"logoutResponse", Response::Kind::logout, readError},
    {"requestUploadResponse", Response::Kind::upload, readUpload},
    {"resumeResponse", Response::Kind::resume, readResume},
    {"uploadSuccessResponse", Response::Kind::success, readSuccess},
};

}  // namespace

std::unique_ptr<Response> ResponseParser::parse(const wxString& reply) {
    XmlDocument document;
    try {
        document.parse(reply, XmlDocument::Blanks::kept);
    } catch (const XmlException&) {
        throw UploadErr::ofInvalidResponse();
    }
    for (const Reader& reader : readers) {
        const TiXmlElement* element = document.FirstChildElement(reader.root);
        if (!element) continue;
        auto response = std::make_unique<Response>();
        response->kind = reader.kind;
        reader.read(*element, *response);
        return response;
    }
    throw UploadErr::ofInvalidResponse();
}

}  // namespace Ov::Uploader

/*
 * Defines the messages as small classes over one common Request. Each derived class only passes
 * the name of its root element and its fields to the protected constructor; buildXml later writes
 * them, and send does the rest. The derived classes add no data of their own, so any of them can
 * be used as a plain Request.
 */
#pragma once

#include <wx/string.h>

#include <memory>
#include <utility>
#include <vector>

#include "engine/online/uploadresponses.h"

namespace Ov::Communicator {
class HTTPManager;
}

// What the program says to the lab.
namespace Ov::Uploader {

/// An element with a text for each field.
class Request {
public:
    wxString buildXml() const;
    /// Any kind of reply may come. Throws UploadErr when none does, or one that can't be read.
    std::unique_ptr<Response> send(Communicator::HTTPManager& manager, const wxString& address) const;

protected:
    using Fields = std::vector<std::pair<const char*, wxString>>;
    // The fields are taken by value and moved, so a temporary list isn't copied again.
    Request(const char* root, Fields fields) : m_root(root), m_fields(std::move(fields)) {}

private:
    // Only the pointer is kept, as with the field names, so the text must outlive the request;
    // string literals do.
    const char* m_root;
    Fields m_fields;
};

class UploadRequest : public Request {
public:
    // All parameters but the size are strings, so the compiler can't notice two that are swapped.
    UploadRequest(const wxString& softwareCode, const wxString& sublicenseeCode,
                  const wxString& softwareVersion, const wxString& operatingSystem,
                  const wxString& emailAddress, int64_t fileSize, const wxString& fileName,
                  const wxString& fileHash)
        : Request("requestUpload", {{"softwareCode", softwareCode},
                                    {"sublicenseeCode", sublicenseeCode},
                                    {"softwareVersion", softwareVersion},
                                    {"operatingSystem", operatingSystem},
                                    {"emailAddress", emailAddress},
                                    {"fileSize", std::to_string(fileSize)},
                                    {"fileName", fileName},
                                    {"fileHash", fileHash}}) {}
};

class ResumeRequest : public Request {
public:
    explicit ResumeRequest(const wxString& uploadID) : Request("requestResume", {{"uploadID", uploadID}}) {}
};

class LoginRequest : public Request {
public:
    LoginRequest(const wxString& userID, const wxString& password)
        : Request("requestLogin", {{"userID", userID}, {"password", password}}) {}
};

class LogoutRequest : public Request {
public:
    // With no fields the XML is just the root's two tags, on separate lines.
    LogoutRequest() : Request("requestLogout", {}) {}
};

class SuccessRequest : public Request {
public:
    explicit SuccessRequest(const wxString& uploadID) : Request("uploadSuccess", {{"uploadID", uploadID}}) {}
};

}  // namespace Ov::Uploader

/*
 * Turns a request into XML, sends it over HTTP and hands the reply text to ResponseParser; a
 * ComErr on the way leaves as an UploadErr.
 */
#include "engine/online/uploadrequests.h"

#include "engine/core/texts.h"
#include "engine/online/comerr.h"
#include "engine/online/protocolmanager.h"
#include "engine/online/uploaderr.h"

namespace Ov::Uploader {

wxString Request::buildXml() const {
    wxString xml;
    xml << "<" << m_root << ">\n";
    // Values are escaped but names are not, so a field name must already be a valid element name.
    for (const auto& [name, value] : m_fields)
        xml << "  <" << name << ">" << xmlEscape(value) << "</" << name << ">\n";
    return xml << "</" << m_root << ">";
}

std::unique_ptr<Response> Request::send(Communicator::HTTPManager& manager, const wxString& address) const {
    try {
        return ResponseParser::parse(manager.sendMessage(buildXml(), address));
    } catch (const Communicator::ComErr& error) {
        throw UploadErr(UploadErr::requestFailed, error.value, error.message());
    }
}

}  // namespace Ov::Uploader

/*
 * Keeps the outcome of an installer run as a small XML file and turns that file into a message for
 * the user. Writing stores the texts as they are; reading puts the installer's messages into the
 * user's language. Both go through one table of elements, so what one writes the other finds.
 */
#include "engine/online/installlog.h"

#include "engine/core/files.h"
#include "engine/core/xmldocument.h"
#include "engine/core/xmlexception.h"
#include "engine/platform/utf8.h"
#include "engine/settings/translate.h"

namespace Ov {

namespace {

// The file system error must stay first, since read() stops after it.
constexpr std::pair<const char*, wxString InstallLog::*> elements[] = {
    {"FileSystemError", &InstallLog::fileSystemError},
    {"InstallationSucceedPackages", &InstallLog::succeeded},
    {"InstallationFailedPackages", &InstallLog::failed},
};

wxString describeDoubt(const char* reason) {
    return translate(reason) +
           translate(
               "Some packages may not have been installed correctly. If they fail to appear in the content "
               "panels then try downloading the packages again or contact customer service and quote this "
               "error message.\n");
}

bool load(const wxString& path, XmlDocument& document) {
    const auto text = readFileText(path);
    if (!text) return false;
    try {
        document.parse(*text);
        return true;
    } catch (const XmlException&) {
        return false;
    }
}

/// An empty log when an element has no text.
InstallLog read(const XmlDocument& document) {
    InstallLog log;
    for (const auto& [name, member] : elements) {
        const TiXmlElement* element = document.FirstChildElement(name);
        if (!element) continue;
        // write() leaves out empty fields, so an element without text is a sign of damage. The
        // empty log makes describe() speak of a problem with the data format.
        if (!element->GetText()) return {};
        log.*member = wxString::FromUTF8(element->GetText());
        translateInstallerMessages(log.*member);
        if (!log.fileSystemError.empty()) break;
    }
    return log;
}

}  // namespace

void translateInstallerMessages(wxString& text) {
    using namespace InstallerMessage;
    // Messages stand in the midst of other text, such as "Forest: " and a reason, hence the
    // replacing in place. A message added to InstallerMessage must be added here as well, or it
    // stays English.
    for (const char* message : {noFolder, diskFull, noIndex, unreadableIndex, seeAdministrator, tryAgain,
                                malformedIndex, noSource, cannotOverwrite, unknownReason}) {
        text.Replace(message, translate(message));
    }
}

bool InstallLog::write(const wxString& path) const {
    TiXmlDocument document;
    for (const auto& [name, member] : elements) {
        if ((this->*member).empty()) continue;
        TiXmlElement element(name);
        element.InsertEndChild(TiXmlText(toUtf8(this->*member).c_str()));
        document.InsertEndChild(element);
    }
    return document.SaveFile(toUtf8(path).c_str());
}

wxString InstallLog::describe(const wxString& path) {
    XmlDocument document;
    if (!load(path, document)) return describeDoubt("Error Loading package install log file.\n");
    const InstallLog log = read(document);
    // A file system error outranks the lists. Only then do they decide: both empty means a bad
    // format, one empty means a plain success or failure, and both filled are shown together.
    if (!log.fileSystemError.empty()) return log.fileSystemError;
    if (log.succeeded.empty() && log.failed.empty())
        return describeDoubt("There is a problem with the data format of the package install log file.\n");
    if (log.failed.empty()) return translate("The packages have been successfully installed.\n");
    if (log.succeeded.empty())
        return translate("The packages failed to install correctly.\n") +
               translate(InstallerMessage::tryAgain);
    return translate("These packages have been successfully installed:\n%s\n", log.succeeded) +
           translate("These packages failed to install correctly:\n%s\n", log.failed);
}

}  // namespace Ov

/*
 * Turns the exception being handled into a text for the user and logs its reason with the path.
 * describeLoadError() must be called from inside a catch block, because it rethrows the current
 * exception to tell the types apart. Most failures end in one general message with an error code,
 * while a TextException supplies its own wording.
 */
#include "app/controller/loaderror.h"

#include "engine/core/exceptiontext.h"
#include "engine/core/textexception.h"
#include "engine/persist/exception.h"
#include "engine/persist/ovexception.h"
#include "engine/settings/translate.h"

namespace Ov {

namespace {

wxString codeOf(const wxString& archiveError) {
    if (archiveError.StartsWith("opening XML archive ") && archiveError.EndsWith(" error")) return "81-1";
    if (archiveError.EndsWith("is not a valid persist XML archive")) return "81-2";
    // Archive errors that match neither wording share this code with the unspecific exceptions
    // below.
    return "81-3";
}

}  // namespace

wxString describeFailure(const wxString& code) {
    return translate(
        "This project file cannot be opened.\n\nYou may be able to recover the backup by locating the '.BAK' "
        "file in the same folder as your project. Make a copy of the BAK file and change the extension to "
        "'.QBK'.\n\nIf the problem persists, please email the QBK and BAK files to $partnerCompanyShort and "
        "quote the following error code. (%s)",
        code);
}

wxString describeLoadError(const wxString& path) {
    const wxString reason = describeCurrentException();
    wxLogError("%s: %s", path, reason);
    try {
        throw;
    } catch (const OvException& error) {
        // An error code of 7 is shown as "80-7".
        return describeFailure(wxString::Format("80-%d", error.code));
    } catch (const persist::exception&) {
        return describeFailure(codeOf(reason));
    } catch (const TextException& error) {
        // This handler has to stay above the one for std::exception, which would take every type
        // derived from it.
        return error.message();
    } catch (const std::exception&) {
        return describeFailure("81-3");
    }
}

}  // namespace Ov

/*
 * Turns the two codes of a failed save into its message.
 */
#include "engine/model/document/docsaveexception.h"

wxString Ov::DocSaveException::message() const {
    return wxString::Format("90-%d-%d", code, subcode);
}

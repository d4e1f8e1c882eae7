#include "engine/core/exceptiontext.h"

namespace Ov {

wxString textOf(const std::exception& error) {
    return wxString::FromUTF8(error.what());
}

wxString describeCurrentException() {
    try {
        throw;
    } catch (const std::exception& error) {
        return textOf(error);
    } catch (...) {
        return "unknown exception";
    }
}

}  // namespace Ov

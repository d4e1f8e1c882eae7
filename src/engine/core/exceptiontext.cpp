#include "engine/core/exceptiontext.h"

#include "engine/core/basicexception.h"

namespace Ov {

wxString describeCurrentException() {
    try {
        throw;
    } catch (const BasicException& exception) {
        return exception.message();
    } catch (const std::exception& exception) {
        return wxString::FromUTF8(exception.what());
    } catch (const wxString& text) {
        return text;
    } catch (...) {
        return "unknown exception";
    }
}

}  // namespace Ov

#include "engine/core/basicexception.h"

#include <string>

namespace Ov {

const char* BasicException::what() const noexcept {
    // The text is made on demand, so it needs a place that outlives this call; one a thread is enough.
    thread_local std::string text;
    try {
        text = message().utf8_string();
    } catch (...) {
        return "Ov::BasicException";
    }
    return text.c_str();
}

}  // namespace Ov

// The JPEG library's way of failing, turned into exceptions.
#pragma once

#include <csetjmp>
#include <cstdio>
#include <stdexcept>
// The library's header needs those above.
#include <jpeglib.h>
// And this one the library's.
#include <jerror.h>

namespace Ov {

/// Warnings, such as that of a file that ends too early, are passed over.
class JpegErrors : public jpeg_error_mgr {
public:
    JpegErrors() {
        jpeg_std_error(this);
        error_exit = leave;
        emit_message = [](j_common_ptr, int) {};
    }

    /// Throws std::runtime_error when the library fails. It then jumps out of the calls, so they must not
    /// make anything that has a destructor.
    template <typename Calls>
    void guard(const Calls& calls) {
        if (setjmp(m_return)) throw std::runtime_error(m_text);
        calls();
    }

    [[noreturn]] static void leave(j_common_ptr library) {
        auto& errors = *static_cast<JpegErrors*>(library->err);
        errors.format_message(library, errors.m_text);
        std::longjmp(errors.m_return, 1);
    }

private:
    std::jmp_buf m_return;
    char m_text[JMSG_LENGTH_MAX] = {};
};

}  // namespace Ov

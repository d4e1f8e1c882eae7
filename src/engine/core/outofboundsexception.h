#pragma once

#include <cstdint>

#include "engine/core/basicexception.h"

namespace Ov {

class OutOfBoundsException : public BasicException {
public:
    explicit OutOfBoundsException(int32_t index) : m_index(index) {}
    wxString message() const override { return wxString::Format("OutOfBoundsException index %d", m_index); }

private:
    int32_t m_index;
};

}  // namespace Ov

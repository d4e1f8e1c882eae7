#pragma once

#include <wx/string.h>

#include <exception>

namespace Ov {

/// What an error says, its own text or a library's.
wxString textOf(const std::exception& error);

/// The same for `catch (...)`, which only stands where truly anything may arrive, such as at the end of a
/// thread.
wxString describeCurrentException();

}  // namespace Ov

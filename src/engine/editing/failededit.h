#pragma once

#include <exception>

namespace Ov {

/// An edit ended in an error that nobody foresaw, and its pages have been put back: the user is told so, and
/// a report is left. Window thread only.
void tellFailedEdit(const std::exception& error);

}  // namespace Ov

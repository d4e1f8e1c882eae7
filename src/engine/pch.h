// Compiled once for every source file: what nearly all of them use, and no more, because each one pays for
// loading it.
#pragma once

#include <wx/log.h>
#include <wx/string.h>

#include <algorithm>
#include <cmath>
#include <cstdint>
#include <functional>
#include <map>
#include <memory>
#include <mutex>
#include <optional>
#include <set>
#include <string>
#include <utility>
#include <vector>

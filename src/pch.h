// Compiled once for every source file: the toolkit and the standard headers that nearly all of them use.
#pragma once

#include <wx/wx.h>

#include <wx/datetime.h>
#include <wx/filename.h>
#include <wx/stream.h>
#include <wx/thread.h>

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

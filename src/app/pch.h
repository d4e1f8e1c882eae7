// What nearly every window uses, beside what the engine does.
#pragma once

#include <wx/dialog.h>
#include <wx/frame.h>
#include <wx/panel.h>
#include <wx/sizer.h>

#include "engine/pch.h"

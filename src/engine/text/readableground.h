#pragma once

#include "engine/values/ovcolour.h"

namespace Ov {

/// Less, and words can't be read.
constexpr double leastContrast = 3;

/// From 1, where nothing is to be seen, to 21 for black on white.
double contrastBetween(const OvColour& letters, const OvColour& ground);

/// Letters that could hardly be read on white paper.
bool isLight(const OvColour& letters);

/// The colour itself where it can be read on the ground, else its nearest shade that can, with ease.
OvColour readableOn(const OvColour& ground, const OvColour& letters);

/// Paper white, or dark grey below letters that would hardly be seen on white.
OvColour groundFor(const OvColour& letters);

}  // namespace Ov

#pragma once

#include <gtest/gtest.h>

#include <cmath>

#include "engine/values/ovrect.h"

/// Whether no number of theirs differs by as much. Usually that is what nobody sees in print.
inline testing::AssertionResult isNear(const OvRect& rect, const OvRect& expected, double difference = 0.01) {
    for (const auto part : {&OvRect::x, &OvRect::y, &OvRect::w, &OvRect::h}) {
        if (!(std::abs(rect.*part - expected.*part) < difference))
            return testing::AssertionFailure() << rect.toText() << " is not " << expected.toText();
    }
    return testing::AssertionSuccess();
}

/// For what is calculated: the same but for the rounding.
inline void expectNear(const OvRect& rect, const OvRect& expected, const wxString& what = {}) {
    EXPECT_TRUE(isNear(rect, expected, 1e-6)) << what;
}

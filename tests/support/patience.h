#pragma once

/// How many milliseconds a test waits for what it expects. Only a failing one uses them up, so they are
/// enough for a machine whose cores are all busy, under a sanitizer too.
inline constexpr long patience = 120'000;

#pragma once

#include <gtest/gtest.h>

#include "engine/dibrenderer/caches/canvasimagecache.h"

/// Ends the workers before the program's own data goes, as the main window does when it is closed.
class BackgroundWork : public testing::Environment {
    void TearDown() override { Ov::CanvasImageCache::instance().shutdown(); }
};
inline const auto* const backgroundWork = testing::AddGlobalTestEnvironment(new BackgroundWork);

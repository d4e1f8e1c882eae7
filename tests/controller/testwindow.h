#pragma once

#include <gtest/gtest.h>
#include <wx/uiaction.h>

#include "controller/frame.h"
#include "dibrenderer/canvasimagecache.h"
#include "model/currentdocument.h"
#include "model/testbook.h"
#include "support/window.h"

/// Ends the workers before the program's own data goes, as the main window does when it is closed.
class BackgroundWork : public testing::Environment {
    void TearDown() override { Ov::CanvasImageCache::instance().shutdown(); }
};
inline const auto* const backgroundWork = testing::AddGlobalTestEnvironment(new BackgroundWork);

/// The main window with a book of its own.
class WindowTest : public testing::Test {
protected:
    template <class Window = Ov::Frame>
    Window& open(int pages, const TestBook& product = {}) {
        if (m_frame) m_frame->Destroy();
        settle();
        Ov::setWindowDocument(makeBook(pages, product));
        auto* window = new Window("Test");
        m_frame = window;
        m_frame->Show();
        m_frame->setActiveTab(Ov::MainTab::layout);
        settle();
        return *window;
    }
    /// With the real keyboard, as menus hear it.
    void press(int key, int modifiers = wxMOD_NONE) {
        EXPECT_TRUE(waitUntil([&] { return m_frame->IsActive(); }));
        settle();  // a disabled item hears nothing
        wxUIActionSimulator().Char(key, modifiers);
    }
    void TearDown() override {
        m_frame->Destroy();
        m_frame = nullptr;
        settle();
        Ov::setWindowDocument(nullptr);
    }

    Ov::Frame* m_frame = nullptr;
};

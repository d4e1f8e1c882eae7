#pragma once

#include <gtest/gtest.h>

#include "app/controller/frame.h"
#include "engine/dibrenderer/caches/picturecache.h"
#include "engine/model/document/currentdocument.h"
#include "engine/model/testbook.h"
#include "support/backgroundwork.h"
#include "support/window.h"

/// The main window with a book of its own.
class WindowTest : public testing::Test {
protected:
    template <class Window = Ov::Frame>
    Window& open(int pages, const TestBook& product = {}) {
        return openProject<Window>(makeBook(pages, product));
    }
    template <class Window = Ov::Frame>
    Window& openProject(std::unique_ptr<OvDoc> project) {
        if (m_frame) m_frame->Destroy();
        settle();
        Ov::PictureCache::instance().clear();  // as the program does for another project
        Ov::setWindowDocument(std::move(project));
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
        simulator().Char(key, modifiers);
    }
    void TearDown() override {
        m_frame->Destroy();
        m_frame = nullptr;
        settle();
        Ov::setWindowDocument(nullptr);
    }

    Ov::Frame* m_frame = nullptr;
};

#include "engine/model/mainwindowview.h"

#include "engine/model/document/currentdocument.h"

namespace Ov {
namespace {

MainWindowView noWindow;
MainWindowView* window = nullptr;

}  // namespace

MainWindowView::~MainWindowView() = default;

void MainWindowView::set(MainWindowView* view) {
    window = view;
}

MainWindowView& MainWindowView::get() {
    return window ? *window : noWindow;
}

MainWindowView& MainWindowView::of(const OvDoc& document) {
    // The window itself is only touched for its own document, so others may change on any thread.
    return windowDocument().get() == &document ? get() : noWindow;
}

}  // namespace Ov

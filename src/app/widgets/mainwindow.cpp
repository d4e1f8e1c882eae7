/*
 * Keeps the one pointer to the main window and passes it to the base.
 */
#include "app/widgets/mainwindow.h"

namespace Ov {

namespace {
MainWindow* s_window = nullptr;
}

MainWindow* MainWindow::get() {
    return s_window;
}

void MainWindow::set(MainWindow* window) {
    s_window = window;
    MainWindowView::set(window);
}

}  // namespace Ov

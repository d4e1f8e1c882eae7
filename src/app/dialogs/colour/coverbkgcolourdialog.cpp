/*
 * Writes a newly chosen colour straight into the window's document and has the main window, if
 * there is one, refresh.
 */
#include "app/dialogs/colour/coverbkgcolourdialog.h"

#include "app/widgets/mainwindow.h"
#include "engine/model/document/currentdocument.h"
#include "engine/model/document/ovdoc.h"

namespace Ov {

void CoverBkgColourDialog::colourChanged() {
    windowDocument()->coverColour = OvColour(getColour());
    if (MainWindow* window = MainWindow::get()) window->refreshAfterCommand();
}

}  // namespace Ov

/*
 * Carries a change of the text styles through the document: the sheet is rewritten first, then the
 * document is adapted to it, and last the pages are redrawn.
 */
#include "app/dialogs/text/bookstyles.h"

#include "app/dialogs/text/textstyleselector.h"
#include "app/widgets/mainwindow.h"
#include "engine/model/document/currentdocument.h"
#include "engine/model/document/ovdoc.h"
#include "engine/templates/followstyles.h"
#include "engine/templates/pageink.h"

namespace Ov {

bool editBookStyles(StyleSheet& sheet, wxWindow* parent) {
    TextStyleSelector selector(sheet, parent);
    if (selector.ShowModal() != wxID_OK) return false;
    // Copied before applyTo() overwrites the sheet, because followStyles() is given the old styles
    // to go by.
    const StyleSheet before = sheet;
    selector.applyTo(sheet);
    const auto document = windowDocument();
    followStyles(*document, before);
    inkWords(*document);
    document->setModified(true);
    if (MainWindow* window = MainWindow::get()) window->refreshAllPages();
    return true;
}

}  // namespace Ov

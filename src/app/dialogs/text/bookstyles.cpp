#include "app/dialogs/text/bookstyles.h"

#include "app/dialogs/text/textstyleselector.h"
#include "app/widgets/mainwindow.h"
#include "engine/editing/texts.h"
#include "engine/model/document/currentdocument.h"
#include "engine/model/document/ovdoc.h"
#include "engine/model/objects/ovpageobject.h"
#include "engine/model/page/ovpage.h"

namespace Ov {

bool editBookStyles(StyleSheet& sheet, wxWindow* parent) {
    TextStyleSelector selector(sheet, parent);
    if (selector.ShowModal() != wxID_OK) return false;
    selector.applyTo(sheet);
    const auto document = windowDocument();
    for (int index = 0; index <= document->getNrPages(); ++index) {
        OvPage& page = document->getPage(index);
        for (int i = 0; i < page.getObjectCount(); ++i) {
            OvPageObject& object = *page.getObject(i);
            if (object.isText() || object.canEditCaption()) fitToShownText(object);
        }
    }
    document->setModified(true);
    if (MainWindow* window = MainWindow::get()) window->refreshAllPages();
    return true;
}

void fitToShownText(OvPageObject& object) {
    const bool wasPlaceholder = object.isPlaceholder();
    const bool showsDefault = object.getText().empty() && !object.getDefaultText().empty();
    if (showsDefault) object.setText(object.getDefaultText());
    fitTextHeight(object);
    if (showsDefault) object.setText({});
    object.setPlaceholder(wasPlaceholder);
}

}  // namespace Ov

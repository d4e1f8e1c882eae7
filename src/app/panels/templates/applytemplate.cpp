/*
 * Decides whether a document takes templates, and puts one on a page through an undoable command.
 * Where the command reports that the page's text is at stake, a dialog asks first and its answer
 * goes into the settings, not into the command's arguments.
 */
#include "app/panels/templates/applytemplate.h"

#include "engine/commands/canvascmdapplytemplate.h"
#include "engine/model/doctypes/base.h"
#include "engine/model/document/ovdoc.h"
#include "engine/settings/appsettings.h"
#include "engine/settings/translate.h"

namespace Ov {

bool canApplyTemplates(const OvDoc& document) {
    return document.getDocType().canApplyTemplates() && !document.lockApplyTemplateToPage;
}

void applyTemplate(EditedSpread& spread, int page, const Template::Doc& layout, bool mirror) {
    // The dialog is only reached if the question is needed. Cancel leaves the page untouched,
    // whereas both Yes and No go on to the command.
    if (CanvasCmdApplyTemplate::needsTextQuestion(spread.getDocument(), page, layout) &&
        OneTimeAskReplaceTextOnPageWithTemplateTextDialog().ShowModal() == wxID_CANCEL)
        return;
    submit<CanvasCmdApplyTemplate>(spread, page, layout, mirror);
}

OneTimeAskReplaceTextOnPageWithTemplateTextDialog::OneTimeAskReplaceTextOnPageWithTemplateTextDialog()
    : OneTimeAskDialog(translate("Replace Text"), "/Template/ReplaceTextOnPageWithTemplateTextDontAsk",
                       translate("The existing text in your layout will be replaced with the text in the "
                                 "template.\n\nContinue?"),
                       340) {}

// The preference is stored before the dialog closes, so it is in place when the command is
// submitted.
void OneTimeAskReplaceTextOnPageWithTemplateTextDialog::onYes() {
    AppSettings::getInstance().setReplaceTextOnPageWithTemplateText(true);
    EndModal(wxID_YES);
}

void OneTimeAskReplaceTextOnPageWithTemplateTextDialog::onNo() {
    AppSettings::getInstance().setReplaceTextOnPageWithTemplateText(false);
    EndModal(wxID_NO);
}

}  // namespace Ov

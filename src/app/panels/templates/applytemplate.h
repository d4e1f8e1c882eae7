#pragma once

#include "app/dialogs/onetimeaskdialog.h"

class OvDoc;

namespace Ov {

class EditedSpread;
namespace Template {
class Doc;
}

/// The product takes templates, and the project doesn't forbid them.
bool canApplyTemplates(const OvDoc& document);
/// One step of undo, after the question about the page's text where that is at stake.
void applyTemplate(EditedSpread& spread, int page, const Template::Doc& layout, bool mirror);

/// Stores its answer as the preference that applying a template goes by.
class OneTimeAskReplaceTextOnPageWithTemplateTextDialog : public OneTimeAskDialog {
public:
    OneTimeAskReplaceTextOnPageWithTemplateTextDialog();

private:
    void onYes() override;
    void onNo() override;
};

}  // namespace Ov

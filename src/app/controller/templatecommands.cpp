// Saving pages as templates, and what is done with the saved ones.
#include <wx/filedlg.h>
#include <wx/utils.h>

#include "app/controller/frame.h"
#include "app/dialogs/messageboxes.h"
#include "app/layout/canvaspanel.h"
#include "app/panels/layoutpanel.h"
#include "app/panels/leftpanel.h"
#include "app/panels/templates/managedialog.h"
#include "app/panels/templates/panel.h"
#include "app/panels/templates/savedialog.h"
#include "engine/core/textexception.h"
#include "engine/editing/queries.h"
#include "engine/media/store.h"
#include "engine/model/doctypes/base.h"
#include "engine/model/document/currentdocument.h"
#include "engine/model/document/docsaveexception.h"
#include "engine/model/document/ovdoc.h"
#include "engine/settings/translate.h"
#include "engine/templates/savedtemplates.h"
#include "engine/templates/theme.h"

namespace Ov {

namespace {

// The left panel with its layout and template panels must have been created by the time a command
// asks for this.
Template::Panel& templatePanelOf(const Frame& frame) {
    return *frame.getLeftPanel()->getLayoutPanel()->getTemplatePanel();
}

/// Under the busy cursor; tells the user when it fails.
void writeTemplates(wxWindow* parent, const std::function<void()>& write) {
    // The message is only noted in the handlers and shown after the try block. By then the busy
    // cursor is gone, so the user doesn't meet the message box under an hourglass.
    wxString failure;
    try {
        const wxBusyCursor busy;
        // Success leaves the function here, so tell() is reached only after a failure. Exceptions
        // of other types pass on to the caller.
        return write();
    } catch (const TextException& error) {
        failure = error.message();
    } catch (const DocSaveException&) {
        failure = translate("Error saving template");
    }
    tell(failure, "Saving template", wxICON_ERROR, parent);
}

}  // namespace

void Frame::OnSaveLayoutAsTemplate(wxCommandEvent&) {
    const auto document = windowDocument();
    // A copy, so the dialog and the template work on the page as it was when the command came.
    const OvPage page = document->getPageCopy(getCurrentPageIndex());
    Template::SaveDialog dialog(this, document->getDocType().getPageFormat(),
                                Template::countForFileName(page));
    if (dialog.ShowModal() != wxID_OK) return;
    writeTemplates(this, [&] {
        Template::Doc doc;
        doc.setFromPage(page, dialog.getFilePath(), dialog.getOptions(), document->getDocType(),
                        dialog.getTargetOrientation());
        // Saving comes before the store and the panel hear of the template. If it throws, both
        // steps are skipped and neither lists a template that wasn't written.
        doc.save();
        Media::Store::instance().addUserTemplate(doc.name);
        templatePanelOf(*this).reloadTemplates();
    });
}

void Frame::OnSaveAllAsTemplates(wxCommandEvent&) {
    writeTemplates(this, [] { Template::saveAllPages(*windowDocument()); });
}

void Frame::OnSaveReshapeAllLSTemplates(wxCommandEvent&) {
    writeTemplates(this, Template::saveReshapedTwins);
    // Outside writeTemplates() on purpose of order: the list is read anew even after a failure,
    // when some of the files may have been written already.
    templatePanelOf(*this).reloadTemplates();
}

void Frame::OnSaveAllTemplatesAsQMT(wxCommandEvent&) {
    const wxString theme = windowDocument()->getThemeId();
    // With a theme id of 12 the suggested name is "Theme 12 Templates.qmt".
    const wxString name =
        theme.empty() ? wxString("System Templates.qmt") : wxString::Format("Theme %s Templates.qmt", theme);
    const wxString path = wxFileSelector(translate("Save all templates as"), "", name, "qmt",
                                         translate("Multi-Template file (*.qmt)|*.qmt"),
                                         wxFD_SAVE | wxFD_OVERWRITE_PROMPT, this);
    // The selector returns an empty path when the user cancels.
    if (path.empty()) return;
    writeTemplates(this, [&] {
        // The same choice as for the file name: without a theme the panel's own store is written,
        // otherwise that of the document's theme.
        if (theme.empty()) return templatePanelOf(*this).getStore().saveAsQMT(path);
        Theme::DirList::instance().getTheme(theme).templateStore.saveAsQMT(path);
    });
}

void Frame::OnManageSavedTemplates(wxCommandEvent&) {
    Template::ManageDialog(this, windowDocument()->getDocType().getPageFormat(), templatePanelOf(*this))
        .ShowModal();
}

void Frame::OnUpdateSaveTemplates(wxUpdateUIEvent& event) {
    const auto document = windowDocument();
    const DocType::Base& product = document->getDocType();
    // With a cover, index 0 and anything below it are ruled out, so saving starts at page 1.
    // Without a cover page 0 can be saved too. The pages shown also need placeholders.
    event.Enable(product.canSaveTemplates() && isLayoutShown() && pagesHavePlaceholders(getSpread()) &&
                 !(getCurrentPageIndex() <= 0 && product.hasCover()));
}

void Frame::OnUpdateManageSavedTemplates(wxUpdateUIEvent& event) {
    event.Enable(true);
}

}  // namespace Ov

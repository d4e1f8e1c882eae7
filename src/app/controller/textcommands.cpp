// The Text menu and the text buttons of the tool bar.

#include <wx/menu.h>

#include <algorithm>

#include "app/controller/frame.h"
#include "app/dialogs/messageboxes.h"
#include "app/dialogs/text/bookstyles.h"
#include "app/dialogs/text/fontdialog.h"
#include "app/dialogs/text/pagenumberingdialog.h"
#include "app/layout/canvaspanel.h"
#include "app/sort/view.h"
#include "app/widgets/commandid.h"
#include "app/widgets/menurows.h"
#include "engine/commands/edits.h"
#include "engine/editing/queries.h"
#include "engine/editing/texts.h"
#include "engine/model/document/currentdocument.h"
#include "engine/model/document/ovdoc.h"
#include "engine/model/objects/ovpageobject.h"
#include "engine/model/objects/textink.h"
#include "engine/settings/appsettings.h"
#include "engine/settings/translate.h"
#include "engine/text/textstylecustom.h"
#include "engine/text/textstyleid.h"

namespace Ov {

namespace {

// Read in both directions: OnApplyTextStyle() looks up the style for a command, commandOf() the
// command for a style. A command without a row, such as the custom style, leads to the font
// dialog.
const std::map<int, wxString> namedStyles{{CommandId::headingStyle, "title"},
                                          {CommandId::paragraphStyle, "para"},
                                          {CommandId::captionStyle, "caption"},
                                          {CommandId::coverStyle, "spine"}};

// A command bound to OnTextAlignment() needs a row here, because that handler looks it up with
// at(), which throws for an unknown id.
const std::map<int, TextAlignment> alignments{{CommandId::alignTextLeft, TextAlignment::left},
                                              {CommandId::alignTextRight, TextAlignment::right},
                                              {CommandId::alignTextCentre, TextAlignment::centre}};

/// The styles of calendars have no item of their own.
int commandOf(const TextStyleBase& style) {
    // Asked first, so the id below is read only from a style that isn't custom.
    if (style.isCustom()) return CommandId::customStyle;
    for (const auto& [command, id] : namedStyles) {
        if (id == style.getStyle().styleID) return command;
    }
    return CommandId::customStyle;
}

/// In the menu that asks: that of the window or the context menu.
void tick(const wxUpdateUIEvent& event) {
    // An update event from a tool bar button has no menu as its object. The cast then gives null
    // and nothing is ticked.
    const auto* menu = dynamic_cast<const wxMenu*>(event.GetEventObject());
    if (wxMenuItem* const item = menu ? menu->FindItem(event.GetId()) : nullptr) tickRadio(*item);
}

}  // namespace

// ---- Writing

void Frame::OnTextToolButton(wxCommandEvent&) {
    m_canvasPanel->armTextTool();
}

void Frame::OnUpdateTextToolButton(wxUpdateUIEvent& event) {
    event.Enable(isLayoutShown());
}

void Frame::OnUpdateTextCommands(wxUpdateUIEvent& event) {
    // A lock on adding text to pages turns these commands off even while the layout is shown.
    event.Enable(isLayoutShown() && !windowDocument()->lockAddTextToPage);
}

void Frame::OnUpdateCoverTabOnly(wxUpdateUIEvent& event) {
    event.Enable(m_activeTab == MainTab::cover);
}

void Frame::OnEditText(wxCommandEvent&) {
    m_canvasPanel->editContextText();
}

void Frame::OnUpdateEditText(wxUpdateUIEvent& event) {
    // Needs exactly one object, as the editor has to know whose text to open.
    event.Enable(isSingleObjectSelected(getSpread()));
}

// ---- Styles and alignment

void Frame::OnSetStyles(wxCommandEvent&) {
    editBookStyles(windowDocument()->getStyleSheet(), this);
}

void Frame::OnApplyTextStyle(wxCommandEvent& event) {
    EditedSpread& spread = getSpread();
    // The first selected object shows whether there is a selection at all, and its drawn style is
    // what the font dialog starts with. The change itself goes to the spread through
    // changePages().
    const OvPageObject* first = getFirstSelected(spread);
    if (!first) return;
    if (const auto named = namedStyles.find(event.GetId()); named != namedStyles.end()) {
        // A named style is stored by its id rather than as a set of font values, unlike the custom
        // one below.
        changePages(spread, applyTextStyle, std::make_shared<TextStyleId>(named->second));
    } else if (FontDialog dialog(this, getDrawnText(*first).style); dialog.ShowModal() == wxID_OK) {
        changePages(spread, applyTextStyle, std::make_shared<TextStyleCustom>(dialog.getStyle()));
    }
}

// Enabling and ticking are separate: the command is enabled by the selection's fonts and the
// document's lock, while the tick follows the style of the first selected object. With a mixed
// selection the menu therefore shows the first one's style.
void Frame::OnUpdateSelectStyle(wxUpdateUIEvent& event) {
    const EditedSpread& spread = getSpread();
    const bool hasFont = isLayoutShown() && selectionFontUnlocked(spread);
    event.Enable(hasFont && !windowDocument()->lockAddTextToPage);
    // Without a shown layout there is no selection to ask, and the null pointer also keeps the
    // tick away.
    const OvPageObject* first = isLayoutShown() ? getFirstSelected(spread) : nullptr;
    if (first && event.GetId() == commandOf(first->getTextStyle())) tick(event);
}

void Frame::OnTextAlignment(wxCommandEvent& event) {
    changePages(getSpread(), setTextAlignment, alignments.at(event.GetId()));
}

void Frame::OnUpdateTextAlignment(wxUpdateUIEvent& event) {
    const EditedSpread& spread = getSpread();
    const bool hasFont = isLayoutShown() && selectionFontUnlocked(spread);
    event.Enable(hasFont);
    const OvPageObject* first = isLayoutShown() ? getFirstSelected(spread) : nullptr;
    // Looked up with find(), so an id without a row is merely not ticked.
    const auto item = alignments.find(event.GetId());
    if (first && item != alignments.end() && item->second == first->getTextAlignment()) tick(event);
}

void Frame::OnPageNumbering(wxCommandEvent&) {
    editPageNumbering();
}

// ---- Captions

void Frame::OnClearAllCaptions(wxCommandEvent&) {
    // Refusing ends the command before the sort list or the book is touched.
    if (!confirm(translate("Are you sure you want to clear all the captions?"), "Clear all captions")) return;
    // On the Sort tab the captions belong to the list of photos; in the layout they belong to the
    // document and are changed through changeBook(), like other edits of the book.
    if (Sort::View* list = getSortView()) list->clearCaptions();
    if (isLayoutShown()) changeBook(getSpread(), "", &OvDoc::clearCaptions);
}

void Frame::OnSetAllPhotoCaptionsToFilenames(wxCommandEvent&) {
    if (!confirm(translate("Are you sure you want to set all the captions to filenames?"),
                 "Set all photo captions to filenames"))
        return;
    // The same split as for clearing: the list on the Sort tab, the document in the layout.
    if (Sort::View* list = getSortView()) list->setCaptionsToFileNames();
    if (isLayoutShown()) changeBook(getSpread(), "", &OvDoc::resetCaptionsFromSource);
}

void Frame::OnUpdateCaptionCommands(wxUpdateUIEvent& event) {
    // On the Sort tab one picture in the list is enough, and the document isn't asked.
    if (Sort::View* list = getSortView()) return event.Enable(list->getPicCount() > 0);
    event.Enable(isLayoutShown() && windowDocument()->anyObjectCanEditCaption());
}

void Frame::OnUseFilenameAsPhotoCaptions(wxCommandEvent& event) {
    // Only the setting changes here; captions that already exist are left alone.
    AppSettings::getInstance().setUseFilenameAsCaption(event.IsChecked());
}

void Frame::OnUpdateUseFilenameAsPhotoCaptions(wxUpdateUIEvent& event) {
    // Reads the setting each time, so the tick stays right even if it was changed elsewhere.
    event.Check(AppSettings::getInstance().getUseFilenameAsCaption());
}

}  // namespace Ov

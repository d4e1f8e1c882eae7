/*
 * Joins the window's commands to their handlers. One table lists, row by row, a handler, the ids
 * it serves and the kinds of control that may send them; other rows name the handler that enables
 * or ticks these ids. GetEventTable turns the rows into the entries that wxWidgets expects, and
 * GetEventHashTable wraps those for the lookup of events. All of this is built once and shared by
 * the windows of this class, so no row may depend on the state of one window.
 */
#include "app/controller/commandtable.h"

#include <wx/textctrl.h>
#include <wx/tglbtn.h>

#include "app/controller/pageedits.h"
#include "app/library/librarypanel.h"
#include "app/widgets/commandid.h"

namespace Ov {

using namespace CommandId;

namespace {

// Both ends are included: 5 to 7 gives 5, 6 and 7, and a first above the last gives nothing. The
// lock rows rest on the order of the ids: whatever is numbered between the two ends is bound as
// well, so an id put in there reaches the lock handlers without a change to the table.
std::vector<int> allFromTo(int first, int last) {
    std::vector<int> ids;
    for (int id = first; id <= last; ++id) ids.push_back(id);
    return ids;
}

// The rows for OnPageEdit and OnUpdatePageEdit both take their ids from here, so an edit added to
// pageEdits() is bound to menu, button and update without a change to the table.
std::vector<int> pageEditIds() {
    std::vector<int> ids;
    for (const auto& [id, edit] : pageEdits()) ids.push_back(id);
    return ids;
}

}  // namespace

// A row comes in two forms. With senders in front it binds a command, and the flags, which can be
// joined, say which events count. Without them it binds an update handler, which the toolkit asks
// for the state of menu entries and controls. One id may stand in several rows: wxID_SAVE has one
// for the command and one for its update, and rotateRight has separate rows for menu and button
// because the ids beside it differ.
const std::vector<CommandBinding>& Frame::commandBindings() {
    // Built at the first call and not while the program loads, so the order in which other static
    // data is set up doesn't matter. The page edits are read at that moment; later changes to them
    // wouldn't arrive here.
    static const std::vector<CommandBinding> bindings{
        // Projects, templates and what else the File menu offers
        {menu | button, &Frame::OnNewProject, {wxID_NEW, startTab}},
        {menu | button, &Frame::OnOpenProject, {wxID_OPEN}},
        {menu, &Frame::OnOpenProjectAsTemplate, {openProjectAsTemplate}},
        {menu | button, &Frame::OnSave, {wxID_SAVE}},
        {menu, &Frame::OnSaveAs, {wxID_SAVEAS}},
        {menu, &Frame::OnSaveInAllShapes, {saveInAllShapes}},
        {&Frame::OnUpdateNeedsDocument, {wxID_SAVE, wxID_SAVEAS, saveInAllShapes, layoutTab}},
        {menu | button, &Frame::OnSetCoverBackgroundColour, {coverBackgroundColour}},
        {&Frame::OnUpdateSetCoverBackgroundColour, {coverBackgroundColour}},
        {menu, &Frame::OnPreferences, {wxID_PREFERENCES}},
        {menu, &Frame::OnCheckForWarnings, {checkForWarnings}},
        {menu, &Frame::OnExportQuickProofPdf, {exportQuickProofPdf}},
        {menu, &Frame::OnBatchExports, {batchExports}},
        {&Frame::OnUpdateExportCommands, {checkForWarnings, exportTab, exportQuickProofPdf}},
        {menu, &Frame::OnSaveLayoutAsTemplate, {saveLayoutAsTemplate}},
        {menu, &Frame::OnManageSavedTemplates, {manageSavedTemplates}},
        {&Frame::OnUpdateManageSavedTemplates, {manageSavedTemplates}},
        {menu, &Frame::OnSaveAllTemplatesAsQMT, {saveAllTemplatesAsQmt}},
        {menu, &Frame::OnSaveReshapeAllLSTemplates, {saveReshapeAllLsTemplates}},
        {menu, &Frame::OnSaveAllAsTemplates, {saveAllAsTemplates}},
        {&Frame::OnUpdateSaveTemplates,
         {saveLayoutAsTemplate, saveAllTemplatesAsQmt, saveReshapeAllLsTemplates, saveAllAsTemplates}},
        {menu | button, &Frame::OnCompanyWebsite, {companyWebsite}},
        {menu, &Frame::OnGetPrice, {getPrice}},
        {menu, &Frame::OnImportCalendarDates, {importCalendarDates}},
        {&Frame::OnUpdateImportCalendarDates, {importCalendarDates}},
        {menu, &Frame::OnImportBranding, {importBranding}},
        {menu, &Frame::OnExitCommand, {wxID_EXIT}},

        // Editing
        {menu, &Frame::OnUndo, {wxID_UNDO}},
        {&Frame::OnUpdateUndo, {wxID_UNDO}},
        {menu, &Frame::OnRedo, {wxID_REDO}},
        {&Frame::OnUpdateRedo, {wxID_REDO}},
        {menu, &Frame::OnCut, {wxID_CUT}},
        {&Frame::OnUpdateCut, {wxID_CUT}},
        {menu, &Frame::OnCopy, {wxID_COPY}},
        {&Frame::OnUpdateCopy, {wxID_COPY}},
        {menu, &Frame::OnPaste, {wxID_PASTE}},
        {&Frame::OnUpdatePaste, {wxID_PASTE}},
        {menu, &Frame::OnDelete, {wxID_CLEAR}},
        {&Frame::OnUpdateDelete, {wxID_CLEAR}},
        {menu, &Frame::OnReplaceMode, {replaceMode}},
        {&Frame::OnUpdateReplaceMode, {replaceMode}},
        {menu, &Frame::OnAlwaysDeletePlaceholder, {alwaysDeletePlaceholder}},
        {menu, &Frame::OnSelectAll, {selectAll}},
        {menu, &Frame::OnDeselectAll, {deselectAll}},
        {menu, &Frame::OnShowRulers, {showRulers}},
        {menu, &Frame::OnShowGuides, {showGuides}},
        {&Frame::OnUpdateShowGuides, {showGuides}},
        {menu, &Frame::OnClearGuides, {clearGuides}},
        {&Frame::OnUpdateClearGuides, {clearGuides}},
        {menu, &Frame::OnSnapDragging, {snapDragging}},
        {&Frame::OnUpdateCanvasCommand, {selectAll, deselectAll, showRulers, snapDragging}},

        // Main tabs, side panels and views
        {menu | button, &Frame::OnSwitchTab, {sortTab, previewTab, layoutTab, coverTab, exportTab}},
        {menu, &Frame::OnFullscreenLayout, {fullscreenLayout}},
        {&Frame::OnUpdateSort, {sortTab}},
        {button, &Frame::OnAddAllPhotos, {LibraryPanel::addAll}},
        {&Frame::OnUpdatePreview, {previewTab}},
        {&Frame::OnUpdateLayoutOrCoverTab, {framesTab, fullscreenLayout}},
        {menu | button,
         &Frame::OnShowLeftPanelTab,
         {photosTab, backgroundsTab, framesTab, layoutsTab, embellishmentsTab}},
        {menu | button, &Frame::OnLayoutPanelTab, {templatesSubTab, aceLayoutsSubTab}},
        {&Frame::OnUpdateSidePanelTab, {photosTab, toolsTab}},
        {&Frame::OnUpdateOnlinePanelTab, {updaterTab, uploaderTab, inspirationTab, quickHelpTab}},
        {&Frame::OnUpdateBackgrounds, {backgroundsTab}},
        {&Frame::OnUpdateLayouts, {layoutsTab}},
        {&Frame::OnUpdateTemplatesTab, {templatesSubTab}},
        {&Frame::OnUpdateAceLayoutsTab, {aceLayoutsSubTab}},
        {&Frame::OnUpdateEmbellishments, {embellishmentsTab}},
        {menu | button,
         &Frame::OnShowRightPanelTab,
         {toolsTab, updaterTab, uploaderTab, inspirationTab, quickHelpTab}},
        {button, &Frame::OnPanelOpener, {rightPanelOpener, leftPanelOpener}},
        {button, &Frame::OnSinglePageView, {singlePageView}},
        {button, &Frame::OnFacingPagesView, {facingPagesView}},
        {&Frame::OnUpdatePageView, {singlePageView, facingPagesView}},

        // Pages
        {menu | button, &Frame::OnNewPageAtEnd, {newPageAtEnd}},
        {&Frame::OnUpdateInsertPages, {newPageAtEnd, insertNewPages}},
        {menu | button, &Frame::OnGoToCover, {coverPage}},
        {&Frame::OnUpdateGoToCover, {coverPage}},
        {menu | button, &Frame::OnGoToFirstPage, {firstPage}},
        {menu | button, &Frame::OnGoToPreviousPage, {previousPage}},
        {&Frame::OnUpdateGoBackward, {firstPage, previousPage}},
        {menu | button, &Frame::OnGoToNextPage, {nextPage}},
        {menu | button, &Frame::OnGoToLastPage, {lastPage}},
        {&Frame::OnUpdateGoForward, {nextPage, lastPage}},
        {button, &Frame::OnGoToPageNumber, {enteredPage}},
        {textEnter, &Frame::OnGoToPageNumber, {pageNumberEntry}},
        {menu | button, &Frame::OnInsertNewPages, {insertNewPages}},
        {menu | button, &Frame::OnMovePages, {movePages}},
        {&Frame::OnUpdateMovePages, {movePages}},
        {menu | button, &Frame::OnDeletePages, {deletePages}},
        {&Frame::OnUpdateDeletePages, {deletePages}},
        {menu, &Frame::OnConvertProduct, {standardPhotobook, layflatPhotobook}},
        {&Frame::OnUpdateProductTypeMenu, {productTypeMenu}},
        {menu, &Frame::OnChangePageSize, {pageSizeA3, pageSizeA4, pageSizeA5, pageSizeA6}},
        {&Frame::OnUpdatePageSizeMenu, {pageSizeMenu, pageSizeA3, pageSizeA4, pageSizeA5, pageSizeA6}},

        // Photos
        {menu, &Frame::OnLocatePhotoInLibrary, {locatePhotoInLibrary}},
        {&Frame::OnUpdateLocatePhotoInLibrary, {locatePhotoInLibrary}},
        {menu, &Frame::OnApplyLastFrame, {applyLastFrame}},
        {&Frame::OnUpdateApplyLastFrame, {applyLastFrame}},
        {menu, &Frame::OnPreviewFullscreen, {previewFullscreen}},
        {&Frame::OnUpdatePreviewFullscreen, {previewFullscreen}},
        {menu, &Frame::OnAlwaysApplyToNewPhotos, {enhanceNewPhotos}},
        {&Frame::OnUpdateAlwaysApplyToNewPhotos, {enhanceNewPhotos}},
        {menu, &Frame::OnApplyToAll, {enhanceAll}},
        {menu, &Frame::OnClearAll, {enhanceNone}},
        {&Frame::OnUpdateAutoEnhanceAll, {enhanceAll, enhanceNone}},
        {menu, &Frame::OnEnhanced, {enhanced}},
        {&Frame::OnUpdateEnhanced, {enhanced}},

        // Texts
        {menu, &Frame::OnTextToolButton, {titleTextTool, paragraphTextTool, spineTextTool}},
        {button, &Frame::OnTextToolButton, {paragraphTextTool}},
        {toggleButton, &Frame::OnTextToolButton, {titleTextTool, paragraphTextTool, spineTextTool}},
        {&Frame::OnUpdateTextToolButton, {titleTextTool}},
        {&Frame::OnUpdateTextCommands, {paragraphTextTool, setStyles}},
        {&Frame::OnUpdateCoverTabOnly, {spineTextTool}},
        {menu | button, &Frame::OnSetStyles, {setStyles}},
        {menu, &Frame::OnTextAlignment, {alignTextLeft, alignTextRight, alignTextCentre}},
        {&Frame::OnUpdateTextAlignment, {textAlignmentMenu, alignTextLeft, alignTextRight, alignTextCentre}},
        {menu,
         &Frame::OnApplyTextStyle,
         {headingStyle, paragraphStyle, captionStyle, coverStyle, customStyle}},
        {&Frame::OnUpdateSelectStyle,
         {selectStyleMenu, headingStyle, paragraphStyle, captionStyle, coverStyle, customStyle}},
        {menu, &Frame::OnUseFilenameAsPhotoCaptions, {useFileNamesAsCaptions}},
        {&Frame::OnUpdateUseFilenameAsPhotoCaptions, {useFileNamesAsCaptions}},
        {menu, &Frame::OnSetAllPhotoCaptionsToFilenames, {setCaptionsToFileNames}},
        {menu, &Frame::OnClearAllCaptions, {clearAllCaptions}},
        {&Frame::OnUpdateCaptionCommands, {setCaptionsToFileNames, clearAllCaptions}},
        {menu, &Frame::OnPageNumbering, {pageNumbering}},
        {&Frame::OnUpdateNeedsDocument, {pageNumbering}},
        {menu, &Frame::OnEditText, {editText}},
        {&Frame::OnUpdateEditText, {editText}},

        // Arranging objects, as far as it takes the window
        {menu, &Frame::OnRotate, {rotateRight, rotateLeft, rotateRightFinely, rotateLeftFinely}},
        {button, &Frame::OnRotate, {rotateRight, rotateLeft, rotateRightButton, rotateLeftButton}},
        {&Frame::OnUpdateRotate, {rotateRight, rotateLeft, rotateRightFinely, rotateLeftFinely, rotateMenu}},
        {menu, &Frame::OnSetAsBackground, {setAsBackground}},
        {button, &Frame::OnSetAsBackground, {setAsBackground, setAsBackgroundButton}},
        {&Frame::OnUpdateSetAsBackground, {setAsBackground}},
        {menu, &Frame::OnClearBackgroundImage, {clearBackgroundImage}},
        {&Frame::OnUpdateClearBackgroundImage, {clearBackgroundImage}},

        // Edits of the pages, which stand complete in their menus' rows
        {menu | button, &Frame::OnPageEdit, pageEditIds()},
        {&Frame::OnUpdatePageEdit, pageEditIds()},

        // Locks
        {&Frame::OnUpdateLock, {lockMenu}},
        {menu, &Frame::OnLockObject, allFromTo(lockSelect, lockFont)},
        {&Frame::OnUpdateLockObject, allFromTo(lockSelect, lockFont)},
        {menu, &Frame::OnLockInPage, allFromTo(lockAllInPage, unlockAllTextInPage)},
        {menu, &Frame::OnLockBook, allFromTo(lockNewPage, lockPageSize)},
        {&Frame::OnUpdateLockBook, allFromTo(lockNewPage, lockPageSize)},

        // Help
        {menu, &Frame::OnHelp, {wxID_HELP}},
        {menu, &Frame::OnAbout, {wxID_ABOUT}},
        {menu, &Frame::OnCheckForUpdates, {checkForUpdates}},
        {menu, &Frame::OnCheckCustomBranding, {checkCustomBranding}},
    };
    return bindings;
}

// Does what the toolkit's event table macros do, but computes the entries. Each row is spread into
// one entry per id and sender: the first, with menu and button for wxID_NEW and startTab, becomes
// four.
const wxEventTable* Frame::GetEventTable() const {
    // Must neither move nor change after the lambda has filled it, because the table below points
    // into its memory.
    static const std::vector<wxEventTableEntry> entries = [] {
        std::vector<wxEventTableEntry> list;
        // The type has to come by reference, because the toolkit's entry keeps a reference to it;
        // one to a local copy would dangle. As the lambda is generic, the functor is made for the
        // event class of each type, and a handler with the wrong parameter doesn't compile.
        const auto add = [&](const auto& type, int id, auto handler) {
            // First and last id are the same, so the entry answers to this one alone. The entry
            // owns the new functor.
            list.emplace_back(type, id, id, wxNewEventTableFunctor(type, handler), nullptr);
        };
        // The order of the rows is kept and matters: the toolkit searches from front to back and
        // stops at the first handler that doesn't skip the event, so of two rows for the same id
        // and sender the upper one wins.
        for (const CommandBinding& binding : commandBindings()) {
            for (const int id : binding.ids) {
                // Update events come in idle time and when menus open, so these handlers run often
                // and have to be quick.
                if (binding.update) add(wxEVT_UPDATE_UI, id, binding.update);
                // Each flag is tested by itself, so that one row can add several entries for an
                // id.
                if (binding.senders & menu) add(wxEVT_MENU, id, binding.command);
                if (binding.senders & button) add(wxEVT_BUTTON, id, binding.command);
                if (binding.senders & toggleButton) add(wxEVT_TOGGLEBUTTON, id, binding.command);
                if (binding.senders & textEnter) add(wxEVT_TEXT_ENTER, id, binding.command);
            }
        }
        // The toolkit is given no length: it reads on until an entry without a functor, so this
        // one must stay last.
        list.emplace_back(wxEVT_NULL, 0, 0, nullptr, nullptr);
        return list;
    }();
    // The first member leads to wxFrame's own table, where the search goes on for events that have
    // no entry here. Without it the window would lose what the toolkit's base classes handle by
    // themselves.
    static const wxEventTable table{&wxFrame::sm_eventTable, entries.data()};
    return &table;
}

// The toolkit looks handlers up through this function. Without the override it would search the
// table of wxFrame alone, and none of the commands above would arrive.
wxEventHashTable& Frame::GetEventHashTable() const {
    // Keeps a reference to the event table, which is one more reason why that has to be static.
    static wxEventHashTable table(*GetEventTable());
    return table;
}

}  // namespace Ov

#include "app/controller/commandtable.h"

#include <wx/textctrl.h>
#include <wx/tglbtn.h>

#include <algorithm>
#include <set>

#include "app/widgets/commandid.h"
#include "engine/work/workitemevent.h"

// Names an operation of the main window that isn't there yet. Its menu items and buttons stay disabled until
// this becomes &Frame::operation.
#define LATER(operation) static_cast<decltype(&Frame::operation)>(nullptr)

namespace Ov {

using namespace CommandId;

const std::vector<CommandBinding>& Frame::commandBindings() {
    static const std::vector<CommandBinding> bindings{
        // Projects, templates and what else the File menu offers
        {menu, LATER(OnNewProject), {wxID_NEW}},
        {menu | button, &Frame::OnOpenProject, {wxID_OPEN}},
        {menu, &Frame::OnOpenProjectAsTemplate, {openProjectAsTemplate}},
        {menu | button, &Frame::OnSave, {wxID_SAVE}},
        {menu, &Frame::OnSaveAs, {wxID_SAVEAS}},
        {menu, &Frame::OnSaveInAllShapes, {saveInAllShapes}},
        {&Frame::OnUpdateNeedsDocument, {wxID_SAVE, wxID_SAVEAS, saveInAllShapes, layoutTab}},
        {menu | button, &Frame::OnSetCoverBackgroundColour, {coverBackgroundColour}},
        {&Frame::OnUpdateSetCoverBackgroundColour, {coverBackgroundColour}},
        {menu, LATER(OnPreferences), {wxID_PREFERENCES}},
        {menu, LATER(OnCheckForWarnings), {checkForWarnings}},
        {menu, LATER(OnExportQuickProofPdf), {exportQuickProofPdf}},
        {&Frame::OnUpdateExportCommands, {checkForWarnings, exportTab, exportQuickProofPdf}},
        {menu, LATER(OnSaveLayoutAsTemplate), {saveLayoutAsTemplate}},
        {menu, LATER(OnManageSavedTemplates), {manageSavedTemplates}},
        {LATER(OnUpdateManageSavedTemplates), {manageSavedTemplates}},
        {menu, LATER(OnSaveAllTemplatesAsQMT), {saveAllTemplatesAsQmt}},
        {menu, LATER(OnSaveReshapeAllLSTemplates), {saveReshapeAllLsTemplates}},
        {menu, LATER(OnSaveAllAsTemplates), {saveAllAsTemplates}},
        {LATER(OnUpdateSaveTemplates),
         {saveLayoutAsTemplate, saveAllTemplatesAsQmt, saveReshapeAllLsTemplates, saveAllAsTemplates}},
        {menu | button, &Frame::OnCompanyWebsite, {companyWebsite}},
        {menu, LATER(OnGetPrice), {getPrice}},
        {menu, LATER(OnImportCalendarDates), {importCalendarDates}},
        {LATER(OnUpdateImportCalendarDates), {importCalendarDates}},
        {menu, LATER(OnImportBranding), {importBranding}},
        {menu, &Frame::OnExitCommand, {wxID_EXIT}},

        // Editing
        {menu, LATER(OnUndo), {wxID_UNDO}},
        {LATER(OnUpdateUndo), {wxID_UNDO}},
        {menu, LATER(OnRedo), {wxID_REDO}},
        {LATER(OnUpdateRedo), {wxID_REDO}},
        {menu, LATER(OnCut), {wxID_CUT}},
        {LATER(OnUpdateCut), {wxID_CUT}},
        {menu, LATER(OnCopy), {wxID_COPY}},
        {LATER(OnUpdateCopy), {wxID_COPY}},
        {menu, LATER(OnPaste), {wxID_PASTE}},
        {LATER(OnUpdatePaste), {wxID_PASTE}},
        {menu, LATER(OnDelete), {wxID_CLEAR}},
        {LATER(OnUpdateDelete), {wxID_CLEAR}},
        {menu, LATER(OnDeleteWithPlaceholder), {deleteWithPlaceholder}},
        {LATER(OnUpdateDeleteWithPlaceholder), {deleteWithPlaceholder}},
        {menu, LATER(OnReplaceMode), {replaceMode}},
        {LATER(OnUpdateReplaceMode), {replaceMode}},
        {menu, LATER(OnAlwaysDeletePlaceholder), {alwaysDeletePlaceholder}},
        {menu, LATER(OnSelectAll), {selectAll}},
        {menu, LATER(OnDeselectAll), {deselectAll}},
        {menu, &Frame::OnShowRulers, {showRulers}},
        {menu, &Frame::OnShowGuides, {showGuides}},
        {&Frame::OnUpdateShowGuides, {showGuides}},
        {menu, &Frame::OnClearGuides, {clearGuides}},
        {&Frame::OnUpdateClearGuides, {clearGuides}},
        {menu, LATER(OnSnapDragging), {snapDragging}},
        {&Frame::OnUpdateCanvasCommand, {selectAll, deselectAll, showRulers, snapDragging}},

        // Main tabs, side panels and views
        {menu | button, &Frame::OnSwitchTab, {previewTab, layoutTab, coverTab}},
        {menu | button, LATER(OnSwitchTab), {startTab, sortTab, exportTab}},
        {menu, &Frame::OnFullscreenLayout, {fullscreenLayout}},
        {LATER(OnUpdateSort), {sortTab}},
        {&Frame::OnUpdatePreview, {previewTab}},
        {&Frame::OnUpdateLayoutOrCoverTab, {framesTab, fullscreenLayout}},
        {menu | button,
         &Frame::OnShowLeftPanelTab,
         {photosTab, backgroundsTab, framesTab, layoutsTab, embellishmentsTab}},
        {menu | button, LATER(OnLayoutPanelTab), {templatesSubTab, aceLayoutsSubTab}},
        {&Frame::OnUpdateSidePanelTab, {photosTab, toolsTab}},
        {&Frame::OnUpdateOnlinePanelTab, {updaterTab, uploaderTab, inspirationTab, quickHelpTab}},
        {&Frame::OnUpdateBackgrounds, {backgroundsTab}},
        {&Frame::OnUpdateLayouts, {layoutsTab}},
        {LATER(OnUpdateTemplatesTab), {templatesSubTab}},
        {LATER(OnUpdateAceLayoutsTab), {aceLayoutsSubTab}},
        {&Frame::OnUpdateEmbellishments, {embellishmentsTab}},
        {menu | button,
         &Frame::OnShowRightPanelTab,
         {toolsTab, updaterTab, uploaderTab, inspirationTab, quickHelpTab}},
        {button, &Frame::OnPanelOpener, {rightPanelOpener, leftPanelOpener}},
        {button, &Frame::OnSinglePageView, {singlePageView}},
        {button, &Frame::OnFacingPagesView, {facingPagesView}},
        {&Frame::OnUpdatePageView, {singlePageView, facingPagesView}},

        // Pages
        {menu | button, LATER(OnNewPageAtEnd), {newPageAtEnd}},
        {LATER(OnUpdateInsertPages), {newPageAtEnd, insertNewPages}},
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
        {menu | button, LATER(OnInsertNewPages), {insertNewPages}},
        {menu | button, LATER(OnMovePages), {movePages}},
        {LATER(OnUpdateMovePages), {movePages}},
        {menu | button, LATER(OnDeletePages), {deletePages}},
        {LATER(OnUpdateDeletePages), {deletePages}},
        {menu, LATER(OnConvertProduct), {standardPhotobook, layflatPhotobook}},
        {menu, LATER(OnChangePageSize), {pageSizeA3, pageSizeA4, pageSizeA5, pageSizeA6}},
        {LATER(OnUpdatePageSizeMenu), {pageSizeMenu, pageSizeA3, pageSizeA4, pageSizeA5, pageSizeA6}},

        // Photos
        {menu, LATER(OnLocatePhotoInLibrary), {locatePhotoInLibrary}},
        {LATER(OnUpdateLocatePhotoInLibrary), {locatePhotoInLibrary}},
        {menu, LATER(OnClearCropping), {clearCropping}},
        {LATER(OnUpdateClearCropping), {clearCropping}},
        {menu, LATER(OnClearFrame), {clearFrame}},
        {LATER(OnUpdateClearFrame), {clearFrame}},
        {menu, LATER(OnApplyLastFrame), {applyLastFrame}},
        {LATER(OnUpdateApplyLastFrame), {applyLastFrame}},
        {menu, LATER(OnPreviewFullscreen), {previewFullscreen}},
        {LATER(OnUpdatePreviewFullscreen), {previewFullscreen}},
        {menu | button, LATER(OnSpanPages), {spanPages}},
        {LATER(OnUpdateSpanPages), {spanPages}},
        {menu, LATER(OnAlwaysApplyToNewPhotos), {enhanceNewPhotos}},
        {LATER(OnUpdateAlwaysApplyToNewPhotos), {enhanceNewPhotos}},
        {menu, LATER(OnApplyToAll), {enhanceAll}},
        {menu, LATER(OnClearAll), {enhanceNone}},
        {LATER(OnUpdateAutoEnhanceAll), {enhanceAll, enhanceNone}},
        {menu, LATER(OnEnhanced), {enhanced}},
        {LATER(OnUpdateEnhanced), {enhanced}},

        // Texts
        {menu, LATER(OnTextToolButton), {titleTextTool, paragraphTextTool, spineTextTool}},
        {button, LATER(OnTextToolButton), {paragraphTextTool}},
        {toggleButton, LATER(OnTextToolButton), {titleTextTool, paragraphTextTool, spineTextTool}},
        {LATER(OnUpdateTextToolButton), {titleTextTool}},
        {LATER(OnUpdateTextCommands), {paragraphTextTool, setStyles}},
        {LATER(OnUpdateCoverTabOnly), {spineTextTool}},
        {menu | button, LATER(OnSetStyles), {setStyles}},
        {menu, LATER(OnTextAlignment), {alignTextLeft, alignTextRight, alignTextCentre}},
        {LATER(OnUpdateTextAlignment), {textAlignmentMenu, alignTextLeft, alignTextRight, alignTextCentre}},
        {menu,
         LATER(OnApplyTextStyle),
         {headingStyle, paragraphStyle, captionStyle, coverStyle, customStyle}},
        {LATER(OnUpdateSelectStyle),
         {selectStyleMenu, headingStyle, paragraphStyle, captionStyle, coverStyle, customStyle}},
        {menu, LATER(OnUseFilenameAsPhotoCaptions), {useFileNamesAsCaptions}},
        {LATER(OnUpdateUseFilenameAsPhotoCaptions), {useFileNamesAsCaptions}},
        {menu, LATER(OnSetAllPhotoCaptionsToFilenames), {setCaptionsToFileNames}},
        {menu, LATER(OnClearAllCaptions), {clearAllCaptions}},
        {LATER(OnUpdateCaptionCommands), {setCaptionsToFileNames, clearAllCaptions}},
        {menu, LATER(OnPageNumbering), {pageNumbering}},
        {menu, LATER(OnEditText), {editText}},
        {LATER(OnUpdateEditText), {editText}},

        // Arranging objects
        {menu | button, LATER(OnResetRotation), {resetRotation}},
        {LATER(OnUpdateResetRotation), {resetRotation}},
        {menu, LATER(OnRotateRight), {rotateRight, rotateRightFinely}},
        {button, LATER(OnRotateRight), {rotateRight, rotateRightButton}},
        {menu, LATER(OnRotateLeft), {rotateLeft, rotateLeftFinely}},
        {button, LATER(OnRotateLeft), {rotateLeft, rotateLeftButton}},
        {LATER(OnUpdateRotate), {rotateRight, rotateLeft, rotateRightFinely, rotateLeftFinely, rotateMenu}},
        {menu | button, LATER(OnSnapAll), {snapAll}},
        {LATER(OnUpdateSnapAll), {snapAll}},
        {menu | button,
         LATER(OnAlignToPage),
         {alignToPageTopLeft, alignToPageTopRight, alignToPageBottomLeft, alignToPageBottomRight,
          centreOnPageVertically, centreOnPageHorizontally, centreOnPage, alignToPageTop, alignToPageBottom,
          alignToPageLeft, alignToPageRight}},
        {LATER(OnUpdateAlignToPageEdges),
         {alignToPageMenu, centreOnPageVertically, centreOnPageHorizontally, centreOnPage, alignToPageTop,
          alignToPageBottom}},
        {LATER(OnUpdateAlignToPageCorners),
         {alignToPageTopLeft, alignToPageTopRight, alignToPageBottomLeft, alignToPageBottomRight,
          alignToPageLeft, alignToPageRight}},
        {menu | button,
         LATER(OnRelativeAlign),
         {alignTop, alignLeft, alignRight, alignBottom, centreVertically, centreHorizontally}},
        {LATER(OnUpdateRelativeAlign),
         {relativeAlignMenu, alignTop, alignLeft, alignRight, alignBottom, centreVertically,
          centreHorizontally}},
        {menu | button, LATER(OnBringToFront), {bringToFront}},
        {menu | button, LATER(OnBringForward), {bringForward}},
        {LATER(OnUpdateBringForward), {layersMenu, bringToFront, bringForward}},
        {menu | button, LATER(OnSendBackward), {sendBackward}},
        {menu | button, LATER(OnSendToBack), {sendToBack}},
        {LATER(OnUpdateSendBackward), {sendBackward, sendToBack}},
        {menu | button, LATER(OnFillPage), {fillPage}},
        {menu | button, LATER(OnFitPage), {fitPage}},
        {menu | button, LATER(OnFillSafeArea), {fillSafeArea}},
        {menu | button, LATER(OnFitSafeArea), {fitSafeArea}},
        {LATER(OnUpdateFillFit), {fillPage, fitPage, fillSafeArea, fitSafeArea}},
        {menu, LATER(OnSetAsBackground), {setAsBackground}},
        {button, LATER(OnSetAsBackground), {setAsBackground, setAsBackgroundButton}},
        {LATER(OnUpdateSetAsBackground), {setAsBackground}},
        {menu, LATER(OnClearBackgroundImage), {clearBackgroundImage}},
        {LATER(OnUpdateClearBackgroundImage), {clearBackgroundImage}},
        {LATER(OnUpdateSizeToMenu), {sizeToMenu}},
        {menu | button,
         LATER(OnSizeTo),
         {sizeToLargest, sizeToSmallest, sizeToWidest, sizeToNarrowest, sizeToTallest, sizeToShortest}},
        {LATER(OnUpdateSizeTo),
         {sizeToLargest, sizeToSmallest, sizeToWidest, sizeToNarrowest, sizeToTallest, sizeToShortest}},
        {menu,
         LATER(OnSpacing),
         {equalHorizontalSpacing, equalVerticalSpacing, clearHorizontalSpacing, clearVerticalSpacing}},
        {LATER(OnUpdateSpacing),
         {spacingMenu, equalHorizontalSpacing, equalVerticalSpacing, clearHorizontalSpacing,
          clearVerticalSpacing}},
        {menu | button, LATER(OnMirrorLayout), {mirrorLayout}},
        {LATER(OnUpdateMirrorLayout), {mirrorLayout}},

        // Locks
        {LATER(OnUpdateLock), {lockMenu}},
        {menu, LATER(OnLockSelect), {lockSelect}},
        {LATER(OnUpdateLockSelect), {lockSelect}},
        {menu, LATER(OnLockCopy), {lockCopy}},
        {LATER(OnUpdateLockCopy), {lockCopy}},
        {menu, LATER(OnLockDelete), {lockDelete}},
        {LATER(OnUpdateLockDelete), {lockDelete}},
        {menu, LATER(OnLockMove), {lockMove}},
        {LATER(OnUpdateLockMove), {lockMove}},
        {menu, LATER(OnLockResize), {lockResize}},
        {LATER(OnUpdateLockResize), {lockResize}},
        {menu, LATER(OnLockCrop), {lockCrop}},
        {LATER(OnUpdateLockCrop), {lockCrop}},
        {menu, LATER(OnLockMovingCroppedArea), {lockMovingCroppedArea}},
        {LATER(OnUpdateLockMovingCroppedArea), {lockMovingCroppedArea}},
        {menu, LATER(OnLockRotate), {lockRotate}},
        {LATER(OnUpdateLockRotate), {lockRotate}},
        {menu, LATER(OnLockEffects), {lockEffects}},
        {LATER(OnUpdateLockEffects), {lockEffects}},
        {menu, LATER(OnLockLayers), {lockLayers}},
        {LATER(OnUpdateLockLayers), {lockLayers}},
        {menu, LATER(OnLockSpanPages), {lockSpanPages}},
        {LATER(OnUpdateLockSpanPages), {lockSpanPages}},
        {menu, LATER(OnLockSetOrClearBackground), {lockSetOrClearBackground}},
        {LATER(OnUpdateLockSetOrClearBackground), {lockSetOrClearBackground}},
        {menu, LATER(OnLockAddOrDeleteFrame), {lockAddOrDeleteFrame}},
        {LATER(OnUpdateLockAddOrDeleteFrame), {lockAddOrDeleteFrame}},
        {menu, LATER(OnLockReplacemode), {lockReplacemode}},
        {LATER(OnUpdateLockReplacemode), {lockReplacemode}},
        {menu, LATER(OnNeverDeletePlaceholder), {neverDeletePlaceholder}},
        {LATER(OnUpdateNeverDeletePlaceholder), {neverDeletePlaceholder}},
        {menu, LATER(OnLockAlwaysDeletePlaceholder), {lockAlwaysDeletePlaceholder}},
        {LATER(OnUpdateLockAlwaysDeletePlaceholder), {lockAlwaysDeletePlaceholder}},
        {menu, LATER(OnLockText), {lockText}},
        {LATER(OnUpdateLockText), {lockText}},
        {menu, LATER(OnLockFont), {lockFont}},
        {LATER(OnUpdateLockFont), {lockFont}},
        {menu, LATER(OnLockAllInPage), {lockAllInPage}},
        {menu, LATER(OnUnlockAllInPage), {unlockAllInPage}},
        {menu, LATER(OnLockAllPhotosInPage), {lockAllPhotosInPage}},
        {menu, LATER(OnUnlockAllPhotosInPage), {unlockAllPhotosInPage}},
        {menu, LATER(OnLockAllPlaceholdersInPage), {lockAllPlaceholdersInPage}},
        {menu, LATER(OnUnlockAllPlaceholdersInPage), {unlockAllPlaceholdersInPage}},
        {menu, LATER(OnLockBackgroundInPage), {lockBackgroundInPage}},
        {menu, LATER(OnUnlockBackgroundInPage), {unlockBackgroundInPage}},
        {menu, LATER(OnLockAllEmbellishmentsInPage), {lockAllEmbellishmentsInPage}},
        {menu, LATER(OnUnlockAllEmbellishmentsInPage), {unlockAllEmbellishmentsInPage}},
        {menu, LATER(OnLockAllFramesInPage), {lockAllFramesInPage}},
        {menu, LATER(OnUnlockAllFramesInPage), {unlockAllFramesInPage}},
        {menu, LATER(OnLockAllTextInPage), {lockAllTextInPage}},
        {menu, LATER(OnUnlockAllTextInPage), {unlockAllTextInPage}},
        {menu, LATER(OnLockNewPage), {lockNewPage}},
        {LATER(OnUpdateLockNewPage), {lockNewPage}},
        {menu, LATER(OnLockDeletePage), {lockDeletePage}},
        {LATER(OnUpdateLockDeletePage), {lockDeletePage}},
        {menu, LATER(OnLockMovePage), {lockMovePage}},
        {LATER(OnUpdateLockMovePage), {lockMovePage}},
        {menu, LATER(OnLockApplyTemplateToPage), {lockApplyTemplateToPage}},
        {LATER(OnUpdateLockApplyTemplateToPage), {lockApplyTemplateToPage}},
        {menu, LATER(OnLockApplyAceToPage), {lockApplyAceToPage}},
        {LATER(OnUpdateLockApplyAceToPage), {lockApplyAceToPage}},
        {menu, LATER(OnLockAddPhotoToPage), {lockAddPhotoToPage}},
        {LATER(OnUpdateLockAddPhotoToPage), {lockAddPhotoToPage}},
        {menu, LATER(OnLockAddEmbToPage), {lockAddEmbToPage}},
        {LATER(OnUpdateLockAddEmbToPage), {lockAddEmbToPage}},
        {menu, LATER(OnLockAddTextToPage), {lockAddTextToPage}},
        {LATER(OnUpdateLockAddTextToPage), {lockAddTextToPage}},
        {menu, LATER(OnLockPasteAnyToPage), {lockPasteAnyToPage}},
        {LATER(OnUpdateLockPasteAnyToPage), {lockPasteAnyToPage}},
        {menu, LATER(OnLockCoverBackgroundColour), {lockCoverBackgroundColour}},
        {LATER(OnUpdateLockCoverBackgroundColour), {lockCoverBackgroundColour}},
        {menu, LATER(OnLockSpineTextTitle), {lockSpineTextTitle}},
        {LATER(OnUpdateLockSpineTextTitle), {lockSpineTextTitle}},
        {menu, LATER(OnLockApplyBackgroundToPage), {lockApplyBackgroundToPage}},
        {LATER(OnUpdateLockApplyBackgroundToPage), {lockApplyBackgroundToPage}},
        {menu, LATER(OnLockPageSize), {lockPageSize}},
        {LATER(OnUpdateLockPageSize), {lockPageSize}},

        // Help
        {menu, LATER(OnHelp), {wxID_HELP}},
        {menu, LATER(OnAbout), {wxID_ABOUT}},
        {menu, LATER(OnCheckForUpdates), {checkForUpdates}},
        {menu, LATER(OnCheckCustomBranding), {checkCustomBranding}},
    };
    return bindings;
}

const std::set<int>& Frame::missingCommands() {
    static const std::set<int> missing = [] {
        std::set<int> ids;
        for (const CommandBinding& binding : commandBindings()) {
            if (!binding.command && !binding.update) ids.insert(binding.ids.begin(), binding.ids.end());
        }
        return ids;
    }();
    return missing;
}

bool Frame::isCommandBuilt(int id) {
    const auto& bindings = commandBindings();
    return !missingCommands().contains(id) &&
           std::any_of(bindings.begin(), bindings.end(), [id](const CommandBinding& binding) {
               return binding.command && std::count(binding.ids.begin(), binding.ids.end(), id);
           });
}

const wxEventTable* Frame::GetEventTable() const {
    static const std::vector<wxEventTableEntry> entries = [] {
        std::vector<wxEventTableEntry> list;
        const auto add = [&](const auto& type, int id, auto handler) {
            list.emplace_back(type, id, id, wxNewEventTableFunctor(type, handler), nullptr);
        };
        for (const int id : missingCommands()) add(wxEVT_UPDATE_UI, id, &Frame::disableCommand);
        for (const CommandBinding& binding : commandBindings()) {
            for (const int id : binding.ids) {
                if (missingCommands().contains(id)) continue;
                if (binding.update) add(wxEVT_UPDATE_UI, id, binding.update);
                if (binding.senders & menu) add(wxEVT_MENU, id, binding.command);
                if (binding.senders & button) add(wxEVT_BUTTON, id, binding.command);
                if (binding.senders & toggleButton) add(wxEVT_TOGGLEBUTTON, id, binding.command);
                if (binding.senders & textEnter) add(wxEVT_TEXT_ENTER, id, binding.command);
            }
        }
        list.emplace_back(wxEVT_NULL, 0, 0, nullptr, nullptr);
        return list;
    }();
    static const wxEventTable table{&wxFrame::sm_eventTable, entries.data()};
    return &table;
}

wxEventHashTable& Frame::GetEventHashTable() const {
    static wxEventHashTable table(*GetEventTable());
    return table;
}

void Frame::disableCommand(wxUpdateUIEvent& event) {
    event.Enable(false);
}

}  // namespace Ov

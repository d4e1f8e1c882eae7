/*
 * Describes the menus as lists of rows, which `Frame::createMenuBar` turns into real menus. Each
 * function returns a fresh list, and settings are read during that call, so a later change of a
 * setting shows up only when the menus are built again. A label holds the text with `&` before its
 * access key and, after the tab character, the shortcut. Rows either carry just a command id,
 * which the window handles, or bring along a condition and a function for the selection.
 * `mainMenus` puts the lists in the order of the bar.
 */
#include "app/controller/menutables.h"

#include "app/widgets/arrangerows.h"
#include "app/widgets/commandid.h"
#include "engine/commands/canvascmddelete.h"
#include "engine/commands/editactions.h"
#include "engine/editing/arranging.h"
#include "engine/editing/queries.h"
#include "engine/online/servers.h"
#include "engine/settings/appsettings.h"

namespace Ov {

using namespace CommandId;
using namespace Rows;

namespace {

AppSettings& settings() {
    return AppSettings::getInstance();
}

// Conditions that several rows share are worked out once at the top. The separator of a group gets
// the same condition as its rows, so that no line is left over when the group is missing.
MenuRows fileRows() {
    const bool savesTemplates = settings().getEnableTemplateSave();
    // Reshaping counts only along with template saving. If saving is off and reshaping is on, this
    // is false and none of the reshape rows applies.
    const bool savesReshaped = savesTemplates && settings().getTemplateSaveEnableReshape();
    const bool customBranding = settings().getEnableCustomBranding();
    const bool tests = settings().getEnableCrashMe();
    return {
        item("Start &new project...\tCtrl+N", wxID_NEW),
        item("&Open project...\tCtrl+O", wxID_OPEN),
        item("&Open project as template...", openProjectAsTemplate),
        item("&Save\tCtrl+S", wxID_SAVE),
        item("Save &as...\tCtrl+Shift+S", wxID_SAVEAS),
        item("Save in all shapes", saveInAllShapes, savesReshaped),
        separatorIf(savesTemplates),
        item("Save layout as template...\tCtrl+Shift+Alt+S", saveLayoutAsTemplate, savesTemplates),
        item("Manage saved templates", manageSavedTemplates, savesTemplates),
        item("Save reshape all LS templates", saveReshapeAllLsTemplates, savesReshaped),
        item("Save all as templates", saveAllAsTemplates, savesReshaped),
        item("Save all templates as QMT...", saveAllTemplatesAsQmt, savesReshaped),
        separator,
        item("Export &quick Proof pdf...", exportQuickProofPdf),
        separator,
        item("&Check for warnings...", checkForWarnings),
        item("&Get price...", getPrice, !settings().getDisableGetBookPriceMenu()),
        separator,
        item("&Preferences...", wxID_PREFERENCES),
        separator,
        item("Import calendar dates", importCalendarDates),
        separator,
        item("Import branding...", importBranding, customBranding),
        separatorIf(customBranding),
        item("Crash Me", crashMe, tests),
        item("Crash Me Exception", crashMeWithException, tests),
        item("Batch Exports", batchExports, tests),
        separatorIf(tests),
        item("E&xit\tAlt+F4", wxID_EXIT),
    };
}

// The ticks of the check rows start from the stored settings, except for the guides, which start
// ticked and are later set by `Frame::OnUpdateShowGuides` from the canvas. Deleting with the
// placeholder needs a small function of its own, since the command takes a further argument, true,
// that sets it apart from a plain delete.
MenuRows editRows() {
    return {
        item("&Undo\tCtrl+Z", wxID_UNDO),
        item("&Redo\tCtrl+Y", wxID_REDO),
        separator,
        disabled(item("Cu&t\tCtrl+X", wxID_CUT)),
        disabled(item("&Copy\tCtrl+C", wxID_COPY)),
        disabled(item("&Paste\tCtrl+V", wxID_PASTE)),
        disabled(item("&Delete\tDel", wxID_CLEAR)),
        disabled(action("Delete with placeholder\tAlt+Del", deleteWithPlaceholder, selectionHasDeletablePhoto,
                        [](EditedSpread& spread) { submit<CanvasCmdDelete>(spread, true); })),
        separator,
        check("Replace mode\tCtrl+R", replaceMode, settings().getReplaceMode()),
        check("Always delete placeholder", alwaysDeletePlaceholder, settings().getDeletePlaceholders()),
        separator,
        item("Select &all\tCtrl+A", selectAll),
        item("D&eselect all\tCtrl+D", deselectAll),
        separator,
        check("Show rulers\tCtrl+'", showRulers, settings().getRulerDisplayState()),
        check("Show guides\tCtrl+;", showGuides, true),
        item("Clear guides", clearGuides),
        check("Snap-dragging\tCtrl+\\", snapDragging, settings().getSnapDraggingState()),
    };
}

// Neighbouring radio items form one group in which a single item is ticked, and a separator ends
// it. The tabs of the window, the left panels and the right panels therefore need the lines
// between them: without the first, ticking the photos would untick the layout tab. Ctrl+F1 to
// Ctrl+F5 are also listed in `keysUnheardByMenus`, since the menus don't reliably hear them, so a
// change of these keys has to be made in both places.
MenuRows viewRows() {
    return {
        radio("&Start \tCtrl+N", startTab),
        radio("&Sort \tF2", sortTab),
        radio("&Layout \tF3", layoutTab),
        radio("Fullscreen Layout \tTAB", fullscreenLayout),
        radio("&Preview \tF4", previewTab, settings().getEnableBookPreview()),
        radio("&Export \tF5", exportTab),
        separator,
        radio("P&hotos\tCtrl+F1", photosTab),
        radio("&Backgrounds\tCtrl+F2", backgroundsTab),
        radio("&Frames\tCtrl+F3", framesTab),
        radio("&Embellishments\tCtrl+F4", embellishmentsTab),
        radio("&Layouts\tCtrl+F5", layoutsTab),
        separator,
        radio("&Tools\tCtrl+F7", toolsTab),
        radio("&Updater\tCtrl+F9", updaterTab),
        radio("&Uploader\tCtrl+F10", uploaderTab, hasUploader()),
        radio("&Inspiration\tCtrl+F11", inspirationTab, settings().getEnableInspirationPanel()),
        radio("&Quick help\tCtrl+F12", quickHelpTab),
    };
}

// No setting plays a part here, so this list is the same at each call. The keys are grouped: Ins
// adds a page at the end, Ctrl+Ins inserts pages, and Ctrl+Shift+Ins moves them.
MenuRows pageRows() {
    return {
        item("N&ew page at end\tIns", newPageAtEnd),
        item("&Insert new pages...\tCtrl+Ins", insertNewPages),
        item("&Move pages...\tCtrl+Shift+Ins", movePages),
        item("&Delete pages...\tCtrl+Del", deletePages),
        separator,
        item("Go to &cover\tCtrl+Home", coverPage),
        item("Go to &first page\tHome", firstPage),
        item("Go to &next page\tPGDN", nextPage),
        item("Go to &previous page\tPGUP", previousPage),
        item("Go to &last page\tEnd", lastPage),
        separator,
    };
}

// The conditions and actions are passed as functions, not called, and so judge the selection as it
// is when the menu is used. Clearing a frame is the same action as applying one, but with a
// default `FrameType`. The tick of the spanning row follows the first selected object, while
// `canSpanSelection` decides about the row itself.
MenuRows photosRows() {
    return {
        subMenu(
            "Auto Enhance", autoEnhanceMenu,
            {
                check("Enhanced", enhanced),
                separator,
                item("Apply to all", enhanceAll),
                item("Clear all", enhanceNone),
                separator,
                check("Always apply to new photos", enhanceNewPhotos, settings().getACCApplyToNewPhotos()),
            }),
        item("&Apply last frame\tCtrl+J", applyLastFrame),
        separator,
        edit("Clear &cropping", clearCropping, selectionHasCropping, clearSelectionCropping),
        action("Clear fra&me", clearFrame, selectionHasFrame, applyFrameToSelection, FrameType()),
        separator,
        tickedIf(isFirstSelectedSpanned, action("Span pages", spanPages, canSpanSelection, spanSelection)),
        disabled(item("Locate &photo in library", locatePhotoInLibrary)),
        item("Pre&view fullscreen", previewFullscreen),
        separator,
    };
}

// The styles and alignments come from functions of their own, so their rows are kept in one place.
// Among the captions, the first row is a lasting preference with a tick, while the two after the
// separator are one-time commands.
MenuRows textRows() {
    return {
        item("&Add text...\tCtrl+P", paragraphTextTool),
        separator,
        item("&Set styles...", setStyles),
        subMenu("S&elect style", selectStyleMenu, textStyleRows()),
        subMenu("Text &alignment", textAlignmentMenu, textAlignmentRows()),
        separator,
        subMenu("Captions", captionsMenu,
                {
                    check("&Use filename as photo captions", useFileNamesAsCaptions,
                          settings().getUseFilenameAsCaption()),
                    separator,
                    item("Set all photo captions to filenames", setCaptionsToFileNames),
                    item("Clear all captions", clearAllCaptions),
                }),
    };
}

// The ids have to match the tables in lockcommands.cpp. The pairs for a page belong to
// `locksOfKinds`, where an unknown id has no effect, but those at page level belong to
// `locksOfBook`, where it throws. The latter must stay check rows, because `Frame::OnLockBook`
// takes the new state from the tick.
MenuRows lockRows() {
    return {
        item("Lock all in page", lockAllInPage),
        item("Unlock all in page", unlockAllInPage),
        separator,
        subMenu("Lock Object Level", lockObjectLevelMenu,
                {
                    item("Lock all photos in page", lockAllPhotosInPage),
                    item("Unlock all photos in page", unlockAllPhotosInPage),
                    item("Lock all placeholders in page", lockAllPlaceholdersInPage),
                    item("Unlock all placeholders in page", unlockAllPlaceholdersInPage),
                    item("Lock background in page", lockBackgroundInPage),
                    item("Unlock background in page", unlockBackgroundInPage),
                    item("Lock all embellishments in page", lockAllEmbellishmentsInPage),
                    item("Unlock all embellishments in page", unlockAllEmbellishmentsInPage),
                    item("Lock all frames in page", lockAllFramesInPage),
                    item("Unlock all frames in page", unlockAllFramesInPage),
                    item("Lock all text in page", lockAllTextInPage),
                    item("Unlock all text in page", unlockAllTextInPage),
                }),
        subMenu("Lock Page Level", lockPageLevelMenu,
                {
                    check("Lock new page", lockNewPage),
                    check("Lock delete page", lockDeletePage),
                    check("Lock move page", lockMovePage),
                    check("Lock apply template to page", lockApplyTemplateToPage),
                    check("Lock apply ace to page", lockApplyAceToPage),
                    check("Lock add photo to page", lockAddPhotoToPage),
                    check("Lock add emb to page", lockAddEmbToPage),
                    check("Lock add text to page", lockAddTextToPage),
                    check("Lock paste any to page", lockPasteAnyToPage),
                    check("Lock cover background colour", lockCoverBackgroundColour),
                    check("Lock Spine text & title", lockSpineTextTitle),
                    check("Lock apply background to page", lockApplyBackgroundToPage),
                    check("Lock page size", lockPageSize),
                }),
    };
}

}  // namespace

MenuRows helpRows() {
    // The setting says what to leave out, so it is turned round here to match the other
    // conditions. The separator before the last row appears if at least one of the update and
    // branding rows does.
    const bool checksForUpdates = !settings().getDisableCheckForUpdatesMenu();
    const bool customBranding = settings().getEnableCustomBranding();
    return {
        item("&Help\tF1", wxID_HELP),
        separator,
        item("$partnerCompanyShort website", companyWebsite, settings().getLinkToWebsiteMenuItem()),
        item("&Check for updates...", checkForUpdates, checksForUpdates),
        item("Check custom &branding...", checkCustomBranding, customBranding),
        separatorIf(checksForUpdates || customBranding),
        item("&About $partnerSoftware...", wxID_ABOUT),
    };
}

// The titles are left untranslated, since `Frame::createMenuBar` translates them as it appends
// each menu.
std::vector<MainMenu> mainMenus() {
    std::vector<MainMenu> menus{
        {"&File", fileRows()},     {"&Edit", editRows()}, {"&View", viewRows()},     {"&Page", pageRows()},
        {"Ph&otos", photosRows()}, {"&Text", textRows()}, {"L&ayout", layoutRows()},
    };
    // The lock menu comes in only for creators, between layout and help. Help is added after it
    // and not in the list above, so that it stays last: the eighth menu normally, the ninth in
    // creator mode.
    if (settings().getCreatorMode()) menus.push_back({"Lock", lockRows()});
    menus.push_back({"&Help", helpRows()});
    return menus;
}

}  // namespace Ov

#pragma once

#include <wx/datetime.h>
#include <wx/gdicmn.h>
#include <wx/string.h>

#include <cstdint>
#include <type_traits>

#include "engine/settings/autocorrectsettings.h"
#include "engine/settings/proxysettings.h"
#include "engine/settings/userinfo.h"
#include "engine/values/frametype.h"

namespace Ov {

/// What the program remembers for the user. A value comes from the user's preferences, else from the
/// partner's "defaults.dat", else it is the default in the table at the end. Nothing is kept here: what one
/// part of the program writes, all others see at once.
class UserPreferences {
public:
    // for callers with a key of their own, such as the dialogs that are shown once
    bool getBool(const wxString& key, bool fallback) const;
    void setBool(const wxString& key, bool value);
    wxString getString(const wxString& key, const wxString& fallback) const;
    void setString(const wxString& key, const wxString& value);

    // canvas and editing
    bool getDefaultDoublePageView() const { return get(defaultDoublePageView); }
    void setDefaultDoublePageView(bool on) { set(defaultDoublePageView, on); }
    /// The frame that new pictures get.
    FrameType getDefaultFrame() const;
    void setDefaultFrame(const FrameType& frame);
    wxPoint getTextEditDialogPosition() const;
    void setTextEditDialogPosition(const wxPoint& position);
    /// Millimetres.
    double getTidyPageEpsilon() const { return get(tidyPageEpsilon) / 100.0; }
    bool getAlwaysFillPageNotSetAsBackground() const { return get(alwaysFillPageNotSetAsBackground); }
    void setAlwaysFillPageNotSetAsBackground(bool on);
    bool getFillPageOrSetAsBackgroundChoiceFixed() const { return get(fillPageOrSetAsBackgroundChoiceFixed); }
    void setFillPageOrSetAsBackgroundChoiceFixed(bool on);
    bool getReplaceMode() const { return get(replaceMode); }
    void setReplaceMode(bool on) { set(replaceMode, on); }
    bool getDeletePlaceholders() const { return get(deletePlaceholders); }
    void setDeletePlaceholders(bool on) { set(deletePlaceholders, on); }
    bool getRulerDisplayState() const { return get(rulerDisplayState); }
    void setRulerDisplayState(bool on) { set(rulerDisplayState, on); }
    bool getSnapDraggingState() const { return get(snapDraggingState); }
    void setSnapDraggingState(bool on) { set(snapDraggingState, on); }
    bool getAdjustSelectionAsGroup() const { return get(adjustSelectionAsGroup); }
    void setAdjustSelectionAsGroup(bool on) { set(adjustSelectionAsGroup, on); }
    /// Degrees.
    int32_t getRotationThreshold() const { return get(rotationThreshold); }
    /// Never 0, since the toolkit's history can't do without a step. It keeps all of them for -1.
    int32_t getHistoryStates() const { return get(historyStates) == 0 ? 1 : get(historyStates); }
    void setHistoryStates(int32_t count) { set(historyStates, count); }
    /// 10005 templates and themes, 10006 automatic layouts.
    int32_t getLastTimeViewedLayoutsPanel() const;
    void setLastTimeViewedLayoutsPanel(int32_t id) { set(lastTimeViewedLayoutsPanel, id); }

    // photos and pictures
    bool getACCApplyToNewPhotos() const { return get(accApplyToNewPhotos); }
    void setACCApplyToNewPhotos(bool on) { set(accApplyToNewPhotos, on); }
    bool getUseFilenameAsCaption() const { return get(useFilenameAsCaption); }
    void setUseFilenameAsCaption(bool on) { set(useFilenameAsCaption, on); }
    bool getEnableColourCorrection() const { return get(enableColourCorrection); }
    void setEnableColourCorrection(bool on) { set(enableColourCorrection, on); }
    AutoCorrectSettings getPerfectlyClearParams() const;
    wxString getRecentFolderList() const { return get(recentFolderList); }
    void setRecentFolderList(const wxString& folders);
    /// Of the project that was last opened or saved.
    wxString getProjectFolder() const { return get(projectFolder); }
    void setProjectFolder(const wxString& folder) { set(projectFolder, folder); }

    // start tab and sort
    int32_t getStartTabNrPages() const { return get(startTabNrPages); }
    void setStartTabNrPages(int32_t count) { set(startTabNrPages, count); }
    bool getStartTabPicsPerPage() const { return get(startTabPicsPerPage); }
    void setStartTabPicsPerPage(bool on) { set(startTabPicsPerPage, on); }
    int32_t getStartTabMinPicsPerPage() const { return get(startTabMinPicsPerPage); }
    void setStartTabMinPicsPerPage(int32_t count) { set(startTabMinPicsPerPage, count); }
    int32_t getStartTabMaxPicsPerPage() const { return get(startTabMaxPicsPerPage); }
    void setStartTabMaxPicsPerPage(int32_t count) { set(startTabMaxPicsPerPage, count); }
    /// 251 by name, 252 by date.
    int32_t getStartTabSortType() const;
    void setStartTabSortType(int32_t type) { set(startTabSortType, type); }
    int32_t getStartTabProductSize() const { return get(startTabProductSize); }
    /// A check box of the start script, by the name it has there.
    bool getStartTabOption(const wxString& name, bool fallback) const {
        return getBool("/StartTab/" + name, fallback);
    }
    void setStartTabOption(const wxString& name, bool on) { setBool("/StartTab/" + name, on); }
    int32_t getSortNrPicsPerPage() const { return get(sortNrPicsPerPage); }

    // templates
    /// A ready folder, although the preference is a number.
    wxString getTemplateDir() const;
    bool getReplaceTextOnPageWithTemplateText() const { return get(replaceTextOnPageWithTemplateText); }
    void setReplaceTextOnPageWithTemplateText(bool on) { set(replaceTextOnPageWithTemplateText, on); }
    bool getTemplateLastSavePhotosAsPhotos() const { return get(templateLastSavePhotosAsPhotos); }
    void setTemplateLastSavePhotosAsPhotos(bool on) { set(templateLastSavePhotosAsPhotos, on); }
    bool getTemplateLastSaveText() const { return get(templateLastSaveText); }
    void setTemplateLastSaveText(bool on) { set(templateLastSaveText, on); }
    bool getTemplateLastReplaceTextWithPlaceholder() const {
        return get(templateLastReplaceTextWithPlaceholder);
    }
    void setTemplateLastReplaceTextWithPlaceholder(bool on) {
        set(templateLastReplaceTextWithPlaceholder, on);
    }
    int32_t getTemplateSaveReshape() const { return get(templateSaveReshape); }
    void setTemplateSaveReshape(int32_t choice) { set(templateSaveReshape, choice); }
    bool getTemplateSaveEnableReshape() const { return get(templateSaveEnableReshape); }

    // caches, packages, export and diagnostics
    int64_t getDiskCacheSize() const { return get(diskCacheSize); }
    void setDiskCacheSize(int64_t bytes) { set(diskCacheSize, bytes); }
    int64_t getThumbCacheMaxBytes() const { return get(thumbCacheMaxBytes); }
    bool getLoadPackages() const { return get(loadPackages); }
    /// At least 1; stored are 0 for all processors or −k for the k-th part of them.
    int32_t getExporterNrThreads() const;
    /// Pixels an inch of exported pages.
    uint32_t getExportResolution() const;
    int32_t getDynamicLifter() const { return get(dynamicLifter) / 4; }
    bool getCatchDocLoadErrors() const { return get(catchDocLoadErrors); }
    bool getEnableDownloaderLogging() const { return get(enableDownloaderLogging); }
    bool getEnableUploaderLogging() const { return get(enableUploaderLogging); }
    bool getEnableCrashMe() const { return get(enableCrashMe); }

    // online services and the customer; false, and the argument unchanged, when nothing is stored
    bool getLastUpdateCheck(wxDateTime& time) const { return readDateTime(time, lastUpdateCheck); }
    void setLastUpdateCheck(const wxDateTime& time) { writeDateTime(time, lastUpdateCheck); }
    bool getLastEmbellishmentUpdateCheck(wxDateTime& time) const {
        return readDateTime(time, lastEmbellishmentUpdateCheck);
    }
    void setLastEmbellishmentUpdateCheck(const wxDateTime& time) {
        writeDateTime(time, lastEmbellishmentUpdateCheck);
    }
    bool getIsSnapDragging() const { return get(isSnapDragging); }
    wxString getResellerID() const { return get(resellerID); }
    bool getUserInfo(UserInfo& details) const;
    void setUserInfo(const UserInfo& details);
    /// Kind 0: web requests, 1: uploads.
    ProxySettings getProxySettings(int kind) const;

    // an upload that was interrupted
    wxString getUploaderUploadID() const { return get(uploaderUploadID); }
    void setUploaderUploadID(const wxString& id) { set(uploaderUploadID, id); }
    wxString getUploaderEmailID() const { return get(uploaderEmailID); }
    void setUploaderEmailID(const wxString& id) { set(uploaderEmailID, id); }
    wxString getUploaderFileName() const { return get(uploaderFileName); }
    void setUploaderFileName(const wxString& path) { set(uploaderFileName, path); }
    int64_t getUploaderFileSize() const { return get(uploaderFileSize); }
    void setUploaderFileSize(int64_t bytes) { set(uploaderFileSize, bytes); }
    bool getUploaderFileModifiedTime(wxDateTime& time) const {
        return readDateTime(time, uploaderFileModifiedTime);
    }
    void setUploaderFileModifiedTime(const wxDateTime& time) {
        writeDateTime(time, uploaderFileModifiedTime);
    }
    int64_t getUploaderBytesTransferred() const { return get(uploaderBytesTransferred); }
    void setUploaderBytesTransferred(int64_t bytes) { set(uploaderBytesTransferred, bytes); }
    /// Forgets all of them.
    void clearUploaderState();

private:
    /// A key and the program's default for it.
    template <typename Value>
    struct Preference {
        const char* key;
        std::conditional_t<std::is_same_v<Value, wxString>, const char*, Value> fallback;
    };
    static bool get(const Preference<bool>& preference);
    static int32_t get(const Preference<int32_t>& preference);
    static int64_t get(const Preference<int64_t>& preference);
    static wxString get(const Preference<wxString>& preference);
    static void set(const Preference<bool>& preference, bool value);
    static void set(const Preference<int32_t>& preference, int32_t value);
    static void set(const Preference<int64_t>& preference, int64_t value);
    static void set(const Preference<wxString>& preference, const wxString& value);

    static bool readDateTime(wxDateTime& time, const Preference<wxString>& key);
    static void writeDateTime(const wxDateTime& time, const Preference<wxString>& key);

    // key and default; odd spellings are what stored preferences have
    static constexpr Preference<bool> defaultDoublePageView{"/Canvas/DefaultDoublePageView", true};
    static constexpr Preference<wxString> defaultFrame{"/Canvas/DefaultFrame", ""};
    static constexpr Preference<wxString> textEditDialogPosition{"/Canvas/TextEditDialogPosition", "100,100"};
    static constexpr Preference<int32_t> tidyPageEpsilon{"/Canvas/TidyPageEpsilon", 200};
    static constexpr Preference<bool> alwaysFillPageNotSetAsBackground{
        "/Canvas/AlwaysFillPageNotSetAsBackground", false};
    static constexpr Preference<bool> fillPageOrSetAsBackgroundChoiceFixed{
        "/Canvas/FillPageOrSetAsBackgroundChoiceFixed", false};
    static constexpr Preference<bool> replaceMode{"/Edit/ReplaceMode", true};
    static constexpr Preference<bool> deletePlaceholders{"/Edit/DeletePlaceholders", true};
    static constexpr Preference<bool> rulerDisplayState{"/Edit/RulerDisplayState", false};
    static constexpr Preference<bool> snapDraggingState{"/Edit/SnapDraggingState", true};
    static constexpr Preference<bool> adjustSelectionAsGroup{"/AdjustSelectionAsGroup", true};
    static constexpr Preference<int32_t> rotationThreshold{"/RotationThreshold", 45};
    static constexpr Preference<int32_t> historyStates{"/HistoryStates", 50};
    static constexpr Preference<int32_t> lastTimeViewedLayoutsPanel{"/LastTimeViewedLayoutsPanel", 10005};

    static constexpr Preference<bool> accApplyToNewPhotos{"/ACCApplyToNewPhotos", false};
    static constexpr Preference<bool> useFilenameAsCaption{"/UseFilenameAsCaption", false};
    static constexpr Preference<bool> enableColourCorrection{"/Canvas/EnableColourCorrection", false};
    static constexpr Preference<wxString> perfectlyClearParams{"/PerfectlyClearParams", ""};
    static constexpr Preference<wxString> recentFolderList{"/RecentFolderList", ""};
    static constexpr Preference<wxString> projectFolder{"/ProjectFolder", ""};

    static constexpr Preference<int32_t> startTabNrPages{"/StartTab/NrPages", 20};
    static constexpr Preference<bool> startTabPicsPerPage{"/StartTab/PicsPerPage", false};
    static constexpr Preference<int32_t> startTabMinPicsPerPage{"/StartTab/MinPicsPerPage", 2};
    static constexpr Preference<int32_t> startTabMaxPicsPerPage{"/StartTab/MaxPicsPerPage", 4};
    static constexpr Preference<int32_t> startTabSortType{"/StartTab/SortType", 252};
    static constexpr Preference<int32_t> startTabProductSize{"/StartTab/ProductSize", 101};
    static constexpr Preference<int32_t> sortNrPicsPerPage{"/Sort/NrPicsPerPage", 4};

    static constexpr Preference<int32_t> templateDir{"/Template/Dir", 0};
    static constexpr Preference<bool> replaceTextOnPageWithTemplateText{
        "/Template/ReplaceTextOnPageWithTemplateText", true};
    static constexpr Preference<bool> templateLastSavePhotosAsPhotos{"/Template/LastSavePhotosAsPhotos",
                                                                     false};
    static constexpr Preference<bool> templateLastSaveText{"/Template/LastSaveText", false};
    static constexpr Preference<bool> templateLastReplaceTextWithPlaceholder{
        "/Template/LastReplaceTextWithPlaceholder", false};
    static constexpr Preference<int32_t> templateSaveReshape{"/Template/SaveReshape", 0};
    static constexpr Preference<bool> templateSaveEnableReshape{"/Template/SaveEnableReshape", false};

    static constexpr Preference<int64_t> diskCacheSize{"/Canvas/DiskCacheSize", 524288000};
    static constexpr Preference<int64_t> thumbCacheMaxBytes{"/ThumbCache/Maxbytes", 52428800};
    static constexpr Preference<bool> loadPackages{"/LoadPackages", true};
    static constexpr Preference<int32_t> exporterNrThreads{"/Exporter/NrThreads", 0};
    static constexpr Preference<int32_t> exportResolution{"/SlopeCoefficient", 555};  // 1.85 times the dpi
    static constexpr Preference<int32_t> dynamicLifter{"/DynamicLifter", 340};
    static constexpr Preference<bool> catchDocLoadErrors{"/CatchDocLoadErrors", true};
    static constexpr Preference<bool> enableDownloaderLogging{"/EnableDownloaderLogging", false};
    static constexpr Preference<bool> enableUploaderLogging{"/EnableUploaderLogging", false};
    static constexpr Preference<bool> enableCrashMe{"/EnableCrashMe", false};

    static constexpr Preference<wxString> lastUpdateCheck{"/LastUpdateCheck", ""};
    static constexpr Preference<wxString> lastEmbellishmentUpdateCheck{"/LastEmbellishmentUpdateCheck", ""};
    static constexpr Preference<bool> isSnapDragging{"/IsSnapDraggin", false};
    static constexpr Preference<wxString> resellerID{"/ResellerID", ""};
    static constexpr Preference<wxString> userInfo{"/UserInfo", ""};

    static constexpr Preference<wxString> uploaderUploadID{"/QBFUploader/UploadID", ""};
    static constexpr Preference<wxString> uploaderEmailID{"/QBFUploader/EmailID", ""};
    static constexpr Preference<wxString> uploaderFileName{"/QBFUploader/QBFFileName", ""};
    static constexpr Preference<int64_t> uploaderFileSize{"/QBFUploader/QBFFileSize", 0};
    static constexpr Preference<wxString> uploaderFileModifiedTime{"/QBFUploader/QBFModifiedTime", ""};
    static constexpr Preference<int64_t> uploaderBytesTransferred{"/QBFUploader/BytesTransferred", 0};
};

}  // namespace Ov

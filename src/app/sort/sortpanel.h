#pragma once

#include "app/widgets/sizerwindow.h"
#include "engine/autolayout/sortdoc.h"

namespace Ov {

class BitmapToggleButton;
class CanvasPanel;
class Library;
class SaveButton;
class ScriptVariables;
struct LayoutOptions;
namespace Sort {
class View;
}

/// The Sort tab: the list under its tool bar. It takes the document's pages when it is shown, and gives them
/// back when they are saved or laid out. The main window makes one for its whole life; the clicks of Save and
/// of the turning buttons go on to it. Window thread only.
class SortPanel : public SizerWindow, public SwitchObject {
public:
    enum Id {
        resetBreaks = 10153,
        clearBreaks = 10154,
        smallSize = 10158,
        mediumSize = 10159,
        largeSize = 10160,
        deleteItems = 10162,
        allBackgrounds = 10163,
    };

    SortPanel(wxWindow* parent, CanvasPanel& canvasPanel);

    bool Show(bool show = true) override;
    void onSwitch() override;

    Sort::View& getView() const { return *m_view; }
    SaveButton* getSaveButton() const { return m_saveButton; }

    // The list and the document: sortpanel.cpp
    /// From the document's pages, and takes over the canvas's selection.
    void reload();
    /// Another project has replaced the one that it has been made from.
    void forgetList();
    /// The list becomes the document's pages, without any layout, and stays as it is.
    void storeInDocument();
    /// The same for a copy of the document, with the caption that is being typed.
    void storeInCopy(OvDoc& copy) const;
    int countPages() const;
    /// Whether the product can have the pages that the list makes. Tells what is too much.
    bool isWithinLimits() const;

    // Commands that ask first: sortpanelcommands.cpp
    void rotatePhotos(bool right);
    void addMissingPhotos(const Library& library);
    void previewSelectedPhoto();

    // createlayouts.cpp
    /// Without a script it makes pages of the list and lays out those that have changed, as the wizard or the
    /// book's theme says. With one it lays out all of the document's own pages. False when the pages are
    /// refused or the user cancels; nothing has changed then.
    bool createLayouts(const ScriptVariables* script);
    /// After that, when the canvas is shown: it turns to the first selected tile's page and selects there.
    void passSelectionToCanvas();

private:
    wxWindow* buildToolBar();

    struct Question;
    /// The selected tiles, or all of these; none when the user cancels.
    std::optional<SortDoc::Positions> askWhich(const Question& question, const SortDoc::Positions& all);
    void setSize(Priority priority);
    void onDelete();
    void onSetAllBackgrounds();
    void onClearPageBreaks();
    void onResetPageBreaks();

    std::optional<LayoutOptions> chooseOptions(const PageList& pages, const ScriptVariables* script);

    CanvasPanel& m_canvasPanel;
    Sort::View* m_view = nullptr;
    SaveButton* m_saveButton = nullptr;
    BitmapToggleButton* m_wizardButton = nullptr;
    bool m_hasList = false;
    wxString m_missingTheme;  // of which the user has been told
};

}  // namespace Ov

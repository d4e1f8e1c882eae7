#pragma once

#include <wx/string.h>

#include <functional>
#include <set>

class OvPicture;

namespace Ov {

class FrameType;

/// What a command has changed, done, undone or redone, so that all that shows it can follow.
struct EditedParts {
    std::set<int> pages;    ///< 0 for the cover
    bool book = false;      ///< any page, their number and their order
    bool pictures = false;  ///< pictures came, went, or got another frame or layout
    bool product = false;   ///< its kind or its size
};

/// What editing asks of the window that shows the spread. Without a window these answers hold. Texts come
/// translated. Window thread only.
class EditingView {
public:
    /// A command can be undone only where it was given.
    enum class Home { canvas, sort, elsewhere };
    enum class FillChoice { fill, setAsBackground, cancel };

    virtual ~EditingView() = default;

    virtual Home getShownHome() const { return Home::canvas; }
    /// Pixels for a millimetre.
    virtual double getZoom() const { return 3; }
    /// Draws the page anew. It never leaves the tabs for pages and cover, which would lose the history.
    virtual void goToPage(int /*page*/) {}
    virtual void repaint() {}
    /// After every command, undo and redo.
    virtual void finish(const EditedParts&) {}

    /// A drag is taken back, a move by the arrow keys is submitted.
    virtual void endGesture() {}
    virtual void leaveTextTool() {}
    /// The sort view keeps its own pages until it is asked for them.
    virtual void storeSortedPages() {}
    /// It has come onto a page, and its file may have changed since it was last drawn.
    virtual void pictureAdded(const OvPicture&) {}
    virtual void frameApplied(const FrameType&) {}

    /// Does what may take a moment, under the busy cursor.
    virtual void whileBusy(const std::function<void()>& work) { work(); }
    /// A notice that the user can silence; the key names the preference.
    virtual void remind(const wxString& /*title*/, const wxString& /*key*/, const wxString& /*text*/) {}
    virtual FillChoice askFillPage() { return FillChoice::fill; }
};

}  // namespace Ov

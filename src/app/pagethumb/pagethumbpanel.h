#pragma once

#include <wx/panel.h>
#include <wx/scrolwin.h>

#include <filesystem>
#include <set>
#include <vector>

#include "app/pagethumb/pagethumb.h"
#include "app/widgets/switchobject.h"
#include "engine/work/workqueue.h"

namespace Ov {

class WorkItemEvent;

/// The strip under the canvases: a small picture of every page, drawn in the background, first of those in
/// sight. A click shows the page. Whoever changes pages says here which ones. Window thread only.
class PageThumbPanel : public wxScrolled<wxPanel>, public SwitchObject {
public:
    PageThumbPanel(wxWindow* parent, wxWindowID id, const wxPoint& position = wxDefaultPosition,
                   const wxSize& size = wxDefaultSize);
    ~PageThumbPanel() override;
    void onSwitch() override;

    /// Forgets all pictures; the next painting asks for new ones.
    void reset();
    void rebuildThumbnails();
    /// After a change to the whole book. The old pictures stay until the new ones are drawn.
    void refreshAll();
    /// The halves of a cover are drawn together.
    void refreshPage(int page);
    void refreshPages(const std::set<int>& pages);
    /// The page and the one beside it.
    void refreshSpread(int page);
    /// After pages may have come or gone.
    void refreshRange(int first, int last);
    void growToPageCount();
    void scrollToPage(int page);

    // Pictures kept with the project, so that it opens with a complete strip: pagethumbcache.cpp
    /// After another project has been opened.
    void loadCache();
    /// After the project has been saved. What is still to be drawn is waited for: the strip is kept once it
    /// is complete, unless the project has changed by then.
    void saveCache();
    /// Before the program ends: photos may look otherwise than when the strip was kept.
    void updateCache();

protected:
    /// Null for a page that isn't in the strip, or not yet.
    PageThumb* findThumb(int page);
    /// Nothing is still to be drawn.
    bool isComplete() const;

private:
    int firstPage() const;
    int lastPage() const;
    /// Where the page's cell begins, from the left end of the strip.
    int positionOf(int page) const;
    int slotAndGap(int page) const;
    int thumbWidth(int page) const;
    int lastVisiblePage() const;

    void clearThumbnails();
    void dropDeletedPages();
    void appendPlaceholders(int last);
    void requestRange(int first, int last);
    void requestThumbnail(int page);
    int firstPageInSight() const;
    void handOutWork();
    void refreshOne(int page);
    void updateScrollStep();
    void updateVirtualSize();
    void readCache();
    void writeCache();

    void OnPaint(wxPaintEvent& event);
    void OnLeftDown(wxMouseEvent& event);
    void OnLeftUp(wxMouseEvent& event);
    void OnMouseWheel(wxMouseEvent& event);
    void OnWorkItemDone(WorkItemEvent& event);

    std::vector<PageThumb> m_thumbs;  // from the first page shown
    int m_virtualWidth = 0;
    int m_wheelTurn = 0;  // that hasn't moved the strip yet
    bool m_savesWhenComplete = false;
    std::filesystem::file_time_type m_projectTime;  // of the project's file as it was opened or saved
    bool m_isPressed = false;
    std::set<int> m_waiting;        // pages whose work isn't in the queue yet: the user may scroll until then
    std::shared_ptr<OvDoc> m_book;  // what their work needs besides the page
    WorkQueue m_queue;
};

}  // namespace Ov

#pragma once

#include "app/widgets/workitembitmapgrid.h"
#include "engine/autolayout/ace.h"
#include "engine/work/workqueue.h"

namespace Ov {

class ACEPanel;
class EditedSpread;

/// The grid of layouts that ACE proposes for one page of the current document. A double click or a drag
/// applies one. Window thread only.
class ACEDisplay : public WorkItemBitmapGrid {
public:
    ACEDisplay(ACEPanel* panel, EditedSpread& spread);
    void onSwitch() override;
    void setMessage(const wxString& text) override;

    enum class Run {
        ifChanged,  ///< not for the page of the last run, unless that has changed since
        always,
        withRandomSizes,
    };
    void generate(int pageIndex, Run run, const AceOptions& options);
    bool isGenerating() const { return !m_finished; }
    /// What has been proposed so far stays.
    void cancel();
    void stop();

private:
    /// What the proposals have been made of.
    struct Source {
        OvPage page;
        int index = 0;
        OvRect marginRect = {};
        OvPage otherHalf = {};  // of a cover

        static Source of(const OvDoc& document, int index);
        bool givesSameLayoutsAs(const Source& other) const;
    };

    void startDrag() override;
    void onReturn() override;
    void onWorkItemEvent(WorkItemEvent& event);
    void setFinished(bool finished);
    /// None without a selection. It needs the grid no more, which may change meanwhile.
    std::function<void()> getSelectedAction() const;

    ACEPanel& m_panel;
    EditedSpread& m_spread;
    std::optional<Source> m_last;
    bool m_finished = true;
    WorkQueue m_queue;
};

}  // namespace Ov

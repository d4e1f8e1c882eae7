#pragma once

#include "engine/editing/editingview.h"

namespace Ov {

class Frame;

/// The main window as the commands see it. It serves the window's spread for as long as it lives.
class FrameEditingView : public EditingView {
public:
    explicit FrameEditingView(Frame& frame);
    ~FrameEditingView() override;

    Home getShownHome() const override;
    double getZoom() const override;
    void goToPage(int page) override;
    void repaint() override;
    void finish(const EditedParts& parts) override;
    void endGesture() override;
    void leaveTextTool() override;
    void storeSortedPages() override;
    void pictureAdded(const OvPicture& picture) override;
    void frameApplied(const FrameType& frame) override;
    void whileBusy(const std::function<void()>& work) override;
    void remind(const wxString& title, const wxString& key, const wxString& text) override;
    FillChoice askFillPage() override;

private:
    Frame& m_frame;
};

}  // namespace Ov

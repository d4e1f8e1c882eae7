#pragma once

#include <wx/window.h>

#include <array>
#include <memory>

#include "app/layout/preview/previewpages.h"

namespace Ov {

class CanvasDibRenderer;

/// Paints the pages of the book preview: what will be printed, without signs, margins or empty placeholders.
class PreviewArea : public wxWindow {
public:
    /// The pages must live as long.
    PreviewArea(wxWindow* parent, const PreviewPages& pages);
    ~PreviewArea() override;

    bool AcceptsFocus() const override { return false; }

private:
    void OnPaint(wxPaintEvent& event);

    const PreviewPages& m_pages;
    std::array<std::unique_ptr<CanvasDibRenderer>, 2> m_renderers;  // one for each page of a pair
};

}  // namespace Ov

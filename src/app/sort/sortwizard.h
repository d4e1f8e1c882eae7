#pragma once

#include <wx/wizard.h>

#include "engine/autolayout/layoutoptions.h"

namespace Ov {

/// The Layout Wizard: asks which pages are to be laid out, and how. For one run.
class SortWizard : public wxWizard {
public:
    SortWizard(wxWindow* parent, wxWindowID id);

    /// None when it was cancelled. Sizes drawn by lot are offered only while all photos are of medium size.
    std::optional<LayoutOptions> run(bool allMedium);

private:
    enum Step { pages, kind, sizes, quality, stepCount };
    class Page;

    Page* makePagesPage();
    Page* makeKindPage();
    Page* makeSizesPage();
    Page* makeQualityPage();
    /// Those that the answers so far lead through.
    std::vector<wxWizardPage*> getRoute() const;
    void updateNextButton();

    LayoutOptions m_options;
    Page* m_pages[stepCount] = {};  // that of the sizes may be null
};

}  // namespace Ov

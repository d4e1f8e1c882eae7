// The Preview tab, which is a window of its own over the Layout tab.
#include "app/controller/frame.h"
#include "app/layout/preview/bookpreviewwindow.h"
#include "engine/settings/appsettings.h"
#include "engine/settings/translate.h"

namespace Ov {

namespace {

enum PageMode { singlePages = 1, facingPages = 2 };

}  // namespace

void Frame::showBookPreview() {
    // The Sort tab makes its pages when it is left, and may refuse.
    if (!isLayoutShown()) setActiveTab(getCurrentPageIndex() < 1 ? MainTab::cover : MainTab::layout);
    if (!isLayoutShown()) return;

    BookPreviewWindow preview(this, translate("Preview"), getCurrentPageIndex(),
                              getPreviewPageMode() == facingPages);
    const PreviewPages& pages = preview.getPages();
    const bool wasFacing = pages.isFacing();
    const int first = pages.getCurrent();
    preview.ShowModal();
    if (pages.isFacing() != wasFacing) setPreviewPageMode(pages.isFacing() ? facingPages : singlePages);
    // A mere look leaves the selection, and of two facing pages the one that was worked on.
    if (pages.getCurrent() != first) goToPage(pages.getCurrent(), true, true, true, false);
    selectTabButton(m_activeTab);
}

void Frame::OnUpdatePreview(wxUpdateUIEvent& event) {
    if (AppSettings::getInstance().getEnableBookPreview())
        event.Enable(m_activeTab != MainTab::start && m_activeTab != MainTab::exporting);
}

}  // namespace Ov

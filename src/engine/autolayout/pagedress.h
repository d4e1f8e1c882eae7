#pragma once

#include <memory>

#include "engine/autolayout/layoutoptions.h"
#include "engine/templates/store.h"
#include "engine/values/frametype.h"

class OvDoc;
class OvPage;
class QuickBook;

namespace Ov {

/// That of a book with a style, where most photos have it and lie on paper. New photos match them with it; on
/// white pages the user gives each its frame by hand.
FrameType findUsualFrame(const OvDoc& document);
/// The same for a photo that is put on this page by hand, where nothing else changes: only a line, and only
/// one that several photos have, since a single one is no habit yet. Covers have a look of their own.
FrameType findUsualLine(const OvDoc& document, int page);

/// The paper and the frames that the pages of a run have in common, whatever arranges their photos: those of
/// the style, of the theme, or of a product that comes with its own. Any thread.
class PageDress {
public:
    /// The document and the options have to outlive it.
    PageDress(const OvDoc& document, const LayoutOptions& options);

    /// Null without a style.
    const QuickBook* getStyle() const { return m_style.get(); }

    /// Before photos are arranged without a template: these stay clear of nothing then.
    void layOnThemePaper(OvPage& page, int index) const;
    /// The style's paper below a page that is done, unless a photo fills it.
    void layOnPaper(OvPage& page, int index) const;
    /// For pages that none of the style's own templates has brought: its paper and its frames.
    void dressLikeStyle(OvPage& page, int index) const;
    /// Pages without any paper, where the product's own templates all have one.
    void dressLikeProduct(OvPage& page, int index) const;

private:
    std::shared_ptr<const Template::Doc> findProductDesign() const;

    const OvDoc& m_document;
    const LayoutOptions& m_options;
    std::shared_ptr<const QuickBook> m_style;
    std::shared_ptr<const Template::Doc> m_productDesign;  // may be null
};

}  // namespace Ov

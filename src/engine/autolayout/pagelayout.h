#pragma once

#include "engine/autolayout/layoutprogress.h"
#include "engine/autolayout/pagedress.h"
#include "engine/model/page/pagelist.h"
#include "engine/templates/choosebesttemplate.h"

namespace Ov {

/// Lays out the pages of a run, one by one: `layOut` is the list of the steps that a page goes through. Each
/// step tells the page's story what it did.
class PageLayout {
public:
    /// All but the pages, which are those before the run, have to outlive it.
    PageLayout(const OvDoc& document, const PageList& pages, const LayoutOptions& options,
               LayoutProgress& progress, const RandomSource& random);

    /// The list holds the pages as they are so far; those before the index are laid out.
    OvPage layOut(const PageList& pages, int index, Template::PageStory& story) const;

    /// Moves the photos of a right page, and of the left one if that may change.
    void lineUpWithFacing(PageList& pages, int index, bool mayChangeFacing,
                          std::vector<Template::PageStory>& stories) const;

private:
    OvPage arrange(const PageList& pages, int index, Template::PageStory& story) const;
    std::optional<OvPage> fitTemplate(const Template::StoreBase& store, const PageList& pages, int index,
                                      Template::PageStory& story) const;
    std::optional<OvPage> arrangeByAce(const OvPage& page, int index, Template::PageStory& story) const;

    const Template::StoreBase& store() const;
    bool styleKeepsOffEdges() const;
    bool mayGetCard(const OvPage& page) const;

    const OvDoc& m_document;
    const LayoutOptions& m_options;
    LayoutProgress& m_progress;
    const RandomSource& m_random;
    const Template::Store m_installed{};
    const PageDress m_dress;
    const bool m_keepsOffEdges;
    std::vector<bool> m_hasChosenSizes;  // of each page
};

}  // namespace Ov

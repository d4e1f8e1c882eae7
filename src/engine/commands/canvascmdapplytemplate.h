#pragma once

#include "engine/commands/canvascmd.h"
#include "engine/templates/doc.h"

namespace Ov {

/// Gives a page that is shown the layout of a template.
class CanvasCmdApplyTemplate : public CanvasCmd {
public:
    /// Whether what the user has written on the page stands against texts of the template. Ask the user then,
    /// before submitting: the command goes by the preference that holds the answer.
    static bool needsTextQuestion(const OvDoc& document, int page, const Template::Doc& layout);

    CanvasCmdApplyTemplate(EditedSpread& spread, int page, Template::Doc layout, bool mirror)
        : CanvasCmd(spread, Changes::pictures),
          m_page(page),
          m_template(std::move(layout)),
          m_mirror(mirror) {}

private:
    bool run() override;

    const int m_page;
    Template::Doc m_template;
    const bool m_mirror;
};

}  // namespace Ov

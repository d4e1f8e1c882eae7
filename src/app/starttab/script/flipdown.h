#pragma once

#include "app/starttab/script/control.h"

namespace Ov::Script {

/// A group of controls that the statement "flip" opens and closes. How it was left is a preference.
class FlipDown : public Control {
public:
    /// Runs the element's children, and puts the group of their controls on the page.
    static void build(ControlHost& host, const NodePtr& node);

    FlipDown(ControlHost& host, const NodePtr& node);
    void activate() override;

private:
    void adoptChildren();

    const wxString m_name;
};

}  // namespace Ov::Script

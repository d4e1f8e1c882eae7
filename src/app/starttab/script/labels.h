#pragma once

#include "app/starttab/script/control.h"

namespace Ov::Script {

/// A label in a text style, which may end with the value of a variable.
class Text : public Control {
public:
    Text(ControlHost& host, const NodePtr& node);
    /// Whoever calls it has the page laid out again.
    void setText(const wxString& text);
};

/// A label that opens a web page or begins a mail.
class HyperText : public Control {
public:
    HyperText(ControlHost& host, const NodePtr& node);
};

/// A picture of a package; nothing when that is missing.
class StaticImage : public Control {
public:
    StaticImage(ControlHost& host, const NodePtr& node);
};

}  // namespace Ov::Script

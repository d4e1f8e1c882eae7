#pragma once

#include "app/starttab/script/control.h"
#include "engine/script/tileinfo.h"

namespace Ov::Script {

/// A tile that runs the statements of its element's "onClick".
class Button : public Control {
public:
    Button(ControlHost& host, const NodePtr& node) : Button(host, node, TileInfo::read(*node)) {}
    Button(ControlHost& host, const NodePtr& node, const TileInfo& tile);

    /// Declares variables at each click, before the statements run.
    void setDeclaration(std::function<void(VariableList&)> declare) { m_declare = std::move(declare); }
    void activate() override;

private:
    std::function<void(VariableList&)> m_declare;
};

}  // namespace Ov::Script

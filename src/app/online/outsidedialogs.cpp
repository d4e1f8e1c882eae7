#include "app/online/outsidedialogs.h"

#include <wx/window.h>

#include <memory>
#include <utility>

#include "app/widgets/whenidle.h"

namespace Ov {

void callOutsideDialogs(wxWindow& owner, std::function<void()> action) {
    const auto isTime = [&owner] {
        return !owner.IsBeingDeleted() && !isInsideCommand() && !wxWindow::GetCapture();
    };
    if (isTime()) return action();
    const auto waiting = std::make_shared<std::function<void()>>(std::move(action));
    callWhenIdle(
        owner, [=] { return *waiting && isTime(); }, [=] { std::exchange(*waiting, {})(); });
}

}  // namespace Ov

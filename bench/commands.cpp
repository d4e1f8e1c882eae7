// A command, its undo and its redo, each until the canvas is painted, may take 1.2 times as long in a large
// project as in one of four such pages. Inserting, deleting or moving a page of the large one, or undoing
// that, may take twice as long as turning a page.
#include <wx/cmdproc.h>

#include "app/layout/canvaspanel.h"
#include "engine/commands/addpagesaftercmd.h"
#include "engine/commands/deletepagescmd.h"
#include "engine/commands/edits.h"
#include "engine/commands/movepagesaftercmd.h"
#include "engine/editing/arranging.h"
#include "setup.h"
#include "sidebyside.h"
#include "support/sampleprojects.h"

namespace {

using namespace Ov;
using bench::rest;
using Action = std::function<void()>;

constexpr int rounds = 7;

/// The mean time of the actions, each until the current page is painted.
sidebyside::Time measure(Frame& frame, const std::vector<Action>& actions) {
    sidebyside::Time mean;
    for (const Action& action : actions) {
        rest(150);
        const sidebyside::Stopwatch watch;
        action();
        frame.Update();
        const sidebyside::Time time = watch.read();
        mean.clock += time.clock / double(actions.size());
        mean.processor += time.processor / double(actions.size());
    }
    return mean;
}

void undo() {
    windowDocument()->getCommandProcessor().Undo();
}

void redo() {
    windowDocument()->getCommandProcessor().Redo();
}

}  // namespace

int main() {
    const bench::Desktop desktop;
    const std::vector<wxString> photos = samples::writePhotos(wxGetHomeDir(), 500);
    const std::shared_ptr<OvDoc> large = samples::makeLargeProject(photos);
    const std::shared_ptr<OvDoc> small = samples::makeProject(
        "Photobook", large->getDocType().getPageFormat(), 4, {photos.begin(), photos.begin() + 20});

    const auto frame = bench::openWindow(large);
    frame->getCanvasPanel()->showSpreads();
    EditedSpread& spread = frame->getSpread();

    const auto mirrorIn = [&](const std::shared_ptr<OvDoc>& project) {
        setWindowDocument(project);
        frame->onProjectReplaced();
        frame->goToPage(2);
        rest(500);
        return measure(*frame, {[&] { changePages(spread, mirrorLayout); }, undo, redo});
    };
    sidebyside::compare(
        "command, four pages", [&] { return mirrorIn(small); }, "large project",
        [&] { return mirrorIn(large); }, rounds);

    frame->goToPage(50);
    const auto turn = [&] {
        return measure(*frame, {[&] { frame->goToPage(52); }, [&] { frame->goToPage(50); }});
    };
    const std::pair<const char*, Action> pageCommands[]{
        {"insert, undo", [&] { submit<AddPagesAfterCmd>(spread, 50, 1); }},
        {"delete, undo", [&] { submit<DeletePagesCmd>(spread, 50, 50); }},
        {"move, undo", [&] { submit<MovePagesAfterCmd>(spread, 50, 50, 52); }}};
    for (const auto& [name, command] : pageCommands)
        sidebyside::compare(
            "turning a page", turn, name,
            [&] {
                return measure(*frame, {command, undo});
            },
            rounds);
    return 0;
}

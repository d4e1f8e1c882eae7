#pragma once

#include <wx/string.h>

#include <functional>

namespace Ov {

/// Shows how far a long check has come; a progress dialog derives from it.
class Progress {
public:
    virtual ~Progress() = default;
    virtual void setRange(int count) = 0;
    virtual void step() = 0;
};

using LongWork = std::function<void(Progress& progress)>;

/// Does long work and returns when it is done. Where someone presents progress, the window stays alive
/// meanwhile: the work runs on another thread, and may call `step` on any. Without, as in tools and tests, it
/// runs at once. The title comes translated.
void runWithProgress(const wxString& title, const LongWork& work);
/// Whether the user waits for such work. Who reads photos for later lets it go first. Any thread.
bool isLongWorkRunning();

using ProgressPresenter = std::function<void(const wxString& title, const LongWork& work)>;
/// Window thread.
void setProgressPresenter(ProgressPresenter presenter);

}  // namespace Ov

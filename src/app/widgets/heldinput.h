#pragma once

#include <vector>

typedef struct _GtkWidget GtkWidget;
typedef union _GdkEvent GdkEvent;

namespace Ov {

/// While there is one, keys and clicks wait, those on the X of a window too, and all windows go on painting.
/// Then they arrive in their order, as if the program had been busy. Disabled windows would turn grey for a
/// moment and lose what is typed.
class HeldInput {
public:
    HeldInput();
    ~HeldInput();
    HeldInput(const HeldInput&) = delete;
    HeldInput& operator=(const HeldInput&) = delete;

    /// A dialog takes what comes from now on.
    void end();

private:
    void release();
    static void dispatch(GdkEvent* event, void* self);
    static int hold(GtkWidget* widget, GdkEvent* event, void* self);

    GtkWidget* m_receiver;
    std::vector<GdkEvent*> m_events;
};

}  // namespace Ov

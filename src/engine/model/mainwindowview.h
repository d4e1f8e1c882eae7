#pragma once

class IndexSet;
class OvDoc;

namespace Ov {

/// What the model needs of the main window: the canvas selection, which has to follow when objects come and
/// go. The window derives from it and registers itself while it lives; without a window nothing follows.
/// Window thread only.
class MainWindowView {
public:
    virtual ~MainWindowView();

    /// The object at this index is gone, those above it moved down.
    virtual void objectRemoved(int /*page*/, int /*index*/) {}
    /// An object came in at this index, those from there on moved up.
    virtual void objectInserted(int /*page*/, int /*index*/) {}
    /// The order of a page changed and these are the moved objects, still to be selected.
    virtual void objectsReordered(int /*page*/, const IndexSet& /*moved*/) {}

    /// Null takes it away again.
    static void set(MainWindowView* view);
    static MainWindowView& get();
    /// The same for the document in the window; for any other a view that nobody sees.
    static MainWindowView& of(const OvDoc& document);
};

}  // namespace Ov

#pragma once

#include <wx/dnd.h>

#include <cstdint>

namespace Ov {

struct DraggedItems;

inline constexpr char canvasDropFormat[] = "CanvasDropData";
inline constexpr char sortDropFormat[] = "SortDropData";

/// During a drag: Alt is held, or was when it began.
bool isAltDrag();

/// What a window does with the drags of `dragItems`. The data of both formats is the kind of the drag, four
/// bytes: the toolkit drops nothing that is empty. Points are the window's.
class LibraryDropData : public wxDataObjectSimple {
public:
    explicit LibraryDropData(const char* format);

    /// At every move of the pointer; wxDragNone refuses the place.
    virtual wxDragResult dragFeedback(const DraggedItems&, const wxPoint&) { return wxDragCopy; }
    /// The pointer has left, or the drag is over. Also comes before `handleDrop`.
    virtual void clearFeedback() {}
    /// Comes when the toolkit's drag is over, so it may ask questions.
    virtual void handleDrop(const DraggedItems& items, const wxPoint& point) = 0;

    size_t GetDataSize() const override { return sizeof m_kind; }
    bool GetDataHere(void* buffer) const override;
    bool SetData(size_t length, const void* buffer) override;
    using wxDataObjectSimple::GetDataHere;
    using wxDataObjectSimple::GetDataSize;
    using wxDataObjectSimple::SetData;

    int32_t getKind() const { return m_kind; }

private:
    int32_t m_kind = -1;
};

/// For wxWindow::SetDropTarget. Refuses the drags of other programs.
class LibraryDropTarget : public wxDropTarget {
public:
    /// Takes over the data object.
    explicit LibraryDropTarget(LibraryDropData* data);
    ~LibraryDropTarget() override;

    wxDragResult OnDragOver(wxCoord x, wxCoord y, wxDragResult suggested) override;
    void OnLeave() override;
    bool OnDrop(wxCoord x, wxCoord y) override;
    wxDragResult OnData(wxCoord x, wxCoord y, wxDragResult suggested) override;

private:
    LibraryDropData& m_data;
};

}  // namespace Ov

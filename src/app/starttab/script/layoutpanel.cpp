// The panel on which a script's controls stand: their rows, and the way from their events to their handlers.
#include "app/starttab/script/layoutpanel.h"

#include <glib-object.h>

#include "app/widgets/compactcontrols.h"
#include "app/widgets/keyboardstops.h"

namespace Ov::Script {

namespace {

constexpr int lineGap = 5;
constexpr int wheelStep = 48;
const wxSize leastSize(70, 70);  // in less the desktop can't lay out its scroll bar

/// The places of windows in a block that grows row by row.
class Flow {
public:
    explicit Flow(int width) : m_width(width) {}

    void add(wxWindow* window, const wxSize& size) {
        // Behind something that is too wide by itself, nothing wraps.
        if (m_x > 0 && m_x <= m_width && m_x + size.x > m_width) endRow();
        if (window) places.emplace_back(window, wxRect(wxPoint(m_x, block.y), size));
        m_x += size.x;
        m_rowHeight = std::max(m_rowHeight, size.y);
    }
    void endRow() {
        // A label is read together with the box beside it.
        for (; m_rowStart < places.size(); ++m_rowStart)
            places[m_rowStart].second.y += (m_rowHeight - places[m_rowStart].second.height) / 2;
        block = {std::max(block.x, m_x), block.y + m_rowHeight};
        m_x = m_rowHeight = 0;
    }

    std::vector<std::pair<wxWindow*, wxRect>> places;
    wxSize block{0, 0};

private:
    const int m_width;
    int m_x = 0;
    int m_rowHeight = 0;
    size_t m_rowStart = 0;
};

/// To the window below; the control itself hears nothing.
gboolean passOn(void* control, void*, void*) {
    g_signal_stop_emission_by_name(control, "scroll-event");
    return false;
}

}  // namespace

LayoutPanel::LayoutPanel(wxWindow* parent, wxWindowID id, Guard guard)
    : ScrolledPanel(parent, id, wxDefaultPosition, leastSize, wxVSCROLL | wxTAB_TRAVERSAL, "panel"),
      m_guard(std::move(guard)) {
    showDisabledChoices(*this);
    Bind(wxEVT_SIZE, [this](wxSizeEvent&) { relayout(); });
    // The toolkit would go by three of its units, which are pixels here.
    Bind(wxEVT_MOUSEWHEEL, [this](wxMouseEvent& event) {
        if (event.GetWheelAxis() != wxMOUSE_WHEEL_VERTICAL) return;
        Scroll(0,
               std::max(0, GetViewStart().y - wheelStep * event.GetWheelRotation() / event.GetWheelDelta()));
    });
}

wxSize LayoutPanel::Item::getSize() const {
    if (!window) return {gap, 0};
    if (!window->IsShown()) return {0, 0};
    // A size that the script names is the least: no label is cut off.
    wxSize size = window->GetBestSize();
    size.IncTo(window->GetMinSize());
    return size;
}

void LayoutPanel::addWindow(wxWindow* window) {
    m_lines.back().push_back({window, 0});
}

void LayoutPanel::addPadding(int width) {
    m_lines.back().push_back({nullptr, std::clamp(width, 0, 10000)});
}

void LayoutPanel::newLine() {
    m_lines.emplace_back();
}

void LayoutPanel::clear() {
    m_lines = {{}};
    m_commands.clear();
    reviveCommands();
}

void LayoutPanel::relayout() {
    const wxSize room = GetClientSize();
    Flow flow(room.x);
    for (const Line& line : m_lines) {
        if (&line != &m_lines.front()) flow.block.y += lineGap;
        for (const Item& item : line) flow.add(item.window, item.getSize());
        flow.endRow();
    }
    const bool scrolls = flow.block.y > room.y && room.y >= leastSize.y;
    ShowScrollbars(wxSHOW_SB_NEVER, scrolls ? wxSHOW_SB_DEFAULT : wxSHOW_SB_NEVER);
    SetScrollbars(0, 1, 0, flow.block.y, 0, 0, true);
    const wxPoint corner(std::max(0, (room.x - flow.block.x) / 2), std::max(0, (room.y - flow.block.y) / 2));
    for (const auto& [window, place] : flow.places) {
        window->SetSize(wxRect(place.GetPosition() + corner, place.GetSize()));
        if (window->GetSizer()) window->Layout();
    }
    Refresh();
}

void LayoutPanel::SetFocus() {
    const auto stops = keyboardStops(*this);
    if (!stops.empty()) stops.front()->SetFocus();
}

void LayoutPanel::letWheelPass(wxWindow& control) {
    g_signal_connect(control.GetHandle(), "scroll-event", G_CALLBACK(passOn), nullptr);
}

void LayoutPanel::bindCommand(wxWindowID id, wxEventType type, Handler handler) {
    m_commands[{id, type}] = std::move(handler);
    if (m_boundTypes.insert(type).second)
        Bind(wxEventTypeTag<wxEvent>(type), &LayoutPanel::dispatchCommand, this);
}

void LayoutPanel::dispatchCommand(wxEvent& event) {
    const auto command = m_commands.find({event.GetId(), event.GetEventType()});
    if (command == m_commands.end() || !m_isAnswering) return event.Skip();
    m_guard(Handler(command->second));  // a copy, for it may clear the page
}

wxColour LayoutPanel::getTextColour() const {
    return GetBackgroundColour().GetLuminance() > 0.5 ? wxColour(0x2b, 0x3a, 0x47) : *wxWHITE;
}

}  // namespace Ov::Script
